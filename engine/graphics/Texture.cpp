#include "engine/graphics/Texture.h"

#include <png.h>

#include <future>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/graphics/Gl.h"

namespace engine {

std::unique_ptr<Pixels> ReadPng(std::string_view bytes) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return nullptr;
  if (image.width > kMaxPicture || image.height > kMaxPicture) {
    png_image_free(&image);
    return nullptr;
  }
  image.format = PNG_FORMAT_RGBA;
  auto pixels = std::make_unique<Pixels>(Pixels{int(image.width), int(image.height), {}});
  pixels->rgba.resize(PNG_IMAGE_SIZE(image));
  if (!png_image_finish_read(&image, nullptr, pixels->rgba.data(), 0, nullptr)) return nullptr;
  for (size_t i = 0; i < pixels->rgba.size(); i += 4) {
    uint8_t* pixel = &pixels->rgba[i];
    if (pixel[3] == 255) continue;
    for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((pixel[c] * pixel[3] + 127) / 255);
  }
  return pixels;
}

std::vector<uint8_t> WritePng(const Pixels& pixels) {
  const std::vector<uint8_t>& rgba = pixels.rgba;
  std::vector<uint8_t> straight;  // only where something can be seen through
  for (size_t i = 0; i < rgba.size(); i += 4) {
    const int alpha = rgba[i + 3];
    if (alpha == 255 || alpha == 0) continue;
    if (straight.empty()) straight = rgba;
    for (size_t c = i; c < i + 3; ++c)
      straight[c] = uint8_t(std::min(255, (rgba[c] * 255 + alpha / 2) / alpha));
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = uint32_t(pixels.width);
  image.height = uint32_t(pixels.height);
  image.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  auto file = std::make_unique_for_overwrite<uint8_t[]>(size);  // most of it is never touched
  const uint8_t* from = straight.empty() ? rgba.data() : straight.data();
  if (!png_image_write_to_memory(&image, file.get(), &size, 0, from, 0, nullptr)) {
    LogError("Picture: cannot be written as PNG (", image.message, ")");
    return {};
  }
  return {file.get(), file.get() + size};
}

// What was not used for so many frames leaves the memory if it can be loaded again.
static constexpr int64_t kFramesKept = 120;
// Where no frame was drawn for so long, nobody waits for pictures.
static constexpr int64_t kFramesUnseen = 60;
static int64_t gLastDrawn = 0;

static bool HasExtension(std::string_view name) {
  auto* all = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  return all && std::string_view(all).find(name) != std::string_view::npos;
}

// In which frame each of those was last used.
static std::map<Texture*, int64_t>& LastUses() {
  static auto* uses = new std::map<Texture*, int64_t>;  // some textures go after all that is static
  return *uses;
}

struct Texture::Loading {
  std::future<std::unique_ptr<Pixels>> picture;
  bool HasEnded() const { return picture.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
};

Texture::Texture(Pixels pixels) : Texture(pixels.width, pixels.height) {
  if (pixels.width == width_ && pixels.height == height_ &&
      pixels.rgba.size() == size_t(width_) * height_ * 4)
    waiting_ = std::make_unique<Pixels>(std::move(pixels));
  else
    LogError("Texture: no picture of ", pixels.width, " x ", pixels.height);
}

Texture::Texture(int width, int height)
    : width_(std::clamp(width, 1, kMaxPicture)), height_(std::clamp(height, 1, kMaxPicture)) {}

Texture::Texture(int width, int height, std::function<std::unique_ptr<Pixels>()> load)
    : Texture(width, height) {
  load_ = std::move(load);
}

Texture::~Texture() {
  if (load_) LastUses().erase(this);
  if (handle_ && context_ == GraphicsContext()) glDeleteTextures(1, &handle_);
}

std::shared_ptr<Texture> Texture::OfLetters(int width, int height) {
  auto texture = std::make_shared<Texture>(width, height);
  texture->isOfLetters_ = true;
  return texture;
}

void Texture::Cover(int x, int y, int width, int height, const std::vector<uint8_t>& cover) {
  if (!isOfLetters_ || x < 0 || y < 0 || width <= 0 || height <= 0 || width > width_ - x ||
      height > height_ - y || cover.size() != size_t(width) * height)
    return LogError("Texture: letters of ", width, " x ", height, " do not fit at ", x, ", ", y);
  Letters part{x, y, width, height, {}};
  part.pixels.reserve(cover.size() * 2);
  for (uint8_t pixel : cover) part.pixels.insert(part.pixels.end(), 2, pixel);
  if (!handle_ || context_ != GraphicsContext()) return letters_.push_back(std::move(part));
  glBindTexture(GL_TEXTURE_2D, handle_);
  Upload(part);
}

void Texture::Upload(const Letters& part) {
  glPixelStorei(GL_UNPACK_ALIGNMENT, 2);
  glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, GL_LUMINANCE_ALPHA,
                  GL_UNSIGNED_BYTE, part.pixels.data());
}

// Lets go of what nobody sees any more, loaded pictures that were never drawn among it. Once in a frame is enough.
void Texture::Tidy() {
  static int64_t done = 0;
  if (std::exchange(done, Clock::Frame()) == Clock::Frame()) return;
  for (auto& [texture, frame] : LastUses()) {
    if (Clock::Frame() - frame < kFramesKept) continue;
    if (texture->handle_ && texture->context_ == GraphicsContext()) glDeleteTextures(1, &texture->handle_);
    texture->handle_ = 0;
    if (texture->loading_ && texture->loading_->HasEnded()) texture->loading_.reset();
  }
}

void Texture::Prepare() {
  if (!load_) return;
  LastUses()[this] = Clock::Frame();
  const bool isAwaited = Clock::Frame() - gLastDrawn < kFramesUnseen;
  if (isAwaited && !loading_ && !handle_) loading_.reset(new Loading{std::async(std::launch::async, load_)});
  Tidy();
}

unsigned Texture::Handle() {
  gLastDrawn = Clock::Frame();
  if (load_) {
    LastUses()[this] = Clock::Frame();
    Tidy();
  }
  if (handle_ && context_ == GraphicsContext()) return handle_;
  context_ = GraphicsContext();
  if (!context_) return 0;
  if (load_) {
    waiting_ = loading_ ? loading_->picture.get() : load_();
    loading_.reset();
    if (waiting_ && (waiting_->width != width_ || waiting_->height != height_)) waiting_.reset();
  }
  glGenTextures(1, &handle_);
  glBindTexture(GL_TEXTURE_2D, handle_);
  // What is drawn much smaller than its picture would flicker without smaller copies. The card has to know before the
  // picture comes: otherwise it makes room for the picture alone, and then once more for all of them.
  static const bool kCanHaveCopies = HasExtension("GL_OES_texture_npot");
  const bool hasCopies = load_ && kCanHaveCopies;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasCopies ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // Without a picture it starts empty, not with what the memory held.
  const unsigned format = isOfLetters_ ? GL_LUMINANCE_ALPHA : GL_RGBA;
  std::vector<uint8_t> empty(waiting_ ? 0 : size_t(width_) * height_ * (isOfLetters_ ? 2 : 4));
  glTexImage2D(GL_TEXTURE_2D, 0, int(format), width_, height_, 0, format, GL_UNSIGNED_BYTE,
               waiting_ ? waiting_->rgba.data() : empty.data());
  for (const Letters& part : std::exchange(letters_, {})) Upload(part);
  waiting_.reset();
  if (hasCopies) glGenerateMipmap(GL_TEXTURE_2D);
  return handle_;
}

}  // namespace engine
