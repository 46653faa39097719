/*
 * Moves one notice along x and ends it by timer or tap. SetData fills it and starts or refreshes
 * the slide in, then a wait leads to SlideOut, whose end resets the state and calls
 * delAniCallBack. Tweens keyed on the node carry the movement, the one keyed on this the wait.
 */
#include "client/menu/TopPlayerAniItem.h"

#include "engine/animation/Tween.h"

namespace game {

static constexpr float kSlideIn = 0.3f, kSlideOut = 0.4f;

void TopPlayerAniItem::Awake() {
  auto* button = GetNode()->Get<Button>();
  if (!button) return;
  button->clicked.Add(this, [this] {
    auto action = std::exchange(pressed, {});
    GetNode()->Get<Image>()->touchable = false;
    SlideOut();
    if (action) action();
  });
}

// Set pressed before calling this, since it decides here whether the notice takes taps and how
// long it stays.
void TopPlayerAniItem::SetData(float sliderVal, const std::string& atlas, const std::string& iconName,
                               const std::string& tips) {
  slider->fill = std::clamp(sliderVal, 0.0f, 1.0f);
  if (characterIcon && !iconName.empty()) characterIcon->SetSprite(atlas, iconName);
  tipsTx->text = tips;
  GetNode()->Get<Image>()->touchable = bool(pressed);

  Node* node = GetNode();
  node->SetActive(true);
  if (isShowing_) {
    // The share of the way still to go: at x -115 between -460 and 0 it is 0.25, so the slide
    // takes 0.075 seconds.
    float left = (endPos - node->GetBox()->Position().x) / (endPos - startPos);
    Tween::Kill(node);
    Tween::MoveBox(node, {endPos, kKeep}, kSlideIn * left);
  } else {
    playAnim(kSlideIn);
  }
  Tween::Kill(this);
  Tween::Wait(this, pressed ? 2 * stay : stay).OnEnd(this, [this] { SlideOut(); });
}

void TopPlayerAniItem::playAnim(float duration) {
  isShowing_ = true;
  Tween::Kill(GetNode());
  Tween::MoveBox(GetNode(), {endPos, kKeep}, duration).From(Vec2{startPos, kKeep});
}

void TopPlayerAniItem::SlideOut() {
  Tween::Kill(this);
  Tween::MoveBox(GetNode(), {startPos, kKeep}, kSlideOut).OnEnd(this, [this] {
    if (!std::exchange(isShowing_, false)) return;  // a tap reached it on its way out
    count = 0;
    pressed = {};
    GetNode()->SetActive(false);
    if (delAniCallBack) delAniCallBack();
  });
}

}  // namespace game
