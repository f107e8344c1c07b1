// How surfaces are shaded. A shader's text is the GLSL function `vec4 shade()`, which can use:
//
//   mainTexture, uv    the component's picture or else the material's texture, and the place on it, with offset and scale
//   tint               the colours of the material, the component and the vertex, multiplied
//   normal, position   in the world
//   inScene(color)     the colour with the scene's baked light and fog
//
// It can also declare inputs as "uniform float", "uniform vec4" or "uniform sampler2D", which materials set by name.
// "#pragma queue N" tells when the surface is drawn, and "#pragma blend" makes it translucent.
#pragma once
#include "engine/drawing/gl.h"
#include "engine/binding/class_table.h"

namespace dance {

class Shader : public Object {
  PLAIN_CLASS(Shader, Object)
 public:
  /// Throws when the driver refuses the text, with the driver's reason.
  explicit Shader(std::string text);
  ~Shader() override;
  /// One of the engine's own shaders, or null.
  static Shared<Shader> Find(std::string_view name);

  std::string name;
  int queue = 2000;
  bool blends = false;
  /// The locations of the program's uniforms.
  struct Places {
    int world, camera, tint, placement, clip, softness, lightmap, lightmapPlace, ahead, fogColor, fog;
  };
  const Places& use();

  /// An input that the text declares for materials to set.
  struct Input {
    std::string name;
    enum Kind { Float, Vector, Picture } kind;
    int place = -1;  // its location in the program; known once the shader is in use
  };
  const std::vector<Input>& inputs() const { return inputs_; }
  bool declares(std::string_view name) const;

 private:
  friend struct Maker;
  struct Later {};
  Shader(std::string text, Later);  // compiled when it is first used
  void compile();

  std::string text_;
  GLuint program_ = 0;
  Places places_;
  std::vector<Input> inputs_;
};

}  // namespace dance
