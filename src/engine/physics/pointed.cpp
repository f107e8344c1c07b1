/*
 * Answers what is under a finger and remembers it until FrameEnd, when both lists are emptied.
 * Pictures are searched through the cameras from last to first, while colliders are looked up for
 * one given camera, so the two are kept apart.
 */
#include "engine/physics/pointed.h"

#include <algorithm>

#include "engine/drawing/gui.h"
#include "engine/drawing/renderer.h"
#include "engine/engine.h"

namespace dance {

namespace {

// What has been found in this frame.
struct Found {
  Vector2 place;
  // Empty when nothing was there, which is remembered as well.
  Handle<Renderer> picture;
};
std::vector<Found> found;
struct Met {
  Handle<const Camera> camera;
  Vector2 place;
  std::vector<RayHit> hits;
};
std::vector<Met> met;
[[maybe_unused]] const bool forgets = (Engine::at(Engine::FrameEnd, [] { found.clear(), met.clear(); }), true);

Renderer* search(Vector2 place) {
  if (guiHoldsPointer()) return nullptr;
  const auto cameras = Camera::all();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    if ((*camera)->target) continue;
    const glm::vec4 point(glm::vec3((*camera)->ScreenToWorld({place.x, place.y, 1})), 1);
    const auto seen = (*camera)->seen();
    for (auto r = seen.rbegin(); r != seen.rend(); ++r) {
      // In the picture's own space, its rotation and scale no longer matter, and x and y suffice.
      const glm::vec4 local = glm::inverse((*r)->get_transform()->worldMatrix()) * point;
      if ((*r)->covers({local.x, local.y})) return *r;
    }
  }
  return nullptr;
}

}  // namespace

Renderer* pointed::picture(Vector2 place) {
  for (auto& each : found)
    if (each.place == place) return each.picture.get();
  return found.emplace_back(place, search(place)).picture.get();
}

std::vector<RayHit> pointed::colliders(const Camera& camera, Vector2 place) {
  auto known = std::ranges::find_if(met, [&](auto& each) { return each.camera.get() == &camera && each.place == place; });
  if (known == met.end()) {
    const Ray ray = camera.ScreenRay({place.x, place.y, 0});
    met.push_back({&camera, place, physics::rayCastAll(ray, camera.farPlane - camera.nearPlane, camera.layers)});
    // Adding an element may move the others, so the iterator must be taken afterwards.
    known = std::prev(met.end());
  }
  // A collider may have been destroyed or disabled since the search.
  std::erase_if(known->hits, [](auto& hit) { return !hit.collider || !hit.collider->running(); });
  // The caller gets a copy. A collider removed above stays out of this answer for the rest of the
  // frame, even if it is enabled again.
  return known->hits;
}

}  // namespace dance
