// What a surface looks like: a shader, and what it works with. In a scene file:
//
//   "material": {"class": "Material", "shaderName": "Lit", "texture": "@floor.png", "color": [1, 0.8, 0.8, 1], "scale": [4, 4]}
//
// The engine's shaders are "Lit" (the default), "Unlit", and "Unlit/Transparent Colored" for what can be seen through; for
// widgets there are more in shader.cpp.
#pragma once
#include "engine/drawing/shader.h"
#include "engine/drawing/texture.h"

namespace dance {

class Material : public Object {
  PLAIN_CLASS(Material, Object)
 public:
  Material() = default;
  explicit Material(Shared<Shader> shader) : shader(std::move(shader)) {}
  /// With a shader made from the text.
  explicit Material(const std::string& shaderText) : shader(make<Shader>(shaderText)) {}
  Shared<Material> Copy() const;

  Shared<Shader> shader;
  Shared<Texture> texture;  // white without one
  Color color{1, 1, 1, 1};
  Vector2 offset, scale{1, 1};  // of the texture on the surface
  int renderQueue = -1;         // low numbers are drawn first; below 0 it is the shader's

  std::string get_shaderName() const { return shader ? shader->name : std::string(); }
  void set_shaderName(const std::string& name);
  int queue() const;

  /// What the shader declares beside these, by name; "_MainTex" and "_Color" name the texture and the colour. A value stays
  /// with the material when its shader changes.
  bool HasProperty(std::string_view name) const;
  Vector4 GetVector(std::string_view name) const;
  void SetVector(std::string_view name, Vector4 value);
  float GetFloat(std::string_view name) const { return GetVector(name).x; }
  void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
  Shared<Texture> GetTexture(std::string_view name) const;
  void SetTexture(std::string_view name, Shared<Texture> value);

  /// Whether surfaces with either material can be drawn in one call.
  bool looksLike(const Material& other) const;
  /// Hands the driver what the shader declares; the shader is in use.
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
