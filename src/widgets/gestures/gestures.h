// What fingers do to the scene as a whole: touches, swipes and pinches. A finger that came down on the interface doesn't count.
// The components beside this one are called by name, and are told about joysticks in the same way (see joystick.h):
//
//   void On_TouchStart(Gesture*);
//   void On_Swipe(Gesture*);     // in each frame in which the finger moves
//   void On_TouchUp(Gesture*);
//   void On_PinchIn(Gesture*);   // two fingers come closer
//   void On_PinchOut(Gesture*);  // and go apart
//
// Once a second finger comes down, On_Swipe and On_TouchUp stop until both are lifted. Disabled components aren't called.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// What a finger does in this frame; for a pinch, the first of the two.
class Gesture : public Object {
  PLAIN_CLASS(Gesture, Object)
 public:
  std::int64_t finger = 0;  // the mouse is finger -1
  Vector2 position, delta;  // where it is on the screen, in pixels, and how far it has moved in this frame
  float pinch = 0;          // how much closer two fingers came, or farther apart
};

class Gestures : public Component {
  PLAIN_CLASS(Gestures, Component)
 public:
  /// The gesture that is being sent at the moment, or null.
  static Gesture* get_currentGesture() { return gesture_; }
  /// Sends a message to all objects that have this component.
  static void tell(std::string_view message, const Any& value);

  void OnEnable() override { hearers_.push_back(this); }
  void OnDisable() override { std::erase(hearers_, this); }

 private:
  inline static std::vector<Handle<Gestures>> hearers_;  // all running components of this class
  inline static Gesture* gesture_ = nullptr;
};

}  // namespace dance
