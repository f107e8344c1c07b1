/*
 * Helpers that work on a scene object and what lies below it. The searches by name and the layer
 * setter walk the tree with visit, whose callback returns true to go on and false to stop. Layers
 * can be given as an ELayer, a name or a number, and each form is turned into the next until the
 * number is set. Both ways to fill a grid end in fillGrid, which reuses children before it clones
 * new ones. No state is kept between calls.
 */
#include "foundation/scene/scene_search.h"

#include "engine/layers.h"
#include "engine/leaving.h"
#include "engine/physics/collider.h"
#include "foundation/text/culture.h"

namespace dance {

namespace {

// Returns the first object whose name satisfies match, or null if there is none or the parent is
// null. The lambda yields true for a name that doesn't match; on a match it stores the object and
// yields false, which ends the walk.
template <class Match>
Transform* firstBelow(Transform* parent, const Match& match) {
  SceneObject* found = nullptr;
  if (parent) parent->owner().visit([&](SceneObject& o) { return !match(o.get_name()) || (found = &o, false); });
  return found ? found->get_transform() : nullptr;
}

}  // namespace

Transform* SceneSearch::FindChild(std::string name, Transform* parent) {
  HOTFIX_STATIC(FindChild, name, parent);
  if (!parent || name.empty()) return nullptr;
  // Only a plain name is searched for at every depth. One with a "/" is resolved as a path by
  // child().
  if (name.find('/') == name.npos) return firstBelow(parent, [&](const std::string& n) { return n == name; });
  auto* found = parent->owner().child(name);
  return found ? found->get_transform() : nullptr;
}

Transform* SceneSearch::FindChildContainsName(std::optional<std::string> part, Transform* parent) {
  HOTFIX_STATIC(FindChildContainsName, part, parent);
  // No part at all finds nothing, but an empty part is contained in every name and so matches the
  // parent itself.
  return part ? firstBelow(parent, [&](const std::string& n) { return n.find(*part) != n.npos; }) : nullptr;
}

Transform* SceneSearch::FindParentContainsName(Transform* object, std::string part) {
  HOTFIX_STATIC(FindParentContainsName, object, part);
  part = culture::lower(part);
  // The search starts at the parent, so the object's own name is never tested.
  for (auto* o = object ? object->get_parent() : nullptr; o; o = o->get_parent())
    if (culture::lower(o->owner().get_name()).find(part) != std::string::npos) return o;
  return nullptr;
}

void SceneSearch::FindAllObj(Transform* parent, Ref<ObjectList> listObj, std::string part) {
  HOTFIX_STATIC(FindAllObj, parent, listObj, part);
  // The list is created before the parent is checked, so the caller gets one even for a null
  // parent. A list that is passed in keeps its entries.
  if (!listObj.value) listObj.value = make<List<Handle<SceneObject>>>();
  if (!parent) return;
  parent->owner().visit([&](SceneObject& o) {
    if (o.get_name().find(part) != std::string::npos) listObj.value->items.push_back(&o);
    return true;
  });
}

std::string SceneSearch::GetLayerName(ELayer eLayer) {
  HOTFIX_STATIC(GetLayerName, eLayer);
  // The names stand in the order of ELayer, which is the index: Renderer3D is 5 and gives
  // "Renderer3DPlayer". A new enumerator needs its name at the same place.
  static constexpr const char* names[] = {"Default",   "Player",           "UI2DLayer",    "UI3DLayer",
                                          "Scene3DUI", "Renderer3DPlayer", "UI2DBackLayer"};
  // As unsigned, a negative value becomes a very large one, so this single comparison rejects both
  // ends of the range.
  return unsigned(eLayer) < std::size(names) ? names[int(eLayer)] : "";
}
int SceneSearch::GetLayer(std::string layerName) {
  HOTFIX_STATIC(GetLayer, layerName);
  return layerName.empty() ? 0 : layerByName(layerName);
}
int SceneSearch::GetLayer(ELayer eLayer) {
  HOTFIX_STATIC(GetLayer, eLayer);
  return GetLayer(GetLayerName(eLayer));
}
ELayer SceneSearch::GetUIPlayerLayer(bool b3D) {
  HOTFIX_STATIC(GetUIPlayerLayer, b3D);
  return b3D ? ELayer::Renderer3D : ELayer::UI2D;
}

void SceneSearch::SetLayerRecurrence(SceneObject* object, ELayer eLayer) {
  HOTFIX_STATIC(SetLayerRecurrence, object, eLayer);
  SetLayerRecurrence(object, GetLayerName(eLayer));
}
void SceneSearch::SetLayerRecurrence(SceneObject* object, std::string layerName) {
  HOTFIX_STATIC(SetLayerRecurrence, object, layerName);
  // GetLayer returns 0 for an empty name, so without this check an ELayer outside the table would
  // move the whole tree to layer 0.
  if (!layerName.empty()) SetLayerRecurrence(object, GetLayer(layerName));
}
void SceneSearch::SetLayerRecurrence(SceneObject* object, int layer) {
  HOTFIX_STATIC(SetLayerRecurrence, object, layer);
  if (object) object->visit([=](SceneObject& o) { return o.set_layer(layer), true; });
}

void SceneSearch::SetActiveRecursively(SceneObject* object, bool active) {
  HOTFIX_STATIC(SetActiveRecursively, object, active);
  if (!object) return;
  // Sets the flag of each object in the tree, whereas SetGameObjectVisibleState switches just the
  // object itself.
  for (auto* each : object->tree()) each->SetActive(active);
}
void SceneSearch::SetGameObjectVisibleState(SceneObject* object, bool visible) {
  HOTFIX_STATIC(SetGameObjectVisibleState, object, visible);
  if (object) object->SetActive(visible);
}
void SceneSearch::SetGameObjectVisibleState(Component* component, bool visible) {
  HOTFIX_STATIC(SetGameObjectVisibleState, component, visible);
  if (component) component->owner().SetActive(visible);
}

void SceneSearch::SetObjBoxColliderEnabled(Object* self, Component* component, bool enabled) {
  HOTFIX_STATIC(SetObjBoxColliderEnabled, self, component, enabled);
  if (auto* box = component ? component->owner().component<BoxCollider>() : nullptr) box->set_enabled(enabled);
}

void SceneSearch::RemoveComponent(Component* component, bool immediately) {
  HOTFIX_STATIC(RemoveComponent, component, immediately);
  immediately ? SceneObject::destroyAtOnce(component) : SceneObject::destroy(component);
}
void SceneSearch::DestroyObject(Object* object, bool immediately, bool allowDestroyingAssets) {
  HOTFIX_STATIC(DestroyObject, object, immediately, allowDestroyingAssets);
  immediately ? SceneObject::destroyAtOnce(object) : SceneObject::destroy(object);
}

void SceneSearch::AddItemToGrid(SceneObject* container, SceneObject* itemTemplate, int count, ItemCallback callback) {
  HOTFIX_STATIC(AddItemToGrid, container, itemTemplate, count, callback);
  fillGrid(container, itemTemplate, count, true, [&](SceneObject& item, int i) {
    if (callback) callback(&item, i);
  });
}

// Goes through the existing children and the wanted places together. With 3 children and a count
// of 5, places 0 to 2 reuse children and 3 and 4 are cloned; with 5 children and a count of 3, the
// last two are hidden. A count of 0 or less hides them all.
void SceneSearch::fillGrid(SceneObject* container, SceneObject* itemTemplate, int count, bool rename,
                           const std::function<void(SceneObject&, int)>& show) {
  if (!container) return;
  // Taken once before the loop, so that clones added to the container don't change which child
  // belongs to which index.
  const auto old = stayingChildren(*container);
  const int have = int(old.size());
  for (int i = 0; i < std::max(count, have); ++i) {
    if (i >= count) {
      old[std::size_t(i)]->SetActive(false);
      continue;
    }
    // This place is only reached when more items are wanted than there are children, so stopping
    // here leaves none that still had to be hidden.
    if (i >= have && !itemTemplate) return;
    SceneObject& item = i < have ? *old[std::size_t(i)] : itemTemplate->clone(container);
    if (i >= have) {
      // Only clones are placed at the container's origin and put on its layer; reused children
      // keep their own position and layer.
      item.get_transform()->set_localPosition({});
      item.set_layer(container->get_layer());
    }
    item.SetActive(true);
    if (rename && count >= have) item.set_name(std::to_string(i));
    // Runs last, so the callback gets an item that is already active and named, and may change
    // both.
    show(item, i);
  }
}

MemberList SceneSearch::members() {
  // Typed pointers pick one overload each, as the name alone would be ambiguous. They are
  // constexpr because they serve as template arguments below.
  constexpr void (*addItemToGrid)(SceneObject*, SceneObject*, int, ItemCallback) = &SceneSearch::AddItemToGrid;
  constexpr void (*addAnyItems)(SceneObject*, SceneObject*, const std::optional<std::vector<Any>>&,
                                Callback<void(SceneObject*, Any)>) = &SceneSearch::AddItemToGrid<Any>;
  return {METHOD(FindChild), METHOD(FindChildContainsName), METHOD(FindParentContainsName), METHOD(FindAllObj),
          METHOD(GetLayerName), OVERLOAD(GetLayer, std::string), OVERLOAD(GetLayer, ELayer), METHOD(GetUIPlayerLayer),
          OVERLOAD(SetLayerRecurrence, SceneObject*, int),  // before ELayer, so that a plain number selects this one
          OVERLOAD(SetLayerRecurrence, SceneObject*, ELayer), OVERLOAD(SetLayerRecurrence, SceneObject*, std::string),
          METHOD(SetActiveRecursively),
          OVERLOAD(SetGameObjectVisibleState, SceneObject*, bool), OVERLOAD(SetGameObjectVisibleState, Component*, bool),
          HIDDEN(SetObjBoxColliderEnabled), METHOD(RemoveComponent), METHOD(DestroyObject),
          thunks::method<addItemToGrid>("AddItemToGrid", true, SLOT_("AddItemToGrid"), [](lua_State*, int) { return 1; }),
          thunks::method<addAnyItems>("AddItemToGrid", true, SLOT_("AddItemToGrid"), [](lua_State* L, int first) {
            // Both versions share one script name, and the third argument, at first + 2, tells
            // them apart. Doubling its fit lets a list outweigh the flat 1 of the count version,
            // while a fit of 0 leaves the call to that one.
            return 2 * Type<std::optional<std::vector<Any>>>::fit(L, first + 2);
          })};
}

}  // namespace dance
