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

  // ---- Of the screen, not of textures
  Bloom bloom;
  // How many pixels are drawn for each one of the screen, both ways: below 1 the card has less to do.
  float sharpness = 1;
  // Both change only what lies in the sorting layers before this one: windows stay clear.
  int windows = 1 << 15;
  // Added up since the reader last cleared it.
  DrawStats stats;

 private:
  struct Card;
  std::unique_ptr<Card> card_;
};

}  // namespace engine
