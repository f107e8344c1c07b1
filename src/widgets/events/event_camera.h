// Tells objects what the player's fingers do to them. The object under a finger is the one with the nearest collider that the
// camera beside this component sees, unless the object's panel clips it there. In a scene file:
//
//   {"class": "Camera", "orthographic": true, "layers": 32}, {"class": "EventCamera"}
//
// The object's components are called by name, in this order: OnPress(true), OnDrag(delta), OnPress(false), OnSelect, OnClick,
// OnDoubleClick. There are also OnHover(true or false), and OnDrop(object) when another object's drag ends on it. On the
// desktop, the selected object also gets OnInput(text) and OnKey(an arrow, tab or escape), and the one under the mouse gets
// OnScroll(turn) and, once the mouse has rested there, OnTooltip(true or false). A drag only begins once the finger has moved
// some way, as fingers tremble.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/drawing/input.h"
#include "engine/scene_object.h"

namespace dance {

/// Which touches count as clicks: none, all, or those that haven't become a drag.
ENUM(ClickMode, None, Always, ByDistance);

/// A finger, or the mouse while its button is down.
class Contact : public Object {
  PLAIN_CLASS(Contact, Object)
 public:
  std::int64_t finger = 0;
  Vector2 position, delta, total;  // in pixels: where it is, how far it moved in this frame, and how far since it came down
  ClickMode clickMode = ClickMode::Always;
  bool dragStarted = false;
  Handle<SceneObject> pressed;  // the object it came down on
  Handle<SceneObject> current;  // the object that is under it now

  Touch::Phase phase = Touch::Held;
  bool free = false;  // it came down on neither the interface nor a console, so the scene may follow it
};

class EventCamera : public Component {
  PLAIN_CLASS(EventCamera, Component)
 public:
  Bits layers = -1;  // of the layers that the camera sees, those that react to fingers

  /// The touch whose messages are being sent at the moment, or null.
  static Contact* get_currentTouch() { return touch_; }
  /// The camera through which a finger or the mouse last hit a collider, and the point in the world that was hit.
  static Camera* get_currentCamera() { return camera_; }
  static Vector3 get_lastHit() { return hit_; }

  /// The object that gets typed text.
  static SceneObject* get_selectedObject() { return selected_.get(); }
  static void set_selectedObject(SceneObject* object);
  /// Whether the object is under a finger or the mouse, or selected.
  static bool IsHighlighted(SceneObject* object);

  /// Return ends the text of an input field only if it is one of these keys.
  int submitKey0 = Input::Return, submitKey1 = 0;
  /// A running event camera that sees the layer, or null.
  static EventCamera* find(int layer);
  /// Called with each frame's touches, after the touched objects have got their messages.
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
