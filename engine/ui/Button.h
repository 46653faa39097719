#pragma once
#include "engine/base/Signal.h"
#include "engine/base/Uncopied.h"
#include "engine/ui/Pointer.h"

namespace engine {

// A widget that the player uses: can be switched off (it turns grey) and shrinks a little while pressed.
class Control : public Component, public PointerHandler {
 public:
  bool interactable = true;
  bool greyWhenOff = true;
  bool shrinks = true;

  // Together with the groups above it.
  bool CanUse() const;

  int Takes() const override { return kPress | kClick; }
  void OnPress(const PointerEvent&) override { pressed_ = true; }
  void OnRelease(const PointerEvent&) override { pressed_ = false; }
  void Update() override;
  void OnDisable() override;

 protected:
  bool IsPressed() const { return pressed_; }

 private:
  void ShowPressed(float amount);

  bool pressed_ = false, shownOff_ = false;
  float shrunk_ = 0;
  Vec3 fullScale_{1, 1, 1};
};

// Calls its listeners when it is clicked.
class Button : public Control {
 public:
  // Heard by every click. Code adds to `clicked` and may clear it; what the layout connected stays.
  Signal<> clicked;
  Signal<> layoutClicked;
  // Above 0: while held down it clicks again and again, first after this time, then ever faster.
  float repeatAfter = 0;

  void OnClick(const PointerEvent&) override;
  void OnPress(const PointerEvent& event) override;
  void Update() override;
  // As if clicked by the player; nothing while it cannot be used.
  void Click();

 private:
  double nextRepeat_ = 0;
  float repeatStep_ = 0;
  bool repeated_ = false;
};

class ToggleGroup;

// On or off, with a mark that shows it.
class Toggle : public Control {
 public:
  Signal<bool> changed;
  // Seen while it is on, and while it is off.
  Ref<Node> onMark, offMark;
  Ref<ToggleGroup> group;

  bool IsOn() const { return on_; }
  // Tells the listeners at once when the value is another; `silent` does not.
  void SetOn(bool on, bool silent = false);

  void Awake() override;
  void OnDestroy() override;
  void OnClick(const PointerEvent&) override;

 private:
  friend class ToggleGroup;
  void Show();
  bool on_ = false;
};

// At most one of its toggles is on. Toggles below its node join by themselves.
class ToggleGroup : public Component {
 public:
  // A click on the one that is on switches it off.
  bool allowNone = false;
  // The place of the chosen toggle in the group, or -1.
  Signal<int> chosen;

  const std::vector<Ref<Toggle>>& Toggles() const { return *toggles_; }
  int Selected() const;
  void Select(int index, bool silent = false);

 private:
  friend class Toggle;
  Uncopied<std::vector<Ref<Toggle>>> toggles_;
};

// A value that is chosen by dragging.
class Slider : public Control {
 public:
  float minimum = 0, maximum = 1;
  bool whole = false;
  // Follows the value: `bar` is stretched from the left (or below), `knob` moves along.
  Ref<Node> bar, knob;
  bool upright = false;
  Signal<float> changed;

  float Value() const { return value_; }
  // Kept within the limits; tells the listeners at once when the value is another; `silent` does not.
  void SetValue(float value, bool silent = false);

  int Takes() const override { return interactable ? kPress | kDrag : kPress; }
  void Awake() override { Show(); }
  void OnPress(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override { Follow(event); }

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float value_ = 0;
};

}  // namespace engine
