/*
 * Gathers the quads of a frame with their place, texture, material and clip, and puts them in
 * drawing order. Add packs the place into two 64-bit numbers, so that sorting is a plain
 * comparison of numbers. Clips are kept by index and stay until Clear, because entries refer to
 * them after they are popped. Sorted reorders the entries themselves but leaves the vertices where
 * they are, each entry knowing its first one.
 */
#include "engine/graphics/DrawList.h"

#include <bit>

namespace engine {

// In the lowest bits of an entry's place: shapes behind a picture come before it.
static constexpr uint64_t kFront = 1;

// Numbers that compare as the floats do.
static uint32_t Comparable(float value) {
  // Negative values have all bits flipped, so that the larger amount becomes the smaller number;
  // others get the top bit. So -1 gives 0x407FFFFF, 0 gives 0x80000000 and 1 gives 0xBF800000.
  uint32_t bits = std::bit_cast<uint32_t>(value + 0.0f);  // -0 becomes 0
  return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}

void DrawList::Clear() {
  entries_.clear();
  vertices_.clear();
  clips_.clear();
  clipStack_.clear();
  held_.clear();
}

void DrawList::PushClip(const Rect& screen) {
  const Rect* current = Clip();
  clips_.push_back(current ? Intersection(*current, screen) : screen);
  clipStack_.push_back(int32_t(clips_.size()) - 1);
}

void DrawList::PopClip() {
  if (!clipStack_.empty()) clipStack_.pop_back();
}

const Rect* DrawList::Clip() const { return clipStack_.empty() ? nullptr : &clips_[clipStack_.back()]; }

Vertex* DrawList::Add(const DrawPlace& place, const std::shared_ptr<Texture>& texture, int quads,
                      const std::shared_ptr<Material>& material) {
  size_t first = vertices_.size();
  if (quads <= 0) return vertices_.data() + first;
  // Flipping the sign bit makes signed values compare as unsigned ones: the layers -1, 0 and 1
  // become 0x7FFF, 0x8000 and 0x8001.
  uint64_t layer = uint16_t(place.layer) ^ 0x8000u, order = uint32_t(place.order) ^ 0x80000000u;
  // Inverted, so that a greater depth sorts first.
  uint64_t depth = ~Comparable(place.depth);
  const Entry* last = entries_.empty() ? nullptr : &entries_.back();
  // Entries hold bare pointers, so the texture is kept alive here. What the last entry uses is
  // already held.
  if (texture && !(last && last->texture == texture.get())) held_.push_back(texture);
  if (material && !(last && last->material == material.get())) held_.push_back(material);
  // From the top, `high` has 16 bits of layer, 32 of order and the upper half of the depth; `low`
  // has the other half, 32 bits of tree and the kFront bit.
  entries_.push_back({layer << 48 | order << 16 | depth >> 16,
                      depth << 48 | uint64_t(place.tree) << 16 | kFront, uint32_t(first), uint32_t(quads),
                      texture.get(), material.get(), clipStack_.empty() ? -1 : clipStack_.back()});
  vertices_.resize(first + size_t(quads) * 4);
  return &vertices_[first];
}

void DrawList::AddOutline(size_t mark, const Color& color, float width) {
  // Taken before copies are added, so they are not outlined in turn. The mark is an index, so it
  // no longer fits once Sorted has reordered the entries.
  size_t end = entries_.size();
  constexpr float kSlant = 0.70710678f;
  for (Vec2 way : {Vec2{1, 0},
                   {kSlant, kSlant},
                   {0, 1},
                   {-kSlant, kSlant},
                   {-1, 0},
                   {-kSlant, -kSlant},
                   {0, -1},
                   {kSlant, -kSlant}})
    AddShapes(mark, end, color, way * width);
}

void DrawList::AddShapes(size_t from, size_t to, const Color& color, Vec2 offset) {
  for (size_t i = from; i < to; ++i) {
    // A copy, since the push_back below may move the entries.
    Entry shape = entries_[i];
    if (!(shape.low & kFront)) continue;
    size_t first = vertices_.size(), count = size_t(shape.quads) * 4;
    vertices_.resize(first + count);
    for (size_t v = 0; v < count; ++v) {
      Vertex vertex = vertices_[shape.first + v];
      vertex.x += offset.x;
      vertex.y += offset.y;
      // The copies add up, and would darken a picture through which they are seen.
      float alpha = float(vertex.color >> 24) / 255;
      // At an alpha of 0.5, one copy of an opaque colour gets about 0.06, and eight on top of each
      // other about 0.4.
      vertex.color = PackColor(color.WithAlpha(color.a * alpha * alpha * alpha * alpha));
      vertex.look = {.flat = 255};
      vertices_[first + v] = vertex;
    }
    // One less than the picture's own number, so the shape sorts just before it.
    shape.low &= ~kFront;
    shape.first = uint32_t(first);
    shape.material = nullptr;
    entries_.push_back(shape);
  }
}

std::span<const DrawList::Entry> DrawList::Sorted() {
  auto before = [](const Entry& a, const Entry& b) {
    return a.high != b.high ? a.high < b.high : a.low < b.low;
  };
  if (std::is_sorted(entries_.begin(), entries_.end(), before)) return entries_;

  // By one byte of the places after another, from the last to the first, leaving out those that all share.
  keys_.clear();
  // A byte that stays 0 here is the same in all entries, and its pass is skipped.
  uint64_t high = 0, low = 0;
  for (const Entry& entry : entries_) {
    high |= entry.high ^ entries_[0].high;
    low |= entry.low ^ entries_[0].low;
    keys_.push_back({{entry.low, entry.high}, uint32_t(keys_.size())});
  }
  otherKeys_.resize(keys_.size());
  for (int byte = 0; byte < 16; ++byte) {
    int word = byte / 8, shift = byte % 8 * 8;
    if (!((word ? high : low) >> shift & 0xFF)) continue;
    uint32_t places[257]{};
    // Counted one place further on, so that the sums give where each value begins: for the bytes
    // 2, 1, 2, value 1 begins at 0 and value 2 at 1.
    for (const Key& key : keys_) ++places[(key.place[word] >> shift & 0xFF) + 1];
    for (int i = 1; i < 256; ++i) places[i] += places[i - 1];
    // Going from front to back keeps equal bytes in their order. The passes build on that, and
    // entries with equal places stay as they were added.
    for (const Key& key : keys_) otherKeys_[places[key.place[word] >> shift & 0xFF]++] = key;
    keys_.swap(otherKeys_);
  }
  sorted_.clear();
  for (const Key& key : keys_) sorted_.push_back(entries_[key.entry]);
  entries_.swap(sorted_);
  return entries_;
}

}  // namespace engine
