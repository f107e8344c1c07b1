// A named thing in a scene: a place in the tree, and the components that make up what it is.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/transform.h"

namespace dance {

class SceneObject : public Object {
  PLAIN_CLASS(SceneObject, Object)
 public:
  static constexpr bool sceneOwned = true;

  /// Makes an object at the top of the scene, or under a parent.
  static SceneObject& create(std::string name, SceneObject* parent = nullptr);

  const std::string& get_name() const { return name_; }
  void set_name(std::string name) { name_ = std::move(name); }
  int get_layer() const { return layer_; }
  void set_layer(int layer) { layer_ = layer; }
  /// "/Root/Child", as find() takes it.
  std::string path() const;

  bool get_activeSelf() const { return active_; }
  /// Active itself, and so are all its ancestors.
  bool get_activeInHierarchy() const { return activeInScene_; }
  void SetActive(bool active);

  Transform* get_transform() const { return transform_; }
  SceneObject* parent() const { return parent_; }
  const std::vector<SceneObject*>& children() const { return children_; }
  /// Moves it under a new parent, or to the top of the scene for null. An object can't go under itself or a descendant.
  void setParent(SceneObject* parent, bool keepWorldPose = true);
  /// Grows with every change of the scene's tree.
  inline static int arrangement = 0;
  /// Lets the object survive a change of scene. Only works for objects without a parent.
  void keepAlive() { keptAlive_ = true; }

  /// Finds an object by its path from the top of the scene, "/Root/Child", where Root has to be active. A name without a slash
  /// finds an active object anywhere.
  static SceneObject* find(std::string_view path);
  /// A descendant by path: "Child/Grandchild".
  SceneObject* child(std::string_view path) const;
  /// Visits the object and its descendants, parents before children. Stops when the visitor returns false.
  template <class F>
  bool visit(const F& visitor, bool inactive = true) {
    if (!inactive && !activeInScene_) return true;
    if (!visitor(*this)) return false;
    for (std::size_t i = 0; i < children_.size(); ++i)
      if (!children_[i]->visit(visitor, inactive)) return false;
    return true;
  }

  /// Returns the objects that visit() would visit, for callers that may change the tree meanwhile.
  std::vector<SceneObject*> tree(bool inactive = true);

  /// Adds a component, which wakes at once when the object is active.
  Component* add(const ClassInfo& type);
  template <class T>
  T& add() {
    return static_cast<T&>(*add(creatable<T>()));
  }
  Component* component(const ClassInfo& type) const;
  Component* GetComponent(const ClassInfo* type) const { return type ? component(*type) : nullptr; }
  template <class T>
  T* component() const {
    return static_cast<T*>(component(classOf<T>()));
  }
  const std::vector<Component*>& components() const { return components_; }
  /// Finds the component on the object itself, or else on its nearest ancestor that has one.
  template <class T>
  T* componentAbove() const {
    for (auto* o = this; o; o = o->parent_)
      if (T* found = o->component<T>()) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> componentsBelow(bool inactive = false) {
    std::vector<T*> found;
    visit([&](SceneObject& o) {
      for (auto* c : o.components_)
        if (c->classInfo().is(classOf<T>())) found.push_back(static_cast<T*>(c));
      return true;
    }, inactive);
    return found;
  }

  /// Copies the object and everything below it. References inside the tree then lead to the copies.
  SceneObject& clone(SceneObject* parent = nullptr) const;

  /// Sends a message to the object alone, to all active objects from it downwards, or to all objects from it upwards. A
  /// `required` message without a receiver is an error in the log, but nothing is thrown.
  enum class Reach { Self, Descendants, Ancestors };
  void send(std::string_view message, const Any& value = {}, bool required = false, Reach reach = Reach::Self);

  /// Destroys an object later in this frame, as a rule before drawing. Until then the object goes on as it is.
  static void destroy(Object* object);
  /// Destroys an object now. Its components get their last callbacks, and from then on every reference to it is null.
  static void destroyAtOnce(Object* object);

 private:
  friend class Engine;
  friend class Component;
  void needStanding() const;
  void refreshActive();
  void attach(SceneObject* parent);
  void detach();
  void copyTree(SceneObject& to, CloneMap& map) const;

  std::string name_;
  int layer_ = 0;
  bool active_ = true, activeInScene_ = false, keptAlive_ = false, ending_ = false;
  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;
  Transform* transform_ = nullptr;
};

#define SCENE_MEMBERS(keyword)                \
  COMMON_FIELDS(keyword, Handle<SceneObject>) \
  COMMON_FIELDS(keyword, Handle<Transform>)   \
  COMMON_LIST(keyword, Handle<SceneObject>)   \
  COMMON_LIST(keyword, Handle<Transform>)     \
  COMMON_METHODS(keyword, SceneObject*)       \
  COMMON_METHODS(keyword, void, SceneObject*)
SCENE_MEMBERS(extern)

}  // namespace dance
