// How surfaces are shaded. A shader's text is the GLSL function `vec4 shade()`, with these at hand:
//
//   mainTexture, uv    the material's texture, and where on it, by the material's offset and scale
//   tint               the material's colour, times that of the vertex
//   normal, position   in the world
//   inScene(color)     the colour with the light that was painted ahead, and in the scene's fog
//
// and whatever it declares as "uniform float", "uniform vec4" or "uniform sampler2D": materials set those by name.
// "#pragma queue N" says when it is drawn, "#pragma blend" that it covers what is behind it only in part.
#pragma once
#include "engine/drawing/gl.h"
#include "engine/binding/class_table.h"

namespace dance {

class Shader : public Object {
  PLAIN_CLASS(Shader, Object)
 public:
  /// A text that the driver refuses is a failure that carries the driver's reason.
  explicit Shader(std::string text);
  ~Shader() override;
  /// One of the engine's own shaders, or null.
  static Shared<Shader> Find(std::string_view name);

  std::string name;
  int queue = 2000;
  bool blends = false;
  /// Where the program's inputs stand.
  struct Places {
    int world, camera, tint, placement, clip, softness, lightmap, lightmapPlace, ahead, fogColor, fog;
  };
  const Places& use();

  /// What the text declares for materials to set.
  struct Input {
    std::string name;
    enum Kind { Float, Vector, Picture } kind;
    int place = -1;  // known once the shader is in use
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
