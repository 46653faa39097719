#include "engine/text/ShapedText.h"

#include <harfbuzz/hb.h>

#include <cctype>
#include <span>

#include "engine/text/Face.h"

namespace engine {

namespace {

// The length of a tab in text sizes.
constexpr float kTab = 2;

constexpr std::u32string_view kNeverFirst =
    U"!%),.:;?]}\u00A2\u00B0\u00B7\u00BB\u2019\u201D\u2014\u2020\u2021\u2025\u2026\u2030\u2032\u2033\u203A"
    U"\u2103、。々〉》」』】〕〗〙〛〜〞〟ぁぃぅぇぉっゃゅょゎゕゖ゛゜ゝゞァィゥェォッャュョヮヵヶ・ーヽヾ"
    U"！％），．：；？］｝～｠｣､･ｰ";
constexpr std::u32string_view kNeverLast =
    U"$([{\u00A1\u00A3\u00A5\u00AB\u00BF\u2018\u201C\u2039\u20AC"
    U"〈《「『【〔〖〘〚〝＄（［｛｟｢￡￥";
// Marks that both Latin and Chinese fonts have, in different widths. They go with the text around them.
constexpr std::u32string_view kShared = U"\u00B7\u2014\u2018\u2019\u201C\u201D\u2025\u2026";

bool Contains(std::u32string_view set, char32_t c) { return set.find(c) != std::u32string_view::npos; }

bool IsNewline(char32_t c) { return c == '\n' || c == 0x2028 || c == 0x2029; }
bool IsControl(char32_t c) { return c < ' ' || (c >= 0x7F && c < 0xA0) || IsNewline(c); }
bool IsSpace(char32_t c) {
  return c == ' ' || c == '\t' || (c >= 0x2000 && c <= 0x200B && c != 0x2007) || c == 0x3000;
}
// Marks, joiners and selectors belong to the character before.
bool IsMark(char32_t c) {
  return (c >= 0x300 && c < 0x370) || c == 0x200C || c == 0x200D || (c >= 0x20D0 && c < 0x2100) ||
         (c >= 0xFE00 && c < 0xFE10) || (c >= 0x1F3FB && c < 0x1F400) || (c >= 0xE0100 && c < 0xE01F0);
}
// Players write more of them than the fonts have.
bool IsPictograph(char32_t c) { return c >= 0x1F000 && c < 0x1FB00; }
bool IsHangul(char32_t c) {
  return (c >= 0x1100 && c < 0x1200) || (c >= 0x3130 && c < 0x3190) || (c >= 0xAC00 && c < 0xD7B0);
}
// Written without spaces between words.
bool IsDense(char32_t c) { return c >= 0x2E80 && !IsHangul(c) && c != 0xFFFD; }
bool IsLetter(char32_t c) { return (c | 32) - U'a' < 26 || c >= 0xC0; }

bool MayBreak(const std::u32string& text, size_t at) {
  char32_t before = text[at - 1], after = text[at];
  if (IsSpace(after) || IsControl(after) || Contains(kNeverFirst, after)) return false;
  if (IsSpace(before)) return true;
  if (Contains(kNeverLast, before) || before == U'っ' || before == U'ッ') return false;
  if (IsDense(before) || IsDense(after)) return true;
  if ((before == 0x2014 || before == 0x2026) && at > 1 && !IsSpace(text[at - 2])) return true;
  return (before == '-' || before == 0x2013) && IsLetter(after) && at > 1 && IsLetter(text[at - 2]);
}

bool IsHiragana(char32_t c) { return c >= 0x3041 && c < 0x30A0; }
bool IsKatakana(char32_t c) { return c >= 0x30A0 && c < 0x3100 && c != U'・'; }
bool IsKanji(char32_t c) { return (c >= 0x3400 && c < 0xA000) || c == U'々'; }

// Japanese words whose letters look like the end of one and the beginning of the next.
constexpr std::u32string_view kWhole[] = {U"けが人", U"かけ算",     U"すね当て", U"見た目", U"落とし物",
                                          U"跳ね返", U"お気に入り", U"もう一",   U"りんご", U"いちご"};

// The part of such a word that stands before the letter; 0 when none goes on here.
size_t LettersOfWhole(const std::u32string& text, size_t at) {
  for (std::u32string_view word : kWhole)
    for (size_t part = 1; part < word.size() && part <= at; ++part)
      if (text.compare(at - part, word.size(), word) == 0) return part;
  return 0;
}

// Whether a Japanese word begins where a line may. Words show by their first kanji, katakana or number; the hiragana behind
// it are their endings.
bool BeginsWord(const std::u32string& text, size_t at) {
  constexpr std::u32string_view kJoining =
      U"いえきぎけげしせちびべみめりれ";  // between the kanji of a verb, as in 受け取る
  constexpr std::u32string_view kBeforeTopic = U"とにので";
  auto isPolite = [&](size_t i) {
    return (text[i] == U'お' || text[i] == U'ご') && !LettersOfWhole(text, i);
  };
  auto isLatin = [](char32_t c) { return c < 0x80 && std::isalnum(int(c)); };
  const char32_t before = text[at - 1], after = text[at], earlier = at > 1 ? text[at - 2] : U' ';
  if (Contains(kNeverLast, after)) return true;
  if (LettersOfWhole(text, at)) return false;
  if (at + 1 < text.size() && LettersOfWhole(text, at + 1) == 1) return true;
  if (!IsHiragana(before)) return !IsKanji(before) && !IsKatakana(before) && !isLatin(before);
  if (IsHiragana(after)) {
    if (isPolite(at) && at + 1 < text.size() && IsKanji(text[at + 1])) return true;
    return before == U'を' || (before == U'は' && (!IsHiragana(earlier) || Contains(kBeforeTopic, earlier)));
  }
  return !isPolite(at - 1) && !(IsKanji(after) && IsKanji(earlier) && Contains(kJoining, before));
}

bool EndsWith(std::u32string_view signs, const std::u32string& text, size_t end) {
  while (end > 1 && (IsSpace(text[end - 1]) || text[end - 1] == U'」')) --end;
  return Contains(signs, text[end - 1]);
}

// The font files that a text may use, and which of them each character is taken from.
class Faces {
 public:
  explicit Faces(const Font* font) {
    for (const Font* from : {font, Font::Default().get()})
      for (bool bold : {false, true})
        if (from) faces_[bold].insert(faces_[bold].end(), from->Faces(bold).begin(), from->Faces(bold).end());
  }

  bool Empty() const { return faces_[0].empty(); }
  const Face& Get(int index, bool bold) const { return *faces_[bold][index]; }

  std::vector<uint8_t> Choose(const std::u32string& text) const {
    std::vector<uint8_t> chosen(text.size(), kOpen);
    auto take = [&](size_t i, uint8_t face) {
      chosen[i] = face != kOpen && faces_[0][face]->Has(text[i]) ? face : Find(text[i]);
    };
    for (size_t i = 0; i < text.size(); ++i)
      if (text[i] != ' ' && !IsMark(text[i]) && !Contains(kShared, text[i])) take(i, kOpen);
    // Western letters leave the marks beside them to the first file that has those.
    auto beside = [&](size_t i) { return text[i] < 0x1100 ? kOpen : chosen[i]; };
    // Opening quotes go with what follows, all others with what stands before.
    uint8_t neighbour = kOpen;
    for (size_t i = text.size(); i-- > 0;) {
      if (text[i] == 0x2018 || text[i] == 0x201C) take(i, neighbour);
      if (chosen[i] != kOpen) neighbour = beside(i);
    }
    for (size_t i = 0; i < text.size(); ++i) {
      if (chosen[i] == kOpen)
        take(i, neighbour);
      else
        neighbour = beside(i);
    }
    JoinWords(text, chosen);
    return chosen;
  }

 private:
  static constexpr uint8_t kOpen = 255;

  // A word does not change its looks in the middle: one file gives all of it where there is one.
  void JoinWords(const std::u32string& text, std::vector<uint8_t>& chosen) const {
    auto inWord = [&](size_t i) { return i < text.size() && IsLetter(text[i]) && text[i] < 0x2000; };
    for (size_t first = 0, end = 0; first < text.size(); first = ++end) {
      while (inWord(end)) ++end;
      std::span<uint8_t> word(&chosen[first], end - first);
      if (std::ranges::adjacent_find(word, std::not_equal_to()) == word.end()) continue;
      for (size_t face = 0; face < faces_[0].size() && face < kOpen; ++face)
        if (std::all_of(&text[first], &text[end], [&](char32_t c) { return faces_[0][face]->Has(c); })) {
          std::ranges::fill(word, uint8_t(face));
          break;
        }
    }
  }

  uint8_t Find(char32_t c) const {
    for (size_t i = 0; i < faces_[0].size() && i < kOpen; ++i)
      if (faces_[0][i]->Has(c)) return uint8_t(i);
    return 0;
  }

  std::vector<std::shared_ptr<Face>> faces_[2];
};

// Neighbours that are shaped together.
struct Item {
  int first, end;
  const Face* face;
  float scale;
  bool slanted;
};

void ShapeItem(const std::u32string& text, const Item& item, ShapedText& result) {
  static hb_buffer_t* const buffer = hb_buffer_create();
  // One picture for each letter, so that carets and typewriters can stop at all of them.
  static constexpr hb_feature_t kSingle[] = {
      {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
      {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
  hb_buffer_clear_contents(buffer);
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()),
                      unsigned(item.first), item.end - item.first);
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_buffer_set_language(buffer, hb_language_from_string(TextLanguage().c_str(), -1));
  hb_shape(item.face->Shaper(), buffer, kSingle, std::size(kSingle));

  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  const float unit = item.scale / Face::kUnits;
  for (unsigned i = 0; i < count;) {
    int letter = int(glyphs[i].cluster);
    float pen = 0;
    for (; i < count && int(glyphs[i].cluster) == letter; ++i) {
      result.glyphs.push_back({letter, uint16_t(item.face->Id()), uint16_t(glyphs[i].codepoint),
                               pen + float(places[i].x_offset) * unit, float(places[i].y_offset) * unit});
      pen += float(places[i].x_advance) * unit;
    }
    int next = i < count ? int(glyphs[i].cluster) : item.end;
    for (int at = letter; at < next; ++at) {
      result.letters[at].advance = pen / float(next - letter);
      result.letters[at].joined = at > letter;
    }
  }
}

}  // namespace

ShapedText Shape(const TaggedText& tagged, const ShapeStyle& style) {
  const std::u32string& text = tagged.text;
  ShapedText result;
  result.letters.resize(text.size());
  result.glyphs.reserve(text.size());
  const Faces faces(style.font);
  const std::vector<uint8_t> chosen = faces.Empty() ? std::vector<uint8_t>() : faces.Choose(text);

  std::optional<Item> item;
  auto finish = [&](int end) {
    if (!item) return;
    item->end = end;
    ShapeItem(text, *item, result);
    item.reset();
  };
  size_t run = 0;
  for (int i = 0; i < int(text.size()); ++i) {
    while (run + 1 < tagged.runs.size() && tagged.runs[run + 1].first <= i) ++run;
    const TagState& tags = tagged.runs[run].state;
    ShapedText::Letter& letter = result.letters[i];
    letter.scale = tags.size > 0 ? tags.size / style.size : 1;
    letter.slanted = style.italic || tags.italic;
    letter.space = IsSpace(text[i]);
    letter.newline = IsNewline(text[i]);
    if (IsControl(text[i]) || chosen.empty()) {
      finish(i);
      if (text[i] == '\t') letter.advance = kTab * letter.scale;
      continue;
    }
    const Face* face = &faces.Get(chosen[i], style.bold || tags.bold);
    if (IsPictograph(text[i]) && !face->Has(text[i])) {
      finish(i);
      continue;
    }
    // Shaping takes much longer for long rows of marks.
    if (item && (item->face != face || item->scale != letter.scale || item->slanted != letter.slanted ||
                 i - item->first >= (IsMark(text[i]) ? 1000 : 500)))
      finish(i);
    if (!item) item = Item{i, i, face, letter.scale, letter.slanted};
  }
  finish(int(text.size()));
  const bool japanese = TextLanguage() == "ja", chinese = TextLanguage().starts_with("zh");
  for (size_t i = 1; i < text.size(); ++i) {
    ShapedText::Letter& letter = result.letters[i];
    letter.breakable = !letter.joined && MayBreak(text, i);
    letter.beginsWord = letter.breakable && (!japanese || BeginsWord(text, i));
    if (!letter.breakable) continue;
    letter.splitsNoWord =
        japanese && !(IsKatakana(text[i - 1]) && IsKatakana(text[i])) && !LettersOfWhole(text, i);
    letter.beginsSentence = (japanese || chinese) && EndsWith(U"。！？!?", text, i);
    letter.beginsClause = chinese && EndsWith(U"，：；…", text, i);
  }
  return result;
}

namespace {

using Letters = std::span<const ShapedText::Letter>;
using Place = bool ShapedText::Letter::*;

// The lines of a paragraph or a part of it, each as full as may be. `good` is where they begin best.
std::vector<TextLine> FillLines(Letters letters, int start, int count, float width, bool wrap,
                                Place good = &ShapedText::Letter::beginsWord) {
  std::vector<TextLine> lines;
  auto add = [&](int first, int end) {
    TextLine line{first, end, 0, 0};
    const bool wrapped = end > first && end < int(letters.size()) && !letters[end - 1].newline;
    int seen = end;
    while (wrapped && seen > first && letters[seen - 1].space) --seen;
    for (int i = first; i < end; ++i) {
      if (i < seen) line.width += letters[i].advance;
      line.scale = std::max(line.scale, letters[i].scale);
    }
    if (first == end) line.scale = 1;
    line.split = wrapped && !letters[end].breakable;
    lines.push_back(line);
  };
  auto fitsLine = [&](int word) {
    float length = letters[word].advance;
    for (int i = word + 1; i < count && length <= width && !(letters[i].*good); ++i)
      length += letters[i].advance;
    return length <= width;
  };
  int first = start, wordStart = start, partStart = start, letterStart = start;
  float used = 0;
  for (int i = start; i < count; ++i) {
    if (letters[i].breakable) partStart = i;
    if (letters[i].*good) wordStart = i;
    if (!letters[i].joined) letterStart = i;
    used += letters[i].advance;
    if (!wrap || letters[i].space || letters[i].newline || used <= width) continue;
    int end = partStart > first ? partStart : letterStart;
    if (wordStart > first && (wordStart == partStart || fitsLine(wordStart))) end = wordStart;
    if (end <= first) continue;  // a single letter is wider than the line
    add(first, end);
    first = end;
    used = 0;
    i = end - 1;
  }
  add(first, count);
  return lines;
}

// The same number of lines, but none much shorter than the others, unless that would cut more words.
void EvenOut(std::vector<TextLine>& lines, Letters letters, float width) {
  auto cuts = [&](const std::vector<TextLine>& broken) {
    int count = 0;
    for (size_t i = 0; i + 1 < broken.size(); ++i)
      count += !letters[broken[i].end - 1].space + !letters[broken[i].end].beginsWord;
    return count;
  };
  const int most = cuts(lines), first = lines.front().first, end = lines.back().end;
  float least = 0;
  for (const TextLine& line : lines) least += line.width / float(lines.size());
  for (int step = 0; step < 7; ++step) {
    float middle = (least + width) / 2;
    auto narrower = FillLines(letters, first, end, middle, true);
    bool isGood = narrower.size() == lines.size() && cuts(narrower) <= most;
    if (isGood) lines = std::move(narrower);
    (isGood ? width : least) = middle;
  }
}

// Japanese labels and bubbles keep phrases together, and a sentence that ends takes its line with it unless that costs another
// one. In a letter that would leave lines far too short, and a long label has no room for more of them. Chinese ones end their
// lines with signs where they can; all other Chinese fills its lines.
std::vector<TextLine> BreakParagraph(Letters letters, int first, int end, float width, bool balance) {
  constexpr float kLongLine = 12;
  constexpr size_t kFewLines = 4;
  const bool japanese = TextLanguage() == "ja";
  auto lines = FillLines(letters, first, end, width, true);
  if (lines.size() == 1) return lines;
  if (lines.size() > 2 && width >= kLongLine && japanese) {
    auto full = FillLines(letters, first, end, width, true, &ShapedText::Letter::splitsNoWord);
    if (!balance || full.size() < lines.size()) return full;
  }
  if (!balance && !japanese) return lines;
  for (Place best : {&ShapedText::Letter::beginsSentence, &ShapedText::Letter::beginsClause}) {
    for (int at = end - 1; at > first && lines.size() <= kFewLines; --at) {
      if (!(letters[at].*best)) continue;
      size_t before = FillLines(letters, first, at, width, true).size();
      if (before + FillLines(letters, at, end, width, true).size() > lines.size()) continue;
      lines = BreakParagraph(letters, first, at, width, balance);
      auto others = BreakParagraph(letters, at, end, width, balance);
      lines.insert(lines.end(), others.begin(), others.end());
      return lines;
    }
  }
  if (balance) EvenOut(lines, letters, width);
  return lines;
}

}  // namespace

std::vector<TextLine> BreakLines(const ShapedText& text, float width, bool wrap, bool balance) {
  const auto& letters = text.letters;
  const int count = int(letters.size());
  std::vector<TextLine> lines;
  for (int first = 0, end = 0; first <= count; first = end) {
    while (end < count && !letters[end].newline) ++end;
    const bool isLast = end == count;
    if (!isLast) ++end;
    auto paragraph = wrap ? BreakParagraph(letters, first, end, width, balance)
                          : FillLines(letters, first, end, width, false);
    lines.insert(lines.end(), paragraph.begin(), paragraph.end());
    if (isLast) break;
  }
  return lines;
}

}  // namespace engine
