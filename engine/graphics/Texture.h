#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// No picture has more pixels a side.
inline constexpr int kMaxPicture = 8192;

// Pixels in memory, four bytes each (red, green, blue, alpha), top row first, colour multiplied by alpha.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;

  uint8_t* At(int x, int y) { return &rgba[(size_t(y) * width + x) * 4]; }
  const uint8_t* At(int x, int y) const { return &rgba[(size_t(y) * width + x) * 4]; }
};

// Reads a PNG file's bytes; null when they are damaged or the picture is too large.
std::unique_ptr<Pixels> ReadPng(std::string_view bytes);
std::vector<uint8_t> WritePng(const Pixels& pixels);

// A picture on the graphics card, or one that is drawn into (see Painter). Goes up when it is first drawn.
class Texture {
 public:
  explicit Texture(Pixels pixels);
  // Empty, to be drawn into.
  Texture(int width, int height);
  // Empty, for letters: knows of each pixel only how much they cover, and takes half the memory.
  static std::shared_ptr<Texture> OfLetters(int width, int height);
  // Its picture comes from `load`: when it is first drawn, and again should the card lose it.
  Texture(int width, int height, std::function<std::unique_ptr<Pixels>()> load);
  ~Texture();
  Texture(const Texture&) = delete;

  int Width() const { return width_; }
  int Height() const { return height_; }
  // Draws letters, a number for each pixel that they cover.
  void Cover(int x, int y, int width, int height, const std::vector<uint8_t>& cover);
  // Loads the picture on another thread, so that it is there when it is drawn.
  void Prepare();
  // The name on the card, for the painter.
  unsigned Handle();

 private:
  struct Loading;
  struct Letters {
    int x, y, width, height;
    std::vector<uint8_t> pixels;  // each twice, for colour and for alpha
  };
  static void Tidy();
  void Upload(const Letters& part);

  int width_, height_;
  unsigned handle_ = 0;
  int context_ = 0;
  bool isOfLetters_ = false;
  std::vector<Letters> letters_;  // wait for the card
  std::unique_ptr<Pixels> waiting_;
  std::function<std::unique_ptr<Pixels>()> load_;
  std::unique_ptr<Loading> loading_;  // on another thread
};

// A named part of a texture with what drawing it needs. Shared and never changed once made.
struct Sprite {
  std::string name;
  std::shared_ptr<Texture> texture;
  // Texture coordinates, 0 to 1: (u0, v0) upper left, (u1, v1) lower right.
  float u0 = 0, v0 = 0, u1 = 1, v1 = 1;
  // In pixels of the picture as drawn by the artist.
  Vec2 size;
  // Where its place lies in it, 0 to 1 from the lower left.
  Vec2 pivot{0.5f, 0.5f};
  // Widths of the edges that keep their size when stretched: left, bottom, right, top, in pixels.
  float left = 0, bottom = 0, right = 0, top = 0;
  // Picture pixels in one world unit.
  float pixelsPerUnit = 100;

  bool IsSliced() const { return left + bottom + right + top > 0; }
};

}  // namespace engine
