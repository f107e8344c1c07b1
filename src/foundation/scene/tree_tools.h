// Objects below objects: found, made, shown and layered. Missing objects are passed over and give nothing back.
#pragma once
#include "engine/scene_object.h"

namespace dance {

struct TreeTools {
  CLASS(TreeTools, void)
 public:
  using Components = std::vector<Handle<Component>>;

  /// Empty, copied from a template, or with a component of a class, after which it is named then.
  static SceneObject* AddChild(SceneObject* parent);
  static SceneObject* AddChild(SceneObject* parent, SceneObject* prefab);
  static Component* AddChild(SceneObject* parent, const ClassInfo* type);
  /// Stands as the template does, or in the parent's place.
  static SceneObject* AddCloneChild(SceneObject* parent, SceneObject* prefab, bool bZeroLocalPosition);

  static SceneObject* FindChild(SceneObject* parent, std::string childName);
  /// The first object below the parent with this name; with `bActive`, the first active one.
  static SceneObject* FindChildRecursively(SceneObject* parent, std::string childName, bool bActive);
  static Vector3 FindChildLocalPosition(SceneObject* parent, std::string childName);
  static Component* EnsureComponent(SceneObject* object, const ClassInfo* type);
  static Component* FindChildComponent(SceneObject* parent, std::string childName, const ClassInfo* type);
  static Components FindChildComponentsRecursively(SceneObject* parent, const ClassInfo* type);
  static Components FindSelfAndChildComponentsRecursively(SceneObject* parent, const ClassInfo* type);
  /// Of so many levels of children.
  static Components FindSpecifiedLevelChildComponents(SceneObject* parent, int iChildLevel,
                                                      const ClassInfo* type);
  static Component* FindInParents(SceneObject* object, const ClassInfo* type);
  static Components FindActive(const ClassInfo* type);
  /// The same object counts as its own child.
  static bool IsChild(Transform* parent, Transform* child);

  // Each object is switched by itself: on from the top, off from below.
  static void Activate(Transform* t);
  static void Deactivate(Transform* t);
  static void SetActive(SceneObject* object, bool state);
  static void SetLayer(SceneObject* object, int layer);
  static void Destroy(Object* object);
  static void DestroyImmediate(Object* object);
  /// To every active object there is.
  static void Broadcast(std::string funcName);
  static void Broadcast(std::string funcName, Any param);

  /// "Root/Child" in double quotes.
  static std::string GetHierarchy(SceneObject* object);
  static std::string GetName(const ClassInfo* type);

  /// The class that a script names; none is a failure.
  static const ClassInfo& named(const ClassInfo* type);
};

}  // namespace dance
