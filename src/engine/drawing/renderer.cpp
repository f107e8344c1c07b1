#include "engine/drawing/renderer.h"

#include "engine/drawing/camera.h"
#include "engine/engine.h"

namespace dance {

Shared<Material> Renderer::get_material() {
  if (!std::exchange(own_, true)) sharedMaterial = sharedMaterial ? sharedMaterial->Copy() : make<Material>();
  return sharedMaterial;
}

const std::vector<Renderer*>& Renderer::all() {
  static std::vector<Renderer*> list;
  static int seen = -1, arranged = -1;
  if (seen == changes && arranged == SceneObject::arrangement) return list;
  seen = changes;
  arranged = SceneObject::arrangement;
  list.clear();
  for (auto* top : Engine::roots())
    top->visit([](SceneObject& object) {
      for (auto* c : object.components())
        if (c->running() && c->classInfo().is(classOf<Renderer>())) list.push_back(static_cast<Renderer*>(c));
      return true;
    }, false);
  return list;
}

Material& Renderer::plain() {
  static auto& material = *new Shared<Material>(make<Material>(Shader::Find("Unlit/Transparent Colored")));
  return *material;
}

void Renderer::use(const Camera& camera, const glm::mat4& place, const Material& material, Shader& shader, const Look& look) {
  const auto& at = shader.use();
  const glm::vec4 tint = glm::vec4(material.color) * glm::vec4(look.color);
  glUniformMatrix4fv(at.world, 1, GL_FALSE, &place[0][0]);
  glUniformMatrix4fv(at.camera, 1, GL_FALSE, &camera.toClip()[0][0]);
  glUniform4fv(at.tint, 1, &tint.x);
  glUniform4f(at.placement, material.offset.x, material.offset.y, material.scale.x, material.scale.y);
  glUniform4fv(at.clip, 1, &look.clip.x);
  glUniform2fv(at.softness, 1, &look.softness.x);
  if (shader.blends)
    glEnable(GL_BLEND);
  else
    glDisable(GL_BLEND);
  glDepthMask(!shader.blends);
  material.give(shader);
  Texture* texture = look.texture ? look.texture : material.texture.get();
  (texture ? *texture : Texture::white()).bind(look.whole);
}

void Renderer::submit(const Camera& camera, const glm::mat4& place, Mesh& mesh, const Material& material, const Look& look) {
  static auto& lit = *new Shared<Shader>(Shader::Find("Lit"));
  Look whole = look;
  whole.whole = &mesh == &Mesh::square() && material.scale == Vector2{1, 1} && material.offset == Vector2{};
  use(camera, place, material, material.shader ? *material.shader : *lit, whole);
  mesh.draw();
}

int Renderer::layers() const { return 1 << (owner().get_layer() & 31); }

void MeshRenderer::draw(const Camera& camera) {
  static auto& standard = *new Shared<Material>(make<Material>());
  if (mesh) submit(camera, get_transform()->worldMatrix(), *mesh, sharedMaterial ? *sharedMaterial : *standard);
}

MEMBERS(Renderer) { return {FIELD(sharedMaterial), PROPERTY(material)}; }
MEMBERS(MeshRenderer) { return {FIELD(mesh)}; }

}  // namespace dance
