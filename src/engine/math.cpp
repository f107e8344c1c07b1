#include "engine/math.h"

#include <algorithm>
#include <cmath>

namespace dance {

MATH_MEMBERS()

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
  // The rotation's matrix is Y * X * Z, so its third column, the forward direction, depends on x and y only.
  const glm::mat3 m = glm::mat3_cast(glm::normalize(glm::quat(*this)));
  const float level = std::hypot(m[2][0], m[2][2]), x = std::atan2(-m[2][1], level);
  // Straight up or down, y and z turn about the same line, so the whole turn is given to y.
  const float y = level > 1e-4f ? std::atan2(m[2][0], m[2][2]) : std::atan2(-m[0][2], m[0][0]);
  // Without the turn about y, the first row depends on z only. Read from there, z makes up for errors of y near the vertical.
  const float c = std::cos(y), s = std::sin(y), z = std::atan2(s * m[1][2] - c * m[1][0], c * m[0][0] - s * m[0][2]);
  const auto turn = [](float radians) {
    const float d = glm::degrees(radians);
    if (std::abs(d) < 2e-5f) return 0.f;  // just below 0 would become 360
    return d < 0 ? d + 360 : d;
  };
  return {turn(x), turn(y), turn(z)};
}

float angleBetween(Vector3 a, Vector3 b) {
  const glm::dvec3 u = glm::vec3(a), v = glm::vec3(b);  // doubles: the cosine of a small angle is very close to 1
  const double lengths = std::sqrt(glm::dot(u, u) * glm::dot(v, v));
  return lengths > 0 ? float(glm::degrees(std::acos(std::clamp(glm::dot(u, v) / lengths, -1., 1.)))) : 0;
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
    axis = glm::cross(u, std::abs(u.x) < 0.9f ? glm::vec3(1, 0, 0) : glm::vec3(0, 1, 0));  // half a turn: any axis will do
  }
  const glm::quat turn = Quaternion::aroundAxis(angleBetween(from, to) * t, axis);
  return turn * u * glm::mix(lengthA, lengthB, t);
}
Quaternion slerp(Quaternion from, Quaternion to, float t) {
  return glm::slerp(glm::quat(from), glm::quat(to), std::clamp(t, 0.f, 1.f));
}
Quaternion lerp(Quaternion from, Quaternion to, float t) {
  t = std::clamp(t, 0.f, 1.f);
  const glm::quat a = from, b = to;
  return glm::normalize(a * (1 - t) + (glm::dot(a, b) < 0 ? -b : b) * t);
}
Quaternion rotateTowards(Quaternion from, Quaternion to, float degrees) {
  const glm::quat a = from, b = to;
  const float apart = std::min(glm::length(a - b), glm::length(a + b)),
              angle = glm::degrees(4 * std::asin(std::min(apart / 2, 1.f)));
  if (degrees >= angle || angle == 0) return to;
  return glm::slerp(a, b, std::max(degrees / angle, 1 - 180 / angle));  // a negative angle turns away, up to the opposite
}

Quaternion lookRotation(Vector3 forward, Vector3 up) {
  const float length = glm::length(glm::vec3(forward));
  if (!(length > 0)) return {};
  const glm::vec3 z = glm::vec3(forward) / length;
  glm::vec3 x = glm::cross(glm::vec3(up), z);
  if (glm::length(x) < 1e-6f) x = glm::cross(glm::vec3(0, 1, 0), z);  // `up` has no length, or lies along `forward`
  if (glm::length(x) < 1e-6f) x = {1, 0, 0};
  x = glm::normalize(x);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

FACADE(Vector2) { return {FIELD(x), FIELD(y), CONSTRUCTOR(), CONSTRUCTOR(float, float)}; }
FACADE(Vector3) {
  return {FIELD(x), FIELD(y), FIELD(z), CONSTRUCTOR(), CONSTRUCTOR(float, float), CONSTRUCTOR(float, float, float)};
}
FACADE(Vector4) { return {FIELD(x), FIELD(y), FIELD(z), FIELD(w), CONSTRUCTOR(), CONSTRUCTOR(float, float, float, float)}; }
FACADE(Quaternion) { return {FIELD(x), FIELD(y), FIELD(z), FIELD(w), CONSTRUCTOR(), CONSTRUCTOR(float, float, float, float)}; }
FACADE(Color) {
  return {FIELD(r), FIELD(g), FIELD(b), FIELD(a), CONSTRUCTOR(), CONSTRUCTOR(float, float, float),
          CONSTRUCTOR(float, float, float, float)};
}
FACADE(Rect) {
  return {FIELD(x), FIELD(y), FIELD(width), FIELD(height), CONSTRUCTOR(), CONSTRUCTOR(float, float, float, float)};
}
FACADE(ByteColor) { return {FIELD(r), FIELD(g), FIELD(b), FIELD(a), CONSTRUCTOR(), CONSTRUCTOR(int, int, int, int)}; }
FACADE(Bounds) {
  return {FIELD(center), FIELD(extents), READONLY(min), READONLY(max), READONLY(size), CONSTRUCTOR(),
          CONSTRUCTOR(Vector3, Vector3)};
}
FACADE(Ray) { return {FIELD(origin), FIELD(direction), METHOD(At), CONSTRUCTOR(), CONSTRUCTOR(Vector3, Vector3)}; }
FACADE(Matrix) { return {METHOD(TransformPoint), METHOD(TransformVector), PROPERTY(translation), CONSTRUCTOR()}; }

}  // namespace dance
