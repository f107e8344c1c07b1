// Components that can be seen. A camera draws those on its layers: by queue of their materials; solid ones from near to
// far, those that can be seen through from far to near, and at equal distance in the order of the scene's tree.
//
// What a scene can hold (each header shows how it is written):
//   drawing/    Camera, MeshRenderer, Lightmaps; with Material, Mesh, and PNG and JPEG files
//   ui/         Image, Label, Slider, Button
//   animation/  Animation, Animator; with AnimationClip
//   physics/    BoxCollider, CharacterController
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
  bool whole = false;  // the texture ends at its edges, unless the material moves it
  /// From a place in the surface's plane to its place between the edges of a clip rectangle, which are at -1 and 1: scale in
  /// zw, then shift in xy. All of it 0 where nothing is clipped.
  glm::vec4 clip{0};
  glm::vec2 softness{1};  // how steeply it fades towards the edges
  Texture* lightmap = nullptr;
  Vector4 lightmapPlace{};
  int part = 0;  // of the mesh
};

class Renderer : public Component {
  PLAIN_CLASS(Renderer, Component)
 public:
  /// May serve several renderers.
  Shared<Material> sharedMaterial;
  /// This renderer's own: a copy of the shared one is made when it is first asked for.
  Shared<Material> get_material();
  void set_material(Shared<Material> material) { sharedMaterial = std::move(material), own_ = false; }
  /// All that it draws with, each its own; none while it has no material.
  virtual std::vector<Shared<Material>> ownMaterials();

  virtual int queue() const { return sharedMaterial ? sharedMaterial->queue() : 2000; }
  /// Bit n: it has something to show to a camera that sees layer n.
  virtual int layers() const;
  virtual void draw(const Camera& camera) = 0;
  /// Whether it stops a pointer at this point of its own plane.
  virtual bool covers(Vector2) const { return false; }

  void OnEnable() override { ++changes; }
  void OnDisable() override { ++changes; }

  /// Draws the texture through the material over all of the active target, or over a part of it: the target is the square from
  /// (-0.5, -0.5) to (0.5, 0.5), and the texture as large before it gets its place.
  static void cover(Texture& texture, const Material& material, const glm::mat4& place = glm::mat4(1));

  /// Every running one, in the order of the scene's tree.
  static const std::vector<Renderer*>& all();

 protected:
  /// Makes the driver ready: what is drawn next has this place and look.
  static void use(const Camera& camera, const glm::mat4& place, const Material& material, Shader& shader, const Look& look);
  static void submit(const Camera& camera, const glm::mat4& place, Mesh& mesh, const Material& material, const Look& look = {});
  /// For pictures and texts without a material.
  static Material& plain();

 private:
  /// With the plane that tells how far ahead of the camera a place is.
  static void use(const glm::mat4& toClip, const glm::vec4& ahead, const glm::mat4& place, const Material& material,
                  Shader& shader, const Look& look);
  inline static int changes = 0;
  bool own_ = false;
};

/// Shows a mesh.
class MeshRenderer : public Renderer {
  PLAIN_CLASS(MeshRenderer, Renderer)
 public:
  Shared<Mesh> mesh;
  /// For the mesh's second part and on. A part without one looks like the first.
  std::vector<Shared<Material>> partMaterials;
  int lightmap = -1;                  // its number in the scene's Lightmaps
  Vector4 lightmapPlace{1, 1, 0, 0};  // the part of it that is the mesh's: size, then lower left corner
  std::vector<Shared<Material>> ownMaterials() override;
  void draw(const Camera& camera) override;

 private:
  std::vector<Shared<Material>> given_;  // as its own
};

}  // namespace dance
