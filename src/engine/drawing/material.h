// What a surface looks like: a shader and its inputs. In a scene file:
//
//   "material": {"class": "Material", "shaderName": "Lit", "texture": "@floor.png", "color": [1, 0.8, 0.8, 1], "scale": [4, 4]}
//
// The engine's shaders are "Lit" (the default), "Unlit", and "Unlit/Transparent Colored" for translucent surfaces. There are
// more of them in shader.cpp, for widgets and effects.
#pragma once
#include "engine/drawing/shader.h"
#include "engine/drawing/texture.h"

namespace dance {

class Material : public Object {
  PLAIN_CLASS(Material, Object)
 public:
  Material() = default;
  explicit Material(Shared<Shader> shader) : shader(std::move(shader)) {}
  /// Compiles a new shader from the text.
  explicit Material(const std::string& shaderText) : shader(make<Shader>(shaderText)) {}
  Shared<Material> Copy() const;

  Shared<Shader> shader;
  Shared<Texture> texture;  // null: white
  Color color{1, 1, 1, 1};
  Vector2 offset, scale{1, 1};  // how the texture lies on the surface
  int renderQueue = -1;         // low numbers are drawn first; below 0: the shader's queue

  std::string get_shaderName() const { return shader ? shader->name : std::string(); }
  void set_shaderName(const std::string& name);
  int queue() const;

  /// The inputs that the shader declares, by name. "_MainTex" and "_Color" stand for the texture and the colour above. Values
  /// stay with the material when its shader changes.
  bool HasProperty(std::string_view name) const;
  Vector4 GetVector(std::string_view name) const;
  void SetVector(std::string_view name, Vector4 value);
  float GetFloat(std::string_view name) const { return GetVector(name).x; }
  void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
  Shared<Texture> GetTexture(std::string_view name) const;
  void SetTexture(std::string_view name, Shared<Texture> value);

  /// Whether surfaces with either material can be drawn in one call.
  bool looksLike(const Material& other) const;
  /// Passes the values of all inputs that the shader declares to the driver. The shader has to be in use.
  void give(const Shader& to) const;

 private:
  struct Value {
    std::string name;
    Vector4 vector;
    Shared<Texture> texture;
    bool operator==(const Value&) const = default;
  };
  const Value* find(std::string_view name) const;
  Value& value(std::string_view name);
  std::vector<Value> values_;
};

}  // namespace dance
