/*
 * Keeps the tree of objects, their components and their active state in step, while scripts may
 * change them. An object stands in the children of its parent or in Engine::tops; attach() and
 * detach() put it there and take it out. activeInScene_ is worked out from the object's own flag
 * and its parent's, and refreshActive() carries a change down and passes the components to the
 * engine. clone() copies the tree first and the fields second, with a map from originals to
 * copies.
 */
#include "engine/scene_object.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/leaving.h"

namespace dance {

SCENE_MEMBERS()

/// Throws when the object is being destroyed, since whatever is added to it then would be left behind.
void SceneObject::needStanding() const {
  if (ending_) throw std::invalid_argument("\"" + name_ + "\" is being destroyed");
}

// The transform comes last: add() calls Engine::refresh(), which may wake the component, so the
// object must already be in the tree with its active state set.
SceneObject& SceneObject::create(std::string name, SceneObject* parent) {
  if (parent) parent->needStanding();
  auto* object = Maker::make<SceneObject>(classOf<SceneObject>());
  object->name_ = std::move(name);
  object->attach(parent);
  object->activeInScene_ = !parent || parent->activeInScene_;
  object->transform_ = &object->add<Transform>();
  return *object;
}

void SceneObject::attach(SceneObject* parent) {
  parent_ = parent;
  ++arrangement;
  (parent ? parent->children_ : Engine::tops).push_back(this);
}
void SceneObject::detach() {
  ++arrangement;
  auto& all = parent_ ? parent_->children_ : Engine::tops;
  // base() is one place behind what the reverse search found, hence the step back: for B in A, B,
  // C it points to C. The object has to be in the list.
  all.erase(
      std::prev(std::find(all.rbegin(), all.rend(), this).base()));  // searched from the back, where endAll removes siblings
}

void SceneObject::setParent(SceneObject* parent, bool keepWorldPose) {
  for (auto* above = parent; above; above = above->parent_)
    if (above == this) throw std::invalid_argument("\"" + name_ + "\" can not go under itself");
  if (parent == parent_ || !alive()) return;  // an object that was destroyed while it woke has left the tree
  if (parent) parent->needStanding();
  const Vector3 position = transform_->get_position();
  const Quaternion rotation = transform_->get_rotation();
  const glm::vec3 scale = transform_->get_lossyScale();
  detach();
  attach(parent);
  transform_->changed();
  if (keepWorldPose) {
    transform_->set_rotation(rotation);
    transform_->set_localScale({1, 1, 1});
    const glm::vec3 above = transform_->get_lossyScale();  // the parents' scale, along the object's own axes
    // With its own scale at 1, what was measured is the parents' share. A world scale of 6 under
    // parents of 2 needs a local 3. Where the parents are flattened to 0, the result is 0 instead
    // of a division by zero.
    transform_->set_localScale(
        {above.x ? scale.x / above.x : 0, above.y ? scale.y / above.y : 0, above.z ? scale.z / above.z : 0});
    transform_->set_position(position);
  }
  refreshActive();
}

void SceneObject::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  refreshActive();
}

/// Components only wake or stop once the change has reached all objects below theirs.
void SceneObject::refreshActive() {
  const Engine::Building whole;
  const bool active = active_ && (!parent_ || parent_->activeInScene_);
  // Objects below depend on those above only through this flag, so when it stays the same, they
  // are right already. An object that is switched on under an inactive parent ends here.
  if (activeInScene_ == active) return;
  activeInScene_ = active;
  for (auto* c : components_) Engine::refresh(*c);
  for (auto* child : children_) child->refreshActive();
}

std::string SceneObject::path() const { return (parent_ ? parent_->path() : std::string()) + "/" + name_; }

SceneObject* SceneObject::child(std::string_view path) const {
  const auto slash = std::min(path.find('/'), path.size());
  for (auto* each : children_)
    if (each->name_ == path.substr(0, slash)) {
      if (slash == path.size()) return each;
      // Siblings may share a name: if this one lacks the rest of the path, the next is tried.
      if (auto* found = each->child(path.substr(slash + 1))) return found;
    }
  return nullptr;
}

SceneObject* SceneObject::find(std::string_view path) {
  // Asked before the leading slash goes: "Lamp" is looked for in the whole scene, "/Lamp" only
  // among the top objects.
  const bool anywhere = path.find('/') == path.npos;
  if (path.starts_with('/')) path.remove_prefix(1);
  const auto slash = std::min(path.find('/'), path.size());
  for (auto* top : Engine::tops) {
    SceneObject* found = nullptr;
    if (anywhere)
      top->visit([&](SceneObject& o) { return o.name_ != path || !o.activeInScene_ || (found = &o, false); });
    else if (top->activeInScene_ && top->name_ == path.substr(0, slash))
      found = slash == path.size() ? top : top->child(path.substr(slash + 1));
    if (found) return found;
  }
  return nullptr;
}

Component* SceneObject::add(const ClassInfo& type) {
  if (!type.create || !type.is(classOf<Component>()))
    throw std::invalid_argument(std::string(type.name) + " is no component class");
  needStanding();
  Component::makingFor = this;
  auto* component = static_cast<Component*>(type.create(type));
  component->made_ = true;
  if (ending_) Engine::end(*component);  // a script's replacement of the constructor destroyed the object
  needStanding();
  // It is listed before it may wake, so that its first callback can already find it on the object.
  components_.push_back(component);
  Engine::refresh(*component);
  return component;
}

Component* SceneObject::component(const ClassInfo& type) const {
  for (auto* c : components_)
    if (c->alive() && c->classInfo().is(type)) return c;
  return nullptr;
}

std::vector<SceneObject*> SceneObject::tree(bool inactive) {
  std::vector<SceneObject*> all;
  visit([&](SceneObject& o) { return all.push_back(&o), true; }, inactive);
  return all;
}

void SceneObject::destroyAtOnce(Object* object) {
  if (!object || !object->alive()) return;
  if (object->classInfo().is(classOf<SceneObject>())) {
    Engine::end(static_cast<SceneObject&>(*object));
  } else if (object->classInfo().is(classOf<Component>())) {
    auto& component = static_cast<Component&>(*object);
    if (!component.made_) throw std::invalid_argument("a component can not be destroyed while it is made");
    // Other methods use transform_ without a check, so it can't be taken away alone.
    if (&component == component.owner_->transform_) return engine_log::error(component.owner_->path() + " keeps its transform");
    Engine::end(component);
    std::erase(component.owner_->components_, &component);
  } else {
    object->retire();
  }
}

SceneObject& SceneObject::clone(SceneObject* parent) const {
  // Holds back waking until the fields have been copied too, so that no copy wakes half filled.
  const Engine::Building all;
  CloneMap map;
  auto& copy = create(name_);
  // Fields come last, as they may refer to any object in the tree. Scripts that replace constructors may have changed the tree,
  // so the map says which component is the copy.
  const std::function<void(const SceneObject&)> fields = [&](const SceneObject& from) {
    for (auto* c : from.components_) {
      Handle<Component> to = c;
      map.turn(to);
      // A handle that still leads to the original means that the component wasn't copied; null
      // means that the copy is gone. Without this check the original's fields would be copied onto
      // themselves.
      if (!to || to.get() == c) continue;
      for (auto* info = &c->classInfo(); info; info = info->base)
        for (auto& member : info->members())
          if (member.copy) member.copy(*to, *c, map, member.data);
    }
    for (auto* child : from.children_) fields(*child);
  };
  try {
    copyTree(copy, map);
    fields(*this);
    copy.setParent(parent, false);  // only now: the parent may be inside the tree itself
  } catch (...) {  // a script's replacement failed, or the parent is being destroyed
    destroyAtOnce(&copy);
    throw;
  }
  return copy;
}

void SceneObject::copyTree(SceneObject& to, CloneMap& map) const {
  map.add(*this, to);
  to.layer_ = layer_;
  to.transform_->position_ = transform_->position_;
  to.transform_->rotation_ = transform_->rotation_;
  to.transform_->scale_ = transform_->scale_;
  for (auto* c : std::vector(components_)) {
    // A transform passes even when it is leaving, since the new object has one that the map must
    // pair with it.
    if (!c->alive() || (isLeaving(*c) && c != transform_)) continue;
    // create() has already given the new object its transform, so that one is used instead of
    // adding a second.
    auto* copy = c == transform_ ? to.transform_ : to.add(c->classInfo());
    copy->enabled_ = c->enabled_;
    map.add(*c, *copy);
  }
  for (auto* child : std::vector(children_))
    if (child->alive() && !isLeaving(*child)) child->copyTree(create(child->name_, &to), map);
  to.SetActive(active_);
}

void SceneObject::send(std::string_view name, const Any& value, bool required, Reach reach) {
  const std::string message(name);  // a copy, as `name` may point into a field that a receiver changes
  bool received = false;
  const auto to = [&](SceneObject& object) {
    for (auto* c : std::vector(object.components_))
      if (c->alive()) guardCallback(*c, [&] {
        const bool before = std::exchange(received, true);  // a receiver that fails counts as well
        received = c->receive(message, value) || before;
      });
  };
  // Descendants come from a list made beforehand, since receivers may change the tree. The way up
  // takes in inactive objects too.
  switch (reach) {
    case Reach::Self: to(*this); break;
    case Reach::Descendants:
      for (auto* o : tree(false)) to(*o);
      break;
    case Reach::Ancestors:
      for (auto* o = this; o; o = o->parent_) to(*o);
  }
  if (required && !received) engine_log::error(path() + " has no receiver for the message " + message);
}

MEMBERS(SceneObject) {
  return {PROPERTY(name), PROPERTY(layer), READONLY(activeSelf), READONLY(activeInHierarchy), METHOD(SetActive),
          READONLY(transform), METHOD(GetComponent)};
}

}  // namespace dance
