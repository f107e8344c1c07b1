// Vectors, rotations and colours as scripts and scene files see them. x points right, y up, z forward; lengths are
// metres and angles degrees. Euler angles turn about z first, then x, then y, and come back as 0 to 360.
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

}  // namespace dance
