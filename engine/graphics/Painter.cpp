/*
 * Draws a DrawList to the screen or into a texture with OpenGL ES. A Draw first has the Card
 * collect the list into batches and upload their vertices, then binds and clears a target, and
 * paints. When bloom is on or the sharpness is below 1, the layers below `windows` go into an
 * offscreen frame that BloomPass brings to the screen, and the rest is painted over it at full
 * size. Colours are blended with their alpha already multiplied in.
 */
#include "engine/graphics/Painter.h"

#include "engine/base/Clock.h"
#include "engine/graphics/Batches.h"
#include "engine/graphics/BloomPass.h"

namespace engine {

// Adds the time from its making to the end of the scope, so it stands first in both Draw methods.
// Several draws add up.
struct Stopwatch {
  explicit Stopwatch(DrawStats& s) : stats(s) {}
  ~Stopwatch() {
    stats.milliseconds +=
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  }
  DrawStats& stats;
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// Below every sorting layer.
static constexpr int kAllLayers = INT16_MIN;

// As many quads as 16-bit indices reach.
static constexpr uint32_t kMostQuads = 65536 / 4;

struct Painter::Card {
  // The order within both arrays must follow Effort, whose value is the index.
  GLuint vertices = 0, indices = 0, framebuffer = 0;
  // By Effort; for one picture, and for as many as there can be.
  std::unique_ptr<Program> single[3]{PictureProgram(1), TintProgram(1), LookProgram(1)};
  std::unique_ptr<Program> several[3]{PictureProgram(kMostPictures), TintProgram(kMostPictures),
                                      LookProgram(kMostPictures)};
  std::map<std::string, std::unique_ptr<Program>> materials;
  Texture white{Pixels{1, 1, {255, 255, 255, 255}}};
  Batches batches;
  std::unique_ptr<BloomPass> bloom;

  Card();
  ~Card();
  void Collect(DrawList& list, Vec2 size, int layer);
  void Paint(std::span<const Batch> part, Vec2 size, Vec2 pixels, bool upsideDown, DrawStats& stats);
  void DrawInto(Texture& target);
  const Program& ProgramFor(const Batch& batch);
};

Painter::Card::Card() {
  glGenBuffers(1, &vertices);
  glGenBuffers(1, &indices);
  glGenFramebuffers(1, &framebuffer);
  std::vector<uint16_t> corners;
  corners.reserve(kMostQuads * 6);
  // Quad 1 gives 4, 5, 6, 4, 6, 7. The last quad ends at vertex 65535, the highest a 16-bit index
  // can name.
  for (uint32_t quad = 0; quad < kMostQuads; ++quad)
    for (uint32_t corner : {0, 1, 2, 0, 2, 3}) corners.push_back(uint16_t(quad * 4 + corner));
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * 2), corners.data(), GL_STATIC_DRAW);
  glReleaseShaderCompiler();  // takes megabytes, and comes back by itself when a material needs it
}

Painter::Card::~Card() {
  glDeleteBuffers(1, &vertices);
  glDeleteBuffers(1, &indices);
  glDeleteFramebuffers(1, &framebuffer);
}

// Must come before Paint, which reads this buffer. One upload serves both sides of the split; the
// next Collect replaces it.
void Painter::Card::Collect(DrawList& list, Vec2 size, int layer) {
  batches.Collect(list, size, white, layer);
  std::span<const Vertex> all = batches.Vertices();
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.size_bytes()), all.data(), GL_STREAM_DRAW);
}

const Program& Painter::Card::ProgramFor(const Batch& batch) {
  // Slots fill from the front, so a second texture is enough to tell that several are used.
  if (!batch.material) return *(batch.textures[1] ? several : single)[size_t(batch.effort)];
  const std::string& name = batch.material->Name();
  auto found = materials.find(name);
  // The result is kept even when it is null, so a name without a program is looked up once and
  // then drawn with the look program.
  if (found == materials.end()) found = materials.emplace(name, MaterialProgram(name)).first;
  return found->second ? *found->second : *single[size_t(Effort::kLook)];
}

// The inputs are read from the bound buffer, beginning with this vertex.
static void PointAt(uint32_t vertex) {
  auto point = [&](VertexInput input, int size, GLenum type, size_t offset) {
    glEnableVertexAttribArray(input);
    // Bytes are normalised, so 255 arrives in the shader as 1; floats pass as they are.
    glVertexAttribPointer(input, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                          reinterpret_cast<const void*>(vertex * sizeof(Vertex) + offset));
  };
  point(kPosition, 2, GL_FLOAT, offsetof(Vertex, x));
  point(kUv, 2, GL_FLOAT, offsetof(Vertex, u));
  point(kColor, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
  point(kLook, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, look));
}

static void Clear(const Color& color) {
  // glClear keeps to the scissor rectangle, so one left on would spare the rest of the target.
  glDisable(GL_SCISSOR_TEST);
  // Multiplied by alpha to suit the blending in Paint: half transparent red is (0.5, 0, 0, 0.5).
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

// An area of this size into the bound framebuffer, which has so many pixels. Textures begin with their upper row,
// the screen with its lower one.
void Painter::Card::Paint(std::span<const Batch> part, Vec2 size, Vec2 pixels, bool upsideDown,
                          DrawStats& stats) {
  glViewport(0, 0, GLsizei(pixels.x), GLsizei(pixels.y));
  const Vec2 scale{pixels.x / size.x, pixels.y / size.y};
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
  // Starts empty, so that the view is set anew for this target even if the same program was used
  // last.
  const Program* used = nullptr;
  uint32_t base = 0;  // the quad where the inputs begin
  PointAt(0);
  for (const Batch& batch : part) {
    const Program& program = ProgramFor(batch);
    if (used != &program) {
      program.Use();
      float up = upsideDown ? -1 : 1;
      // Scale and shift from 0 to `size` into -1 to 1. Upside down, y = 0 lands at 1 instead of
      // -1.
      program.Set("view", 2 / size.x, up * 2 / size.y, -1, -up);
      // Starting over each hour keeps the number small enough for a float to hold fine fractions
      // of a second.
      program.Set("time", float(std::fmod(Clock::RealNow(), 3600)));
      used = &program;
    }
    if (batch.material) {
      // Join refuses materials, so this batch is a single entry and its area is exactly that
      // entry's bounds.
      program.Set("area", batch.area.x, batch.area.y, 1 / batch.area.w, 1 / batch.area.h);
      program.Set(*batch.material);
    }
    // The first one last: what else binds pictures expects its unit to be the active one.
    for (int i = kMostPictures - 1; i >= 0; --i) {
      if (!batch.textures[i]) continue;
      glActiveTexture(GLenum(GL_TEXTURE0 + i));
      glBindTexture(GL_TEXTURE_2D, batch.textures[i]->Handle());
    }
    if (batch.clip) {
      Vec2 low = batch.clip->Min() * scale, high = batch.clip->Max() * scale;
      // The edges are rounded, not the width, so that clips that touch still touch in pixels: 10.4
      // to 20.6 becomes 10 to 21.
      int left = int(std::lround(low.x)), right = int(std::lround(high.x));
      int bottom = int(std::lround(low.y)), top = int(std::lround(high.y));
      glEnable(GL_SCISSOR_TEST);
      // Upside down, the rows count from the other end: of 100 rows, a clip from 20 to 30 begins
      // at 70.
      glScissor(left, upsideDown ? int(pixels.y) - top : bottom, right - left, top - bottom);
    } else {
      glDisable(GL_SCISSOR_TEST);
    }
    // A batch may need several calls: 20000 quads that begin at the base go as 16384 and then,
    // with the base moved, as 3616.
    for (uint32_t done = 0; done < batch.quads;) {
      uint32_t first = batch.first + done;
      // Indices reach only so far from the place where the inputs begin.
      if (first < base || first >= base + kMostQuads) PointAt((base = first) * 4);
      uint32_t count = std::min(batch.quads - done, base + kMostQuads - first);
      // The offset is in bytes and skips the six indices of each quad between the base and the
      // first one drawn.
      glDrawElements(GL_TRIANGLES, GLsizei(count * 6), GL_UNSIGNED_SHORT,
                     reinterpret_cast<const void*>(size_t(first - base) * 6 * sizeof(uint16_t)));
      done += count;
      ++stats.calls;
    }
    stats.quads += int(batch.quads);
  }
  // BloomPass::Show does not touch the scissor test, and would be cut off by the last clip.
  glDisable(GL_SCISSOR_TEST);
}

Painter::Painter() : card_(std::make_unique<Card>()) {}
// Defined here because the Card must be a complete type where its unique_ptr is destroyed.
Painter::~Painter() = default;

void Painter::Card::DrawInto(Texture& target) {
  GLuint texture = target.Handle();
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

void Painter::Draw(DrawList& list, const Screen& screen, const Color& background) {
  Stopwatch watch(stats);
  Vec2 size{float(screen.Width()), float(screen.Height())};
  const bool isDirect = !bloom.on && sharpness >= 1;
  // With kAllLayers the split falls before the first batch, so the last Paint draws everything.
  card_->Collect(list, size, isDirect ? kAllLayers : windows);
  if (!isDirect) {
    if (!card_->bloom) card_->bloom = std::make_unique<BloomPass>();
    // At a sharpness of 0.5, a screen of 1920 x 1080 gets a frame of 960 x 540. Paint still
    // receives the full size, so the coordinates of the list stay valid.
    const Vec2 pixels = size * std::clamp(sharpness, 0.1f, 1.0f);
    Texture& frame = card_->bloom->Frame(std::max(1, int(pixels.x)), std::max(1, int(pixels.y)));
    card_->DrawInto(frame);
    Clear(background);
    card_->Paint(card_->batches.Before(), size, {float(frame.Width()), float(frame.Height())}, true, stats);
    // Fills the whole screen and leaves its framebuffer bound, which the Paint below needs; no
    // Clear is wanted in between.
    card_->bloom->Show(bloom, card_->framebuffer, size);
  } else {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Clear(background);
  }
  card_->Paint(card_->batches.From(), size, size, false, stats);
}

void Painter::Draw(DrawList& list, Texture& target, const Color& background) {
  Stopwatch watch(stats);
  const Vec2 size{float(target.Width()), float(target.Height())};
  card_->Collect(list, size, kAllLayers);
  card_->DrawInto(target);
  Clear(background);
  // A texture begins with its upper row, hence upside down.
  card_->Paint(card_->batches.From(), size, size, true, stats);
  // Leaves the screen bound again, so that later drawing does not end up in this texture.
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
