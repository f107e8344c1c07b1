/*
 * Keeps a shader together with its inputs and passes them to the driver. The names _MainTex and
 * _Color lead to the fields texture and color; other values lie in a list that gains an entry when
 * a name is first set. Setting doesn't ask whether the shader declares the name; give later picks
 * out what the shader in use wants.
 */
#include "engine/drawing/material.h"

namespace dance {

// The copy gets its own list of values, but shares the shader and the textures.
Shared<Material> Material::Copy() const {
  auto copy = make<Material>(shader);
  copy->texture = texture;
  copy->color = color;
  copy->offset = offset;
  copy->scale = scale;
  copy->renderQueue = renderQueue;
  copy->values_ = values_;
  return copy;
}

const Material::Value* Material::find(std::string_view name) const {
  for (auto& each : values_)
    if (each.name == name) return &each;
  return nullptr;
}
// Adds an entry if there is none. The reference holds only until the next entry is added, since
// values_ may move then.
Material::Value& Material::value(std::string_view name) {
  if (auto* known = find(name)) return const_cast<Value&>(*known);
  return values_.emplace_back(std::string(name));
}

bool Material::HasProperty(std::string_view name) const {
  return name == "_MainTex" || name == "_Color" || (shader && shader->declares(name));
}
Vector4 Material::GetVector(std::string_view name) const {
  if (name == "_Color") return glm::vec4(color);
  const auto* known = find(name);
  return known ? known->vector : Vector4();
}
void Material::SetVector(std::string_view name, Vector4 v) {
  if (name == "_Color")
    color = {v.x, v.y, v.z, v.w};
  else
    value(name).vector = v;
}
Shared<Texture> Material::GetTexture(std::string_view name) const {
  if (name == "_MainTex") return texture;
  const auto* known = find(name);
  return known ? known->texture : nullptr;
}
void Material::SetTexture(std::string_view name, Shared<Texture> to) {
  (name == "_MainTex" ? texture : value(name).texture) = std::move(to);
}

// The values are compared in the order in which they were first set. renderQueue is not compared.
bool Material::looksLike(const Material& other) const {
  return this == &other || (shader == other.shader && texture == other.texture && color == other.color &&
                            offset == other.offset && scale == other.scale && values_ == other.values_);
}

void Material::give(const Shader& to) const {
  GLint unit = 0;
  for (auto& input : to.inputs()) {
    const Value* known = find(input.name);
    // Inputs that were never set are still passed, as zeros or the white texture, so that nothing
    // remains from the material drawn before.
    const Vector4 v = known ? known->vector : Vector4();
    switch (input.kind) {
      case Shader::Input::Float: glUniform1f(input.place, v.x); break;
      case Shader::Input::Vector: glUniform4f(input.place, v.x, v.y, v.z, v.w); break;
      case Shader::Input::Picture:
        // The unit is raised first, so pictures take units 1, 2 and so on, and unit 0 keeps its
        // binding.
        glActiveTexture(GLenum(GL_TEXTURE0 + ++unit));
        (known && known->texture ? *known->texture : Texture::white()).bind();
        glUniform1i(input.place, unit);
        // Later binds go to unit 0 again and can't replace a picture placed here.
        glActiveTexture(GL_TEXTURE0);
    }
  }
}

void Material::set_shaderName(const std::string& name) {
  shader = Shader::Find(name);
  if (!shader) throw std::invalid_argument("there is no shader " + name);
}

// The material's own queue wins, then the shader's; without either it is 2000.
int Material::queue() const { return renderQueue >= 0 ? renderQueue : shader ? shader->queue : 2000; }

FACADE(Material) {
  return {FIELD(shader), PROPERTY(shaderName), FIELD(texture), FIELD(color), FIELD(offset), FIELD(scale), FIELD(renderQueue),
          METHOD(Copy), METHOD(HasProperty), METHOD(GetVector), METHOD(SetVector), METHOD(GetFloat), METHOD(SetFloat),
          METHOD(GetTexture), METHOD(SetTexture), CONSTRUCTOR(), CONSTRUCTOR(Shared<Shader>), CONSTRUCTOR(std::string)};
}

}  // namespace dance
