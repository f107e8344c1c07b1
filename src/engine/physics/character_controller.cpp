/*
 * Treats a walking object as an upright capsule, worked out afresh from the transform by placed()
 * for each query, so a change of position takes effect at once. Move() cuts the motion into steps,
 * and after each one leave() pushes the capsule straight out of the obstacles; what remains of the
 * motion runs along them, which is the sliding. Capsule::towards() reduces the meeting of two
 * shapes to one point of the line, which touches() and leave() then compare with the obstacle's
 * nearest().
 */
#include "engine/physics/character_controller.h"

#include "engine/layers.h"
#include "engine/scene_object.h"

namespace dance {

CharacterController::Capsule CharacterController::placed() const {
  const Transform& at = *get_transform();
  const glm::vec3 scale = glm::abs(glm::vec3(at.get_lossyScale())), middle = at.worldMatrix() * glm::vec4(glm::vec3(center), 1);
  const float wide = radius * std::max(scale.x, scale.z);
  // Height 2 and radius 0.5 at scale 1 give a line from -0.5 to 0.5 around the middle, and the
  // round ends reach 1. A height below twice the radius leaves a sphere. The object's rotation
  // doesn't tilt the line.
  const glm::vec3 up(0, std::max(0.f, height * scale.y / 2 - wide), 0);
  return {middle - up, middle + up, wide};
}

// Clamping y is enough, since the line is vertical.
glm::vec3 CharacterController::Capsule::onLine(const glm::vec3& point) const {
  return {from.x, glm::clamp(point.y, from.y, to.y), from.z};
}

glm::vec3 CharacterController::nearest(const glm::vec3& point) const {
  const Capsule capsule = placed();
  const glm::vec3 line = capsule.onLine(point), away = point - line;
  const float distance = glm::length(away);
  return distance <= capsule.radius ? point : line + away * (capsule.radius / distance);
}

glm::vec3 CharacterController::wayOut(const glm::vec3& point) const {
  const Capsule capsule = placed();
  const glm::vec3 away = point - capsule.onLine(point);
  const float distance = glm::length(away);
  // With radius 0.5, a point 0.2 from the line gets the factor 1.5 and so moves 0.3. A point on
  // the line has no direction of its own, so x is chosen.
  return distance > 0 ? away * (capsule.radius / distance - 1) : glm::vec3(capsule.radius, 0, 0);
}

std::optional<Collider::Entry> CharacterController::enter(const Ray& ray) const {
  const Capsule capsule = placed();
  const glm::vec3 origin = ray.origin, direction = ray.direction;
  // The first root of |a + t b| = radius. It serves for the side, seen as a circle from above, and for the round ends.
  const auto root = [&](const glm::vec3& a, const glm::vec3& b) -> std::optional<float> {
    const float bb = glm::dot(b, b), ab = glm::dot(a, b),
                under = ab * ab - bb * (glm::dot(a, a) - capsule.radius * capsule.radius);
    // A vertical ray has no length when seen from above, so only the round ends can answer for it.
    if (bb == 0 || under < 0) return std::nullopt;
    const float t = (-ab - std::sqrt(under)) / bb;
    return t >= 0 ? std::optional(t) : std::nullopt;
  };
  const auto answer = [&](float t) {
    const glm::vec3 point = origin + direction * t;
    return Entry{t, glm::normalize(point - capsule.onLine(point))};
  };
  if (glm::distance(origin, capsule.onLine(origin)) <= capsule.radius) return std::nullopt;
  const glm::vec3 flat(1, 0, 1);
  if (const auto t = root((origin - capsule.from) * flat, direction * flat)) {
    const float y = origin.y + direction.y * *t;
    // The circle stands for an endless cylinder, so a hit beyond the line's ends is left to the
    // spheres there.
    if (y >= capsule.from.y && y <= capsule.to.y) return answer(*t);
  }
  const auto low = root(origin - capsule.from, direction), high = root(origin - capsule.to, direction);
  if (!low && !high) return std::nullopt;
  return answer(std::min(low.value_or(INFINITY), high.value_or(INFINITY)));
}

glm::vec3 CharacterController::Capsule::towards(const Collider& obstacle) const {
  // Along the line the distance has a single minimum, since both shapes are convex.
  const auto at = [&](float t) { return glm::mix(from, to, t); };
  const auto away = [&](float t) { return glm::distance(at(t), obstacle.nearest(at(t))); };
  // The distance can't shrink faster than the point moves, so no other point of the line is within
  // the radius either.
  if (away(0.5f) > radius + glm::distance(from, to) / 2) return at(0.5f);  // out of reach
  float low = 0, high = 1;
  // Each round drops a third, so 24 rounds narrow the line to about 0.00006 of its length.
  for (int i = 0; i < 24; ++i) {
    const float a = low + (high - low) / 3, b = high - (high - low) / 3;
    if (away(a) <= away(b))
      high = b;
    else
      low = a;
  }
  return at((low + high) / 2);
}

bool CharacterController::touches(const Collider& other) const {
  const Capsule capsule = placed();
  const glm::vec3 point = capsule.towards(other);
  return glm::distance(point, other.nearest(point)) <= capsule.radius;
}

Bounds CharacterController::bounds() const {
  const Capsule capsule = placed();
  return Bounds::between(capsule.from - capsule.radius, capsule.to + capsule.radius);
}

// Moves the object just far enough that the obstacle is one radius from the line, and tells which
// side was stopped. Merely touching is no contact.
int CharacterController::leave(const Collider& obstacle) {
  const Capsule capsule = placed();
  const glm::vec3 point = capsule.towards(obstacle), gap = point - obstacle.nearest(point);
  const float distance = glm::length(gap);
  if (distance >= capsule.radius) return None;
  glm::vec3 push;
  if (distance > 1e-5f) {
    // A gap of 0.3 with radius 0.5 gives a push of 0.2.
    push = gap * (capsule.radius / distance - 1);
  } else {
    // The line itself is in the obstacle, so the gap gives no direction. The push brings the point
    // to the surface and then one radius further: depth 0.1 with radius 0.5 makes 0.6. Without any
    // depth, it goes up.
    push = obstacle.wayOut(point);
    const float depth = glm::length(push);
    push = depth > 0 ? push * (1 + capsule.radius / depth) : glm::vec3(0, capsule.radius, 0);
  }
  get_transform()->set_position(glm::vec3(get_transform()->get_position()) + push);
  // A push within about 45 degrees of straight up means that the obstacle is below.
  const float steep = push.y / glm::length(push);
  return steep > 0.7f ? Below : steep < -0.7f ? Above : Sides;
}

int CharacterController::Move(Vector3 motion) {
  int contacts = None;
  // It moves in steps so short that it can't pass through a wall.
  const glm::vec3 whole = motion;
  const float longest = std::max(placed().radius / 2, 0.01f);
  // Radius 0.5 allows steps of 0.25, so a motion of 1.1 takes 5 steps of 0.22. Standing still
  // takes one, which still frees the object from whatever has moved into it.
  const int steps = int(glm::clamp(std::ceil(glm::length(whole) / longest), 1.f, 1000.f));
  for (int i = 0; i < steps; ++i) {
    // The position is read again each time, because leave() may have changed it.
    get_transform()->set_position(glm::vec3(get_transform()->get_position()) + whole / float(steps));
    for (auto* obstacle : Collider::all())
      if (!obstacle->isTrigger && &obstacle->owner() != &owner() && !isInterfaceLayer(obstacle->owner().get_layer()))
        contacts |= leave(*obstacle);
  }
  return contacts;
}

MEMBERS(CharacterController) { return {FIELD(center), FIELD(height), FIELD(radius), METHOD(Move)}; }

}  // namespace dance
