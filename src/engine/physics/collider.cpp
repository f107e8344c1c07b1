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
  return {at.worldMatrix() * glm::vec4(glm::vec3(center), 1), glm::abs(scaled) * 0.5f,
          glm::mat3_cast(glm::quat(at.get_rotation()))};
}

std::optional<Collider::Entry> BoxCollider::enter(const Ray& ray) const {
  const auto [center, half, axes] = placed();
  const glm::vec3 from = (glm::vec3(ray.origin) - center) * axes, direction = glm::vec3(ray.direction) * axes;
  float in = -std::numeric_limits<float>::infinity(), out = -in;
  int side = 0;
  for (int i = 0; i < 3; ++i) {
    if (direction[i] == 0) {
      // A ray along the edge counts as inside, whatever the rounding, so that there is no gap between two boxes that touch. But
      // a box that is scaled to nothing can't be hit.
      constexpr float edge = 1.0005f;
      if (half[i] == 0 || std::abs(from[i]) > half[i] * edge) return std::nullopt;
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

Bounds BoxCollider::bounds() const {
  const auto [center, half, axes] = placed();
  return {center, (glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z) * 2.f};
}

bool BoxCollider::touches(const Collider& other) const {
  auto* box = dynamic_cast<const BoxCollider*>(&other);
  if (!box) return other.touches(*this);
  // Two boxes are apart when they are apart along an axis of either, or along the cross product of one axis of each.
  const Placed a = placed(), b = box->placed();
  const auto apart = [&](const glm::vec3& axis) {
    const auto reach = [&](const Placed& p) { return glm::dot(glm::abs(axis * p.axes), p.half); };
    return std::abs(glm::dot(b.center - a.center, axis)) > reach(a) + reach(b);
  };
  for (int i = 0; i < 3; ++i) {
    if (apart(a.axes[i]) || apart(b.axes[i])) return false;
    for (int k = 0; k < 3; ++k)
      if (apart(glm::cross(a.axes[i], b.axes[k]))) return false;
  }
  return true;
}

MEMBERS(Collider) { return {FIELD(isTrigger)}; }
MEMBERS(BoxCollider) { return {FIELD(center), FIELD(size)}; }

}  // namespace dance
