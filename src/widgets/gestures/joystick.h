// A joystick on the screen. It stands on a widget with a collider, and its name is its object's. In a scene file:
//
//   {"class": "Joystick", "knob": "@/UI/Walk/Knob:Transform"}, {"class": "BoxCollider", "size": [1, 1, 0]}
//
// Objects with the component Gestures hear what the finger on it does:
//
//   void On_JoystickMoveStart(JoystickMove*);
//   void On_JoystickMove(JoystickMove*);  // in each frame until it is lifted
//   void On_JoystickMoveEnd(JoystickMove*);
#pragma once
#include "widgets/events/event_camera.h"

namespace dance {

class JoystickMove : public Object {
  PLAIN_CLASS(JoystickMove, Object)
 public:
  std::string name;
  Vector2 axis;  // to the right and up, together at most 1 long
};

class Joystick : public Component {
  PLAIN_CLASS(Joystick, Component)
 public:
  static constexpr std::int64_t nobody = -3;  // -1 is the mouse, -2 the finger of scripts

  float radius = 0.5f;     // how far it goes, in the object's own units
  Handle<Transform> knob;  // stands where the finger pulls it

  Vector2 speed{1, 1};     // of whom it moves, for the scripts

  std::int64_t get_finger() const { return finger_; }
  Vector2 get_axis() const { return axis_; }

  // The area that scripts draw for what it aims at: a step of the drawing, 0 for none, and how much of it is there.
  int areaState = 0;
  float areaPercent = 0;

  void OnPress(bool pressed);
  void Update() override;
  void OnDisable() override { lift(); }

 private:
  void pull();
  void lift();
  void point(Vector2 to);
  void tell(std::string_view message);

  std::int64_t finger_ = nobody;
  Vector2 axis_;
  Shared<Contact> touch_;
  Handle<Camera> camera_;  // that the finger came down through
};

}  // namespace dance
