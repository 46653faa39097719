#pragma once
#include <optional>
#include <vector>

#include "engine/graphics/DrawList.h"

namespace engine {

// What letters of a colour are drawn in, beside the colour of their outline; as they are until this is set.
using LetterShade = Color (*)(const Color& letters, const Color& outline);
void SetLetterShade(LetterShade shade);

// The letters of a text in their places, ready to be drawn. Keeps its quads while nothing changes.
class TextPicture {
 public:
  struct Glyph {
    int letter;
    uint16_t face, glyph;
    bool slanted;
    bool wide;   // as Chinese letters: may stand at whole pixels
    float x, y;  // where the pen stands
    float size;
    std::optional<Color> color;  // by a tag
  };
  // All that the quads depend on besides the letters.
  struct Ink {
    Vec3 right, up, origin;  // a unit to the right and up, and the place of (0, 0), in screen pixels
    Color tint, color, outlineColor, shadowColor;
    float outlineWidth;
    Vec2 shadowOffset;
    Look look;
    int shown;

    bool operator==(const Ink&) const = default;
  };

  void SetGlyphs(std::vector<Glyph> glyphs);
  void Draw(DrawList& list, const DrawPlace& place, const Ink& ink);

 private:
  // Quads from one glyph page.
  struct Batch {
    int page;
    std::vector<Vertex> vertices;
  };
  // Which of the pictures of a letter is wanted.
  struct Layer {
    float line;  // the width of its outline
    bool solid;
    Vec2 offset;
    const Color* color;  // null: each letter's own
  };

  void Build(const Ink& ink);
  void AddLayer(const Ink& ink, const Layer& layer);
  bool Corners(const Glyph& glyph, const Ink& ink, const Layer& layer, Vertex* corners, int& page);

  std::vector<Glyph> glyphs_;
  std::vector<Batch> batches_;
  std::optional<Ink> drawn_;
  int pagesVersion_ = 0;
  float scale_ = 0;  // pixels in a unit, as the letters' pictures were chosen
  bool changed_ = true;
  bool crisp_ = false;  // drawn pixel by pixel, as the text stands still
};

}  // namespace engine
