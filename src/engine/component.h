// Components give scene objects their behaviour. The engine calls those of the functions below that a class overrides;
// overrides are always public. An exception that leaves one is logged, and the frame goes on.
#pragma once
#include "engine/binding/class_table.h"
#include "engine/log.h"

namespace dance {

class SceneObject;
class Transform;
class Routine;

class Component : public Object {
  PLAIN_CLASS(Component, Object)
 public:
  static constexpr bool sceneOwned = true;
  static void* operator new(std::size_t size);
  static void operator delete(void* component, std::size_t size);

  virtual void Awake() {}      // once, when the object is first active
  virtual void OnEnable() {}
  virtual void Start() {}      // before its first frame
  virtual void FixedUpdate() {}
  virtual void Update() {}
  virtual void LateUpdate() {}  // after all updates, routines, animators and timelines
  virtual void OnGUI() {}       // draws with the immediate-mode GUI
  virtual void BeforeDrawn() {}  // a camera is about to draw what the object shows
  virtual void AfterDrawing() {}  // the camera on this object has drawn, and more can be drawn into its target
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnApplicationFocus(bool) {}
  virtual void OnApplicationPause(bool) {}
  virtual void OnApplicationQuit() {}

  SceneObject& owner() const { return *owner_; }
  SceneObject* get_sceneObject() const { return owner_; }
  Transform* get_transform() const;
  bool get_enabled() const { return enabled_; }
  void set_enabled(bool on);
  /// Enabled, on an object that is active in the scene.
  bool running() const { return running_; }

  /// Runs the routine up to its first wait, then on in every frame for as long as the component lives. Returns the routine.
  Shared<Routine> startRoutine(Shared<Routine> routine);
  void stopRoutine(Shared<Routine> routine);

  /// Calls the method that has the message's name, even a non-public one. A method without parameters also takes messages that
  /// carry a value. Returns whether there was such a method.
  virtual bool receive(std::string_view message, const Any& value);

  /// The per-frame calls that the engine keeps lists for.
  enum FrameCall : std::uint32_t { FixedUpdates, Updates, LateUpdates, Guis, FrameCallCount };
  template <class T>
  static consteval std::uint32_t callbacksOf() {
    const auto overrides = []<class M>(M) { return !std::is_same_v<M, void (Component::*)()>; };
    return unsigned(overrides(&T::FixedUpdate)) << FixedUpdates | unsigned(overrides(&T::Update)) << Updates |
           unsigned(overrides(&T::LateUpdate)) << LateUpdates | unsigned(overrides(&T::OnGUI)) << Guis;
  }

 protected:
  /// For classes without Awake: their OnDestroy is then called even if the object was never active.
  void countAsAwake() { awake_ = true; }

 private:
  friend class SceneObject;
  friend class Engine;
  inline static SceneObject* makingFor = nullptr;
  SceneObject* owner_ = std::exchange(makingFor, nullptr);  // set this early for scripts that take over the constructor
  std::uint32_t place_[FrameCallCount] = {};  // its places in the engine's lists, counted from 1; 0: not in the list
  bool made_ = false;
  bool enabled_ = true;
  bool running_ = false;
  bool awake_ = false;
  bool started_ = false;
  bool ending_ = false;  // it is being destroyed, or has been
};

}  // namespace dance
