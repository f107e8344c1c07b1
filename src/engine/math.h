// Vectors, rotations and colours as scripts and scene files see them. x points right, y up, z forward; lengths are metres, or
// pixels in the interface, and angles degrees. Euler angles turn about z first, then x, then y, and come back as 0 to 360.
#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>

#include "engine/binding/class_table.h"

namespace dance {

struct Vector2 {
  PLAIN_CLASS(Vector2, void)
 public:
  float x = 0, y = 0;
  bool operator==(const Vector2&) const = default;
  operator glm::vec2() const { return {x, y}; }
};

struct Vector3 {
  PLAIN_CLASS(Vector3, void)
 public:
  float x = 0, y = 0, z = 0;
  Vector3() = default;
  Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  Vector3(const glm::vec3& v) : x(v.x), y(v.y), z(v.z) {}
  operator glm::vec3() const { return {x, y, z}; }
  bool operator==(const Vector3&) const = default;
};

struct Vector4 {
  PLAIN_CLASS(Vector4, void)
 public:
  float x = 0, y = 0, z = 0, w = 0;
  Vector4() = default;
  Vector4(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
  Vector4(const glm::vec4& v) : x(v.x), y(v.y), z(v.z), w(v.w) {}
  operator glm::vec4() const { return {x, y, z, w}; }
  bool operator==(const Vector4&) const = default;
};

struct Quaternion {
  PLAIN_CLASS(Quaternion, void)
 public:
  float x = 0, y = 0, z = 0, w = 1;
  Quaternion() = default;
  Quaternion(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
  Quaternion(const glm::quat& q) : x(q.x), y(q.y), z(q.z), w(q.w) {}
  operator glm::quat() const { return glm::quat(w, x, y, z); }
  bool operator==(const Quaternion&) const = default;

  static Quaternion fromEuler(Vector3 degrees);
  Vector3 toEuler() const;
  static Quaternion aroundAxis(float degrees, Vector3 axis);
};

struct Color {
  PLAIN_CLASS(Color, void)
 public:
  float r = 0, g = 0, b = 0, a = 1;
  Color() = default;
  Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  operator glm::vec4() const { return {r, g, b, a}; }
  bool operator==(const Color&) const = default;
};

struct Rect {
  PLAIN_CLASS(Rect, void)
 public:
  float x = 0, y = 0, width = 0, height = 0;
  Rect() = default;
  Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
  bool contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
  bool operator==(const Rect&) const = default;
};

/// A colour as picture files store it.
struct ByteColor {
  PLAIN_CLASS(ByteColor, void)
 public:
  std::uint8_t r = 0, g = 0, b = 0, a = 255;
  ByteColor() = default;
  ByteColor(int r, int g, int b, int a = 255)
      : r(std::uint8_t(r)), g(std::uint8_t(g)), b(std::uint8_t(b)), a(std::uint8_t(a)) {}
  bool operator==(const ByteColor&) const = default;
};

/// An axis-aligned box; its extents are half its size.
struct Bounds {
  PLAIN_CLASS(Bounds, void)
 public:
  Vector3 center, extents;
  Bounds() = default;
  Bounds(Vector3 center, Vector3 size) : center(center), extents(glm::vec3(size) * 0.5f) {}
  static Bounds between(const glm::vec3& min, const glm::vec3& max) { return {(min + max) * 0.5f, max - min}; }
  Vector3 get_min() const { return glm::vec3(center) - glm::vec3(extents); }
  Vector3 get_max() const { return glm::vec3(center) + glm::vec3(extents); }
  Vector3 get_size() const { return glm::vec3(extents) * 2.f; }
  /// The smallest box around this one and the other.
  Bounds with(const Bounds& other) const {
    return between(glm::min(glm::vec3(get_min()), glm::vec3(other.get_min())),
                   glm::max(glm::vec3(get_max()), glm::vec3(other.get_max())));
  }
  bool operator==(const Bounds&) const = default;
};

struct Ray {
  PLAIN_CLASS(Ray, void)
 public:
  Vector3 origin, direction{0, 0, 1};
  Ray() = default;
  Ray(Vector3 origin, Vector3 direction) : origin(origin), direction(direction) {}
  Vector3 At(float distance) const { return glm::vec3(origin) + glm::vec3(direction) * distance; }
  bool operator==(const Ray&) const = default;
};

/// Converts points and vectors from one space to another.
struct Matrix {
  PLAIN_CLASS(Matrix, void)
 public:
  glm::mat4 values{1};
  Matrix() = default;
  Matrix(const glm::mat4& values) : values(values) {}
  Vector3 TransformPoint(Vector3 v) const { return glm::vec3(values * glm::vec4(glm::vec3(v), 1)); }
  Vector3 TransformVector(Vector3 v) const { return glm::vec3(values * glm::vec4(glm::vec3(v), 0)); }
  Vector3 get_translation() const { return glm::vec3(values[3]); }
  void set_translation(Vector3 v) { values[3] = glm::vec4(glm::vec3(v), 1); }
  bool operator==(const Matrix&) const = default;
};

/// Degrees, 0 to 180.
float angleBetween(Vector3 a, Vector3 b);
/// Interpolates along the shortest arc, and for vectors also between the lengths; `t` is clamped to 0 to 1.
Vector3 slerp(Vector3 from, Vector3 to, float t);
Quaternion slerp(Quaternion from, Quaternion to, float t);
/// Turns the same way as slerp, but faster in the middle than at both ends.
Quaternion lerp(Quaternion from, Quaternion to, float t);
/// Turns towards `to` by at most that many degrees.
Quaternion rotateTowards(Quaternion from, Quaternion to, float degrees);
/// Turns z to `forward`, and y towards `up` as far as possible. No rotation when `forward` has no length.
Quaternion lookRotation(Vector3 forward, Vector3 up = {0, 1, 0});

#define MATH_MEMBERS(keyword)      \
  COMMON_FIELDS(keyword, Vector2)  \
  COMMON_FIELDS(keyword, Vector3)  \
  COMMON_FIELDS(keyword, Color)    \
  COMMON_LIST(keyword, Vector2)    \
  COMMON_LIST(keyword, Vector3)    \
  COMMON_LIST(keyword, Color)      \
  COMMON_METHODS(keyword, Vector3) \
  COMMON_METHODS(keyword, void, Vector3)
MATH_MEMBERS(extern)

}  // namespace dance
