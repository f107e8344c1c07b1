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
FACADE(Ray) { return {FIELD(origin), FIELD(direction), METHOD(at), CONSTRUCTOR(), CONSTRUCTOR(Vector3, Vector3)}; }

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

}  // namespace dance
