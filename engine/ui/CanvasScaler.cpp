/*
 * Fits the topmost window node to the screen by one scale and a size in design units, and builds
 * that node with its camera on first use.
 */
#include "engine/ui/CanvasScaler.h"

#include "engine/render/Camera.h"
#include "engine/render/Scope.h"
#include "engine/scene/World.h"

namespace engine {

void CanvasScaler::Fit() {
  Vec2 screen = ScreenSize();
  // A screen of 2400 by 1080 turns a design of 1080 by 1920 on its side; the fits are 1.25 and 1,
  // and a negative match takes 1.
  Vec2 wanted = (screen.x > screen.y) == (design.x > design.y) ? design : Vec2{design.y, design.x};
  Vec2 fits{screen.x / wanted.x, screen.y / wanted.y};
  float scale = std::max(0.01f, match < 0 ? std::min(fits.x, fits.y) : Lerp(fits.x, fits.y, match));
  Box& box = GetNode()->MakeBox();
  if (GetNode()->Scale().x == scale && box.Size() == screen / scale) return;
  GetNode()->SetScale({scale, scale, 1});
  box.SetSize(screen / scale);
}

Node* UiRoot() {
  static Ref<Node> root;
  if (root) return root;
  // One unit of the camera's world is one pixel of the screen.
  Node* eye = Node::Create("UiCamera", World::KeptRoot());
  auto* camera = eye->Add<Camera>();
  camera->layers = 1 << kUiLayer;
  camera->pixelUnits = true;
  root = Node::CreateBox("UiRoot", World::KeptRoot());
  root->SetLayer(kUiLayer);
  root->Add<CanvasScaler>();
  root->Add<Canvas>();
  return root;
}

}  // namespace engine
