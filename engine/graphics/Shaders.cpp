/*
 * Builds shader texts from exchangeable parts and links them into programs whose uniforms are set
 * by name. PageProgram puts Turn() and Texel() in front of the texts that call them; the fragment
 * text for looks also calls Pass(), which is appended behind it. A Program lists its uniforms once
 * after linking, and both Set methods search that list. OpenGL sets uniforms in the program in
 * use, so Use() has to come before Set().
 */
#include "engine/graphics/Shaders.h"

#include "engine/base/Log.h"

namespace engine {

// All colours are multiplied by their alpha, from the pictures to the screen.

static const char* const kPrecision = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
)";

// Undoes the shift of 2 for each picture. The added 0.25 leaves half a unit of room on both sides,
// so edges at exactly 0 or 1 stay with their picture: u = 4.3 gives floor(2.4) = 2 and at.x = 0.3.
static const char* const kPageVertex = R"(
attribute vec2 uv;
varying vec2 at;
varying float page;
void Turn() {
  page = floor(uv.x * 0.5 + 0.25);
  at = vec2(uv.x - 2.0 * page, uv.y);
}
)";

// All choose alike within a picture, so this costs little more than a single one. A picture's smaller copies serve only
// where it is drawn below a third of its size: above that it would lose its edge.
static std::string PageFragment(int pictures) {
  // The bias of -1 moves the change to a smaller copy: with the nearest copy chosen, the first one
  // serves from a shrinking of 2^1.5, about 2.8 times, instead of 1.4.
  std::string declared = "varying vec2 at;\nvarying float page;\n", choice;
  for (int i = 0; i < pictures; ++i) {
    std::string picture = Concat("picture", i);
    declared += Concat("uniform sampler2D ", picture, ";\n");
    // Comparing with the half between two numbers tolerates small errors of interpolation. The
    // last picture needs no test, so Texel() returns on every path.
    if (i + 1 < pictures)
      choice += Concat("  if (page < ", i, ".5) return texture2D(", picture, ", at, -1.0);\n");
    else
      choice += Concat("  return texture2D(", picture, ", at, -1.0);\n");
  }
  return Concat(declared, "vec4 Texel() {\n", choice, "}\n");
}

static const char* const kTintVertex = R"(
attribute vec2 position;
attribute vec4 color;
uniform vec4 view;
varying vec4 tint;
void main() {
  gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
  Turn();
  tint = vec4(color.rgb * color.a, color.a);
}
)";

// Ignores the vertex colour, so it matches the tinted program only where that colour is opaque
// white.
static const char* const kPictureFragment = "void main() { gl_FragColor = Texel(); }";

static const char* const kTintFragment = R"(
varying vec4 tint;
void main() { gl_FragColor = Texel() * tint; }
)";

// look.y is scaled so that 128/255 means unchanged, which leaves room to brighten up to about
// twice. look.z moves from the picture's colours to the plain vertex colour, look.x is the share
// of grey, and look.w takes away from the final alpha.
static const char* const kLookVertex = R"(
attribute vec2 position;
attribute vec4 color;
attribute vec4 look;
uniform vec4 view;
uniform vec4 area;
varying vec2 place;
varying vec4 tint;
varying vec4 shape;
varying float behind;
void main() {
  gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
  Turn();
  place = (position - area.xy) * area.zw;
  vec3 rgb = color.rgb * color.a;
  tint = vec4(rgb * look.y * (255.0 / 128.0) * (1.0 - look.z), color.a);
  shape = vec4(rgb * look.z, look.x);
  behind = 1.0 - look.w;
}
)";

// Limiting rgb to alpha keeps the colour a valid multiplied one, even when brightened. `behind`
// comes after Pass(), which therefore still sees the full alpha; lowering alpha alone lets more of
// the background remain under the same light.
static const char* const kLookFragment = R"(
varying vec2 place;
varying vec4 tint;
varying vec4 shape;
varying float behind;
vec4 Pass(vec4 color);
void main() {
  vec4 texel = Texel();
  float alpha = texel.a * tint.a;
  vec3 rgb = texel.rgb * tint.rgb + texel.a * shape.rgb;
  rgb = mix(rgb, vec3(dot(rgb, vec3(0.299, 0.587, 0.114))), shape.a);
  vec4 color = Pass(vec4(min(rgb, alpha), alpha));
  gl_FragColor = vec4(color.rgb, color.a * behind);
}
)";

// What a material does with each pixel. `place` is (0, 0) in the lower left of the picture and (1, 1) in its
// upper right corner.
struct MaterialPass {
  const char* name;
  const char* source;
  // Also the list of what Program::Set looks up in a material: a parameter missing here is never
  // set from one. A single number stands in r.
  std::vector<std::pair<const char*, Color>> defaults;
};

static const std::vector<MaterialPass>& Passes() {
  // Each source must define Pass() and keep rgb within alpha. Shine's band travels between -(0.75
  // + width) and +(0.75 + width); the corners lie at most 0.707 from the middle, so it starts and
  // ends outside the picture. Hsv turns the colour around the grey axis, a hue of 1 being a full
  // turn. `time` is no default and has to be set separately.
  static const std::vector<MaterialPass> passes{
      {"Shine",
       R"(
uniform vec4 _Color;
uniform float _Width;
uniform float _Angle;
uniform float _Speed;
uniform float time;
vec4 Pass(vec4 color) {
  float angle = radians(_Angle);
  float across = dot(place - 0.5, vec2(cos(angle), sin(angle)));
  float middle = (fract(time * _Speed) * 2.0 - 1.0) * (0.75 + _Width);
  float light = 1.0 - smoothstep(0.0, _Width, abs(across - middle));
  return vec4(min(color.rgb + _Color.rgb * (_Color.a * light * color.a), color.a), color.a);
})",
       {{"_Color", {1, 1, 1, 0.6f}}, {"_Width", {0.2f}}, {"_Angle", {20}}, {"_Speed", {0.5f}}}},
      {"Pulse",
       R"(
uniform vec4 _Color;
uniform float _Speed;
uniform float time;
vec4 Pass(vec4 color) {
  float light = 0.5 - 0.5 * cos(time * _Speed * 6.2831853);
  return vec4(min(color.rgb + _Color.rgb * (_Color.a * light * color.a), color.a), color.a);
})",
       {{"_Color", {1, 1, 1, 0.5f}}, {"_Speed", {1}}}},
      {"Hsv",
       R"(
uniform float _Hue;
uniform float _Saturation;
uniform float _Value;
vec4 Pass(vec4 color) {
  float turn = _Hue * 6.2831853;
  vec3 axis = vec3(0.57735027);
  vec3 rgb = color.rgb * cos(turn) + cross(axis, color.rgb) * sin(turn) +
             axis * dot(axis, color.rgb) * (1.0 - cos(turn));
  float most = max(rgb.r, max(rgb.g, rgb.b));
  rgb = mix(vec3(most), rgb, _Saturation) * _Value;
  return vec4(clamp(rgb, 0.0, color.a), color.a);
})",
       {{"_Hue", {0}}, {"_Saturation", {1}}, {"_Value", {1}}}},
  };
  return passes;
}

static GLuint Compile(GLenum kind, const std::string& source) {
  GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  // A failed shader is still returned, so the caller can attach and delete it like a good one.
  if (!good) {
    char message[1000] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    LogError("Shader: ", message);
  }
  return shader;
}

Program::Program(const std::string& vertex, const std::string& fragment) : name_(glCreateProgram()) {
  // Only the fragment text gets a precision, because OpenGL ES has no default there for floats.
  GLuint parts[]{Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, kPrecision + fragment)};
  for (GLuint part : parts) {
    glAttachShader(name_, part);
    // While attached, the shader is only marked for deletion; it goes together with the program.
    glDeleteShader(part);
  }
  // Places take effect at linking, so they are bound before it. The same numbers everywhere let
  // all programs share one vertex layout.
  glBindAttribLocation(name_, kPosition, "position");
  glBindAttribLocation(name_, kUv, "uv");
  glBindAttribLocation(name_, kColor, "color");
  glBindAttribLocation(name_, kLook, "look");
  glLinkProgram(name_);
  GLint count = 0;
  glGetProgramiv(name_, GL_ACTIVE_UNIFORMS, &count);
  // Uniforms that the linked program does not use may be absent here, and Set then passes over
  // them.
  for (GLint i = 0; i < count; ++i) {
    char name[100] = "";
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(name_, GLuint(i), sizeof name, nullptr, &size, &type, name);
    uniforms_.push_back({name, glGetUniformLocation(name_, name), type});
  }
}

Program::~Program() { glDeleteProgram(name_); }

void Program::Set(const char* uniform, float x, float y, float z, float w) const {
  for (const Uniform& u : uniforms_) {
    if (u.name != uniform) continue;
    // The type found in the shader decides how many of the four numbers count; a sampler takes x
    // as its texture unit.
    if (u.type == GL_FLOAT) glUniform1f(u.place, x);
    if (u.type == GL_SAMPLER_2D) glUniform1i(u.place, int(x));
    if (u.type == GL_FLOAT_VEC2) glUniform2f(u.place, x, y);
    if (u.type == GL_FLOAT_VEC4) glUniform4f(u.place, x, y, z, w);
  }
}

void Program::Set(const Material& material) const {
  for (const MaterialPass& pass : Passes()) {
    if (pass.name != material.Name()) continue;
    for (const auto& [name, value] : pass.defaults) {
      // Writes the default where the material has no value, so nothing remains from another
      // material that used this program before.
      Color c = material.Find(name).value_or(value);
      Set(name, c.r, c.g, c.b, c.a);
    }
  }
}

static std::unique_ptr<Program> PageProgram(int pictures, const char* vertex, const std::string& fragment) {
  auto program = std::make_unique<Program>(Concat(kPageVertex, vertex), PageFragment(pictures) + fragment);
  program->Use();
  // Uniforms stay with their program, so the units are assigned just once. The new program is left
  // in use.
  for (int i = 0; i < pictures; ++i) program->Set(Concat("picture", i).c_str(), float(i));
  return program;
}

std::unique_ptr<Program> PictureProgram(int pictures) {
  return PageProgram(pictures, kTintVertex, kPictureFragment);
}

std::unique_ptr<Program> TintProgram(int pictures) {
  return PageProgram(pictures, kTintVertex, kTintFragment);
}

std::unique_ptr<Program> LookProgram(int pictures) {
  return PageProgram(pictures, kLookVertex, Concat(kLookFragment, "vec4 Pass(vec4 color) { return color; }"));
}

std::unique_ptr<Program> MaterialProgram(const std::string& name) {
  // With one picture there is no choice in Texel(), and u runs from 0 to 1 without a shift.
  for (const MaterialPass& pass : Passes())
    if (pass.name == name) return PageProgram(1, kLookVertex, Concat(kLookFragment, pass.source));
  LogError("Material: there is none named ", name);
  return nullptr;
}

}  // namespace engine
