#pragma once
#include <memory>
#include <vector>

#include "engine/graphics/Painter.h"
#include "engine/graphics/Shaders.h"

namespace engine {

// Brings a picture to the screen: as large as that, and with bloom when it is on.
class BloomPass {
 public:
  BloomPass();
  ~BloomPass();
  BloomPass(const BloomPass&) = delete;

  // The picture to draw into.
  Texture& Frame(int width, int height);
  // Fills the screen of this size with it. `framebuffer` is used for the steps between.
  void Show(const Bloom& bloom, GLuint framebuffer, Vec2 screen);

 private:
  void Run(const Program& program, Texture& from, Vec2 size) const;
  void Spread(const Bloom& bloom, GLuint framebuffer);

  Program bright_, spread_, join_;
  GLuint corners_ = 0;
  std::unique_ptr<Texture> frame_;
  // Each half as large as the one before.
  std::vector<std::unique_ptr<Texture>> steps_;
};

}  // namespace engine
