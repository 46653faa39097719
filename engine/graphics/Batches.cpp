/*
 * Turns the sorted entries of a DrawList into batches and lays their vertices out to match.
 * Collect looks for the earliest batch an entry may join without slipping beneath something it
 * covers, using a coarse grid that remembers which batch drew last where. Join decides whether two
 * fit together and gives the entry a picture slot. Arrange then copies the vertices, so that a
 * batch is one unbroken run. A split index parts the batches below a sorting layer from those at
 * or above it.
 */
#include "engine/graphics/Batches.h"

#include <bit>

namespace engine {

// What covers more of the picture is drawn from one alone: there, choosing for each pixel costs more than a call.
static constexpr float kLargeShare = 0.08f;

// Draws `next` with this batch, where that is possible: which of its pictures it shows, or -1.
static int Join(Batch& batch, const Batch& next) {
  // A refusal leaves `batch` untouched, so the caller can go on and try the next one.
  if (batch.material || next.material || batch.clip != next.clip) return -1;
  const bool alone = batch.isLarge || next.isLarge;
  if (alone && (batch.textures[1] || batch.textures[0] != next.textures[0])) return -1;
  // Slots fill from the front. With A and B in place, another B gets slot 1 and a C takes slot 2;
  // when six others fill the batch, the answer is -1.
  for (int i = 0; i < kMostPictures; ++i) {
    if (!batch.textures[i]) batch.textures[i] = next.textures[0];
    if (batch.textures[i] != next.textures[0]) continue;
    batch.quads += next.quads;
    // This relies on Effort running from the simplest program to the most capable.
    batch.effort = std::max(batch.effort, next.effort);
    batch.isLarge |= next.isLarge;
    return i;
  }
  return -1;
}

static Rect Bounds(std::span<const Vertex> vertices) {
  // Needs at least one vertex, which holds because DrawList::Add makes no entry without quads.
  float left = vertices[0].x, right = left, bottom = vertices[0].y, top = bottom;
  for (const Vertex& vertex : vertices) {
    left = std::min(left, vertex.x), right = std::max(right, vertex.x);
    bottom = std::min(bottom, vertex.y), top = std::max(top, vertex.y);
  }
  return {left, bottom, right - left, top - bottom};
}

static bool Within(const Rect& inner, const Rect& outer) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
         inner.Top() <= outer.Top();
}

static Effort EffortFor(std::span<const Vertex> vertices) {
  uint32_t tint = 0, look = 0;
  for (const Vertex& vertex : vertices) {
    // Bits missing from opaque white gather here, so transparency counts as tint too: 0x80FFFFFF
    // leaves 0x7F000000.
    tint |= ~vertex.color;
    look |= std::bit_cast<uint32_t>(vertex.look) ^ std::bit_cast<uint32_t>(Look{});
  }
  return look ? Effort::kLook : tint ? Effort::kTint : Effort::kPicture;
}

namespace {

// Which batch drew last in each part of the picture.
struct LastDrawn {
  static constexpr int kSide = 64;

  // All parts that the area touches.
  void Each(const Rect& area, const auto& call) {
    // On a width of 1280, 100 falls into part 5. What sticks out is counted to the part at the
    // edge, so the index stays within the grid.
    auto part = [](float at, float all) {
      return int(std::max(0.0f, std::min(float(kSide - 1), at * kSide / all)));
    };
    const int left = part(area.x, size.x), right = part(area.Right(), size.x);
    for (int y = part(area.y, size.y); y <= part(area.Top(), size.y); ++y)
      for (int x = left; x <= right; ++x) call(batches[size_t(y * kSide + x)]);
  }

  Vec2 size;
  std::array<uint32_t, kSide * kSide> batches{};
};

}  // namespace

void Batches::Collect(DrawList& list, Vec2 size, Texture& white, int layer) {
  parts_.clear();
  batches_.clear();
  split_ = 0;
  bool isFrom = false;
  LastDrawn last{size};
  const Rect all{0, 0, size.x, size.y};
  for (const DrawList::Entry& entry : list.Sorted()) {
    // The list is sorted, so everything after this entry belongs to the upper side as well.
    if (!isFrom && entry.Layer() >= layer) {
      isFrom = true;
      split_ = batches_.size();
    }
    std::span<const Vertex> own = list.Vertices().subspan(entry.first, size_t(entry.quads) * 4);
    Batch next{0, entry.quads, {entry.texture ? entry.texture : &white}, entry.material};
    next.area = Bounds(own);
    if (!all.Overlaps(next.area)) continue;
    const Rect seen = Intersection(next.area, all);
    // Just the visible area counts: on 1000 x 1000 pixels, 300 x 300 is large and 200 x 200 is
    // not.
    next.isLarge = seen.w * seen.h > size.x * size.y * kLargeShare;
    if (entry.clip >= 0) {
      Rect clip = list.Clips()[size_t(entry.clip)];
      if (!clip.Overlaps(next.area)) continue;
      // What lies inside needs no clip and joins what is around it.
      if (!Within(next.area, clip)) next.clip = clip;
    }
    next.effort = EffortFor(own);

    auto batch = uint32_t(split_);
    // If one part was last drawn by batch 2 and another by batch 5, the search starts at 5.
    // Joining that very batch is fine, as Arrange keeps the order of the list within it.
    last.Each(next.area, [&](uint32_t drawn) { batch = std::max(batch, drawn); });
    int picture = -1;
    while (batch < batches_.size() && (picture = Join(batches_[batch], next)) < 0) ++batch;
    if (picture < 0) batches_.push_back(next);
    // The batch is at least as high as the marks it replaces, so these never go down.
    last.Each(next.area, [&](uint32_t& drawn) { drawn = batch; });
    parts_.push_back({entry.first, entry.quads, batch, std::max(0, picture)});
  }
  if (!isFrom) split_ = batches_.size();
  Arrange(list);
}

// Puts the vertices of each batch side by side.
void Batches::Arrange(const DrawList& list) {
  uint32_t quads = 0;
  for (Batch& batch : batches_) {
    // `first` serves as the write position while copying. Batches of 3 and 2 quads begin at 0 and
    // 3, stand at 3 and 5 after the copying, and are set back at the end.
    batch.first = quads;
    quads += batch.quads;
  }
  vertices_.resize(size_t(quads) * 4);
  for (const Part& part : parts_) {
    Batch& batch = batches_[part.batch];
    const size_t count = size_t(part.quads) * 4;
    Vertex* to = &vertices_[size_t(batch.first) * 4];
    std::ranges::copy(list.Vertices().subspan(part.first, count), to);
    // The slot travels in u, whose own range is 0 to 1: 0.25 in slot 3 becomes 6.25.
    if (part.picture)
      for (Vertex& vertex : std::span(to, count)) vertex.u += 2 * float(part.picture);
    batch.first += part.quads;
  }
  for (Batch& batch : batches_) batch.first -= batch.quads;
}

}  // namespace engine
