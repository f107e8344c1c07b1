#include "engine/drawing/lines/ribbon.h"

#include "engine/drawing/camera.h"
#include "engine/transform.h"

namespace dance {

Mesh& Ribbon::seenBy(const Camera& camera) {
  const std::size_t count = places.size();
  const glm::vec3 eye = camera.get_transform()->get_position(), ahead = camera.get_transform()->get_forward();
  mesh_->vertices.clear(), mesh_->colors.clear(), mesh_->triangles.clear();
  mesh_->normals.assign(count * 2, {0, 0, -1});
  for (std::size_t i = 0; i < count; ++i) {
    const auto& [at, width, color] = places[i];
    const glm::vec3 along = places[std::min(i + 1, count - 1)].at - places[i ? i - 1 : 0].at;
    const glm::vec3 side = glm::cross(along, camera.orthographic ? ahead : at - eye);
    const float length = glm::length(side);
    const glm::vec3 edge = length > 0 ? side * (width / 2 / length) : glm::vec3(0);
    for (const float sign : {-1.f, 1.f}) mesh_->vertices.push_back(at + edge * sign), mesh_->colors.push_back(color);
    if (!i) continue;
    const int last = int(i) * 2;
    for (const int corner : {last - 2, last - 1, last, last, last - 1, last + 1}) mesh_->triangles.push_back(corner);
  }
  mesh_->Apply();
  return *mesh_;
}

}  // namespace dance
