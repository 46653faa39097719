#pragma once
#include <optional>
#include <span>
#include <string>

#include "client/Client.h"

// What players write: one rule for client and server.
namespace game {

// What nobody may write, as the table of forbidden words lists it.
struct ForbiddenWord {
  explicit ForbiddenWord(std::string_view word);
  // Where it stands in the text at or after `from`, whatever the case of its letters: first and last place. What nobody
  // sees may stand inside, and in Chinese words up to `gap` other letters between two of theirs.
  std::optional<std::pair<size_t, size_t>> Find(const std::u32string& text, size_t from, size_t gap) const;

  std::u32string letters;  // small ones
  bool isChinese = false;
};

// Puts the mask in the place of each letter that belongs to one of the words. Whether there were any.
bool MaskWords(std::string& text, std::span<const ForbiddenWord> forbidden, size_t gap,
               std::string_view mask = "*");

// ---- Lines of chat
constexpr int kLongestLine = 100;  // characters as phones count them
// One line, whose letters keep to it: empty when there is nothing to be seen.
std::string TidyLine(std::string_view text);

// ---- Longer texts, in the same characters
constexpr int kShortestFeedback = 5, kLongestFeedback = 200;
bool HasFeedbackLength(std::string_view text);
constexpr int kLongestNotice = 200, kMostNoticeLines = 10;  // of a union
// Up to the first line that is too much.
std::string CutNotice(std::string_view text);

// ---- Names
constexpr int kShortestName = 2, kLongestName = 14;
// In halves: a Chinese, Japanese or Korean letter fills two, a mark on another letter none.
int NameLength(std::string_view name);
// Up to the first letter that no name may have.
std::string CutAtRefused(std::string_view text);
// Without blanks at its ends and doubled ones inside: as typed on a phone, which adds them.
std::string TidyName(std::string_view text);
// With that number behind it, for when somebody has the name already.
std::string NumberedName(std::string_view name, int number);
// Letters, digits, their marks, single blanks and few signs; nothing invisible.
bool HasNameLetters(std::string_view name);
bool IsNameGood(std::string_view name, std::span<const ForbiddenWord> forbidden);
// Unions may have all signs in theirs that can be seen.
bool HasUnionLetters(std::string_view name);
bool IsUnionNameGood(std::string_view name, std::span<const ForbiddenWord> forbidden);

}  // namespace game
