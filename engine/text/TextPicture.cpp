/*
 * Turns placed letters into textured quads and keeps them in batches until the ink, the letters or
 * the version of the glyph pages change. SetGlyphs stores the letters, Draw decides whether Build
 * must run, and then copies the batches into the draw list. Build adds shadow, outline and letters
 * as layers, back to front; Corners finds the picture and quad of one letter. Upright text that
 * stands still is snapped to screen pixels, while moving text reuses pictures of a nearby size.
 */
#include "engine/text/TextPicture.h"

#include "engine/text/GlyphPages.h"

namespace engine {

namespace {

LetterShade letterShade = nullptr;

// Larger letters are drawn at this size and stretched.
constexpr float kLargestPicture = 256;
// How much letters are stretched or shrunk while their text moves, before they are drawn anew.
constexpr float kMostStretched = 1.4f, kMostShrunk = 0.35f;

// In quarter pixels within the limits: 20.3 pixels become 81. Nearly equal sizes so share one
// glyph picture.
uint16_t Quarters(float pixels, int least, int most) {
  return uint16_t(std::clamp(std::lround(pixels * 4), long(least), long(most)));
}

bool SamePlace(const TextPicture::Ink& a, const TextPicture::Ink& b) {
  return a.right == b.right && a.up == b.up && a.origin == b.origin;
}

bool IsUpright(const TextPicture::Ink& ink) {
  return ink.right.y == 0 && ink.up.x == 0 && ink.right.x > 0 &&
         std::abs(ink.right.x - ink.up.y) < ink.right.x * 0.001f;
}

}  // namespace

void SetLetterShade(LetterShade shade) { letterShade = shade; }

void TextPicture::SetGlyphs(std::vector<Glyph> glyphs) {
  glyphs_ = std::move(glyphs);
  changed_ = true;
}

void TextPicture::Draw(DrawList& list, const DrawPlace& place, const Ink& ink) {
  float scale = std::max(ink.right.xy().Length(), ink.up.xy().Length());
  // Written as a negation so that a NaN scale is turned away too.
  if (!(scale > 0 && scale < 1e6f) || !std::isfinite(ink.origin.x + ink.origin.y)) return;
  // The first draw counts as standing still. Upright text that moved turns crisp at the first draw
  // that finds it in the same place, which forces a rebuild at the exact scale.
  bool still = !drawn_ || SamePlace(*drawn_, ink), crisp = still && IsUpright(ink);
  if (changed_ || crisp != crisp_ || drawn_ != ink || pagesVersion_ != Glyphs().Version()) {
    // While the text moves, the scale of its pictures is kept: 2 stays until the text needs more
    // than 2.8 or less than 0.7.
    if (still || scale > scale_ * kMostStretched || scale < scale_ * kMostShrunk) scale_ = scale;
    crisp_ = crisp;
    Build(ink);
    drawn_ = ink;
    changed_ = false;
    pagesVersion_ = Glyphs().Version();
  }
  for (const Batch& batch : batches_)
    std::copy(batch.vertices.begin(), batch.vertices.end(),
              list.Add(place, Glyphs().UsePage(batch.page), int(batch.vertices.size() / 4)));
}

void TextPicture::Build(const Ink& ink) {
  batches_.clear();
  float line = ink.outlineColor.a > 0 ? std::max(0.0f, ink.outlineWidth) : 0;
  if (ink.shadowOffset != Vec2{} && ink.shadowColor.a > 0)
    AddLayer(ink, {line, true, ink.shadowOffset, &ink.shadowColor});
  if (line > 0) AddLayer(ink, {line, false, {}, &ink.outlineColor});
  AddLayer(ink, {0, false, {}, nullptr});
}

void TextPicture::AddLayer(const Ink& ink, const Layer& layer) {
  // Batches of earlier layers are not reused, or quads of this layer would slip behind theirs.
  const size_t first = batches_.size();
  for (const Glyph& glyph : glyphs_) {
    // Relies on the glyphs standing in ascending order of letter.
    if (ink.shown >= 0 && glyph.letter >= ink.shown) break;
    Vertex corners[4];
    int page = 0;
    if (!Corners(glyph, ink, layer, corners, page)) continue;
    Color color = layer.color ? *layer.color : glyph.color.value_or(ink.color);
    if (!layer.color && letterShade) color = letterShade(color, ink.outlineColor);
    color = ink.tint * color;
    // ink.color already carries its alpha; the other colours take it on here, so that shadow,
    // outline and tagged letters fade with the text.
    if (layer.color || glyph.color) color.a *= ink.color.a;
    for (Vertex& corner : corners) {
      corner.color = PackColor(color);
      corner.look = ink.look;
    }
    size_t batch = first;
    while (batch < batches_.size() && batches_[batch].page != page) ++batch;
    if (batch == batches_.size()) batches_.push_back({page, {}});
    batches_[batch].vertices.insert(batches_[batch].vertices.end(), corners, corners + 4);
  }
}

// False when there is nothing to see of it.
bool TextPicture::Corners(const Glyph& glyph, const Ink& ink, const Layer& layer, Vertex* corners,
                          int& page) {
  const float pixels = glyph.size * scale_;
  GlyphKey key{glyph.face, glyph.glyph};
  key.size = Quarters(pixels, 8, int(kLargestPicture * 4));
  key.slanted = glyph.slanted;
  // 300 pixels are capped at 256, so zoom is about 0.85 and unit enlarges the quad again.
  const float zoom = key.size / (4 * pixels);  // of the picture
  if (layer.line > 0) {
    key.line = uint8_t(Quarters(layer.line * scale_ * std::min(zoom, 1.0f), 1, 255));
    key.solid = layer.solid;
  }
  const Vec2 pen = Vec2{glyph.x, glyph.y} + layer.offset;
  auto toScreen = [&](Vec2 p) { return (ink.origin + ink.right * p.x + ink.up * p.y).xy(); };

  const bool pixelByPixel = crisp_ && pixels <= kLargestPicture && pixels >= 2;
  Vec2 at = toScreen(pen);
  if (pixelByPixel) {
    // An x of 10.3 becomes 10.25: the quad stands at 10 and a shift of 1 carries the quarter
    // pixel.
    float x = glyph.wide ? std::round(at.x) : std::round(at.x * 4) / 4;
    at = {std::floor(x), std::round(at.y)};
    key.shift = uint8_t((x - at.x) * 4);
  }
  const GlyphPages::Place& place = Glyphs().Find(key);
  if (!place.width) return false;
  page = place.page;
  const float left = place.left, right = left + place.width, top = place.top, bottom = top - place.height;
  const float unit = 1 / (scale_ * zoom);  // of a picture's pixel, in the text's own measure
  auto corner = [&](float x, float y) {
    Vec2 p = pixelByPixel ? at + Vec2{x, y} : toScreen(pen + Vec2{x, y} * unit);
    return Vertex{p.x, p.y, (place.x + x - left) / GlyphPages::kWidth,
                  (place.y + top - y) / GlyphPages::kHeight};
  };
  corners[0] = corner(left, bottom);
  corners[1] = corner(right, bottom);
  corners[2] = corner(right, top);
  corners[3] = corner(left, top);
  return true;
}

}  // namespace engine
