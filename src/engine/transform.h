// Where a scene object stands: position, rotation and scale relative to its parent.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class Transform : public Component {
  PLAIN_CLASS(Transform, Component)
 public:
  Vector3 get_localPosition() const { return position_; }
  void set_localPosition(Vector3 v) { position_ = v, changed(); }
  Quaternion get_localRotation() const { return rotation_; }
  void set_localRotation(Quaternion v) { rotation_ = v, changed(); }
  Vector3 get_localScale() const { return scale_; }
  void set_localScale(Vector3 v) { scale_ = v, changed(); }
  Vector3 get_localEulerAngles() const { return rotation_.toEuler(); }
  void set_localEulerAngles(Vector3 v) { set_localRotation(Quaternion::fromEuler(v)); }

  Vector3 get_position() const { return glm::vec3(worldMatrix()[3]); }
  void set_position(Vector3 v);
  Quaternion get_rotation() const;
  void set_rotation(Quaternion v);
  Vector3 get_eulerAngles() const { return get_rotation().toEuler(); }
  void set_eulerAngles(Vector3 v) { set_rotation(Quaternion::fromEuler(v)); }
  /// The scale in the world, as far as three numbers can tell it.
  Vector3 get_lossyScale() const;

  Transform* get_parent() const;
  int get_childCount() const;
  Transform* GetChild(int index) const;
  /// A descendant by path: "Child/Grandchild".
  Transform* Find(std::string path) const;
  const glm::mat4& worldMatrix() const;
  /// Grows with every change of the object's pose in the world.
  std::uint32_t version() const { return worldMatrix(), version_; }

 private:
  friend class SceneObject;
  void changed() { stale_ = true, markChildren(); }
  void markChildren();

  Vector3 position_, scale_{1, 1, 1};
  Quaternion rotation_;
  mutable glm::mat4 world_{1};
  mutable std::uint32_t version_ = 0;
  mutable bool stale_ = true;
};

}  // namespace dance
