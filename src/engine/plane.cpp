/*
 * Finds where a ray meets a plane, whose points satisfy dot(normal, point) + distance = 0.
 */
#include "engine/plane.h"

namespace dance {

std::optional<Vector3> Plane::hit(const Ray& ray) const {
  constexpr float parallel = 1e-6f;
  const float towards = glm::dot(glm::vec3(normal), glm::vec3(ray.direction));
  if (std::abs(towards) < parallel) return std::nullopt;
  // Normal (0, 1, 0) and distance -2, from height 5 straight down: -(5 - 2) / -1 = 3.
  const float way = -(glm::dot(glm::vec3(normal), glm::vec3(ray.origin)) + distance) / towards;
  return way >= 0 ? std::optional(ray.At(way)) : std::nullopt;
}

MEMBERS(Plane) { return {FIELD(normal), FIELD(distance)}; }

}  // namespace dance
