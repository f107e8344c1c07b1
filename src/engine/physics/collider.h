// Shapes that rays, spheres and characters meet. In a scene file:
//
//   {"class": "BoxCollider", "center": [0, 0.5, 0], "size": [4, 1, 4], "isTrigger": false}
//
// They are always exactly where their objects are; there are no forces. Triggers tell what comes and goes, see triggers.cpp.
#pragma once
#include "engine/component.h"
#include "engine/transform.h"

namespace dance {

class Collider : public Component {
  PLAIN_CLASS(Collider, Component)
 public:
  bool isTrigger = false;  // characters pass through it

  /// Where a ray enters the shape. The ray's direction must have length 1. A ray that begins inside doesn't enter.
  struct Entry {
    float distance;
    glm::vec3 normal;
  };
  virtual std::optional<Entry> enter(const Ray& ray) const = 0;
  /// The point of the shape that is nearest to `point`, which is `point` itself when that is inside.
  virtual glm::vec3 nearest(const glm::vec3& point) const = 0;
  /// The shortest way out of the shape, from a point inside.
  virtual glm::vec3 wayOut(const glm::vec3& point) const = 0;
  virtual bool touches(const Collider& other) const = 0;
  virtual Bounds bounds() const = 0;

  void OnEnable() override;
  void OnDisable() override;
  static const std::vector<Collider*>& all();
  /// Identifies the collider. Unlike an address, it is never used again.
  const std::uint64_t number = ++made_;

 private:
  inline static std::uint64_t made_ = 0;
};

class BoxCollider : public Collider {
  PLAIN_CLASS(BoxCollider, Collider)
 public:
  Vector3 center, size{1, 1, 1};  // in the object's own space; a side may be 0

  std::optional<Entry> enter(const Ray& ray) const override;
  glm::vec3 nearest(const glm::vec3& point) const override;
  glm::vec3 wayOut(const glm::vec3& point) const override;
  bool touches(const Collider& other) const override;
  Bounds bounds() const override;

 private:
  struct Placed {
    glm::vec3 center, half;
    glm::mat3 axes;
  };
  Placed placed() const;
};

}  // namespace dance
