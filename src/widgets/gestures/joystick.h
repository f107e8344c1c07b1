// A joystick on the screen. It belongs on a widget with a collider, and scripts know it by its object's name. In a scene file:
//
//   {"class": "Joystick", "knob": "@/UI/Walk/Knob:Transform"}, {"class": "BoxCollider", "size": [1, 1, 0]}
//
// Objects with a Gestures component are told what the finger on the joystick does:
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
  Vector2 axis;  // to the right and up, at most 1 long
};

class Joystick : public Component {
  PLAIN_CLASS(Joystick, Component)
 public:
  static constexpr std::int64_t nobody = -3;  // -1 is the mouse, -2 the finger of scripts

  float radius = 0.5f;     // how far the knob goes, in the object's own units
  Handle<Transform> knob;  // stands where the finger pulls it

  Vector2 speed{1, 1};     // for scripts: how fast the joystick moves its character

  std::int64_t get_finger() const { return finger_; }
  Vector2 get_axis() const { return axis_; }

  // For scripts that draw the area which the joystick aims at: a state, and how much of the area is visible. If the finger is
  // lifted while the area is visible, PlayerTouchPadEvent turns the state from 0 to 2.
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
  Handle<Camera> camera_;  // the one that saw the finger come down
};

}  // namespace dance
