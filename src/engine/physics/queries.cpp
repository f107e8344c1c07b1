#include "engine/physics/queries.h"

#include "engine/scene_object.h"

namespace dance {

namespace {
template <class F>
void visit(int layers, const F& visitor) {
  for (auto* c : Collider::all())
    if (layers & 1 << (c->owner().get_layer() & 31) && (physics::meetsTriggers || !c->isTrigger)) visitor(*c);
}
}  // namespace

bool physics::rayCast(const Ray& ray, RayHit& hit, float distance, int layers) {
  hit = {};
  const float length = glm::length(glm::vec3(ray.direction));
  if (!(length > 0)) return false;
  const Ray unit(ray.origin, glm::vec3(ray.direction) / length);
  visit(layers, [&](Collider& c) {
    const auto entry = c.enter(unit);
    if (!entry || entry->distance > distance) return;
    distance = entry->distance;
    hit.point = unit.At(distance);
    hit.normal = entry->normal;
    hit.distance = distance;
    hit.collider = &c;
  });
  return bool(hit.collider);
}

std::vector<Handle<Collider>> physics::overlapSphere(Vector3 center, float radius, int layers) {
  std::vector<Handle<Collider>> met;
  visit(layers, [&](Collider& c) {
    if (glm::distance(c.nearest(center), glm::vec3(center)) <= radius) met.push_back(&c);
  });
  return met;
}

FACADE(RayHit) { return {FIELD(point), FIELD(normal), FIELD(distance), FIELD(collider), CONSTRUCTOR()}; }

}  // namespace dance
