// An infinite flat surface. Its front is the side that the normal points to.
#pragma once
#include "engine/math.h"

namespace dance {

struct Plane {
  PLAIN_CLASS(Plane, void)
 public:
  Vector3 normal{0, 0, -1};
  float distance = 0;  // how far the origin is in front of the plane
  Plane() = default;
  Plane(Vector3 normal, Vector3 through)
      : normal(normal), distance(-glm::dot(glm::vec3(normal), glm::vec3(through))) {}
  /// Where the ray meets the plane; nothing when it runs along the plane or away from it.
  std::optional<Vector3> hit(const Ray& ray) const;
  bool operator==(const Plane&) const = default;
};

}  // namespace dance
