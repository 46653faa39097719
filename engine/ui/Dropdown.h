#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace engine {

// Shows one of several texts and lets the player choose another from a list that opens.
class Dropdown : public Control {
 public:
  std::vector<std::string> options;
  Ref<Text> caption;
  // The list, closed at first, with one entry as template: a Toggle or Button with a Text below.
  Ref<Node> list, entry;
  Signal<int> changed;

  int Value() const { return value_; }
  void SetValue(int index, bool silent = false);
  void Open();
  void Close();

  void Awake() override;
  void Update() override;
  void OnDisable() override;
  void OnClick(const PointerEvent&) override { list && list->ActiveSelf() ? Close() : Open(); }

 private:
  void Show();
  void KeepOnScreen();
  int value_ = 0;
  Vec2 place_;  // of the list, where it has room
};

}  // namespace engine
