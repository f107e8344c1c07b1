/*
 * Puts each question to the enabled colliders one after another. visit() chooses them by layer and
 * trigger, follow() adds the ray test, and the public functions decide what to do with each hit.
 */
#include "engine/physics/queries.h"

#include <algorithm>

#include "engine/scene_object.h"

namespace dance {

namespace {
template <class F>
void visit(int layers, const F& visitor) {
  // Layer 2 tests the bit of value 4; the mask of 31 keeps the shift within an int.
  for (auto* c : Collider::all())
    if (layers & 1 << (c->owner().get_layer() & 31) && (physics::meetsTriggers || !c->isTrigger)) visitor(*c);
}

/// Calls the visitor for everything the ray meets.
template <class F>
void follow(const Ray& ray, float distance, int layers, const F& visitor) {
  const float length = glm::length(glm::vec3(ray.direction));
  // Written this way round, it also turns away a length that is not a number.
  if (!(length > 0)) return;
  // enter() needs length 1, and this makes the distances lengths in the scene.
  const Ray unit(ray.origin, glm::vec3(ray.direction) / length);
  visit(layers, [&](Collider& c) {
    if (const auto entry = c.enter(unit); entry && entry->distance <= distance)
      visitor(RayHit{unit.At(entry->distance), entry->normal, entry->distance, &c});
  });
}
}  // namespace

bool physics::rayCast(const Ray& ray, RayHit& hit, float distance, int layers) {
  hit = {};
  follow(ray, distance, layers, [&](const RayHit& met) {
    // Among equally near colliders, the one enabled last wins.
    if (!hit.collider || met.distance <= hit.distance) hit = met;
  });
  return bool(hit.collider);
}

std::vector<RayHit> physics::rayCastAll(const Ray& ray, float distance, int layers) {
  std::vector<RayHit> hits;
  follow(ray, distance, layers, [&](const RayHit& met) { hits.push_back(met); });
  // Must be stable: objectAt() takes the last of several equally near hits as the newest.
  std::ranges::stable_sort(hits, {}, &RayHit::distance);
  return hits;
}

std::vector<Handle<Collider>> physics::overlapSphere(Vector3 center, float radius, Bits layers) {
  std::vector<Handle<Collider>> met;
  visit(layers, [&](Collider& c) {
    if (glm::distance(c.nearest(center), glm::vec3(center)) <= radius) met.push_back(&c);
  });
  return met;
}

FACADE(RayHit) { return {FIELD(point), FIELD(normal), FIELD(distance), FIELD(collider), CONSTRUCTOR()}; }

}  // namespace dance
