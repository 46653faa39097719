#pragma once
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Screen.h"

namespace engine {

// Light that spreads from the bright parts of the picture.
struct Bloom {
  bool on = false;
  float threshold = 0.8f;  // only from what is brighter
  float intensity = 1;
  float scatter = 0.7f;  // 0 to 1: how far it spreads
  // Only what lies in the sorting layers before this one; windows above it stay clear.
  int before = 1 << 15;
};

struct DrawStats {
  int calls = 0, quads = 0;
  double milliseconds = 0;  // on the processor, not on the card
};

// Draws lists into the screen or into textures. Needs an open screen and goes before it.
class Painter {
 public:
  Painter();
  ~Painter();
  Painter(const Painter&) = delete;

  // A whole picture: the background, then the list.
  void Draw(DrawList& list, const Screen& screen, const Color& background = {0, 0, 0, 1});
  void Draw(DrawList& list, Texture& target, const Color& background = {0, 0, 0, 0});

  // Of the screen, not of textures.
  Bloom bloom;
  // Added up since the reader last cleared it.
  DrawStats stats;

 private:
  struct Card;
  std::unique_ptr<Card> card_;
};

}  // namespace engine
