/*
 * Judges and tidies what players write: chat lines, feedback, notices and names. Where single
 * letters matter, the text is first turned into code points, which are sorted by Unicode category
 * and by the range tables for wide and invisible ones. The two name checks share HasLetters for
 * the letters and IsGood for length and forbidden words. Masking and names both search with
 * ForbiddenWord::Find.
 */
#include "client/config/WrittenWords.h"

#include <harfbuzz/hb.h>

#include "engine/base/Text.h"

namespace game {
namespace {

constexpr std::u32string_view kRefusedInNames =
    U"!\"#$&'()*+,-./:;<=>?[\\]^_`{|}~—‘“”…、。【】！（），：；？￥";
constexpr std::u32string_view kAlsoInNames = U" ’%@";
constexpr int kMostMarks = 2;  // on one letter
constexpr int kMostMarksInLines = 4;
constexpr size_t kGap = 1;  // between two letters of a Chinese word

struct Range {
  char32_t first, last;
};
// Takes no room on the screen, or looks like a blank.
constexpr Range kInvisible[] = {{0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},   {0x115F, 0x1160},
                                {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x200B, 0x200F}, {0x202A, 0x202E},
                                {0x2060, 0x206F}, {0x2800, 0x2800}, {0x3164, 0x3164}, {0xFE00, 0xFE0F},
                                {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0xE0000, 0xE0FFF}};
constexpr Range kChinese[] = {{0x3400, 0x4DBF}, {0x4E00, 0x9FFF}, {0xF900, 0xFAFF}, {0x20000, 0x3FFFF}};
constexpr Range kKanaAndHangul[] = {{0x1100, 0x11FF}, {0x3041, 0x3096}, {0x30A1, 0x30FF},
                                    {0x3131, 0x318E}, {0x31F0, 0x31FF}, {0xAC00, 0xD7A3}};

bool IsIn(std::span<const Range> ranges, char32_t c) {
  return std::ranges::any_of(ranges, [c](Range range) { return c >= range.first && c <= range.last; });
}

enum class Sort { kLetter, kMark, kControl, kOther };

// Decimal digits go with the letters, so names may hold them; blanks, punctuation and symbols end
// up in kOther.
Sort SortOf(char32_t c) {
  switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), c)) {
    case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_TITLECASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER:
      return Sort::kLetter;
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
      return Sort::kMark;
    case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_SURROGATE:
      return Sort::kControl;
    default:
      return Sort::kOther;
  }
}

bool IsUnseen(char32_t c) { return IsIn(kInvisible, c) || SortOf(c) == Sort::kControl; }

bool IsBlank(char32_t c) {
  return hb_unicode_general_category(hb_unicode_funcs_get_default(), c) ==
         HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR;
}

char32_t SmallOf(char32_t c) { return c >= 'A' && c <= 'Z' ? c + 'a' - 'A' : c; }

}  // namespace

ForbiddenWord::ForbiddenWord(std::string_view word) : letters(FromUtf8(word)) {
  // Find lowers the letters of the text with the same function, so both sides have to keep to it.
  std::ranges::transform(letters, letters.begin(), SmallOf);
  isChinese = std::ranges::all_of(letters, [](char32_t c) { return IsIn(kChinese, c); });
}

std::optional<std::pair<size_t, size_t>> ForbiddenWord::Find(const std::u32string& text, size_t from,
                                                             size_t gap) const {
  if (!isChinese) gap = 0;
  // An empty word would match everywhere, so it is not searched for.
  for (size_t first = from; !letters.empty() && first < text.size(); ++first) {
    size_t found = 0, last = first, skipped = 0;
    // With a gap of 1, a Chinese word AB is found in AxB but not in AxyB, where skipped reaches 2.
    // Each hit sets the count back, so the gap holds between two neighbours and not for the whole
    // word.
    for (size_t at = first; at < text.size() && found < letters.size() && skipped <= gap; ++at) {
      if (SmallOf(text[at]) == letters[found]) {
        ++found;
        last = at;
        skipped = 0;
      } else if (found == 0) {
        break;
      } else if (!IsUnseen(text[at])) {
        ++skipped;
      }
    }
    if (found == letters.size()) return std::pair(first, last);
  }
  return std::nullopt;
}

bool MaskWords(std::string& text, std::span<const ForbiddenWord> forbidden, size_t gap,
               std::string_view mask) {
  std::u32string letters = FromUtf8(text), one = FromUtf8(mask);
  bool found = false;
  for (const ForbiddenWord& word : forbidden)
    for (size_t from = 0; auto place = word.Find(letters, from, gap);) {
      found = true;
      auto [first, last] = *place;
      std::u32string masked;
      // One mask for each place from first to last, the letters in between included: places 2 to 4
      // become three asterisks.
      for (size_t i = first; i <= last; ++i) masked += one;
      letters.replace(first, last - first + 1, masked);
      // Going on behind the mask lets the loop end even when the mask itself holds the word.
      from = first + masked.size();
    }
  if (found) text = ToUtf8(letters);
  return found;
}

std::string TidyLine(std::string_view text) {
  constexpr char32_t kLineEnd = 0x2028, kPartEnd = 0x2029, kFirstLetter = 0xA0;
  std::u32string line;
  int marks = 0;
  bool isSeen = false;
  for (char32_t c : FromUtf8(text)) {
    // The two separators end a line as well, yet lie outside both ranges of control characters.
    bool isControl = c < ' ' || (c > '~' && c < kFirstLetter) || c == kLineEnd || c == kPartEnd;
    if (isControl) c = ' ';
    marks = SortOf(c) == Sort::kMark ? marks + 1 : 0;
    // Marks pile up on their letter, so from the fifth on they are dropped before they reach into
    // other lines.
    if (marks > kMostMarksInLines) continue;
    line += c;
    isSeen |= !IsUnseen(c) && !IsBlank(c);
  }
  return isSeen ? ToUtf8(line) : "";
}

bool HasFeedbackLength(std::string_view text) {
  int length = Utf16Length(text);
  return length >= kShortestFeedback && length <= kLongestFeedback;
}

int NameLength(std::string_view name) {
  int length = 0;
  for (char32_t c : FromUtf8(name)) {
    bool isWide = IsIn(kChinese, c) || IsIn(kKanaAndHangul, c);
    // A mark adds nothing, since it shares the room of its letter; below 0x100 there are none,
    // which spares the lookup. "矿工a" is 2 + 2 + 1 = 5.
    length += isWide ? 2 : c < 0x100 || SortOf(c) != Sort::kMark ? 1 : 0;
  }
  return length;
}

std::string CutNotice(std::string_view text) {
  size_t end = 0;
  // From the second round on, the search starts behind the break just found, or it would find the
  // same one again. After ten rounds `end` is the tenth break, with ten lines before it; a text
  // with fewer breaks runs into npos and stays whole.
  for (int lines = 0; lines < kMostNoticeLines && end != text.npos; ++lines)
    end = text.find('\n', end + (lines > 0));
  return std::string(text.substr(0, end));
}

std::string CutAtRefused(std::string_view text) {
  std::u32string letters = FromUtf8(text);
  return ToUtf8(letters.substr(0, letters.find_first_of(kRefusedInNames)));
}

std::string TidyName(std::string_view text) {
  std::string name;
  for (std::string_view word : Split(text, ' '))
    if (!word.empty()) name.append(name.empty() ? "" : " ").append(word);
  return name;
}

std::string NumberedName(std::string_view name, int number) {
  std::u32string letters = FromUtf8(name);
  std::string end = Concat(" ", number);
  auto isInTheWay = [&](char32_t last) {
    // An old number at the end goes first, so "Anna 12" with 3 becomes "Anna 3"; a plain name of
    // 14 letters loses two to make room for " 3". The length is measured anew after each letter
    // taken off.
    return last == ' ' || (last >= '0' && last <= '9') ||
           NameLength(ToUtf8(letters)) + NameLength(end) > kLongestName;
  };
  while (!letters.empty() && isInTheWay(letters.back())) letters.pop_back();
  return TidyName(ToUtf8(letters) + end);
}

static bool HasLetters(std::string_view name, bool (*isAllowed)(char32_t c, Sort sort)) {
  int marks = kMostMarks;  // none before the first letter
  for (char32_t c : FromUtf8(name)) {
    Sort sort = SortOf(c);
    marks = sort == Sort::kMark ? marks + 1 : 0;
    bool isKnown = sort == Sort::kLetter || sort == Sort::kMark || isAllowed(c, sort);
    // The range table is asked too, because some invisible characters count as letters or marks,
    // such as the Hangul filler U+3164.
    if (!isKnown || marks > kMostMarks || IsIn(kInvisible, c)) return false;
  }
  // TidyName would change a name with blanks at its ends or two in a row, so such a name fails.
  return TidyName(name) == name;
}

bool HasNameLetters(std::string_view name) {
  return HasLetters(name, [](char32_t c, Sort) { return kAlsoInNames.find(c) != kAlsoInNames.npos; });
}

bool HasUnionLetters(std::string_view name) {
  return HasLetters(name,
                    [](char32_t c, Sort sort) { return c == ' ' || (sort == Sort::kOther && !IsBlank(c)); });
}

static bool IsGood(std::string_view name, std::span<const ForbiddenWord> forbidden) {
  int length = NameLength(name);
  std::u32string letters = FromUtf8(name);
  // Marks above 0xFF add nothing to NameLength, so the code points get a limit of their own: 14
  // letters with two marks each make 42.
  constexpr size_t kMostSigns = 3 * kLongestName;  // with their marks
  return length >= kShortestName && length <= kLongestName && letters.size() <= kMostSigns &&
         std::ranges::none_of(forbidden, [&](auto& word) { return word.Find(letters, 0, kGap).has_value(); });
}

bool IsNameGood(std::string_view name, std::span<const ForbiddenWord> forbidden) {
  return HasNameLetters(name) && IsGood(name, forbidden);
}

bool IsUnionNameGood(std::string_view name, std::span<const ForbiddenWord> forbidden) {
  return HasUnionLetters(name) && IsGood(name, forbidden);
}

}  // namespace game
