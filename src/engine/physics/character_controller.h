// An upright capsule that walks: it slides along what stands in its way. In a scene file:
//
//   {"class": "CharacterController", "center": [0, 1, 0], "height": 2, "radius": 0.3}
#pragma once
#include "engine/physics/collider.h"

namespace dance {

class CharacterController : public Collider {
  PLAIN_CLASS(CharacterController, Collider)
 public:
  Vector3 center;  // in the object's own space
  float height = 2, radius = 0.5f;

  enum Contact { None = 0, Sides = 1, Above = 2, Below = 4 };
  /// Moves the object, and returns on which sides it was stopped, as a sum of contacts.
  int Move(Vector3 motion);

  std::optional<Entry> enter(const Ray& ray) const override;
  glm::vec3 nearest(const glm::vec3& point) const override;
  glm::vec3 wayOut(const glm::vec3& point) const override;
  bool touches(const Collider& other) const override;
  Bounds bounds() const override;

 private:
  struct Capsule {  // all points within `radius` of the line
    glm::vec3 from, to;
    float radius;
    glm::vec3 onLine(const glm::vec3& point) const;
    /// The point of the line that is nearest to the obstacle.
    glm::vec3 towards(const Collider& obstacle) const;
  };
  Capsule placed() const;
  int leave(const Collider& obstacle);
};

}  // namespace dance
