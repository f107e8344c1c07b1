// Finds, adds and shows objects below other objects, and sets their layers. Missing objects are ignored.
#pragma once
#include "engine/scene_object.h"

namespace dance {

struct TreeTools {
  CLASS(TreeTools, void)
 public:
  using Components = std::vector<Handle<Component>>;

  /// Adds an empty child, a copy of a template, or a child with a component, named after the component's class.
  static SceneObject* AddChild(SceneObject* parent);
  static SceneObject* AddChild(SceneObject* parent, SceneObject* prefab);
  static Component* AddChild(SceneObject* parent, const ClassInfo* type);
  /// The copy keeps the template's local position, or with `bZeroLocalPosition` stands at the parent's origin.
  static SceneObject* AddCloneChild(SceneObject* parent, SceneObject* prefab, bool bZeroLocalPosition);

  static SceneObject* FindChild(SceneObject* parent, std::string childName);
  /// The first object below the parent with this name; with `bActive`, the first active one.
  static SceneObject* FindChildRecursively(SceneObject* parent, std::string childName, bool bActive);
  static Vector3 FindChildLocalPosition(SceneObject* parent, std::string childName);
  static Component* EnsureComponent(SceneObject* object, const ClassInfo* type);
  static Component* FindChildComponent(SceneObject* parent, std::string childName, const ClassInfo* type);
  static Components FindChildComponentsRecursively(SceneObject* parent, const ClassInfo* type);
  static Components FindSelfAndChildComponentsRecursively(SceneObject* parent, const ClassInfo* type);
  /// Searches `iChildLevel` levels of children.
  static Components FindSpecifiedLevelChildComponents(SceneObject* parent, int iChildLevel,
                                                      const ClassInfo* type);
  static Component* FindInParents(SceneObject* object, const ClassInfo* type);
  static Components FindActive(const ClassInfo* type);
  /// An object counts as its own child.
  static bool IsChild(Transform* parent, Transform* child);

  // The first three switch every object of the tree separately: on from the top down, off from the bottom up.
  static void Activate(Transform* t);
  static void Deactivate(Transform* t);
  static void SetActive(SceneObject* object, bool state);
  static void SetLayer(SceneObject* object, int layer);
  static void Destroy(Object* object);
  static void DestroyImmediate(Object* object);
  /// Sends the message to every active object.
  static void Broadcast(std::string funcName);
  static void Broadcast(std::string funcName, Any param);

  /// "Root/Child" in double quotes.
  static std::string GetHierarchy(SceneObject* object);
  static std::string GetName(const ClassInfo* type);

  /// The class that a script has named. Throws when there is none.
  static const ClassInfo& named(const ClassInfo* type);
};

}  // namespace dance
