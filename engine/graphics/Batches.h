#pragma once
#include <optional>

#include "engine/graphics/DrawList.h"

namespace engine {

// How many pictures one call can use: as many as every card has units for.
inline constexpr int kMostPictures = 6;

// The simplest program that does what the vertices ask for.
enum class Effort : uint8_t { kPicture, kTint, kLook };

// Quads that are drawn in one call.
struct Batch {
  uint32_t first = 0, quads = 0;
  Texture* textures[kMostPictures]{};  // null behind the last one
  Material* material = nullptr;
  std::optional<Rect> clip;
  Rect area;  // what its first pictures cover
  Effort effort = Effort::kPicture;
  bool isLarge = false;
};

// Divides what a list draws into as few calls as it can. What overlaps keeps its order; anything else may be drawn
// earlier, together with what is like it.
class Batches {
 public:
  // On a picture of this size; `white` stands for plain colour. Nothing from this sorting layer on shares a call with
  // what lies before it.
  void Collect(DrawList& list, Vec2 size, Texture& white, int layer);

  std::span<const Batch> Before() const { return std::span(batches_).first(split_); }
  std::span<const Batch> From() const { return std::span(batches_).subspan(split_); }
  // Of all batches, one after another.
  std::span<const Vertex> Vertices() const { return vertices_; }

 private:
  struct Part {
    uint32_t first, quads;  // in the list
    uint32_t batch;
    int picture;
  };
  void Arrange(const DrawList& list);

  // Kept for the next frame.
  std::vector<Part> parts_;
  std::vector<Batch> batches_;
  std::vector<Vertex> vertices_;
  size_t split_ = 0;
};

}  // namespace engine
