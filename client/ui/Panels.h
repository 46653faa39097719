#pragma once
#include "client/config/GameSettingManager.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"

// The main screens have a bar below and a column on each side. `Pane` holds them as bottomAniTf, leftAnimTf and
// rightAnimTf.
namespace game {

// Idle heroes and news about people are one mark: the news frame the number, or stand alone.
inline void MarkPeople(Text* idleCount, Node* newsPoint, int idle, bool isNews) {
  constexpr float kAlone = 40, kFrame = 68;
  idleCount->text = ToText(idle);
  idleCount->GetNode()->Parent()->SetActive(idle > 0);
  float size = idle > 0 ? kFrame : kAlone;
  newsPoint->GetBox()->SetSize({size, size});
  newsPoint->SetActive(isNews);
}

inline float PanelSeconds() { return GameSettingManager::inst()->needShowUIAnim() ? 0.3f : 0; }

// The bar comes from below and the columns from their sides. Gives the bar's way.
template <class Pane>
Tween MovePanelsIn(Pane& pane) {
  constexpr float kBeyond = 500;
  auto enter = [](Node* panel, Vec2 from, Vec2 to) {
    Tween::Kill(panel);
    return Tween::MoveBox(panel, to, PanelSeconds()).From(from).Ease(Ease::kOutBack);
  };
  enter(pane.leftAnimTf, {-kBeyond, kKeep}, {0, kKeep});
  enter(pane.rightAnimTf, {kBeyond, kKeep}, {0, kKeep});
  return enter(pane.bottomAniTf, {kKeep, -kBeyond}, {kKeep, 0});
}

template <class Pane>
void MovePanelsOut(Pane& pane) {
  constexpr float kFar = 3000;
  auto leave = [](Node* panel, Vec2 to) {
    Tween::Kill(panel);
    Tween::MoveBox(panel, to, PanelSeconds() / 3);
  };
  leave(pane.bottomAniTf, {kKeep, -500});
  leave(pane.leftAnimTf, {-kFar, kKeep});
  leave(pane.rightAnimTf, {kFar, kKeep});
}

// Where either movement ends.
template <class Pane>
void PlacePanels(Pane& pane, bool in) {
  in ? void(MovePanelsIn(pane)) : MovePanelsOut(pane);
  for (Node* panel : {pane.bottomAniTf.Get(), pane.leftAnimTf.Get(), pane.rightAnimTf.Get()})
    Tween::Complete(panel);
}

}  // namespace game
