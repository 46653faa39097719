#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/graphics/Gl.h"
#include "engine/graphics/Material.h"

namespace engine {

enum VertexInput : GLuint { kPosition, kUv, kColor, kLook };

// A vertex and a fragment shader, linked. A text that does not compile is logged and draws nothing.
class Program {
 public:
  Program(const std::string& vertex, const std::string& fragment);
  ~Program();
  Program(const Program&) = delete;

  void Use() const { glUseProgram(name_); }
  // Of the program in use. Does nothing for a name that the shaders do not have.
  void Set(const char* uniform, float x, float y = 0, float z = 0, float w = 0) const;
  // All parameters that the shaders have and the material knows.
  void Set(const Material& material) const;

 private:
  struct Uniform {
    std::string name;
    GLint place;
    GLenum type;
  };

  GLuint name_;
  std::vector<Uniform> uniforms_;
};

// Three that can more and more and take longer for it: the bare picture, tinted, and with the Look of each
// vertex. Each vertex shows one of several pictures, bound to the units from 0 on: its u is larger by 2 for each
// one before it.
std::unique_ptr<Program> PictureProgram(int pictures);
std::unique_ptr<Program> TintProgram(int pictures);
std::unique_ptr<Program> LookProgram(int pictures);
// LookProgram of one picture and then the pass of this name; null when there is none.
std::unique_ptr<Program> MaterialProgram(const std::string& name);

}  // namespace engine
