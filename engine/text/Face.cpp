#include "engine/text/Face.h"

#include <freetype/freetype.h>
#include <freetype/ftoutln.h>
#include <freetype/ftstroke.h>
#include <harfbuzz/hb-ot.h>
#include <harfbuzz/hb.h>

namespace engine {

namespace {

// Every face that was opened, by its number. They live as long as the program: pictures refer to them.
std::vector<std::shared_ptr<Face>>& Faces() {
  static std::vector<std::shared_ptr<Face>> faces;
  return faces;
}

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

// A layer of cover for a whole picture.
using Cover = std::vector<uint8_t>;

Cover Fill(FT_Outline outline, const FT_BBox& box, int width, int height) {
  Cover cover(size_t(width) * height);
  FT_Bitmap bitmap{};
  bitmap.width = unsigned(width);
  bitmap.rows = unsigned(height);
  bitmap.pitch = width;
  bitmap.buffer = cover.data();
  bitmap.num_grays = 256;
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  FT_Outline_Translate(&outline, -box.xMin, -box.yMin);
  FT_Outline_Get_Bitmap(Library(), &outline, &bitmap);
  FT_Outline_Translate(&outline, box.xMin, box.yMin);
  return cover;
}

// Takes the inside out of an outline, so that it does not shine through a fading text. A pixel along the edge
// stays below the shape.
void Hollow(Cover& line, const Cover& shape, int width, int height) {
  for (int y = 1; y + 1 < height; ++y)
    for (int x = 1; x + 1 < width; ++x) {
      uint8_t least = 255;
      for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx) least = std::min(least, shape[size_t(y + dy) * width + x + dx]);
      uint8_t& cover = line[size_t(y) * width + x];
      cover = uint8_t(cover * (255 - least) / 255);
    }
}

}  // namespace

std::shared_ptr<Face> Face::Open(const std::string& file) {
  static std::map<std::string, std::shared_ptr<Face>> opened;
  auto [entry, isNew] = opened.try_emplace(file);
  if (!isNew) return entry->second;
  hb_blob_t* blob = hb_blob_create_from_file_or_fail(file.c_str());
  if (!blob) return nullptr;
  unsigned length = 0;
  const char* bytes = hb_blob_get_data(blob, &length);
  FT_Face shapes = nullptr;
  if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes), length, 0, &shapes) ||
      !FT_IS_SCALABLE(shapes)) {
    if (shapes) FT_Done_Face(shapes);
    hb_blob_destroy(blob);
    return nullptr;
  }
  hb_face_t* tables = hb_face_create(blob, 0);
  std::shared_ptr<Face> face(new Face);
  face->shapes_ = shapes;
  face->shaper_ = hb_font_create(tables);
  hb_font_set_scale(face->shaper_, kUnits, kUnits);
  hb_face_destroy(tables);
  hb_blob_destroy(blob);  // the tables hold it
  face->id_ = int(Faces().size());
  Faces().push_back(face);
  return entry->second = face;
}

Face* Face::ById(int id) { return Faces()[id].get(); }

Face::~Face() {
  FT_Done_Face(shapes_);
  hb_font_destroy(shaper_);
}

bool Face::Has(char32_t character) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

GlyphPicture Face::Draw(const GlyphKey& key) const {
  GlyphPicture picture;
  if (FT_Set_Char_Size(shapes_, 0, key.size * 16, 72, 72) ||
      FT_Load_Glyph(shapes_, key.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) ||
      shapes_->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
    return picture;
  FT_Outline& shape = shapes_->glyph->outline;
  if (key.slanted) {
    const FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
    FT_Outline_Transform(&shape, &slant);
  }
  FT_Outline_Translate(&shape, key.shift * 16, 0);

  FT_Glyph around = nullptr;  // the shape with its outline
  if (key.line) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(Library(), &stroker);
    FT_Stroker_Set(stroker, key.line * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Get_Glyph(shapes_->glyph, &around);
    FT_Glyph_Stroke(&around, stroker, true);
    FT_Stroker_Done(stroker);
  }
  FT_Outline& outer = around ? reinterpret_cast<FT_OutlineGlyph>(around)->outline : shape;
  FT_BBox box;
  FT_Outline_Get_CBox(&outer, &box);
  if (box.xMin >= box.xMax || box.yMin >= box.yMax) {
    FT_Done_Glyph(around);
    return picture;
  }
  // Whole pixels and one more all around, so that edges stay smooth when the picture is drawn between pixels.
  box.xMin = (box.xMin & ~63) - 64;
  box.yMin = (box.yMin & ~63) - 64;
  box.xMax = ((box.xMax + 63) & ~63) + 64;
  box.yMax = ((box.yMax + 63) & ~63) + 64;
  picture.width = int((box.xMax - box.xMin) / 64);
  picture.height = int((box.yMax - box.yMin) / 64);
  picture.left = int(box.xMin / 64);
  picture.top = int(box.yMax / 64);
  picture.cover = Fill(outer, box, picture.width, picture.height);
  if (around) {
    Cover inside = Fill(shape, box, picture.width, picture.height);
    for (size_t i = 0; i < inside.size(); ++i) picture.cover[i] = std::max(picture.cover[i], inside[i]);
    if (!key.solid) Hollow(picture.cover, inside, picture.width, picture.height);
    FT_Done_Glyph(around);
  }
  return picture;
}

}  // namespace engine
