/*
 * Holds a text that the player edits, with at most one field focused at a time through gFocused.
 * Focus() makes the former field leave and listens to the keyboard; Leave() undoes that and fires
 * ended. Typed text and keys pass through Insert() and Press() into SetValue(), which filters them
 * and fires changed, while text still being composed stays apart in composed_. Show() writes both
 * to the label, and Update() moves the caret and leaves when a press lands elsewhere.
 */
#include "engine/ui/InputField.h"

#include "engine/base/Clock.h"
#include "engine/ui/Image.h"

namespace engine {

static Ref<InputField> gFocused;

std::string InputField::Allowed(const std::string& text) const {
  std::string allowed;
  for (char c : text) {
    if (c == '\r' || (c == '\n' && !multiLine)) continue;
    // A minus sign is kept only while nothing stands before it: "1-2" becomes "12", "-5" stays.
    if (whole && !(c >= '0' && c <= '9') && !(c == '-' && allowed.empty())) continue;
    allowed += c;
  }
  return limit > 0 ? CutUtf16(allowed, limit) : allowed;
}

void InputField::SetValue(const std::string& text, bool silent) {
  std::string allowed = Allowed(text);
  // A listener of changed that writes the same value back ends here instead of going round
  // forever.
  if (allowed == text_) return;
  text_ = allowed;
  caret_ = std::min(caret_, int(FromUtf8(text_).size()));
  if (gFocused != this) caret_ = int(FromUtf8(text_).size());
  Show();
  // Passes the local copy, since a listener may write text_ anew while others still have to be
  // told.
  if (!silent) changed.Fire(allowed);
}

void InputField::OnClick(const PointerEvent& event) {
  if (!CanUse()) return;
  // Asked before Focus(), which would make it false in every case.
  bool isFirst = gFocused != this;
  Focus();
  isSelected_ = isFirst && !text_.empty();
  if (!label || isFirst) return;
  if (auto point = ScreenToLocal(label->GetNode(), event.position)) caret_ = label->Layout().IndexAt(*point);
  Show();
}

void InputField::Focus() {
  if (gFocused == this) return;
  // The other field's ended listeners run here, before this one holds the focus.
  if (gFocused) gFocused->Leave();
  gFocused = this;
  caret_ = int(FromUtf8(text_).size());
  textListener_ = Keyboard::OnText().Add(this, [this](const std::string& text) { Insert(text); });
  composeListener_ = Keyboard::OnCompose().Add(this, [this](const std::string& text) {
    // Composed text replaces the selection too; an empty one leaves it alone.
    if (!text.empty()) DropSelected();
    composed_ = text;
    Show();
  });
  keyListener_ = Keyboard::OnKey().Add(this, [this](Key key, const std::string&) { Press(key); });
  Keyboard::Open(ScreenArea(GetNode()));
  Show();
  focused.Fire();
}

void InputField::Leave() {
  if (gFocused != this) return;
  // Cleared first, so that a Leave() called from a listener of ended returns at the check above.
  gFocused = nullptr;
  Keyboard::OnText().Remove(textListener_);
  Keyboard::OnCompose().Remove(composeListener_);
  Keyboard::OnKey().Remove(keyListener_);
  Keyboard::Close();
  composed_.clear();
  isSelected_ = false;
  Show();
  ended.Fire(std::string(text_));
}

void InputField::OnDisable() {
  Control::OnDisable();
  Leave();
}

void InputField::DropSelected() {
  if (!std::exchange(isSelected_, false)) return;
  caret_ = 0;
  text_.clear();  // listeners hear of what takes its place
}

void InputField::Insert(const std::string& text) {
  composed_.clear();
  DropSelected();
  // What no longer fits is left out of the new text, not cut off the old one.
  std::string fitting = limit > 0 ? CutUtf16(text, limit - Utf16Length(text_)) : text;
  std::u32string all = FromUtf8(text_);
  int before = int(all.size());
  all.insert(size_t(caret_), FromUtf8(fitting));
  SetValue(ToUtf8(all));
  int after = int(FromUtf8(text_).size());
  // SetValue() left the caret where it was, so it moves by what was really added. With "12", the
  // caret at 1 and whole numbers only, "a3" gives "132": one character more, caret at 2.
  caret_ = std::clamp(caret_ + std::max(0, after - before), 0, after);
  Show();
}

void InputField::Press(Key key) {
  if (isSelected_ && (key == Key::kBackspace || key == Key::kDelete)) {
    isSelected_ = false;
    return SetValue("");
  }
  // Pasting keeps the selection for Insert() to replace.
  if (key != Key::kPaste) isSelected_ = false;
  std::u32string all = FromUtf8(text_);
  int length = int(all.size());
  switch (key) {
    case Key::kLeft:
      caret_ = std::max(0, caret_ - 1);
      break;
    case Key::kRight:
      caret_ = std::min(length, caret_ + 1);
      break;
    case Key::kHome:
      caret_ = 0;
      break;
    case Key::kEnd:
      caret_ = length;
      break;
    case Key::kBackspace:
      // The caret steps back before SetValue() runs, so its listeners and Show() meet the new
      // place.
      if (caret_ > 0) SetValue(ToUtf8(all.erase(size_t(--caret_), 1)));
      break;
    case Key::kDelete:
      if (caret_ < length) SetValue(ToUtf8(all.erase(size_t(caret_), 1)));
      break;
    case Key::kEnter:
      if (!multiLine) return Leave();
      Insert("\n");
      break;
    case Key::kEscape:
    case Key::kBack:
      return Leave();
    case Key::kPaste:
      Insert(Keyboard::Clipboard());
      break;
    default:
      return;
  }
  Show();
}

void InputField::Show() {
  if (label) {
    std::u32string shown = FromUtf8(text_);
    if (secret) shown.assign(shown.size(), U'•');
    // Composed text is only shown at the caret; text_ does not hold it yet.
    shown.insert(size_t(std::min<int>(caret_, int(shown.size()))), FromUtf8(composed_));
    label->tags = false;
    label->text = ToUtf8(shown);
  }
  if (placeholder) placeholder->GetNode()->SetActive(text_.empty() && composed_.empty());
}

void InputField::Update() {
  Control::Update();
  bool mine = gFocused == this;
  if (mine && Touches::PressBegan()) {
    Node* under = Pointers::WidgetAt(Touches::Pointer());
    if (!under || !under->IsBelow(GetNode())) return Leave();
  }
  if (!label) return;
  if (mine && !*caretNode_) {
    *caretNode_ = Node::CreateBox("caret", label->GetNode());
    (*caretNode_)->GetBox()->SetPivot({0.5f, 0});
    auto* line = (*caretNode_)->Add<Image>();
    line->touchable = false;
    line->color = label->color;
  }
  // A field that was never focused has no caret node.
  if (!*caretNode_) return;
  (*caretNode_)->SetActive(mine && (isSelected_ || std::fmod(Clock::RealNow(), 1.0) < 0.6));
  if (!mine) return;
  constexpr float kWidth = 3, kSelected = 0.3f;
  auto caretAt = [&](int place) { return label->Layout().Caret(place); };
  Rect caret = caretAt(isSelected_ ? 0 : caret_ + int(FromUtf8(composed_).size()));
  // A selection is the caret stretched over the whole text. With its pivot in the middle, a width
  // of 120 moves it 60 to the right.
  float width = isSelected_ ? caretAt(int(FromUtf8(text_).size())).x - caret.x : kWidth;
  (*caretNode_)->GetBox()->SetSize({width, caret.h});
  (*caretNode_)->SetPosition({caret.x + (isSelected_ ? width / 2 : 0), caret.y});
  (*caretNode_)->Get<Image>()->color.a = isSelected_ ? kSelected : 1;
}

}  // namespace engine
