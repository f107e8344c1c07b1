// Finds, shows and fills scene objects, and sets their layers. Letter case matters in names. Objects that are missing or
// destroyed are ignored.
#pragma once
#include "engine/scene_object.h"

namespace dance {

ENUM(ELayer, Default, Player, UI2D, UI3D, Scene3D, Renderer3D, UI2DBack);

class SceneSearch {
  CLASS(SceneSearch, void)
 public:
  using ObjectList = Shared<List<Handle<SceneObject>>>;
  using ItemCallback = Callback<void(SceneObject*, int)>;

  /// The first object with that name, beginning with the parent itself. A name with a "/" is a path below the parent.
  static Transform* FindChild(std::string name, Transform* parent);
  static Transform* FindChildContainsName(std::optional<std::string> part, Transform* parent);
  /// Finds the nearest ancestor whose name contains the part, in any letter case.
  static Transform* FindParentContainsName(Transform* object, std::string part);
  /// Appends every object whose name contains the part, beginning with the parent itself.
  static void FindAllObj(Transform* parent, Ref<ObjectList> listObj, std::string part);

  static std::string GetLayerName(ELayer eLayer);
  /// 0 for an empty name, -1 for a name that no layer has.
  static int GetLayer(std::string layerName);
  static int GetLayer(ELayer eLayer);
  static ELayer GetUIPlayerLayer(bool b3D);
  static void SetLayerRecurrence(SceneObject* object, ELayer eLayer);
  static void SetLayerRecurrence(SceneObject* object, std::string layerName);
  static void SetLayerRecurrence(SceneObject* object, int layer);

  static void SetActiveRecursively(SceneObject* object, bool active);
  static void SetGameObjectVisibleState(SceneObject* object, bool visible);
  static void SetGameObjectVisibleState(Component* component, bool visible);
  /// Enables or disables the box collider of the component's object. Scripts can only call it once they have replaced something
  /// in GlobalFunction. They pass an object of that class as `self`.
  static void SetObjBoxColliderEnabled(Object* self, Component* component, bool enabled);
  static void RemoveComponent(Component* component, bool immediately);
  static void DestroyObject(Object* object, bool immediately, bool allowDestroyingAssets);

  /// Shows `count` children of the container, and hides the rest. Missing children are cloned from the template. If none has to
  /// be hidden, all children are named by their numbers.
  static void AddItemToGrid(SceneObject* container, SceneObject* itemTemplate, int count, ItemCallback callback);
  /// Shows one child for each item. The children keep their names.
  template <class T>
  static void AddItemToGrid(SceneObject* container, SceneObject* itemTemplate, const std::optional<std::vector<T>>& items,
                            Callback<void(SceneObject*, T)> callback) {
    REPLACED_((slot<SceneSearch, "AddItemToGrid">), void, nullptr, container, itemTemplate, items, callback);
    if (items)
      fillGrid(container, itemTemplate, int(items->size()), false, [&](SceneObject& item, int i) {
        if (callback) callback(&item, (*items)[std::size_t(i)]);
      });
  }

 private:
  static void fillGrid(SceneObject* container, SceneObject* itemTemplate, int count, bool rename,
                       const std::function<void(SceneObject&, int)>& show);
};

}  // namespace dance
