#include "engine/drawing/particles/trail.h"

#include "engine/clock.h"
#include "engine/drawing/camera.h"

namespace dance {

void Trail::Advance(double when) {
  const glm::vec3 at = get_transform()->get_position();
  if (!places_.empty() && places_.back().at == at) {
    if (places_.size() == 1) places_.back().when = when;  // it has not left yet
    return;
  }
  places_.push_back({at, when});
}
void Trail::Refresh(double now) {
  now_ = now;
  while (!places_.empty() && !(now - places_.front().when < time)) places_.pop_front();
}
void Trail::LateUpdate() {
  if (byHand) return;
  Advance(gameClock.time);
  Refresh(gameClock.time);
}

void Trail::draw(const Camera& camera) {
  if (places_.size() < 2) return;
  const std::size_t count = places_.size();
  const glm::vec3 eye = camera.get_transform()->get_position(), ahead = camera.get_transform()->get_forward();
  mesh_->vertices.clear(), mesh_->colors.clear(), mesh_->triangles.clear();
  mesh_->normals.assign(count * 2, {0, 0, -1});
  for (std::size_t i = 0; i < count; ++i) {
    const glm::vec3 at = places_[i].at;
    const glm::vec3 along = places_[std::min(i + 1, count - 1)].at - places_[i ? i - 1 : 0].at;
    const glm::vec3 side = glm::cross(along, camera.orthographic ? ahead : at - eye);
    const float length = glm::length(side), age = std::clamp(float(now_ - places_[i].when) / time, 0.f, 1.f);
    const glm::vec3 edge = length > 0 ? side * (std::lerp(startWidth, endWidth, age) / 2 / length) : glm::vec3(0);
    Color fading = color;
    fading.a *= 1 - age;
    for (const float sign : {-1.f, 1.f}) mesh_->vertices.push_back(at + edge * sign), mesh_->colors.push_back(fading);
    if (!i) continue;
    const int last = int(i) * 2;
    for (const int corner : {last - 2, last - 1, last, last, last - 1, last + 1}) mesh_->triangles.push_back(corner);
  }
  mesh_->Apply();
  submit(camera, glm::mat4(1), *mesh_, sharedMaterial ? *sharedMaterial : plain());
}

MEMBERS(Trail) {
  return {FIELD(time), FIELD(startWidth), FIELD(endWidth), FIELD(color), FIELD(byHand), METHOD(Clear), METHOD(Advance),
          METHOD(Refresh), READONLY(placeCount)};
}

}  // namespace dance
