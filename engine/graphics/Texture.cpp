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
  std::vector<uint8_t> straight = pixels.rgba;
  for (size_t i = 0; i < straight.size(); i += 4) {
    uint8_t* pixel = &straight[i];
    if (pixel[3] == 255 || pixel[3] == 0) continue;
    for (int c = 0; c < 3; ++c) pixel[c] = uint8_t(std::min(255, (pixel[c] * 255 + pixel[3] / 2) / pixel[3]));
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = uint32_t(pixels.width);
  image.height = uint32_t(pixels.height);
  image.format = PNG_FORMAT_RGBA;
  std::vector<uint8_t> file(PNG_IMAGE_PNG_SIZE_MAX(image));
  png_alloc_size_t size = file.size();
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, straight.data(), 0, nullptr)) {
    LogError("Picture: cannot be written as PNG (", image.message, ")");
    return {};
  }
  file.resize(size);
  return file;
}

// What was not used for so many frames leaves the memory if it can be loaded again.
static constexpr int64_t kFramesKept = 300;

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

void Texture::Update(int x, int y, const Pixels& part) {
  if (x < 0 || y < 0 || part.width < 0 || part.height < 0 || part.width > width_ - x ||
      part.height > height_ - y || part.rgba.size() != size_t(part.width) * part.height * 4) {
    LogError("Texture: a part of ", part.width, " x ", part.height, " does not fit at ", x, ", ", y);
    return;
  }
  if (part.rgba.empty()) return;
  if (handle_ && context_ == GraphicsContext()) {
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    part.rgba.data());
    return;
  }
  if (!waiting_) {
    waiting_ = std::make_unique<Pixels>(Pixels{width_, height_, {}});
    waiting_->rgba.resize(size_t(width_) * height_ * 4);
  }
  for (int row = 0; row < part.height; ++row)
    std::memcpy(waiting_->At(x, y + row), part.At(0, row), size_t(part.width) * 4);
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
  if (!loading_ && !handle_) loading_.reset(new Loading{std::async(std::launch::async, load_)});
  Tidy();
}

unsigned Texture::Handle() {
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
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // Without a picture it starts empty, not with what the memory held.
  std::vector<uint8_t> empty(waiting_ ? 0 : size_t(width_) * height_ * 4);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
               waiting_ ? waiting_->rgba.data() : empty.data());
  // What is drawn much smaller than its picture would flicker without smaller copies.
  static const bool kHasCopies = HasExtension("GL_OES_texture_npot");
  if (load_ && kHasCopies) {
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  }
  waiting_.reset();
  return handle_;
}

}  // namespace engine
