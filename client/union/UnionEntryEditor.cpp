/*
 * Edits a union's three entry conditions. Arrows, typed text and Show all go through the same few
 * setters, which bring a value into its range, keep it and write it back to the control. Once an
 * edit has ended, the getters therefore return what the player sees.
 */
#include "client/union/UnionEntryEditor.h"

#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/ui/Sounds.h"

namespace game {

void UnionEntryEditor::Awake() {
  auto arrow = [this](Button* button, const std::function<void()>& turn) {
    // Captures turn by value, since the reference ends with Awake, long before a tap.
    button->clicked.Add(this, [this, turn] {
      if (arrowSound) PlaySound(arrowSound);
      turn();
    });
  };
  arrow(enterLeftBtn, [this] { SetRange(_rangeIndex - 1); });
  arrow(enterRightBtn, [this] { SetRange(_rangeIndex + 1); });
  arrow(lvLeftBtn, [this] { SetLevel(_enterlevel - 1); });
  arrow(lvRightBtn, [this] { SetLevel(_enterlevel + 1); });
  lowestLvField->ended.Add(this, [this](const std::string& text) { TakeLevel(text); });
  investField->ended.Add(this, [this](const std::string& text) { TakeInvest(text); });
}

void UnionEntryEditor::Show(int setting, int level, int64_t invest) {
  SetRange(setting);
  SetLevel(level);
  TakeInvest(ToText(invest));
}

void UnionEntryEditor::SetRange(int index) {
  constexpr int count = StaticConstants::unionRange.size();
  // The remainder of a negative number is negative in C++, hence the second step: with three
  // ranges, -1 gives -1, then 2, the last one.
  _rangeIndex = (index % count + count) % count;
  enterTx->text = LocalText(StaticConstants::unionRange[_rangeIndex]);
}

void UnionEntryEditor::SetLevel(int level) {
  constexpr int kMost = StaticConstants::UnionEnterLvMax;
  _enterlevel = level > kMost ? 1 : level < 1 ? kMost : level;
  lowestLvField->SetValue(ToText(_enterlevel), true);
}

void UnionEntryEditor::TakeLevel(const std::string& text) {
  auto level = ToNumber<int64_t>(text);
  // Typed levels are clamped where the arrows wrap round: a typed 0 becomes 1, not the highest
  // level. Clamping before the cast keeps huge numbers from overflowing int, and text that is no
  // number brings back the present level.
  SetLevel(level ? int(std::clamp<int64_t>(*level, 1, StaticConstants::UnionEnterLvMax)) : _enterlevel);
}

void UnionEntryEditor::TakeInvest(const std::string& text) {
  constexpr int64_t kMost = std::numeric_limits<int64_t>::max();
  // Any number of 18 digits fits into int64_t. Longer text that can't be read therefore counts as
  // too large and gives the maximum, shorter text gives 0.
  constexpr size_t kLongNumber = 18;
  std::string digits = Ungrouped(text);
  // The lowest int64_t has no positive counterpart, so it must not reach std::abs.
  if (auto number = ToNumber<int64_t>(digits))
    _joinInvsetVal = *number < -kMost ? kMost : std::abs(*number);
  else
    _joinInvsetVal = digits.size() > kLongNumber ? kMost : 0;
  investField->SetValue(Grouped(_joinInvsetVal), true);
}

}  // namespace game
