// Where a scene object stands: position, rotation and scale relative to its parent.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

/// Whose axes a movement follows.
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
  /// Along the axes of another; of the world for none.
  void TranslateAlong(Vector3 by, const Transform* other);
  void Rotate(Vector3 eulerAngles, Space around = Space::Self);
  void RotateAxis(Vector3 ownAxis, float degrees);
  /// Around a line in the world.
  void RotateAround(Vector3 point, Vector3 axis, float degrees);
  void LookAt(Vector3 point, Vector3 up = {0, 1, 0});

  /// Between the object's own space and the world: directions turn only, vectors are scaled, too, and points are moved.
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
  /// Grows with every change of the object's place below an ancestor, wherever that itself goes; 0 for the ancestor.
  std::uint32_t movesBelow(const Transform& ancestor) const;
  /// Grows with every change of the object's own place, and with one of any object's.
  std::uint32_t ownMoves() const { return moves_; }
  static std::uint32_t allMoves() { return allMoves_; }
  /// From the object's own space to an ancestor's.
  glm::mat4 matrixBelow(const Transform& ancestor) const;

 private:
  friend class SceneObject;
  void changed() { ++moves_, ++allMoves_, markStale(); }
  void markStale();
  glm::mat4 localMatrix() const;
  /// Holds for flat objects as well, whose matrix has no inverse: what they lost reads as 0.
  glm::vec3 toOwn(glm::vec3 v, float moved) const;
  /// From a rotation in the world to one that stands below this object.
  glm::quat toOwn(glm::quat q) const;
  /// What stands below a negative scale turns the other way.
  glm::quat mirrored(const glm::quat& q) const;

  Vector3 position_, scale_{1, 1, 1};
  Quaternion rotation_;
  mutable glm::mat4 world_{1};
  mutable std::uint32_t version_ = 0;
  inline static std::uint32_t allMoves_ = 0;
  std::uint32_t moves_ = 0;  // by itself, not along with its parent
  mutable bool stale_ = true;
  mutable bool childrenFresh_ = false;  // some of them: otherwise a move need not tell any
};

}  // namespace dance
