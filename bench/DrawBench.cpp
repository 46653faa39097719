// Moving sprites through nodes, the draw list and the painter against bare OpenGL ES drawing the same quads.
#include <benchmark/benchmark.h>
#include <GLES2/gl2.h>

#include "engine/graphics/Painter.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/World.h"

namespace {

using namespace engine;

// The bare side numbers corners with 16 bits: 2000 sprites with four corners each give indices up
// to 7999, and more than 16384 sprites would overflow them.
constexpr int kWidth = 1080, kHeight = 1920, kSprites = 2000, kSize = 64;

struct Place {
  float x, y, stepX, stepY;
};

std::vector<Place> Scatter() {
  std::vector<Place> places;
  // A fixed seed, so every run starts from the same places. The sequence wraps at 32 bits, and its
  // upper 24 bits divided by 2^24 give a fraction below 1.
  uint32_t state = 7;
  auto random = [&](float to) {
    return float((state = state * 1664525 + 1013904223) >> 8) / 16777216.0f * to;
  };
  for (int i = 0; i < kSprites; ++i)
    places.push_back({random(kWidth - kSize), random(kHeight - kSize), random(8) - 4, random(8) - 4});
  return places;
}

void Move(std::vector<Place>& places) {
  for (Place& place : places) {
    place.x += place.stepX;
    place.y += place.stepY;
    // A sprite may stand outside for one frame, since only its step is turned: from x = 1014 with
    // a step of 3 it goes to 1017, beyond 1016, and then back to 1014.
    if (place.x < 0 || place.x > kWidth - kSize) place.stepX = -place.stepX;
    if (place.y < 0 || place.y > kHeight - kSize) place.stepY = -place.stepY;
  }
}

// A soft disc, so that the blending counts.
Pixels Disc() {
  Pixels pixels{kSize, kSize, {}};
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      float far = std::hypot(float(x) - 31.5f, float(y) - 31.5f);
      // Opaque up to a radius of 31 pixels, empty from 32 on, and a ramp between: at x = 63, y =
      // 31 the distance is about 31.504, which gives alpha 126.
      auto alpha = uint8_t(std::clamp(32 - far, 0.0f, 1.0f) * 255);
      // Colours are multiplied by alpha, as the GL_ONE blending in BareGl::Draw expects: with
      // alpha 126 a red of 252 becomes 124, and the last value, 255, becomes alpha itself.
      for (int c : {x * 4, y * 4, 128, 255}) pixels.rgba.push_back(uint8_t(c * alpha / 255));
    }
  }
  return pixels;
}

// The least that draws the quads: one buffer, one program, one call.
class BareGl {
 public:
  BareGl() {
    const char* vertex =
        "attribute vec4 a; uniform vec2 size; varying vec2 uv;"
        "void main() { gl_Position = vec4(a.xy / size * 2.0 - 1.0, 0.0, 1.0); uv = a.zw; }";
    const char* fragment =
        "precision mediump float; uniform sampler2D picture; varying vec2 uv;"
        "void main() { gl_FragColor = texture2D(picture, uv); }";
    program_ = glCreateProgram();
    for (auto [kind, source] : {std::pair{GL_VERTEX_SHADER, vertex}, {GL_FRAGMENT_SHADER, fragment}}) {
      GLuint shader = glCreateShader(GLenum(kind));
      glShaderSource(shader, 1, &source, nullptr);
      glCompileShader(shader);
      glAttachShader(program_, shader);
    }
    // Takes effect only at the next link, so it has to stand before glLinkProgram; Draw feeds the
    // corners through index 0.
    glBindAttribLocation(program_, 0, "a");
    glLinkProgram(program_);
    glUseProgram(program_);
    glUniform2f(glGetUniformLocation(program_, "size"), kWidth, kHeight);
    std::vector<uint16_t> indices;
    for (int i = 0; i < kSprites; ++i)
      for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(i * 4 + corner));
    glGenBuffers(2, buffers_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, sizeof corners_, nullptr, GL_STREAM_DRAW);
  }

  void Draw(const std::vector<Place>& places, GLuint texture) {
    // Writes x, y, u, v for each corner. `places` must hold exactly kSprites entries: more would
    // run past the array, and fewer would leave old quads for the draw call.
    float* at = corners_;
    for (const Place& p : places) {
      float right = p.x + kSize, top = p.y + kSize;
      const float quad[]{p.x, p.y, 0, 1, right, p.y, 1, 1, right, top, 1, 0, p.x, top, 0, 0};
      at = std::copy(std::begin(quad), std::end(quad), at);
    }
    // The engine's painter works in the same context between two of these calls, so target,
    // blending, program, buffers and attributes are all set again.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, kWidth, kHeight);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glUseProgram(program_);
    glBindTexture(GL_TEXTURE_2D, texture);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferSubData(GL_ARRAY_BUFFER, 0, sizeof corners_, corners_);
    for (GLuint i = 1; i < 4; ++i) glDisableVertexAttribArray(i);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, 0, nullptr);
    glDrawElements(GL_TRIANGLES, kSprites * 6, GL_UNSIGNED_SHORT, nullptr);
  }

 private:
  GLuint program_, buffers_[2];
  float corners_[kSprites * 16];
};

// Both in turn, frame by frame, so that a busy machine slows both.
void Sprites(benchmark::State& state) {
  auto screen = Screen::Open("bench", kWidth, kHeight, true);
  if (!screen) return state.SkipWithError("nothing can be drawn here");
  Painter painter;
  auto bare = std::make_unique<BareGl>();
  auto places = Scatter();
  auto sprite = std::make_shared<Sprite>();
  sprite->texture = std::make_shared<Texture>(Disc());
  sprite->size = {kSize, kSize};
  GLuint texture = sprite->texture->Handle();
  DrawList list;

  // A world unit is a hundred pixels, as sprites have it.
  SetScreenSize({kWidth, kHeight});
  Node* eye = Node::Create("eye");
  // The camera looks at the middle of the screen, 5.4 by 9.6 units, so that pixel 0, 0 lies at the
  // world's origin and both sides put a sprite at the same spot.
  eye->SetPosition({kWidth / 200.0f, kHeight / 200.0f});
  eye->Add<Camera>()->size = kHeight / 200.0f;
  std::vector<Node*> nodes;
  for (int i = 0; i < kSprites; ++i) {
    nodes.push_back(Node::Create("sprite"));
    nodes.back()->Add<SpriteRenderer>()->sprite = sprite;
  }

  auto engineFrame = [&] {
    // Those farther up stand behind, as in the shop; every frame must be sorted anew.
    for (int i = 0; i < kSprites; ++i)
      nodes[i]->SetPosition({(places[i].x + kSize / 2) / 100, (places[i].y + kSize / 2) / 100, places[i].y});
    World::Frame(1 / 60.0);
    list.Clear();
    RecordFrame(list, {});
    painter.Draw(list, *screen);
  };
  auto seconds = [&](auto&& draw) {
    auto start = std::chrono::steady_clock::now();
    draw();
    // Waits until the commands are carried out. Without it the time would cover little more than
    // handing them over, and the rest could fall to the other side.
    glFinish();
    screen->Swap();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  double engineTime = 0, bareTime = 0;
  for (auto _ : state) {
    Move(places);
    engineTime += seconds(engineFrame);
    bareTime += seconds([&] { bare->Draw(places, texture); });
  }
  double frames = double(state.iterations());
  state.counters["engine_fps"] = frames / engineTime;
  state.counters["bare_fps"] = frames / bareTime;
  // Below 1 the engine is the slower one: 0.5 means that its frames take twice as long.
  state.counters["ratio"] = bareTime / engineTime;
  state.counters["painter_ms"] = painter.stats.milliseconds / frames;
  World::Clear();
}
BENCHMARK(Sprites)->Unit(benchmark::kMillisecond)->MinTime(5);

// What a frame costs with many nodes that do nothing.
void IdleNodes(benchmark::State& state) {
  // Every tenth node stands at the top and the next nine hang under it: node 23 goes to Child(2),
  // which was made as node 20. This counts on a scene that is empty at the start.
  for (int i = 0; i < state.range(0); ++i)
    Node::Create("idle", i % 10 ? World::SceneRoot()->Child(i / 10) : nullptr);
  for (auto _ : state) {
    World::Frame(1 / 60.0);
    DrawList list;
    RecordFrame(list, {});
  }
  World::Clear();
}
BENCHMARK(IdleNodes)->Arg(0)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
