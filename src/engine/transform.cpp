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
  return std::size_t(index) < all.size() ? all[std::size_t(index)]->get_transform() : nullptr;
}
Transform* Transform::Find(std::string path) const {
  auto* found = owner().child(path);
  return found ? found->get_transform() : nullptr;
}

void Transform::markChildren() {
  for (auto* child : owner().children())
    if (Transform* t = child->get_transform(); t && !t->stale_) t->changed();
}

const glm::mat4& Transform::worldMatrix() const {
  if (!stale_) return world_;
  const glm::mat3 turn = glm::mat3_cast(glm::quat(rotation_));
  const glm::mat4 local(glm::vec4(turn[0] * scale_.x, 0), glm::vec4(turn[1] * scale_.y, 0), glm::vec4(turn[2] * scale_.z, 0),
                        glm::vec4(glm::vec3(position_), 1));
  const Transform* above = get_parent();
  world_ = above ? above->worldMatrix() * local : local;
  stale_ = false;
  ++version_;
  return world_;
}

void Transform::set_position(Vector3 v) {
  const Transform* above = get_parent();
  set_localPosition(above ? Vector3(glm::vec3(glm::inverse(above->worldMatrix()) * glm::vec4(glm::vec3(v), 1))) : v);
}
Quaternion Transform::get_rotation() const {
  const Transform* above = get_parent();
  return above ? Quaternion(glm::quat(above->get_rotation()) * glm::quat(rotation_)) : rotation_;
}
void Transform::set_rotation(Quaternion v) {
  const Transform* above = get_parent();
  set_localRotation(above ? Quaternion(glm::inverse(glm::quat(above->get_rotation())) * glm::quat(v)) : v);
}
Vector3 Transform::get_lossyScale() const {
  const glm::mat3 own = glm::mat3_cast(glm::inverse(glm::quat(get_rotation()))) * glm::mat3(worldMatrix());
  return {own[0][0], own[1][1], own[2][2]};
}

MEMBERS(Transform) {
  return {PROPERTY(localPosition), PROPERTY(localRotation), PROPERTY(localScale), PROPERTY(localEulerAngles), PROPERTY(position),
          PROPERTY(rotation), PROPERTY(eulerAngles), READONLY(lossyScale), READONLY(parent),
          READONLY(childCount), METHOD(GetChild), METHOD(Find)};
}

}  // namespace dance
