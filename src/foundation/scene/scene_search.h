// Finding, showing, layering and filling scene objects. Names are compared as they are written; objects that are
// missing or destroyed are passed over.
#pragma once
#include "engine/scene_object.h"

namespace dance {

ENUM(ELayer, Default, Player, UI2D, UI3D, Scene3D, Renderer3D, UI2DBack);

class SceneSearch {
  CLASS(SceneSearch, void)
 public:
  using ObjectList = Shared<List<Handle<SceneObject>>>;
  using ItemCallback = Callback<void(SceneObject*, int)>;

  /// The parent itself or the first below it with the name; a name with a "/" is a path below the parent.
  static Transform* FindChild(std::string name, Transform* parent);
  static Transform* FindChildContainsName(std::optional<std::string> part, Transform* parent);
  /// In lower case, and never the object itself.
  static Transform* FindParentContainsName(Transform* object, std::string part);
  /// Appends the parent and everything below it whose name contains the part.
  static void FindAllObj(Transform* parent, Ref<ObjectList> listObj, std::string part);

  static std::string GetLayerName(ELayer eLayer);
  /// 0 for no name, -1 for a name that no layer has.
  static int GetLayer(std::string layerName);
  static int GetLayer(ELayer eLayer);
  static ELayer GetUIPlayerLayer(bool b3D);
  static void SetLayerRecurrence(SceneObject* object, ELayer eLayer);
  static void SetLayerRecurrence(SceneObject* object, std::string layerName);
  static void SetLayerRecurrence(SceneObject* object, int layer);

  static void SetActiveRecursively(SceneObject* object, bool active);
  static void SetGameObjectVisibleState(SceneObject* object, bool visible);
  static void SetGameObjectVisibleState(Component* component, bool visible);
  /// The box collider beside the component. Only replacements call it, on an object of the utilities.
  static void SetObjBoxColliderEnabled(Object* self, Component* component, bool enabled);
  static void RemoveComponent(Component* component, bool immediately);
  static void DestroyObject(Object* object, bool immediately, bool allowDestroyingAssets);

  /// Shows so many children of the container, and hides the rest. What is missing is cloned from the template, and
  /// then all shown ones are named by their number.
  static void AddItemToGrid(SceneObject* container, SceneObject* itemTemplate, int count, ItemCallback callback);
  /// One child per item; these keep their names.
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
