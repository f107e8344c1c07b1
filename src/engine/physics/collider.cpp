#include "engine/physics/collider.h"

#include <limits>

namespace dance {

namespace {
std::vector<Collider*> colliders;
}

const std::vector<Collider*>& Collider::all() { return colliders; }
void Collider::OnEnable() { colliders.push_back(this); }
void Collider::OnDisable() { std::erase(colliders, this); }

BoxCollider::Placed BoxCollider::placed() const {
  const Transform& at = *get_transform();
  const glm::vec3 scaled = glm::vec3(size) * glm::vec3(at.get_lossyScale());
  return {at.worldMatrix() * glm::vec4(glm::vec3(center), 1), glm::abs(scaled) * 0.5f, glm::mat3_cast(glm::quat(at.get_rotation()))};
}

std::optional<Collider::Entry> BoxCollider::enter(const Ray& ray) const {
  const auto [center, half, axes] = placed();
  const glm::vec3 from = (glm::vec3(ray.origin) - center) * axes, direction = glm::vec3(ray.direction) * axes;
  float in = -std::numeric_limits<float>::infinity(), out = -in;
  int side = 0;
  for (int i = 0; i < 3; ++i) {
    if (direction[i] == 0) {
      if (std::abs(from[i]) > half[i]) return std::nullopt;
      continue;
    }
    const float reach = std::copysign(half[i], direction[i]);
    if (const float t = (-reach - from[i]) / direction[i]; t > in) in = t, side = i;
    out = std::min(out, (reach - from[i]) / direction[i]);
  }
  if (in > out || in < 0) return std::nullopt;
  return Entry{in, axes[side] * (direction[side] > 0 ? -1.f : 1.f)};
}

glm::vec3 BoxCollider::nearest(const glm::vec3& point) const {
  const auto [center, half, axes] = placed();
  return center + axes * glm::clamp((point - center) * axes, -half, half);
}

glm::vec3 BoxCollider::wayOut(const glm::vec3& point) const {
  const auto [center, half, axes] = placed();
  const glm::vec3 local = (point - center) * axes, left = half - glm::abs(local);
  const int side = left.x < left.y ? left.x < left.z ? 0 : 2 : left.y < left.z ? 1 : 2;
  return axes[side] * std::copysign(left[side], local[side]);
}

MEMBERS(Collider) { return {FIELD(isTrigger)}; }
MEMBERS(BoxCollider) { return {FIELD(center), FIELD(size)}; }

}  // namespace dance
