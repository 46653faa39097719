#pragma once
#include "client/Client.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace game {

// Held for a while it does something else than when it is clicked.
class HoldButton : public Button {
 public:
  static constexpr float kHold = 0.8f;

  Ref<Image> ring;  // shows how long it still takes
  std::function<void()> onHeld;
  // Where not, a long press is a click like any other.
  std::function<bool()> canHold = [] { return true; };

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnClick(const PointerEvent& event) override;
  void OnDisable() override;
  void Update() override;

 private:
  void End();
  float held_ = -1;  // seconds; below 0 while no finger holds it
  bool hasActed_ = false;
};

}  // namespace game
