/*
 * Builds a strip with two vertices for each place, set apart at right angles to the line and to
 * the view. The mesh belongs to the ribbon and is rebuilt by each call, so a result holds only
 * until the next one.
 */
#include "engine/drawing/lines/ribbon.h"

#include "engine/drawing/camera.h"
#include "engine/transform.h"

namespace dance {

Mesh& Ribbon::seenBy(const Camera& camera) {
  const std::size_t count = places.size();
  const glm::vec3 eye = camera.get_transform()->get_position(), ahead = camera.get_transform()->get_forward();
  const auto besideNext = [&](std::size_t i) {
    if (i + 1 == count) return glm::vec3(0);
    const glm::vec3 at = places[i].at, side = glm::cross(places[i + 1].at - at, camera.orthographic ? ahead : at - eye);
    const float length = glm::length(side);
    return length > 0 ? side / length : glm::vec3(0);
  };
  mesh_->vertices.clear(), mesh_->colors.clear(), mesh_->triangles.clear();
  mesh_->normals.assign(count * 2, {0, 0, -1});
  glm::vec3 before(0);
  for (std::size_t i = 0; i < count; ++i) {
    const auto& [at, width, color] = places[i];
    glm::vec3 after = besideNext(i);
    // The last place, and one that coincides with its successor, has no direction of its own and
    // keeps the previous one.
    if (after == glm::vec3(0)) after = before;
    // The first place uses the piece after it twice. Two equal unit vectors add up to length 2,
    // the divisor is 4, and each edge lies half the width from the point.
    if (before == glm::vec3(0)) before = after;
    // Corners are drawn out until the pieces on both sides keep their width, but very sharp ones only a little.
    const glm::vec3 both = before + after, edge = both * (width / std::max(glm::dot(both, both), 1.f));
    before = after;
    for (const float sign : {-1.f, 1.f}) mesh_->vertices.push_back(at + edge * sign), mesh_->colors.push_back(color);
    if (!i) continue;
    // The first corner of this place: for i = 1 the triangles are 0, 1, 2 and 2, 1, 3.
    const int last = int(i) * 2;
    for (const int corner : {last - 2, last - 1, last, last, last - 1, last + 1}) mesh_->triangles.push_back(corner);
  }
  mesh_->Apply();
  return *mesh_;
}

}  // namespace dance
