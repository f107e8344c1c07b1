// What a ray or a sphere meets in the scene.
#pragma once
#include <limits>

#include "engine/binding/bits.h"
#include "engine/physics/collider.h"

namespace dance {

/// Where a ray met a collider; all zero when it met none.
struct RayHit {
  PLAIN_CLASS(RayHit, void)
 public:
  Vector3 point, normal;
  float distance = 0;
  Handle<Collider> collider;
};

namespace physics {

constexpr int ignoreRaysLayer = 2;
constexpr int standardLayers = ~(1 << ignoreRaysLayer);
inline bool meetsTriggers = true;

/// Finds the nearest collider on the layers; bit n stands for layer n.
bool rayCast(const Ray& ray, RayHit& hit, float distance = std::numeric_limits<float>::infinity(), int layers = standardLayers);
/// Finds all colliders that the ray meets, the nearest first.
std::vector<RayHit> rayCastAll(const Ray& ray, float distance, int layers);
/// Everything that touches the sphere or lies inside.
std::vector<Handle<Collider>> overlapSphere(Vector3 center, float radius, Bits layers);

}  // namespace physics
}  // namespace dance
