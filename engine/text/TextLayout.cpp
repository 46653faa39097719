/*
 * Turns a text, a style and an area into placed lines and glyphs, and does so when a result is
 * asked for. The setters store their input and clear `shaped` or `set` where it matters; the
 * getters go through Shaped() or Set(), which redo what is stale. Shaping comes first and measures
 * in text sizes, then a size is chosen, lines are broken, and letters and glyphs get their places.
 * Places count upwards from the lower left corner of the area, whose own position is added on
 * reading or drawing.
 */
#include "engine/text/TextLayout.h"

#include "engine/base/Log.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextPicture.h"

namespace engine {

namespace {

// A line is this high and reaches so far above its baseline, in text sizes. With these the letters of all
// scripts stand in the middle.
constexpr float kLineHeight = 1.2f, kAscent = 0.97f;
// More characters than any window shows; a damaged reply must not stop the game.
constexpr size_t kMostLetters = 100000;
// std::clamp lets NaN through, since every comparison with it is false, so it has to be replaced
// first.
float Finite(float value, float otherwise = 0) { return std::isfinite(value) ? value : otherwise; }

// Sizes must stay above zero because Break() divides by them. The smallest is held to the largest,
// so that BestSize() searches an ordered range: 40 and 30 become 30 and 30.
TextStyle Sound(TextStyle style) {
  auto size = [](float value) { return std::clamp(Finite(value, 1), 0.001f, 10000.0f); };
  style.size = size(style.size);
  style.maxSize = size(style.maxSize);
  style.minSize = std::min(size(style.minSize), style.maxSize);
  style.lineSpacing = std::clamp(Finite(style.lineSpacing, 1), 0.0f, 100.0f);
  return style;
}

// In text sizes, as the lines are. Spacing counts between lines but not below the last: two lines
// of scale 1 with spacing 1.5 give 1.2 * 1.5 + 1.2 = 3.
float Height(const std::vector<TextLine>& lines, float spacing) {
  float height = 0;
  for (size_t i = 0; i < lines.size(); ++i)
    height += lines[i].scale * kLineHeight * (i + 1 < lines.size() ? spacing : 1);
  return height;
}

float Width(const std::vector<TextLine>& lines) {
  float width = 0;
  for (const TextLine& line : lines) width = std::max(width, line.width);
  return width;
}

}  // namespace

// Held by pointer, so the const getters of TextLayout can still fill in what is stale.
struct TextLayout::Parts {
  // A line in its place: from the lower left corner of the area.
  struct Line : TextLine {
    float x = 0, baseline = 0;
    // At size 20 a line of scale 1 reaches 19.4 above its baseline and 4.6 below it, 24 in all.
    float Top(float size) const { return baseline + kAscent * scale * size; }
    float Bottom(float size) const { return Top(size) - kLineHeight * scale * size; }
  };

  std::string text;
  TextStyle style;
  Rect area;
  int shown = -1;

  // `shaped` vouches for `tagged` and `shapes`, `set` for everything from `size` down. New shapes
  // also clear `set`.
  bool shaped = false, set = false;
  std::string language;
  std::shared_ptr<const Font> font;
  TaggedText tagged;
  ShapedText shapes;
  float size = 0;
  std::vector<Line> lines;
  // Letters of lines that were cut off keep 0 here.
  std::vector<float> left;  // where each letter begins, from the left edge of the area
  TextPicture picture;

  Parts& Shaped();
  Parts& Set();
  float PreferredSize() const { return style.bestFit ? style.maxSize : style.size; }
  float BestSize() const;
  // The width goes over in text sizes: 300 at size 20 is 15. The small extra keeps rounding from
  // pushing out a word that just fits.
  std::vector<TextLine> Break(float atSize, float width, bool wrap, bool balance = false) const {
    return BreakLines(shapes, width / atSize + 0.001f, wrap, balance);
  }
  void PlaceLines(const std::vector<TextLine>& broken);
  void PlaceGlyphs();
  const Line& LineOf(int letter) const;
  const Line& LineAt(float y) const;
  // Where a caret before the letter stands in this line.
  float CaretX(const Line& line, int letter) const;
  const TagState& Tags(int letter) const;
};

TextLayout::Parts& TextLayout::Parts::Shaped() {
  const std::shared_ptr<const Font>& wanted = style.font ? style.font : TextFont();
  // Language and default font can change without any setter being called, so they are compared on
  // each use.
  if (shaped && language == TextLanguage() && font == wanted) return *this;
  language = TextLanguage();
  font = wanted;
  if (style.tags) {
    tagged = ReadTags(text);
  } else {
    // One run from letter 0 stands for the whole text, so that looking up a run works without tags
    // too.
    tagged = {FromUtf8(text), {{0, {}}}, {}};
  }
  if (tagged.text.size() > kMostLetters) {
    LogWarning("Text: only ", kMostLetters, " of ", tagged.text.size(), " characters are shown");
    tagged.text.resize(kMostLetters);
  }
  // Size tags become scales against `style.size`, even with best fit: a tag of 30 in a style of 20
  // is 1.5, and at a fitted size of 10 its letters are 15.
  shapes = Shape(tagged, {font.get(), style.size, style.bold, style.italic});
  shaped = true;
  set = false;
  return *this;
}

TextLayout::Parts& TextLayout::Parts::Set() {
  // Must come before the test, as it may clear `set`.
  Shaped();
  if (set) return *this;
  size = style.bestFit ? BestSize() : style.size;
  // Only labels: in a text that is being typed letters would jump.
  const bool isLabel = style.bestFit || int(style.align) % 3 == 1;
  PlaceLines(Break(size, area.w, style.wrap, isLabel));
  PlaceGlyphs();
  set = true;
  return *this;
}

// Where lines break depends on the size, so it is searched for by halving. Eight steps leave 1/256
// of the range: between 10 and 42 the result is within 0.125. When no tried size fits, the
// smallest is returned untested. A line that cuts a word counts as not fitting.
float TextLayout::Parts::BestSize() const {
  auto fits = [&](float atSize) {
    auto broken = Break(atSize, area.w, style.wrap);
    return Width(broken) * atSize <= area.w * 1.001f &&
           Height(broken, style.lineSpacing) * atSize <= area.h * 1.001f &&
           std::none_of(broken.begin(), broken.end(), [](const TextLine& line) { return line.split; });
  };
  // Halving comes close to the largest size but does not reach it.
  if (fits(style.maxSize)) return style.maxSize;
  float fitting = style.minSize, tooLarge = style.maxSize;
  for (int step = 0; step < 8; ++step) {
    float middle = (fitting + tooLarge) / 2;
    (fits(middle) ? fitting : tooLarge) = middle;
  }
  return fitting;
}

void TextLayout::Parts::PlaceLines(const std::vector<TextLine>& broken) {
  // Alignments are numbered row by row: 5 is row 1, column 2, which is the middle height at the
  // right edge.
  const int column = int(style.align) % 3, row = int(style.align) / 3;
  std::vector<TextLine> kept = broken;
  if (style.truncate && !style.bestFit)
    while (kept.size() > 1 && Height(kept, style.lineSpacing) * size > area.h * 1.001f) kept.pop_back();
  float top = area.h - (area.h - Height(kept, style.lineSpacing) * size) * float(row) / 2;
  lines.clear();
  left.assign(shapes.letters.size(), 0);
  for (const TextLine& from : kept) {
    Line line{from};
    // Negative when the line is wider than the area: 120 in 100 gives -10 in the middle column, so
    // it juts out equally on both sides.
    line.x = (area.w - line.width * size) * float(column) / 2;
    line.baseline = top - kAscent * line.scale * size;
    top -= kLineHeight * line.scale * size * style.lineSpacing;
    float pen = line.x;
    for (int letter = line.first; letter < line.end; ++letter) {
      left[letter] = pen;
      pen += shapes.letters[letter].advance * size;
    }
    lines.push_back(line);
  }
}

// Lines and runs move forward together with the glyphs in a single pass, which relies on glyphs
// being in the order of their letters.
void TextLayout::Parts::PlaceGlyphs() {
  std::vector<TextPicture::Glyph> placed;
  placed.reserve(shapes.glyphs.size());
  size_t line = 0, run = 0;
  for (const ShapedText::Glyph& glyph : shapes.glyphs) {
    while (line < lines.size() && lines[line].end <= glyph.letter) ++line;
    // The remaining glyphs belong to lines that were cut off.
    if (line == lines.size()) break;
    while (run + 1 < tagged.runs.size() && tagged.runs[run + 1].first <= glyph.letter) ++run;
    const ShapedText::Letter& letter = shapes.letters[glyph.letter];
    if (letter.space) continue;
    placed.push_back({glyph.letter, glyph.face, glyph.glyph, letter.slanted,
                      tagged.text[glyph.letter] >= 0x2E80, left[glyph.letter] + glyph.x * size,
                      lines[line].baseline + glyph.y * size, letter.scale * size,
                      tagged.runs[run].state.color});
  }
  picture.SetGlyphs(std::move(placed));
}

const TextLayout::Parts::Line& TextLayout::Parts::LineOf(int letter) const {
  auto line =
      std::partition_point(lines.begin(), lines.end(), [&](const Line& l) { return l.end <= letter; });
  return line == lines.end() ? lines.back() : *line;
}

// Takes the first line whose bottom is not above `y`, so a point over the text gives the first
// line and one under it the last.
const TextLayout::Parts::Line& TextLayout::Parts::LineAt(float y) const {
  auto line =
      std::partition_point(lines.begin(), lines.end(), [&](const Line& l) { return l.Bottom(size) > y; });
  return line == lines.end() ? lines.back() : *line;
}

// At the line's end, `left` would already tell of the next line, so the caret goes behind the last
// letter instead. An index before the line counts as its start.
float TextLayout::Parts::CaretX(const Line& line, int letter) const {
  if (std::max(letter, line.first) < line.end) return left[std::max(letter, line.first)];
  return line.end > line.first ? left[line.end - 1] + shapes.letters[line.end - 1].advance * size : line.x;
}

// The last run that begins at or before the letter. The first run must begin at 0, or there is
// none to step back to.
const TagState& TextLayout::Parts::Tags(int letter) const {
  auto after = std::upper_bound(tagged.runs.begin(), tagged.runs.end(), letter,
                                [](int at, const TaggedText::Run& run) { return at < run.first; });
  return std::prev(after)->state;
}

TextLayout::TextLayout() : parts_(std::make_unique<Parts>()) {}
// Defined here, where Parts is complete, as its deletion requires. A layout that was moved from
// has no parts and may just be assigned to or destroyed.
TextLayout::~TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

void TextLayout::SetText(std::string_view text) {
  if (parts_->text == text) return;
  parts_->text = text;
  parts_->shaped = false;
}

void TextLayout::SetStyle(const TextStyle& style) {
  // Cleaned before comparing: NaN equals nothing, so a style with one would be shaped again at
  // each call.
  TextStyle sound = Sound(style);
  if (parts_->style == sound) return;
  parts_->style = sound;
  parts_->shaped = false;
}

void TextLayout::SetArea(const Rect& area) {
  Rect sound{Finite(area.x), Finite(area.y), std::max(0.0f, Finite(area.w)), std::max(0.0f, Finite(area.h))};
  // Moving the area keeps the lines, since their places are relative to its corner.
  if (sound.Size() != parts_->area.Size()) parts_->set = false;
  parts_->area = sound;
}

void TextLayout::SetShown(int characters) { parts_->shown = characters; }

const std::string& TextLayout::Text() const { return parts_->text; }
const TextStyle& TextLayout::Style() const { return parts_->style; }
const Rect& TextLayout::Area() const { return parts_->area; }
int TextLayout::Shown() const { return parts_->shown; }
// Counts characters after shaping, up to kMostLetters, not the bytes of Text().
int TextLayout::Length() const { return int(parts_->Shaped().shapes.letters.size()); }
int TextLayout::Lines() const { return int(parts_->Set().lines.size()); }
float TextLayout::Size() const { return parts_->Set().size; }

float TextLayout::PreferredWidth() const {
  Parts& parts = parts_->Shaped();
  // Without wrapping the width of 0 has no effect, and lines end at newlines alone.
  return Width(parts.Break(parts.PreferredSize(), 0, false)) * parts.PreferredSize();
}

// A negative width stands for that of the present area. NaN and infinity count as 0.
float TextLayout::PreferredHeight(float width) const {
  Parts& parts = parts_->Shaped();
  float size = parts.PreferredSize();
  auto lines = parts.Break(size, width < 0 ? parts.area.w : Finite(width), parts.style.wrap);
  return Height(lines, parts.style.lineSpacing) * size;
}

float TextLayout::Advance() const {
  Parts& parts = parts_->Shaped();
  float sum = 0;
  for (const ShapedText::Letter& letter : parts.shapes.letters) sum += letter.advance;
  return sum * parts.PreferredSize();
}

Rect TextLayout::Caret(int index) const {
  Parts& parts = parts_->Set();
  const Parts::Line& line = parts.LineOf(index);
  float bottom = line.Bottom(parts.size);
  return {parts.area.x + parts.CaretX(line, index), parts.area.y + bottom, 0, line.Top(parts.size) - bottom};
}

int TextLayout::IndexAt(Vec2 point) const {
  Parts& parts = parts_->Set();
  const auto& letters = parts.shapes.letters;
  const Parts::Line& line = parts.LineAt(point.y - parts.area.y);
  // The position at a line's end is also the start of the next line, where LineOf() would show the
  // caret.
  int last = line.end;
  // What ends a line hangs over its edge: the caret stays before it.
  if (last > line.first &&
      (letters[last - 1].newline || (letters[last - 1].space && &line != &parts.lines.back())))
    --last;
  int nearest = line.first;
  float distance = std::numeric_limits<float>::max();
  // Includes the position behind the last letter. Between two equally near ones the earlier wins,
  // and joined letters have no caret between them.
  for (int index = line.first; index <= last; ++index) {
    if (index < int(letters.size()) && letters[index].joined) continue;
    float away = std::abs(parts.CaretX(line, index) - (point.x - parts.area.x));
    if (away < distance) nearest = index, distance = away;
  }
  return nearest;
}

// One rectangle for each line touched, `last` not included. An empty or reversed range gives none.
std::vector<Rect> TextLayout::Selection(int first, int last) const {
  Parts& parts = parts_->Set();
  std::vector<Rect> areas;
  for (const Parts::Line& line : parts.lines) {
    int from = std::max(first, line.first), to = std::min(last, line.end);
    if (from >= to) continue;
    float x = parts.CaretX(line, from), bottom = line.Bottom(parts.size);
    areas.push_back(
        {parts.area.x + x, parts.area.y + bottom, parts.CaretX(line, to) - x, line.Top(parts.size) - bottom});
  }
  return areas;
}

const std::string* TextLayout::LinkAt(Vec2 point) const {
  Parts& parts = parts_->Set();
  if (parts.tagged.links.empty()) return nullptr;
  Vec2 at = point - parts.area.Min();
  const Parts::Line& line = parts.LineAt(at.y);
  // LineAt() gives a line for any height, so points above or below the text must be turned away
  // here.
  if (at.y >= line.Top(parts.size) || at.y < line.Bottom(parts.size)) return nullptr;
  for (int letter = line.first; letter < line.end; ++letter) {
    if (at.x < parts.CaretX(line, letter) || at.x >= parts.CaretX(line, letter + 1)) continue;
    int link = parts.Tags(letter).link;
    // Points into `tagged`, so it holds until the text is shaped again.
    return link < 0 ? nullptr : &parts.tagged.links[link];
  }
  return nullptr;
}

void TextLayout::Draw(DrawList& list, const DrawPlace& place, const Affine& toScreen, const Color& tint,
                      Look look) {
  Parts& parts = parts_->Set();
  parts.picture.Draw(list, place,
                     {toScreen.ax, toScreen.ay, toScreen.Point(Vec3(parts.area.Min())), tint, color,
                      outlineColor, shadowColor, outlineWidth, shadowOffset, look, parts.shown});
}

}  // namespace engine
