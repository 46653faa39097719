/*
 * Keeps drawn character pictures on shared textures, so that a key is not drawn again while its
 * page lasts. Find looks a key up, or draws it, reserves room in a row of a page and copies the
 * picture there. When room runs out, the page unused for longest may be emptied, which forgets its
 * places and raises the version. Whoever stores places can tell from Version that they may be
 * stale.
 */
#include "engine/text/GlyphPages.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/graphics/Gl.h"

namespace engine {

// Pages in use on the screen are never emptied: then there may be more, up to the second number.
static constexpr size_t kPages = 8, kMostPages = 24;

// The fields lie side by side without overlap, as shift stays within 0 to 3 and so needs only bits
// 56 and 57.
size_t GlyphPages::Hash::operator()(const GlyphKey& key) const {
  uint64_t bits = uint64_t(key.glyph) | uint64_t(key.size) << 16 | uint64_t(key.face) << 32 |
                  uint64_t(key.line) << 48 | uint64_t(key.shift) << 56 | uint64_t(key.slanted) << 58 |
                  uint64_t(key.solid) << 59;
  bits *= 0x9E3779B97F4A7C15u;
  // The product mixes upwards; folding its upper half down lets all fields count in the low bits.
  return bits ^ bits >> 32;
}

const GlyphPages::Place& GlyphPages::Find(const GlyphKey& key) {
  auto found = places_.find(key);
  if (found != places_.end()) {
    if (found->second.width) pages_[found->second.page].lastFrame = Clock::Frame();
    return found->second;
  }
  // Not stored under the key, so the next Find tries again when there may be room.
  static const Place kNothing;
  GlyphPicture picture = Face::ById(key.face)->Draw(key);
  Place place;
  if (picture.width > 0) {
    if (!Reserve(picture.width, picture.height, place)) return kNothing;
    place.left = int16_t(picture.left);
    place.top = int16_t(picture.top);
    Page& page = pages_[place.page];
    page.lastFrame = Clock::Frame();
    page.texture->Cover(place.x, place.y, picture.width, picture.height, picture.cover);
  }
  // Empty pictures are stored too, with width 0 and no page, so they are not drawn again.
  return places_.emplace(key, place).first->second;
}

const std::shared_ptr<Texture>& GlyphPages::UsePage(int page) {
  pages_[page].lastFrame = Clock::Frame();
  return pages_[page].texture;
}

int GlyphPages::Version() {
  // What was on the graphics card is gone with it.
  if (context_ != GraphicsContext()) {
    if (context_ != 0)
      for (size_t page = 0; page < pages_.size(); ++page) Empty(int(page));
    context_ = GraphicsContext();
  }
  return version_;
}

// Finds room in a row that is little higher than the picture, or begins one.
bool GlyphPages::Page::Reserve(int width, int height, Place& place) {
  Row* best = nullptr;
  // A picture 20 high fits rows 20 to 29 high, and the lowest of them is taken to waste little.
  for (Row& row : rows)
    if (row.height >= height && row.height <= height + height / 4 + 4 && row.used + width <= kWidth &&
        (!best || row.height < best->height))
      best = &row;
  if (!best) {
    int bottom = rows.empty() ? 0 : rows.back().y + rows.back().height;
    if (bottom + height > kHeight || width > kWidth) return false;
    // Rounded up to a multiple of 4, so 21 begins a row of 24 that similar heights can share, but
    // never past the bottom of the page.
    best = &rows.emplace_back(Row{bottom, std::min((height + 3) & ~3, kHeight - bottom), 0});
  }
  place.x = uint16_t(best->used);
  place.y = uint16_t(best->y);
  place.width = uint16_t(width);
  place.height = uint16_t(height);
  best->used += width;
  return true;
}

bool GlyphPages::Reserve(int width, int height, Place& place) {
  for (place.page = 0; place.page < pages_.size(); ++place.page)
    if (pages_[place.page].Reserve(width, height, place)) return true;
  auto older = [](const Page& a, const Page& b) { return a.lastFrame < b.lastFrame; };
  auto oldest = std::min_element(pages_.begin(), pages_.end(), older);
  // In frame 10 a page last used in frame 8 may go, one used in frame 9 may not. Testing the size
  // first also ensures that oldest points to a page.
  if (pages_.size() >= kPages && oldest->lastFrame + 1 < Clock::Frame()) {
    place.page = uint16_t(oldest - pages_.begin());
    Empty(place.page);
  } else if (pages_.size() < kMostPages) {
    pages_.push_back({Texture::OfLetters(kWidth, kHeight)});
  } else {
    return false;
  }
  return pages_[place.page].Reserve(width, height, place);
}

// Lists of this frame may still hold the old texture: it is not written again.
void GlyphPages::Empty(int page) {
  pages_[page] = {Texture::OfLetters(kWidth, kHeight)};
  // Places of empty pictures stay, as they lie on no page.
  std::erase_if(places_, [&](const auto& entry) { return entry.second.width && entry.second.page == page; });
  ++version_;
}

GlyphPages& Glyphs() {
  static GlyphPages pages;
  return pages;
}

}  // namespace engine
