/*
 * Computes poses in the world from the local ones that are stored. A change marks the cached
 * matrices of the object and its descendants as stale, and `worldMatrix` computes one again when
 * it is asked for, parents first. Rotations don't come from that matrix, which scale distorts, but
 * are multiplied up the chain of parents. Setting a position or rotation in the world goes the
 * other way: the value is converted to the parent's space and stored as a local one.
 */
#include "engine/transform.h"

#include "engine/scene_object.h"

namespace dance {

Transform* Transform::get_parent() const {
  auto* above = owner().parent();
  return above ? above->get_transform() : nullptr;
}

int Transform::get_childCount() const { return int(owner().children().size()); }
Transform* Transform::GetChild(int index) const {
  auto& all = owner().children();
  // A negative index becomes a huge one here, so it gives null as well.
  return std::size_t(index) < all.size() ? all[std::size_t(index)]->get_transform() : nullptr;
}
Transform* Transform::Find(std::string path) const {
  auto* found = owner().child(path);
  return found ? found->get_transform() : nullptr;
}

void Transform::markStale() {
  stale_ = true;
  // False means that the matrices below are stale already. So many moves between two reads walk
  // the children only once.
  if (!std::exchange(childrenFresh_, false)) return;
  for (auto* child : owner().children())
    if (Transform* t = child->get_transform(); t && !t->stale_) t->markStale();
}

glm::mat4 Transform::localMatrix() const {
  const glm::mat3 turn = glm::mat3_cast(glm::quat(rotation_));
  return {glm::vec4(turn[0] * scale_.x, 0), glm::vec4(turn[1] * scale_.y, 0), glm::vec4(turn[2] * scale_.z, 0),
          glm::vec4(glm::vec3(position_), 1)};
}

const glm::mat4& Transform::worldMatrix() const {
  if (!stale_) return world_;
  const Transform* above = get_parent();
  world_ = above ? above->worldMatrix() * localMatrix() : localMatrix();
  // Without this, the parent's next move would not reach this matrix.
  if (above) above->childrenFresh_ = true;
  stale_ = false;
  ++version_;
  return world_;
}

std::uint32_t Transform::movesBelow(const Transform& ancestor) const {
  std::uint32_t moves = 0;
  for (auto* t = this; t && t != &ancestor; t = t->get_parent()) moves += t->moves_;
  return moves;
}

glm::mat4 Transform::matrixBelow(const Transform& ancestor) const {
  glm::mat4 matrix(1);
  // Parents are multiplied on the left, so the object's own pose applies first.
  for (auto* t = this; t && t != &ancestor; t = t->get_parent()) matrix = t->localMatrix() * matrix;
  return matrix;
}

// Undoes the outermost parent first, and at each level the move, then the turn, then the scale.
// With position (1, 0, 0), scale 2 and no turn or parent, the point (5, 0, 0) becomes (2, 0, 0).
glm::vec3 Transform::toOwn(glm::vec3 v, float moved) const {
  if (const Transform* above = get_parent()) v = above->toOwn(v, moved);
  v = glm::conjugate(glm::quat(rotation_)) * (v - glm::vec3(position_) * moved);
  const auto part = [](float x, float scale) { return scale != 0 ? x / scale : 0; };
  return {part(v.x, scale_.x), part(v.y, scale_.y), part(v.z, scale_.z)};
}

void Transform::set_position(Vector3 v) {
  const Transform* above = get_parent();
  set_localPosition(above ? above->InverseTransformPoint(v) : v);
}
// With scale (-1, 1, 1), a turn around x stays and turns around y and z are reversed. Doing this
// twice gives the rotation back, so `get_rotation` and its inverse `toOwn` can both use it.
glm::quat Transform::mirrored(const glm::quat& q) const {
  const auto side = [](float scale) { return scale < 0 ? -1.f : 1.f; };
  const float x = side(scale_.x), y = side(scale_.y), z = side(scale_.z);
  return {q.w, q.x * y * z, q.y * x * z, q.z * x * y};
}
glm::quat Transform::toOwn(glm::quat q) const {
  if (const Transform* above = get_parent()) q = above->toOwn(q);
  return mirrored(glm::conjugate(glm::quat(rotation_)) * q);
}
Quaternion Transform::get_rotation() const {
  glm::quat q = rotation_;
  for (const Transform* above = get_parent(); above; above = above->get_parent())
    q = glm::quat(above->rotation_) * above->mirrored(q);
  return q;
}
void Transform::set_rotation(Quaternion v) {
  const Transform* above = get_parent();
  set_localRotation(above ? Quaternion(above->toOwn(glm::quat(v))) : v);
}
// The rotation arrives in two registers. Vectorized code joins them in memory, which takes three times as long.
[[gnu::optimize("no-tree-slp-vectorize")]] void Transform::set_localRotation(Quaternion v) {
  const glm::quat q = v;
  // Rotations have length 1. A value that is close enough is kept exactly as it is.
  rotation_ = std::abs(glm::dot(q, q) - 1) < 1e-4f ? v : Quaternion(glm::normalize(q));
  changed();
}
Vector3 Transform::get_lossyScale() const {
  // Once the rotation is undone, the scale is on the matrix's diagonal. An object turned below an
  // unevenly scaled one is also skewed, and that part is dropped.
  const glm::mat3 own = glm::mat3_cast(glm::inverse(glm::quat(get_rotation()))) * glm::mat3(worldMatrix());
  return {own[0][0], own[1][1], own[2][2]};
}

void Transform::Translate(Vector3 by, Space along) { TranslateAlong(by, along == Space::Self ? this : nullptr); }
void Transform::TranslateAlong(Vector3 by, const Transform* other) {
  set_position(glm::vec3(get_position()) + glm::vec3(other ? other->TransformDirection(by) : by));
}
void Transform::Rotate(Vector3 eulerAngles, Space around) {
  const glm::quat turn = Quaternion::fromEuler(eulerAngles);
  // A turn multiplied on the right follows the object's own axes, one on the left those of the
  // world.
  if (around == Space::Self)
    set_localRotation(glm::quat(rotation_) * turn);
  else
    set_rotation(turn * glm::quat(get_rotation()));
}
void Transform::RotateAxis(Vector3 ownAxis, float degrees) {
  set_localRotation(glm::quat(rotation_) * glm::quat(Quaternion::aroundAxis(degrees, ownAxis)));
}
void Transform::RotateAround(Vector3 point, Vector3 axis, float degrees) {
  const glm::quat turn = Quaternion::aroundAxis(degrees, axis);
  set_position(glm::vec3(point) + turn * (glm::vec3(get_position()) - glm::vec3(point)));
  set_rotation(turn * glm::quat(get_rotation()));
}
void Transform::LookAt(Vector3 point, Vector3 up) {
  // A point at the object's own position gives no direction, so the rotation stays.
  if (const glm::vec3 to = glm::vec3(point) - glm::vec3(get_position()); to != glm::vec3(0)) set_rotation(lookRotation(to, up));
}

MEMBERS(Transform) {
  return {PROPERTY(localPosition), PROPERTY(localRotation), PROPERTY(localScale), PROPERTY(localEulerAngles),
          PROPERTY(position), PROPERTY(rotation), PROPERTY(eulerAngles), READONLY(lossyScale), READONLY(parent),
          READONLY(childCount), METHOD(GetChild), METHOD(Find), READONLY(right), READONLY(up), PROPERTY(forward),
          METHOD(Translate, Space::Self), METHOD(TranslateAlong), METHOD(Rotate, Space::Self), METHOD(RotateAxis),
          METHOD(RotateAround), METHOD(LookAt, Vector3(0, 1, 0)), METHOD(TransformDirection), METHOD(InverseTransformDirection),
          METHOD(TransformVector), METHOD(InverseTransformVector), METHOD(TransformPoint), METHOD(InverseTransformPoint)};
}

}  // namespace dance
