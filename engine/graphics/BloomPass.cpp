/*
 * Keeps an offscreen frame with a chain of ever smaller textures, and brings that frame to the
 * screen. Frame must come first, since it makes the textures that Show reads. With bloom on, Show
 * lets Spread take the bright parts into the first step, blur them down the chain and blend them
 * back up; a last program adds the result to the frame. The draws share one strip of four corners,
 * and Run expects it bound and texture unit 0 active.
 */
#include "engine/graphics/BloomPass.h"

namespace engine {

static const char* const kVertex = R"(
attribute vec2 position;
varying vec2 at;
void main() {
  gl_Position = vec4(position * 2.0 - 1.0, 0.0, 1.0);
  at = position;
}
)";

// The mean of 4 x 4 pixels around.
static const char* const kMean = R"(
uniform sampler2D picture;
uniform vec2 pixel;
varying vec2 at;
vec3 Mean() {
  return (texture2D(picture, at + pixel).rgb + texture2D(picture, at - pixel).rgb +
          texture2D(picture, at + vec2(pixel.x, -pixel.y)).rgb +
          texture2D(picture, at + vec2(-pixel.x, pixel.y)).rgb) * 0.25;
}
)";

// Scales the colour as a whole, so its hue stays. With a threshold of 0.8, (1, 0.5, 0) becomes
// (0.2, 0.1, 0). The 0.001 avoids a division by zero on black.
static const char* const kBright = R"(
uniform float threshold;
void main() {
  vec3 rgb = Mean();
  float most = max(rgb.r, max(rgb.g, rgb.b));
  gl_FragColor = vec4(rgb * max(most - threshold, 0.0) / max(most, 0.001), 1.0);
}
)";

static const char* const kSpread = "void main() { gl_FragColor = vec4(Mean(), 1.0); }";

// The frame has its upper row first and the screen its lower one, so y is turned round here.
static const char* const kJoin = R"(
uniform sampler2D picture;
uniform sampler2D light;
uniform float intensity;
varying vec2 at;
void main() {
  vec2 place = vec2(at.x, 1.0 - at.y);
  gl_FragColor = vec4(texture2D(picture, place).rgb + texture2D(light, place).rgb * intensity, 1.0);
}
)";

static constexpr int kSteps = 5;

BloomPass::BloomPass()
    : bright_(kVertex, std::string(kMean) + kBright),
      spread_(kVertex, std::string(kMean) + kSpread),
      join_(kVertex, kJoin) {
  // In the order of a triangle strip: the second and third corners are shared by both triangles.
  const float corners[]{0, 0, 1, 0, 0, 1, 1, 1};
  glGenBuffers(1, &corners_);
  glBindBuffer(GL_ARRAY_BUFFER, corners_);
  glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STATIC_DRAW);
}

BloomPass::~BloomPass() { glDeleteBuffers(1, &corners_); }

// The reference is good until a call with another size, which replaces the frame and its steps.
// For 1280 x 720 the steps go from 320 x 180 down to 20 x 11.
Texture& BloomPass::Frame(int width, int height) {
  if (!frame_ || frame_->Width() != width || frame_->Height() != height) {
    frame_ = std::make_unique<Texture>(width, height);
    steps_.clear();
    for (int step = 0; step < kSteps; ++step)
      steps_.push_back(std::make_unique<Texture>(width >> (step + 2), height >> (step + 2)));
  }
  return *frame_;
}

void BloomPass::Run(const Program& program, Texture& from, Vec2 size) const {
  glViewport(0, 0, GLsizei(size.x), GLsizei(size.y));
  glBindTexture(GL_TEXTURE_2D, from.Handle());
  // Uniforms go to the program in use, so Use comes before Set.
  program.Use();
  program.Set("pixel", 1.0f / float(from.Width()), 1.0f / float(from.Height()));
  glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

// Gathers the light of the frame in the first step.
void BloomPass::Spread(const Bloom& bloom, GLuint framebuffer) {
  auto into = [&](const Program& program, Texture& from, Texture& to) {
    GLuint target = to.Handle();
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target, 0);
    Run(program, from, {float(to.Width()), float(to.Height())});
  };
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  bright_.Use();
  bright_.Set("threshold", bloom.threshold);
  into(bright_, *frame_, *steps_[0]);
  for (int step = 1; step < kSteps; ++step) into(spread_, *steps_[step - 1], *steps_[step]);
  // And back: each step takes its share of the wider light.
  glEnable(GL_BLEND);
  // With a scatter of 0.7, a step becomes 0.7 of the wider light plus 0.3 of what it held.
  glBlendColor(0, 0, 0, std::clamp(bloom.scatter, 0.0f, 1.0f));
  glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
  for (int step = kSteps - 1; step > 0; --step) into(spread_, *steps_[step], *steps_[step - 1]);
  // The joining draw in Show has to replace what is on the screen, not blend with it.
  glDisable(GL_BLEND);
}

void BloomPass::Show(const Bloom& bloom, GLuint framebuffer, Vec2 screen) {
  glBindBuffer(GL_ARRAY_BUFFER, corners_);
  glEnableVertexAttribArray(kPosition);
  // These may still be switched on from Painter, pointing into its vertex buffer; the programs
  // here read just the position.
  for (GLuint unused : {kUv, kColor, kLook}) glDisableVertexAttribArray(unused);
  glVertexAttribPointer(kPosition, 2, GL_FLOAT, false, 0, nullptr);
  glDisable(GL_BLEND);
  if (bloom.on) Spread(bloom, framebuffer);

  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  join_.Use();
  // Without bloom the steps are not refilled, and an intensity of 0 keeps their old content out of
  // the picture.
  join_.Set("intensity", bloom.on ? bloom.intensity : 0);
  join_.Set("light", 1);
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, steps_[0]->Handle());
  // Back to unit 0, because Run binds the frame to whichever unit is active.
  glActiveTexture(GL_TEXTURE0);
  Run(join_, *frame_, screen);
}

}  // namespace engine
