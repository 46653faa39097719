#include "engine/graphics/Painter.h"

#include <bit>

#include "engine/base/Clock.h"
#include "engine/graphics/BloomPass.h"

namespace engine {

struct Stopwatch {
  explicit Stopwatch(DrawStats& s) : stats(s) {}
  ~Stopwatch() {
    stats.milliseconds +=
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  }
  DrawStats& stats;
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// As many quads as 16-bit indices reach.
static constexpr uint32_t kMostQuads = 65536 / 4;

// How many pictures one call can use: as many as every card has units for.
static constexpr int kMostPictures = 6;
// What covers more of the picture is drawn from one alone: there, choosing for each pixel costs more than a call.
static constexpr float kLargeShare = 0.05f;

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

// Draws `next` with the batch before it, where that is possible: which of its pictures it shows, or -1.
static int Join(Batch& batch, const Batch& next) {
  if (batch.material || next.material || batch.clip != next.clip) return -1;
  const bool alone = batch.isLarge || next.isLarge;
  if (alone && (batch.textures[1] || batch.textures[0] != next.textures[0])) return -1;
  for (int i = 0; i < kMostPictures; ++i) {
    if (!batch.textures[i]) batch.textures[i] = next.textures[0];
    if (batch.textures[i] != next.textures[0]) continue;
    batch.quads += next.quads;
    batch.effort = std::max(batch.effort, next.effort);
    batch.isLarge |= next.isLarge;
    return i;
  }
  return -1;
}

struct Painter::Card {
  GLuint vertices = 0, indices = 0, framebuffer = 0;
  // By Effort; for one picture, and for as many as there can be.
  std::unique_ptr<Program> single[3]{PictureProgram(1), TintProgram(1), LookProgram(1)};
  std::unique_ptr<Program> several[3]{PictureProgram(kMostPictures), TintProgram(kMostPictures),
                                      LookProgram(kMostPictures)};
  std::map<std::string, std::unique_ptr<Program>> materials;
  Texture white{Pixels{1, 1, {255, 255, 255, 255}}};
  std::vector<Vertex> sorted;
  std::vector<Batch> batches;
  size_t split = 0;  // how many batches lie below the layer given to Collect
  std::unique_ptr<BloomPass> bloom;

  Card();
  ~Card();
  void Collect(DrawList& list, Vec2 size, int layer = 0);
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
  for (uint32_t quad = 0; quad < kMostQuads; ++quad)
    for (uint32_t corner : {0, 1, 2, 0, 2, 3}) corners.push_back(uint16_t(quad * 4 + corner));
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(corners.size() * 2), corners.data(), GL_STATIC_DRAW);
}

Painter::Card::~Card() {
  glDeleteBuffers(1, &vertices);
  glDeleteBuffers(1, &indices);
  glDeleteFramebuffers(1, &framebuffer);
}

static Rect Bounds(std::span<const Vertex> vertices) {
  float left = vertices[0].x, right = left, bottom = vertices[0].y, top = bottom;
  for (const Vertex& vertex : vertices) {
    left = std::min(left, vertex.x), right = std::max(right, vertex.x);
    bottom = std::min(bottom, vertex.y), top = std::max(top, vertex.y);
  }
  return {left, bottom, right - left, top - bottom};
}

static bool Within(const Rect& inner, const Rect& outer) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
         inner.Top() <= outer.Top();
}

static Effort EffortFor(std::span<const Vertex> vertices) {
  uint32_t tint = 0, look = 0;
  for (const Vertex& vertex : vertices) {
    tint |= ~vertex.color;
    look |= std::bit_cast<uint32_t>(vertex.look) ^ std::bit_cast<uint32_t>(Look{});
  }
  return look ? Effort::kLook : tint ? Effort::kTint : Effort::kPicture;
}

// Puts the vertices into drawing order and joins neighbours.
void Painter::Card::Collect(DrawList& list, Vec2 size, int layer) {
  sorted.clear();
  batches.clear();
  split = 0;
  bool above = false;
  for (const DrawList::Entry& entry : list.Sorted()) {
    std::span<const Vertex> own = list.Vertices().subspan(entry.first, size_t(entry.quads) * 4);
    Batch next{
        uint32_t(sorted.size() / 4), entry.quads, {entry.texture ? entry.texture : &white}, entry.material};
    next.area = Bounds(own);
    const Rect seen = Intersection(next.area, {0, 0, size.x, size.y});
    next.isLarge = seen.w * seen.h > size.x * size.y * kLargeShare;
    if (entry.clip >= 0) {
      Rect clip = list.Clips()[entry.clip];
      if (!clip.Overlaps(next.area)) continue;
      // What lies inside needs no clip and joins what is around it.
      if (!Within(next.area, clip)) next.clip = clip;
    }
    next.effort = EffortFor(own);
    sorted.insert(sorted.end(), own.begin(), own.end());
    bool crosses = !above && entry.Layer() >= layer;
    if (crosses) {
      above = true;
      split = batches.size();
    }
    int picture = batches.empty() || crosses ? -1 : Join(batches.back(), next);
    if (picture < 0) batches.push_back(next);
    if (picture > 0)
      for (Vertex& vertex : std::span(sorted).last(own.size())) vertex.u += 2 * float(picture);
  }
  if (!above) split = batches.size();
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(sorted.size() * sizeof(Vertex)), sorted.data(), GL_STREAM_DRAW);
}

const Program& Painter::Card::ProgramFor(const Batch& batch) {
  if (!batch.material) return *(batch.textures[1] ? several : single)[size_t(batch.effort)];
  const std::string& name = batch.material->Name();
  auto found = materials.find(name);
  if (found == materials.end()) found = materials.emplace(name, MaterialProgram(name)).first;
  return found->second ? *found->second : *single[size_t(Effort::kLook)];
}

// The inputs are read from the bound buffer, beginning with this vertex.
static void PointAt(uint32_t vertex) {
  auto point = [&](VertexInput input, int size, GLenum type, size_t offset) {
    glEnableVertexAttribArray(input);
    glVertexAttribPointer(input, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                          reinterpret_cast<const void*>(vertex * sizeof(Vertex) + offset));
  };
  point(kPosition, 2, GL_FLOAT, offsetof(Vertex, x));
  point(kUv, 2, GL_FLOAT, offsetof(Vertex, u));
  point(kColor, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
  point(kLook, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, look));
}

static void Clear(const Color& color) {
  glDisable(GL_SCISSOR_TEST);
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
  const Program* used = nullptr;
  uint32_t base = 0;  // the quad where the inputs begin
  PointAt(0);
  for (const Batch& batch : part) {
    const Program& program = ProgramFor(batch);
    if (used != &program) {
      program.Use();
      float up = upsideDown ? -1 : 1;
      program.Set("view", 2 / size.x, up * 2 / size.y, -1, -up);
      program.Set("time", float(std::fmod(Clock::RealNow(), 3600)));
      used = &program;
    }
    if (batch.material) {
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
      int left = int(std::lround(low.x)), right = int(std::lround(high.x));
      int bottom = int(std::lround(low.y)), top = int(std::lround(high.y));
      glEnable(GL_SCISSOR_TEST);
      glScissor(left, upsideDown ? int(pixels.y) - top : bottom, right - left, top - bottom);
    } else {
      glDisable(GL_SCISSOR_TEST);
    }
    for (uint32_t done = 0; done < batch.quads;) {
      uint32_t first = batch.first + done;
      // Indices reach only so far from the place where the inputs begin.
      if (first < base || first >= base + kMostQuads) PointAt((base = first) * 4);
      uint32_t count = std::min(batch.quads - done, base + kMostQuads - first);
      glDrawElements(GL_TRIANGLES, GLsizei(count * 6), GL_UNSIGNED_SHORT,
                     reinterpret_cast<const void*>(size_t(first - base) * 6 * sizeof(uint16_t)));
      done += count;
      ++stats.calls;
    }
    stats.quads += int(batch.quads);
  }
  glDisable(GL_SCISSOR_TEST);
}

Painter::Painter() : card_(std::make_unique<Card>()) {}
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
  card_->Collect(list, size, isDirect ? 0 : windows);
  std::span<const Batch> above = card_->batches;
  if (!isDirect) {
    if (!card_->bloom) card_->bloom = std::make_unique<BloomPass>();
    const Vec2 pixels = size * std::clamp(sharpness, 0.1f, 1.0f);
    Texture& frame = card_->bloom->Frame(std::max(1, int(pixels.x)), std::max(1, int(pixels.y)));
    card_->DrawInto(frame);
    Clear(background);
    card_->Paint(above.first(card_->split), size, {float(frame.Width()), float(frame.Height())}, true, stats);
    card_->bloom->Show(bloom, card_->framebuffer, size);
    above = above.subspan(card_->split);
  } else {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Clear(background);
  }
  card_->Paint(above, size, size, false, stats);
}

void Painter::Draw(DrawList& list, Texture& target, const Color& background) {
  Stopwatch watch(stats);
  const Vec2 size{float(target.Width()), float(target.Height())};
  card_->Collect(list, size);
  card_->DrawInto(target);
  Clear(background);
  card_->Paint(card_->batches, size, size, true, stats);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
