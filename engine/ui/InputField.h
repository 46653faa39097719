#pragma once
#include "engine/input/Keyboard.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace engine {

// A line or a block of text that the player writes. The first tap selects what stands there, so that typing replaces it;
// a second one puts the caret where the finger is.
class InputField : public Control {
 public:
  // What was written, and what stands there as long as that is nothing.
  Ref<Text> label, placeholder;
  // In characters as phones count them; 0: as long as wanted.
  int limit = 0;
  bool whole = false;  // takes whole numbers only
  bool multiLine = false;
  bool secret = false;  // shows dots
  // Both may write the text anew.
  Signal<const std::string&> changed;
  Signal<const std::string&> ended;
  Signal<> focused;

  const std::string& Value() const { return text_; }
  // Tells the listeners at once when the value is another; `silent` does not.
  void SetValue(const std::string& text, bool silent = false);
  void Focus();
  void Leave();

  void Awake() override { Show(); }
  void OnClick(const PointerEvent& event) override;
  void OnDisable() override;
  void Update() override;

 private:
  void Insert(const std::string& text);
  void DropSelected();
  void Press(Key key);
  void Show();
  std::string Allowed(const std::string& text) const;

  std::string text_, composed_;
  int caret_ = 0;  // in characters
  bool isSelected_ = false;
  ListenerId textListener_ = 0, composeListener_ = 0, keyListener_ = 0;
  Uncopied<Ref<Node>> caretNode_;
};

}  // namespace engine
