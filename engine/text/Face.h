#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

// Which picture of a character shape is wanted.
struct GlyphKey {
  uint16_t face = 0;   // Face::Id()
  uint16_t glyph = 0;  // as numbered in the font file
  uint16_t size = 0;   // in quarters of a pixel
  uint8_t line = 0;    // the width of the outline in quarters of a pixel; 0: the shape itself
  uint8_t shift = 0;   // to the right, in quarters of a pixel, 0 to 3
  bool slanted = false;
  bool solid = false;  // an outline with its inside filled, for shadows

  bool operator==(const GlyphKey&) const = default;
};

// How much each pixel is covered, top row first, and where the picture lies from the pen's place.
struct GlyphPicture {
  int width = 0, height = 0;
  int left = 0, top = 0;  // pixels to its left edge, and up to its upper edge
  std::vector<uint8_t> cover;
};

// One font file: which characters it has, and their shapes.
class Face {
 public:
  // Each file is opened once. Null when it is missing or damaged.
  static std::shared_ptr<Face> Open(const std::string& file);
  static constexpr int kUnits = 4096;
  static Face* ById(int id);
  ~Face();
  Face(const Face&) = delete;

  int Id() const { return id_; }
  bool Has(char32_t character) const;
  // Its measures are in kUnits to the text size.
  hb_font_t* Shaper() const { return shaper_; }
  // An empty picture when the shape cannot be drawn.
  GlyphPicture Draw(const GlyphKey& key) const;

 private:
  Face() = default;

  int id_ = 0;
  hb_font_t* shaper_ = nullptr;
  FT_FaceRec_* shapes_ = nullptr;
};

}  // namespace engine
