/*
 * Builds, searches and switches parts of the object tree. New children are put in place by settle,
 * except for clones that keep their template's placement. Searches for components below an object
 * share collect, and calls that reach the whole scene share eachActive. A null object leads to a
 * null, empty or false result or to no action, while a null class throws in named before the
 * pointer is used.
 */
#include "foundation/scene/tree_tools.h"

#include "engine/engine.h"
#include "engine/leaving.h"

namespace dance {

namespace {

/// Puts the child below the parent, at the parent's origin and on its layer.
void settle(SceneObject& child, SceneObject* parent) {
  // Without a parent the child keeps its own placement and layer.
  if (!parent) return;
  child.setParent(parent, false);
  auto& at = *child.get_transform();
  // These values are relative to the parent, so they are set after the child has been attached. A
  // copied template may bring others.
  at.set_localPosition({});
  at.set_localRotation({});
  at.set_localScale({1, 1, 1});
  child.set_layer(parent->get_layer());
}

// Goes depth first and adds a child's component before those below it. The starting object isn't
// checked itself. The count says how many levels are left: with 2, the children and grandchildren
// are checked, and the inner call, which gets 1, goes no deeper.
void collect(SceneObject& object, const ClassInfo& type, int levels, TreeTools::Components& found) {
  for (auto* child : stayingChildren(object)) {
    // Each child adds one component at most, even if it has several of this class.
    if (auto* component = child->component(type)) found.emplace_back(component);
    if (levels > 1) collect(*child, type, levels - 1, found);
  }
}
// In effect no limit, as collect counts down from here by one for each level.
constexpr int allLevels = std::numeric_limits<int>::max();

// The calls may run code that adds or destroys objects. The loop therefore goes over a copy of the
// list of roots, and alive leaves out objects that an earlier call has destroyed.
template <class F>
void eachActive(const F& call) {
  for (auto* top : std::vector(Engine::roots()))
    for (auto* object : top->tree(false))
      if (object->alive()) call(*object);
}

}  // namespace

SceneObject* TreeTools::AddChild(SceneObject* parent) {
  HOTFIX_STATIC(AddChild, parent);
  auto& child = SceneObject::create("GameObject");
  settle(child, parent);
  return &child;
}
SceneObject* TreeTools::AddChild(SceneObject* parent, SceneObject* prefab) {
  HOTFIX_STATIC(AddChild, parent, prefab);
  // Returns before anything is created, so a missing template leaves no empty child behind.
  if (!prefab) return nullptr;
  const Engine::Building whole;  // so that the copy only wakes once it is in place
  auto& child = prefab->clone();
  settle(child, parent);
  return &child;
}
Component* TreeTools::AddChild(SceneObject* parent, const ClassInfo* type) {
  HOTFIX_STATIC(AddChild, parent, type);
  if (!type) return nullptr;  // a call with nil for the prefab gets here as well
  // The child is in place and has its name before the component is added, so the component finds
  // both settled.
  SceneObject* const child = AddChild(parent);
  child->set_name(GetName(type));
  return child->add(named(type));
}
SceneObject* TreeTools::AddCloneChild(SceneObject* parent, SceneObject* prefab, bool bZeroLocalPosition) {
  HOTFIX_STATIC(AddCloneChild, parent, prefab, bZeroLocalPosition);
  if (!prefab) return nullptr;
  // Lasts until the return, so the position and layer are set before the copy wakes.
  const Engine::Building whole;
  // Cloning directly below the parent, without settle, keeps the template's local rotation and
  // scale. Only the position can be reset.
  auto& child = prefab->clone(parent);
  if (bZeroLocalPosition) child.get_transform()->set_localPosition({});
  if (parent) child.set_layer(parent->get_layer());
  return &child;
}

SceneObject* TreeTools::FindChild(SceneObject* parent, std::string childName) {
  HOTFIX_STATIC(FindChild, parent, childName);
  return parent && !childName.empty() ? parent->child(childName) : nullptr;
}
// Goes depth first, so a match deep below the first child is found before a direct child that
// comes later. Unlike FindChild, it doesn't turn away an empty name.
SceneObject* TreeTools::FindChildRecursively(SceneObject* parent, std::string childName, bool bActive) {
  HOTFIX_STATIC(FindChildRecursively, parent, childName, bActive);
  if (!parent) return nullptr;
  for (auto* child : parent->children()) {
    // With bActive, an inactive object of this name is passed over and the search goes on.
    if (child->get_name() == childName && (!bActive || child->get_activeInHierarchy())) return child;
    if (auto* found = FindChildRecursively(child, childName, bActive)) return found;
  }
  return nullptr;
}
Vector3 TreeTools::FindChildLocalPosition(SceneObject* parent, std::string childName) {
  HOTFIX_STATIC(FindChildLocalPosition, parent, childName);
  const auto* child = FindChild(parent, childName);
  // A missing child gives the zero vector too, so the caller can't tell it from a child at the
  // parent's origin.
  return child ? child->get_transform()->get_localPosition() : Vector3();
}

Component* TreeTools::EnsureComponent(SceneObject* object, const ClassInfo* type) {
  HOTFIX_STATIC(EnsureComponent, object, type);
  if (!object) return nullptr;
  // A null class throws here, which makes the dereference in the next line valid.
  auto* known = object->component(named(type));
  return known ? known : object->add(*type);
}
Component* TreeTools::FindChildComponent(SceneObject* parent, std::string childName, const ClassInfo* type) {
  HOTFIX_STATIC(FindChildComponent, parent, childName, type);
  const auto* child = FindChild(parent, childName);
  return child ? child->component(named(type)) : nullptr;
}
TreeTools::Components TreeTools::FindChildComponentsRecursively(SceneObject* parent, const ClassInfo* type) {
  HOTFIX_STATIC(FindChildComponentsRecursively, parent, type);
  return FindSpecifiedLevelChildComponents(parent, allLevels, type);
}
TreeTools::Components TreeTools::FindSelfAndChildComponentsRecursively(SceneObject* parent,
                                                                       const ClassInfo* type) {
  HOTFIX_STATIC(FindSelfAndChildComponentsRecursively, parent, type);
  Components found;
  if (!parent) return found;
  // This must come before collect, both to put the object's own component first and because named
  // checks the pointer that is dereferenced below.
  if (auto* own = parent->component(named(type))) found.emplace_back(own);
  collect(*parent, *type, allLevels, found);
  return found;
}
TreeTools::Components TreeTools::FindSpecifiedLevelChildComponents(SceneObject* parent, int iChildLevel,
                                                                   const ClassInfo* type) {
  HOTFIX_STATIC(FindSpecifiedLevelChildComponents, parent, iChildLevel, type);
  Components found;
  // The class is checked only if there is something to search. A null parent or a level below 1
  // gives an empty list, even with a null class.
  if (parent && iChildLevel >= 1) collect(*parent, named(type), iChildLevel, found);
  return found;
}
Component* TreeTools::FindInParents(SceneObject* object, const ClassInfo* type) {
  HOTFIX_STATIC(FindInParents, object, type);
  // The search starts with the object itself, so its own component wins over those of its
  // ancestors.
  for (; object; object = object->parent())
    if (auto* found = object->component(named(type))) return found;
  return nullptr;
}
TreeTools::Components TreeTools::FindActive(const ClassInfo* type) {
  HOTFIX_STATIC(FindActive, type);
  Components found;
  // The class is checked once, before the walk, so a null one throws even if no object is active.
  // Unlike collect, this adds every matching component of an object, but only those that are
  // running.
  eachActive([&, &wanted = named(type)](SceneObject& object) {
    for (auto* component : object.components())
      if (component->running() && component->classInfo().is(wanted)) found.emplace_back(component);
  });
  return found;
}
bool TreeTools::IsChild(Transform* parent, Transform* child) {
  HOTFIX_STATIC(IsChild, parent, child);
  // Climbs from the child towards the root, so the cost depends on the depth and not on the number
  // of children.
  for (; parent && child; child = child->get_parent())
    if (child == parent) return true;
  return false;
}

void TreeTools::Activate(Transform* t) {
  HOTFIX_STATIC(Activate, t);
  if (t) SetActive(&t->owner(), true);
}
void TreeTools::Deactivate(Transform* t) {
  HOTFIX_STATIC(Deactivate, t);
  if (t) SetActive(&t->owner(), false);
}
void TreeTools::SetActive(SceneObject* object, bool state) {
  HOTFIX_STATIC(SetActive, object, state);
  if (!object) return;
  // The list is taken before the first switch. Switching an object may run code that destroys
  // others, so each one is asked whether it is still alive.
  auto all = object->tree();
  // The list has parents before their children, and reversing it puts the children first.
  if (!state) std::reverse(all.begin(), all.end());
  for (auto* each : all)
    if (each->alive()) each->SetActive(state);
}
void TreeTools::SetLayer(SceneObject* object, int layer) {
  HOTFIX_STATIC(SetLayer, object, layer);
  // The comma expression makes the callback return true for each object, whatever set_layer gives
  // back.
  if (object) object->visit([layer](SceneObject& each) { return each.set_layer(layer), true; });
}
void TreeTools::Destroy(Object* object) {
  HOTFIX_STATIC(Destroy, object);
  SceneObject::destroy(object);
}
void TreeTools::DestroyImmediate(Object* object) {
  HOTFIX_STATIC(DestroyImmediate, object);
  SceneObject::destroy(object);  // later in the frame, despite its name
}
void TreeTools::Broadcast(std::string funcName) {
  HOTFIX_STATIC(Broadcast, funcName);
  eachActive([&](SceneObject& object) { object.send(funcName); });
}
void TreeTools::Broadcast(std::string funcName, Any param) {
  HOTFIX_STATIC(Broadcast, funcName, param);
  eachActive([&](SceneObject& object) { object.send(funcName, param); });
}

std::string TreeTools::GetHierarchy(SceneObject* object) {
  HOTFIX_STATIC(GetHierarchy, object);
  // The path starts with a separator, which substr removes: /Root/Child becomes Root/Child. A null
  // object gives an empty string without quotes.
  return object ? '"' + object->path().substr(1) + '"' : std::string();
}
const ClassInfo& TreeTools::named(const ClassInfo* type) {
  if (!type) throw std::invalid_argument("a class is needed");
  return *type;
}
std::string TreeTools::GetName(const ClassInfo* type) {
  HOTFIX_STATIC(GetName, type);
  const std::string_view name = named(type).name;
  // Only a prefix is removed: UILabel becomes Label, while MyUI stays as it is.
  return std::string(name.starts_with("UI") ? name.substr(2) : name);
}

MemberList TreeTools::members() {
  // An overloaded name needs its parameter types here, as the name alone doesn't say which
  // function is meant.
  return {OVERLOAD(AddChild, SceneObject*),
          OVERLOAD(AddChild, SceneObject*, const ClassInfo*),
          OVERLOAD(AddChild, SceneObject*, SceneObject*),
          METHOD(AddCloneChild),
          METHOD(FindChild),
          METHOD(FindChildRecursively),
          METHOD(FindChildLocalPosition),
          METHOD(EnsureComponent),
          METHOD(FindChildComponent),
          METHOD(FindChildComponentsRecursively),
          METHOD(FindSelfAndChildComponentsRecursively),
          METHOD(FindSpecifiedLevelChildComponents),
          METHOD(FindInParents),
          METHOD(FindActive),
          METHOD(IsChild),
          METHOD(Activate),
          METHOD(Deactivate),
          METHOD(SetActive),
          METHOD(SetLayer),
          METHOD(Destroy),
          METHOD(DestroyImmediate),
          OVERLOAD(Broadcast, std::string),
          OVERLOAD(Broadcast, std::string, Any),
          METHOD(GetHierarchy),
          METHOD(GetName)};
}

}  // namespace dance
