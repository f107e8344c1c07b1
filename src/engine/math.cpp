#include "engine/math.h"

#include <algorithm>
#include <cmath>

namespace dance {

FACADE(Vector2) { return {FIELD(x), FIELD(y), CONSTRUCTOR(), CONSTRUCTOR(float, float)}; }
FACADE(Vector3) {
  return {FIELD(x), FIELD(y), FIELD(z), CONSTRUCTOR(), CONSTRUCTOR(float, float), CONSTRUCTOR(float, float, float)};
}
FACADE(Vector4) { return {FIELD(x), FIELD(y), FIELD(z), FIELD(w), CONSTRUCTOR(), CONSTRUCTOR(float, float, float, float)}; }
FACADE(Quaternion) { return {FIELD(x), FIELD(y), FIELD(z), FIELD(w), CONSTRUCTOR(), CONSTRUCTOR(float, float, float, float)}; }
FACADE(Color) {
  return {FIELD(r), FIELD(g), FIELD(b), FIELD(a), CONSTRUCTOR(), CONSTRUCTOR(float, float, float), CONSTRUCTOR(float, float, float, float)};
}
FACADE(Rect) {
  return {FIELD(x), FIELD(y), FIELD(width), FIELD(height), CONSTRUCTOR(), CONSTRUCTOR(float, float, float, float)};
}

FACADE(ByteColor) {
  return {FIELD(r), FIELD(g), FIELD(b), FIELD(a), CONSTRUCTOR(), CONSTRUCTOR(int, int, int, int)};
}
FACADE(Bounds) {
  return {FIELD(center), FIELD(extents), READONLY(min), READONLY(max), READONLY(size), CONSTRUCTOR(), CONSTRUCTOR(Vector3, Vector3)};
}
FACADE(Ray) { return {FIELD(origin), FIELD(direction), METHOD(At), CONSTRUCTOR(), CONSTRUCTOR(Vector3, Vector3)}; }

Quaternion Quaternion::aroundAxis(float degrees, Vector3 axis) {
  const glm::vec3 a = axis;
  const float length = glm::length(a);
  return length > 0 ? glm::angleAxis(glm::radians(degrees), a / length) : glm::quat(1, 0, 0, 0);
}

Quaternion Quaternion::fromEuler(Vector3 degrees) {
  return glm::quat(aroundAxis(degrees.y, {0, 1, 0})) * glm::quat(aroundAxis(degrees.x, {1, 0, 0})) *
         glm::quat(aroundAxis(degrees.z, {0, 0, 1}));
}

Vector3 Quaternion::toEuler() const {
  // The rotation's matrix is Y * X * Z, so its third column and second row hold the angles.
  const glm::mat3 m = glm::mat3_cast(glm::quat(*this));
  const float sinX = std::clamp(-m[2][1], -1.f, 1.f);
  float x = std::asin(sinX), y, z;
  if (std::abs(sinX) < 0.99999f) {
    y = std::atan2(m[2][0], m[2][2]);
    z = std::atan2(m[0][1], m[1][1]);
  } else {  // looking straight up or down, only the sum of the other two is left
    y = std::atan2(-m[0][2], m[0][0]);
    z = 0;
  }
  const auto turn = [](float radians) {
    float d = glm::degrees(radians);
    if (std::abs(d) < 1e-5f) return 0.f;
    return d < 0 ? d + 360 : d;
  };
  return {turn(x), turn(y), turn(z)};
}

float angleBetween(Vector3 a, Vector3 b) {
  const glm::vec3 u = a, v = b;
  const float lengths = std::sqrt(glm::dot(u, u) * glm::dot(v, v));
  return lengths < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(u, v) / lengths, -1.f, 1.f)));
}
float angleBetween(Quaternion a, Quaternion b) {
  const float same = glm::dot(glm::quat(a), glm::quat(b));
  return same > 0.999999f ? 0 : glm::degrees(2 * std::acos(std::min(std::abs(same), 1.f)));
}

Vector3 slerp(Vector3 from, Vector3 to, float t) {
  t = std::clamp(t, 0.f, 1.f);
  const glm::vec3 a = from, b = to;
  const float lengthA = glm::length(a), lengthB = glm::length(b);
  const glm::vec3 straight = glm::mix(a, b, t);
  if (lengthA == 0 || lengthB == 0) return straight;
  const glm::vec3 u = a / lengthA, v = b / lengthB;
  glm::vec3 axis = glm::cross(u, v);
  if (glm::length(axis) < 1e-5f) {
    if (glm::dot(u, v) > 0) return straight;
    axis = glm::cross(u, std::abs(u.x) < 0.9f ? glm::vec3(1, 0, 0) : glm::vec3(0, 1, 0));  // half a turn: any way is as short
  }
  const glm::quat turn = Quaternion::aroundAxis(angleBetween(from, to) * t, axis);
  return turn * u * glm::mix(lengthA, lengthB, t);
}
Quaternion slerp(Quaternion from, Quaternion to, float t) { return glm::slerp(glm::quat(from), glm::quat(to), std::clamp(t, 0.f, 1.f)); }
Quaternion rotateTowards(Quaternion from, Quaternion to, float degrees) {
  const float angle = angleBetween(from, to);
  // Less than nothing turns away from it, but not past the opposite.
  return angle == 0 ? to : Quaternion(glm::slerp(glm::quat(from), glm::quat(to), std::clamp(degrees / angle, 1 - 180 / angle, 1.f)));
}

Quaternion lookRotation(Vector3 forward, Vector3 up) {
  const float length = glm::length(glm::vec3(forward));
  if (!(length > 0)) return {};
  const glm::vec3 z = glm::vec3(forward) / length;
  glm::vec3 x = glm::cross(glm::vec3(up), z);
  if (glm::length(x) < 1e-6f) x = glm::cross(glm::vec3(0, 0, z.y > 0 ? -1 : 1), z);  // up and forward are one line
  if (glm::length(x) < 1e-6f) x = {1, 0, 0};
  x = glm::normalize(x);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

}  // namespace dance
