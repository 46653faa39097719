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

void TopPlayerAniItem::SetData(float sliderVal, const std::string& atlas, const std::string& iconName,
                               const std::string& tips) {
  slider->fill = std::clamp(sliderVal, 0.0f, 1.0f);
  if (characterIcon && !iconName.empty()) characterIcon->SetSprite(atlas, iconName);
  tipsTx->text = tips;
  GetNode()->Get<Image>()->touchable = bool(pressed);

  Node* node = GetNode();
  node->SetActive(true);
  Tween::Kill(node);
  float from = isShowing_ ? node->GetBox()->Position().x : startPos;
  isShowing_ = true;
  Tween::MoveBox(node, {endPos, kKeep}, kSlideIn * (endPos - from) / (endPos - startPos))
      .From(Vec2{from, kKeep});
  Tween::Kill(this);
  Tween::Wait(this, pressed ? 2 * stay : stay).OnEnd(this, [this] { SlideOut(); });
}

void TopPlayerAniItem::SlideOut() {
  Tween::Kill(this);
  Tween::MoveBox(GetNode(), {startPos, kKeep}, kSlideOut).OnEnd(this, [this] {
    isShowing_ = false;
    count = 0;
    pressed = {};
    GetNode()->SetActive(false);
    if (delAniCallBack) delAniCallBack();
  });
}

}  // namespace game
