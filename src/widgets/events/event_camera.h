// Tells objects what the player's fingers do to them: of what the camera beside it sees, the object with the nearest collider
// under the finger, unless the object's panel clips it there. In a scene file:
//
//   {"class": "Camera", "orthographic": true, "layers": 32}, {"class": "EventCamera"}
//
// The object's components hear by name, in this order: OnPress(true), OnDrag(delta), OnPress(false), OnSelect, OnClick,
// OnDoubleClick; besides, OnHover(is it), and OnDrop(object) where another object's drag ends. Of the desktop, the selected
// object hears OnInput(text) and OnKey(an arrow, tab or escape), the one below the mouse OnScroll(turn) and, once the mouse has
// rested there, OnTooltip(is it). A finger drags once it has moved some way: before that it may only tremble.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/drawing/input.h"
#include "engine/scene_object.h"

namespace dance {

/// What of a touch that moved counts as a click.
ENUM(ClickMode, None, Always, ByDistance);

/// A finger, or the mouse while its button is down.
class Contact : public Object {
  PLAIN_CLASS(Contact, Object)
 public:
  std::int64_t finger = 0;
  Vector2 position, delta, total;  // on the screen, in pixels; moved in this frame, and since it came down
  ClickMode clickMode = ClickMode::Always;
  bool dragStarted = false;
  Handle<SceneObject> pressed;  // the object it came down on
  Handle<SceneObject> current;  // the one below it now

  Touch::Phase phase = Touch::Held;
  bool free = false;  // came down on neither the interface nor a console: the scene may follow it
};

class EventCamera : public Component {
  PLAIN_CLASS(EventCamera, Component)
 public:
  Bits layers = -1;  // of those that its camera sees

  /// The touch that messages are sent for just now, or null.
  static Contact* get_currentTouch() { return touch_; }
  /// The camera that saw the last hit, and where that was in the world.
  static Camera* get_currentCamera() { return camera_; }
  static Vector3 get_lastHit() { return hit_; }

  /// The object that gets typed text.
  static SceneObject* get_selectedObject() { return selected_.get(); }
  static void set_selectedObject(SceneObject* object);
  /// Below a finger or the mouse, or selected.
  static bool IsHighlighted(SceneObject* object);

  /// Keys that end a text.
  int submitKey0 = Input::Return, submitKey1 = 0;
  /// The running one that sees the layer, or null.
  static EventCamera* find(int layer);
  /// Gets the touches of each frame when their objects have heard of them.
  inline static void (*follower)(const std::vector<Shared<Contact>>&) = nullptr;

  void Update() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  inline static Contact* touch_ = nullptr;
  inline static Handle<Camera> camera_;
  inline static Vector3 hit_;
  inline static Handle<SceneObject> selected_;
  friend class Fingers;
};

}  // namespace dance
