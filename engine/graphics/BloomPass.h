#pragma once
#include <memory>
#include <vector>

#include "engine/graphics/Painter.h"
#include "engine/graphics/Shaders.h"

namespace engine {

// Lays bloom over a picture on its way to the screen.
class BloomPass {
 public:
  BloomPass();
  ~BloomPass();
  BloomPass(const BloomPass&) = delete;

  // The picture to draw into.
  Texture& Frame(int width, int height);
  // Fills the screen with it. `framebuffer` is used for the steps between.
  void Show(const Bloom& bloom, GLuint framebuffer);

 private:
  void Run(const Program& program, Texture& from, float width, float height) const;

  Program bright_, spread_, join_;
  GLuint corners_ = 0;
  std::unique_ptr<Texture> frame_;
  // Each half as large as the one before.
  std::vector<std::unique_ptr<Texture>> steps_;
};

}  // namespace engine
