/*
 * Keeps an arrow at the edge of its parent's rectangle, turned towards a target in the scene that
 * is off the screen. A looping timer set up in Start calls SetGuid, which finds the shop's counter
 * if there is no target yet, then hides the arrow or places it. A tap moves the camera to the
 * target.
 */
#include "client/tasks/FindTargetFormScenes.h"

#include "client/config/GameFacts.h"
#include "client/core/D2DragCamera.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/GuideManager.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/ShopperDataProxy.h"

namespace game {

static Node* Counter() {
  auto counter = ShopDataProxy::inst()->GetCounter();
  IndoorMap* map = IndoorMap::inst();
  Furniture* piece = map && counter ? map->GetFunitures(counter->uid) : nullptr;
  return piece ? piece->PopUIRoot.Get() : nullptr;
}

Vec2 EdgeToward(const Rect& area, Vec2 point) {
  // The way is shortened until it meets the nearer edge. With an area from (0, 0) of 200 by 100
  // and the point (500, 150), the way is (400, 100), the shares are 0.25 and 0.5, and the result
  // is (200, 75). A part of 0 takes share 1 instead of dividing by zero, and the cap at 1 returns
  // a point inside unchanged.
  Vec2 way = point - area.Center();
  // The nearer edge is the one that takes the smaller share of the way.
  float across = way.x ? area.w / 2 / std::abs(way.x) : 1, up = way.y ? area.h / 2 / std::abs(way.y) : 1;
  return area.Center() + way * std::min({across, up, 1.0f});
}

void FindTargetFormScenes::Start() {
  constexpr float kEvery = 1;
  _button = GetNode()->Get<Button>();
  if (_button) _button->clicked.Add(this, [this] { OnTap(); });
  // isVisible starts as true, so this call gets past the early return in show and really hides the
  // children.
  show(false);
  if (GameTimer* timers = GameTimer::inst())
    timers->AddLoopTimerComp(GetNode(), kEvery, [this] { SetGuid(); });
}

void FindTargetFormScenes::show(bool visible) {
  if (std::exchange(isVisible, visible) == visible) return;
  for (Node* child : GetNode()->Children()) child->SetActive(visible);
  if (_button) _button->interactable = visible;
}

bool FindTargetFormScenes::IsWanted() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  return !GuideManager::inst()->isInTriggerGuide && gameFacts.isGuideOver() &&
         !ShopperDataProxy::inst()->isDealing &&
         !(design && design->shopDesignMode == DesignMode::LookPetHouse);
}

void FindTargetFormScenes::SetGuid() {
  if (!_trangetTf) {
    // This tick merely looks for the target, which may still be missing; the arrow is placed on a
    // later one.
    _trangetTf = Counter();
    return;
  }
  Camera* camera = Camera::Main();
  if (!camera) return show(false);
  Vec2 seen = camera->ToScreen(_trangetTf->WorldPosition());
  bool isOnScreen = Rect{0, 0, ScreenSize().x, ScreenSize().y}.Contains(seen);
  if (isOnScreen || !IsWanted()) return show(false);
  Logger::Debug("目标位置：", seen.x, ", ", seen.y);
  show(true);
  Node* space = GetNode()->Parent();
  auto place = ScreenToLocal(space, seen);
  if (!place) return;
  Rect area = space->GetBox()->Area();
  Vec2 way = *place - area.Center();
  constexpr float kDegrees = 57.29578f;
  // With the arguments in this order, a target straight below gives 0 degrees and one to the right
  // gives 90.
  _RotBG->SetAngles({0, 0, std::atan2(way.x, -way.y) * kDegrees});  // the picture points down
  float margin = _RotBG->GetBox()->Size().x / 2;
  // Shrinks the area on all sides so the picture stays inside: with a margin of 50, 800 by 600
  // becomes 700 by 500.
  area = {area.x + margin, area.y + margin, area.w - 2 * margin, area.h - 2 * margin};
  GetNode()->SetPosition(Vec3(EdgeToward(area, *place)));
}

void FindTargetFormScenes::OnTap() {
  D2DragCamera* camera = D2DragCamera::inst();
  if (!_trangetTf || !camera || GuideManager::inst()->isInTriggerGuide) return;
  camera->LookToPosition(_trangetTf->WorldPosition(), false, 0, {}, false, Ease::kOutSine);
  camera->Stay();
}

}  // namespace game
