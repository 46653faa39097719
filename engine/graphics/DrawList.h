#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Texture;
class Material;

inline uint32_t PackColor(const Color& c) {
  auto byte = [](float v) { return uint32_t(std::clamp(v, 0.0f, 1.0f) * 255.0f + 0.5f); };
  return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}

// How a picture is changed while it is drawn. Travels with the vertices, so it never breaks a batch.
struct Look {
  uint8_t grey = 0;          // 255: without colour
  uint8_t brightness = 128;  // 128 as it is, 255 twice as bright
  uint8_t flat = 0;          // 255: only the shape, in the vertex colour (outlines, shadows)
  uint8_t glow = 0;          // 255: added to what lies behind

  bool operator==(const Look&) const = default;
};

// Screen pixels, from the lower left; texture coordinates 0 to 1.
struct Vertex {
  float x, y, u, v;
  uint32_t color = 0xFFFFFFFF;
  Look look;
};

// Where a picture stands among all others. Layers first, then order, then depth (farther first), then place
// in the tree.
struct DrawPlace {
  int16_t layer = 0;
  int32_t order = 0;
  float depth = 0;
  uint32_t tree = 0;
};

// Colour and look of a renderer with those of the scopes above it, and its place in the picture.
struct Brush {
  Color color;
  uint32_t packed;  // the same colour for vertices
  Look look;
  DrawPlace place;
};

// Everything of one frame: sprites, texts, figures, particles and images of windows, in any order of adding.
// Painter sorts it once and draws neighbours with the same texture, clip and material in one call.
class DrawList {
 public:
  void Clear();

  // Limits what is added from now on to a screen rectangle, within the one in force; Pop goes back.
  void PushClip(const Rect& screen);
  void PopClip();
  const Rect* Clip() const;

  // Room for `quads` x 4 vertices to be filled at once: corners in turn around the quad (a triangle names one
  // corner twice). The pointer is good until the next call. No texture means plain colour.
  Vertex* Add(const DrawPlace& place, const std::shared_ptr<Texture>& texture, int quads,
              const std::shared_ptr<Material>& material = nullptr);

  // How much was added so far: the mark for the next one.
  size_t Count() const { return entries_.size(); }
  // Everything added since the mark once more, as a shape in one colour behind all of it: a line of this width (in
  // pixels) around it.
  void AddOutline(size_t mark, const Color& color, float width);

  struct Entry {
    uint64_t high, low;     // the place, comparable as numbers
    uint32_t first, quads;  // its first vertex
    Texture* texture;
    Material* material;
    int32_t clip;  // -1: none

    int Layer() const { return int(high >> 48) - 0x8000; }
  };
  // In drawing order.
  std::span<const Entry> Sorted();
  std::span<const Vertex> Vertices() const { return vertices_; }
  std::span<const Rect> Clips() const { return clips_; }

 private:
  struct Key {
    uint64_t place[2];
    uint32_t entry;
  };

  void AddShapes(size_t from, size_t to, const Color& color, Vec2 offset);

  std::vector<Entry> entries_;
  std::vector<Key> keys_, otherKeys_;  // kept for the next sorting, as is sorted_
  std::vector<Entry> sorted_;
  std::vector<Vertex> vertices_;
  std::vector<Rect> clips_;
  std::vector<int32_t> clipStack_;
  // Keeps alive what this frame draws.
  std::vector<std::shared_ptr<void>> held_;
};

}  // namespace engine
