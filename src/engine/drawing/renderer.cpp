/*
 * Sets up the driver's state for a draw call and keeps the list of running renderers. A renderer's
 * draw usually goes through submit, which picks a shader, calls use for the uniforms, blending and
 * textures, and then draws the mesh; cover does the same for a whole target without a camera.
 * Materials are shared until a caller asks for a renderer's own, and are copied then.
 */
#include "engine/drawing/renderer.h"

#include <glm/gtc/matrix_transform.hpp>

#include <array>

#include "engine/drawing/camera.h"
#include "engine/drawing/fog.h"
#include "engine/drawing/lightmaps.h"
#include "engine/engine.h"

namespace dance {

Shared<Material> Renderer::get_material() {
  // Only the first call after set_material copies; later ones return the same material. Without a
  // shared one, a default material is made.
  if (!std::exchange(own_, true)) sharedMaterial = sharedMaterial ? sharedMaterial->Copy() : make<Material>();
  return sharedMaterial;
}
std::vector<Shared<Material>> Renderer::ownMaterials() {
  if (!sharedMaterial) return {};
  return {get_material()};
}
std::vector<Shared<Material>> MeshRenderer::ownMaterials() {
  std::vector<Shared<Material>> all{get_material()};
  for (auto& part : partMaterials) {
    if (!part) continue;
    // What the last call returned is kept, so repeated calls don't copy again. Two parts that
    // share a material get a copy each.
    if (std::ranges::find(given_, part) == given_.end()) part = part->Copy();
    all.push_back(part);
  }
  return given_ = all;
}

const std::vector<Renderer*>& Renderer::all() {
  static std::vector<Renderer*> list;
  static int seen = -1, arranged = -1;
  // The tree is only walked again after a renderer was switched on or off or the tree changed.
  // Callers hold a reference to this one list, so a rebuild changes it under them.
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
  const glm::vec3 ahead = camera.get_transform()->get_forward(), eye = camera.get_transform()->get_position();
  // The fourth number makes the distance count from the eye: looking along z from z = -10 gives
  // (0, 0, 1, 10), so a point at z = 5 is 15 ahead.
  use(camera.toClip(), {ahead, -glm::dot(ahead, eye)}, place, material, shader, look);
}

/// Returns the fastest shader that draws the same picture.
static Shader& cheapest(Shader& shader, const Look& look) {
  static auto& alone = *new std::array{std::pair(Shader::Find("Lit"), Shader::Find("Lit/Alone")),
                                       std::pair(Shader::Find("Unlit"), Shader::Find("Unlit/Alone"))};
  if (!look.lightmap && !fog.on && look.clip == glm::vec4(0))
    for (auto& [whole, other] : alone)
      if (&shader == whole.get()) return *other;
  return shader;
}

void Renderer::use(const glm::mat4& toClip, const glm::vec4& ahead, const glm::mat4& place, const Material& material,
                   Shader& asked, const Look& look) {
  Shader& shader = cheapest(asked, look);
  // Uniforms go to the program in use, so this comes first. Those that a shader lacks have place
  // -1, which the driver ignores.
  const auto& at = shader.use();
  const glm::vec4 tint = glm::vec4(material.color) * glm::vec4(look.color);
  glUniformMatrix4fv(at.world, 1, GL_FALSE, &place[0][0]);
  glUniformMatrix4fv(at.camera, 1, GL_FALSE, &toClip[0][0]);
  glUniform4fv(at.tint, 1, &tint.x);
  glUniform4f(at.placement, material.offset.x, material.offset.y, material.scale.x, material.scale.y);
  glUniform4fv(at.clip, 1, &look.clip.x);
  glUniform2fv(at.softness, 1, &look.softness.x);
  if (at.lightmap >= 0) {  // the shader uses the scene's light and fog
    constexpr int unit = 15;  // the last texture unit that every driver has; materials use the first ones
    glActiveTexture(GL_TEXTURE0 + unit);
    (look.lightmap ? *look.lightmap : Texture::white()).bind();
    // Binding acts on the active unit, and the main texture belongs on unit 0.
    glActiveTexture(GL_TEXTURE0);
    glUniform1i(at.lightmap, unit);
    glUniform4fv(at.lightmapPlace, 1, &look.lightmapPlace.x);
    glUniform4fv(at.ahead, 1, &ahead.x);
    glUniform4fv(at.fogColor, 1, &fog.color.r);
    glUniform4f(at.fog, fog.on ? float(fog.mode) : 0, fog.density, fog.start, fog.end);
  }
  if (shader.blends)
    glEnable(GL_BLEND);
  else
    glDisable(GL_BLEND);
  // Translucent surfaces are tested against the depth but don't write it, so they can't hide what
  // is drawn after them.
  glDepthMask(!shader.blends);
  material.give(shader);
  Texture* texture = look.texture ? look.texture : material.texture.get();
  (texture ? *texture : Texture::white()).bind(look.whole && material.scale == Vector2{1, 1} && material.offset == Vector2{});
}

void Renderer::submit(const Camera& camera, const glm::mat4& place, Mesh& mesh, const Material& material, const Look& look) {
  static auto& lit = *new Shared<Shader>(Shader::Find("Lit"));
  Look whole = look;
  // Only the shared square counts, recognized by its address; the caller's own value is
  // overwritten.
  whole.whole = &mesh == &Mesh::square();
  use(camera, place, material, material.shader ? *material.shader : *lit, whole);
  mesh.draw(look.part);
}

void Renderer::cover(Texture& texture, const Material& material, const glm::mat4& place) {
  RenderTarget::set_active(RenderTarget::get_active());  // resets the viewport from the camera's part to the whole target
  glDisable(GL_DEPTH_TEST);
  // Doubling takes the square's edges from -0.5 and 0.5 to -1 and 1, the edges of the target.
  use(glm::scale(glm::mat4(1), glm::vec3(2)), {}, place, material, material.shader ? *material.shader : *plain().shader,
      {.texture = &texture, .whole = true});
  Mesh::square().draw();
  glEnable(GL_DEPTH_TEST);
}

// The mask keeps the shift within 0 to 31: layer 33 would count as layer 1.
int Renderer::layers() const { return 1 << (owner().get_layer() & 31); }

void MeshRenderer::draw(const Camera& camera) {
  static auto& standard = *new Shared<Material>(make<Material>());
  if (!mesh) return;
  Look look{.lightmap = Lightmaps::find(lightmap), .lightmapPlace = lightmapPlace};
  const Material& first = sharedMaterial ? *sharedMaterial : *standard;
  for (; look.part < mesh->get_partCount(); ++look.part) {
    // Part 2 uses partMaterials[1]. For part 0 this wraps around to a huge number, so the next
    // line tests the part first.
    const auto own = std::size_t(look.part) - 1;
    const bool other = look.part && own < partMaterials.size() && partMaterials[own];
    submit(camera, get_transform()->worldMatrix(), *mesh, other ? *partMaterials[own] : first, look);
  }
}

MEMBERS(Renderer) { return {FIELD(sharedMaterial), PROPERTY(material)}; }
MEMBERS(MeshRenderer) { return {FIELD(mesh), FIELD(partMaterials), FIELD(lightmap), FIELD(lightmapPlace)}; }

}  // namespace dance
