#include "engine/text/Face.h"

#include <freetype/freetype.h>
#include <freetype/ftoutln.h>
#include <harfbuzz/hb-ot.h>
#include <harfbuzz/hb.h>

namespace engine {

namespace {

// Every face that was opened, by its number. They live as long as the program: pictures refer to them.
std::vector<std::shared_ptr<Face>>& AllFaces() {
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

// The shape and all that lies within `radius` pixels of it. As much of the picture's edge has to be empty.
Cover Widened(const Cover& shape, int width, float radius) {
  // Rows lie one after another with empty edges between them, so a step to the side never meets another row's
  // shape. A pixel reaches farther the more of it is covered.
  constexpr int kAtOnce = 16;
  constexpr int16_t kEmpty = -1024;
  const int reach = int(std::ceil(radius)), margin = reach * (width + 1);
  const size_t size = (shape.size() + kAtOnce - 1) / kAtOnce * kAtOnce;
  std::vector<int16_t> from(size + 2 * size_t(margin), kEmpty), wide(size);
  for (size_t i = 0; i < shape.size(); ++i)
    if (shape[i]) from[margin + i] = shape[i];
  for (int y = -reach; y <= reach; ++y)
    for (int x = -reach; x <= reach; ++x) {
      const float left = radius - std::hypot(float(x), float(y));
      if (left <= -1) continue;
      const int16_t more = int16_t(std::lround(255 * std::min(left, 1.0f)));
      const int16_t* near = &from[margin + y * width + x];
      for (size_t i = 0; i < size; i += kAtOnce) {
        int16_t* __restrict to = &wide[i];
        for (int k = 0; k < kAtOnce; ++k) to[k] = std::max(to[k], int16_t(near[i + k] + more));
      }
    }
  Cover cover(shape.size());
  for (size_t i = 0; i < cover.size(); ++i) cover[i] = uint8_t(std::min<int16_t>(wide[i], 255));
  return cover;
}

// Takes the inside out of an outline, so that it does not shine through a fading text. A pixel along the edge
// stays below the shape.
void Hollow(Cover& line, const Cover& shape, int width) {
  const size_t row = size_t(width);
  Cover least(shape.size());  // of three pixels above each other
  for (size_t i = row; i + row < shape.size(); ++i)
    least[i] = std::min({shape[i - row], shape[i], shape[i + row]});
  for (size_t i = row + 1; i + row + 1 < line.size(); ++i)
    line[i] = uint8_t(line[i] * (255 - std::min({least[i - 1], least[i], least[i + 1]})) / 255);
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
  face->id_ = int(AllFaces().size());
  AllFaces().push_back(face);
  return entry->second = face;
}

Face* Face::ById(int id) { return AllFaces()[id].get(); }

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

  FT_BBox box;
  FT_Outline_Get_CBox(&shape, &box);
  if (box.xMin >= box.xMax || box.yMin >= box.yMax) return picture;
  // Whole pixels and one more all around, so that edges stay smooth when the picture is drawn between pixels.
  const float line = key.line / 4.0f;
  const FT_Pos edge = 64 * (1 + FT_Pos(std::ceil(line)));
  box.xMin = (box.xMin & ~63) - edge;
  box.yMin = (box.yMin & ~63) - edge;
  box.xMax = ((box.xMax + 63) & ~63) + edge;
  box.yMax = ((box.yMax + 63) & ~63) + edge;
  picture.width = int((box.xMax - box.xMin) / 64);
  picture.height = int((box.yMax - box.yMin) / 64);
  picture.left = int(box.xMin / 64);
  picture.top = int(box.yMax / 64);
  picture.cover = Fill(shape, box, picture.width, picture.height);
  if (key.line) {
    Cover wide = Widened(picture.cover, picture.width, line);
    if (!key.solid) Hollow(wide, picture.cover, picture.width);
    picture.cover = std::move(wide);
  }
  return picture;
}

}  // namespace engine
