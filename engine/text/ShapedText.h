#pragma once
#include <string>
#include <vector>

#include "engine/text/Font.h"
#include "engine/text/TextTags.h"

namespace engine {

// The shapes of a text before it is set in lines. All measures are parts of the text size, which may so
// change without shaping again.
struct ShapedText {
  struct Glyph {
    int letter;
    uint16_t face, glyph;
    float x, y;  // from where its letter begins
  };
  // One for each character.
  struct Letter {
    float advance = 0;
    float scale = 1;  // by a size tag
    bool slanted = false;
    bool space = false;       // may hang over the edge
    bool newline = false;     // ends its line
    bool joined = false;      // makes one picture with the letter before
    bool breakable = false;   // a line may begin here
    bool beginsWord = false;  // a better place for it, where a language has no spaces
    // Japanese only. A long text may break here: no name or short word is cut.
    bool splitsNoWord = false;
    // Japanese and Chinese.
    bool beginsSentence = false;
    bool beginsClause = false;  // Chinese only
  };
  std::vector<Glyph> glyphs;  // in the order of their letters
  std::vector<Letter> letters;
};

struct ShapeStyle {
  const Font* font;
  float size;
  bool bold, italic;
};
ShapedText Shape(const TaggedText& text, const ShapeStyle& style);

struct TextLine {
  int first, end;      // letters, with the newline or the spaces at its end
  float width;         // without spaces that hang over
  float scale;         // of its largest letter
  bool split = false;  // ends within a word, for want of room
};
// Always at least one line. Every line takes at least one letter, however narrow the width. With `balance` the
// lines of a paragraph are about as long as each other: no word stands alone in the last one.
std::vector<TextLine> BreakLines(const ShapedText& text, float width, bool wrap, bool balance);

}  // namespace engine
