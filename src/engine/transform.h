// Where a scene object stands: position, rotation and scale relative to its parent.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

/// Whose axes a movement follows: the world's or the object's own.
ENUM(Space, World, Self);

class Transform : public Component {
  PLAIN_CLASS(Transform, Component)
 public:
  Vector3 get_localPosition() const { return position_; }
  void set_localPosition(Vector3 v) { position_ = v, changed(); }
  Quaternion get_localRotation() const { return rotation_; }
  void set_localRotation(Quaternion v);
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

  Vector3 get_right() const { return TransformDirection({1, 0, 0}); }
  Vector3 get_up() const { return TransformDirection({0, 1, 0}); }
  Vector3 get_forward() const { return TransformDirection({0, 0, 1}); }
  void set_forward(Vector3 direction) { set_rotation(lookRotation(direction)); }

  void Translate(Vector3 by, Space along = Space::Self);
  /// Moves the object along the other transform's axes, or along the world's for null.
  void TranslateAlong(Vector3 by, const Transform* other);
  void Rotate(Vector3 eulerAngles, Space around = Space::Self);
  void RotateAxis(Vector3 ownAxis, float degrees);
  /// Moves and turns the object around a line in the world, which goes through `point` along `axis`.
  void RotateAround(Vector3 point, Vector3 axis, float degrees);
  void LookAt(Vector3 point, Vector3 up = {0, 1, 0});

  /// These convert from the object's own space to the world and back. Directions are only turned, vectors also scaled, and
  /// points also moved.
  Vector3 TransformDirection(Vector3 v) const { return glm::quat(get_rotation()) * glm::vec3(v); }
  Vector3 InverseTransformDirection(Vector3 v) const { return glm::conjugate(glm::quat(get_rotation())) * glm::vec3(v); }
  Vector3 TransformVector(Vector3 v) const { return glm::vec3(worldMatrix() * glm::vec4(glm::vec3(v), 0)); }
  Vector3 InverseTransformVector(Vector3 v) const { return toOwn(v, 0); }
  Vector3 TransformPoint(Vector3 v) const { return glm::vec3(worldMatrix() * glm::vec4(glm::vec3(v), 1)); }
  Vector3 InverseTransformPoint(Vector3 v) const { return toOwn(v, 1); }

  Transform* get_parent() const;
  int get_childCount() const;
  Transform* GetChild(int index) const;
  /// A descendant by path: "Child/Grandchild".
  Transform* Find(std::string path) const;
  const glm::mat4& worldMatrix() const;
  /// Grows with every change of the object's pose in the world.
  std::uint32_t version() const { return worldMatrix(), version_; }
  /// Grows with every change of the object's pose relative to an ancestor; 0 for the ancestor itself.
  std::uint32_t movesBelow(const Transform& ancestor) const;
  /// These grow with every change of a local pose: the object's own, or any object's.
  std::uint32_t ownMoves() const { return moves_; }
  static std::uint32_t allMoves() { return allMoves_; }
  /// The matrix from the object's own space to an ancestor's.
  glm::mat4 matrixBelow(const Transform& ancestor) const;

 private:
  friend class SceneObject;
  void changed() { ++moves_, ++allMoves_, markStale(); }
  void markStale();
  glm::mat4 localMatrix() const;
  /// Converts from the world to the object's own space. Flat objects, whose matrix has no inverse, get 0 for the lost
  /// coordinate. `moved` is 1 for points.
  glm::vec3 toOwn(glm::vec3 v, float moved) const;
  /// Converts a rotation in the world to one relative to this object.
  glm::quat toOwn(glm::quat q) const;
  /// The rotation as it looks under this object's scale: a negative scale turns it the other way.
  glm::quat mirrored(const glm::quat& q) const;

  Vector3 position_, scale_{1, 1, 1};
  Quaternion rotation_;
  mutable glm::mat4 world_{1};
  mutable std::uint32_t version_ = 0;
  inline static std::uint32_t allMoves_ = 0;
  std::uint32_t moves_ = 0;  // how often the local pose has changed
  mutable bool stale_ = true;
  mutable bool childrenFresh_ = false;  // whether a child's matrix may be up to date: only then does a move mark the children
};

}  // namespace dance
