// Components that can be seen. A camera draws those on its layers, sorted by the queue of their materials. Within a queue solid
// ones go from near to far, translucent ones from far to near, and at equal distance the order of the scene's tree decides.
//
// What the engine layer has for scenes (most headers show how it is written):
//   drawing/    Camera, MeshRenderer, LineRenderer, ParticleSystem, Trail, Light, Lightmaps; with Material, Mesh, PNG, JPEG
//   ui/         Image, Label, Slider, Button
//   animation/  Animation, Animator, ScenePath, SkeletalAnimation; with AnimationClip
//   physics/    BoxCollider, CharacterController
//   sound/      AudioSource
#pragma once
#include "engine/component.h"
#include "engine/drawing/material.h"
#include "engine/drawing/mesh.h"
#include "engine/transform.h"

namespace dance {

class Camera;

/// What a draw call shows besides the material's own values.
struct Look {
  Color color{1, 1, 1, 1};
  Texture* texture = nullptr;
  bool whole = false;  // the texture isn't repeated beyond its edges, unless the material moves or scales it
  /// Maps places in the surface's plane to a clip rectangle with its edges at -1 and 1: scaled by zw, then shifted by xy. All 0
  /// when nothing is clipped.
  glm::vec4 clip{0};
  glm::vec2 softness{1};  // how steeply the surface fades towards the rectangle's edges
  Texture* lightmap = nullptr;
  Vector4 lightmapPlace{};
  int part = 0;  // the part of the mesh to draw
};

class Renderer : public Component {
  PLAIN_CLASS(Renderer, Component)
 public:
  /// May serve several renderers.
  Shared<Material> sharedMaterial;
  /// This renderer's own material: a copy of the shared one, made when it is first needed.
  Shared<Material> get_material();
  void set_material(Shared<Material> material) { sharedMaterial = std::move(material), own_ = false; }
  /// All materials that it draws with, as copies of its own. There may be none.
  virtual std::vector<Shared<Material>> ownMaterials();

  virtual int queue() const { return sharedMaterial ? sharedMaterial->queue() : 2000; }
  /// The layers on which it has something to show: bit n stands for layer n.
  virtual int layers() const;
  virtual void draw(const Camera& camera) = 0;
  /// Whether it stops a pointer at this point of its own plane.
  virtual bool covers(Vector2) const { return false; }

  void OnEnable() override { ++changes; }
  void OnDisable() override { ++changes; }

  /// Draws the texture with the material over the whole active target, or over a part of it. Before `place` moves the texture,
  /// it fills the target, which reaches from (-0.5, -0.5) to (0.5, 0.5).
  static void cover(Texture& texture, const Material& material, const glm::mat4& place = glm::mat4(1));

  /// All running renderers, in the order of the scene's tree.
  static const std::vector<Renderer*>& all();

 protected:
  /// Sets up the driver, so that whatever is drawn next has this place and look.
  static void use(const Camera& camera, const glm::mat4& place, const Material& material, Shader& shader, const Look& look);
  static void submit(const Camera& camera, const glm::mat4& place, Mesh& mesh, const Material& material, const Look& look = {});
  /// The material for pictures, texts, lines and particles that have none.
  static Material& plain();

 private:
  /// The dot product of `ahead` and a point (x, y, z, 1) is the point's distance in front of the camera.
  static void use(const glm::mat4& toClip, const glm::vec4& ahead, const glm::mat4& place, const Material& material,
                  Shader& shader, const Look& look);
  inline static int changes = 0;
  bool own_ = false;
};

class MeshRenderer : public Renderer {
  PLAIN_CLASS(MeshRenderer, Renderer)
 public:
  Shared<Mesh> mesh;
  /// The materials of the mesh's parts from the second one on. A part without a material looks like the first one.
  std::vector<Shared<Material>> partMaterials;
  int lightmap = -1;                  // its number in the scene's Lightmaps
  Vector4 lightmapPlace{1, 1, 0, 0};  // the mesh's part of that picture: size, then lower left corner
  std::vector<Shared<Material>> ownMaterials() override;
  void draw(const Camera& camera) override;

 private:
  std::vector<Shared<Material>> given_;  // what ownMaterials returned last: these are copies already
};

}  // namespace dance
