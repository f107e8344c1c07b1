// What fingers do to the scene as a whole: swipe over it, pinch it, touch it. A finger that came down on the interface
// does none of that. An object with this component hears it by name, and so it hears the joysticks (see joystick.h):
//
//   void On_TouchStart(Gesture*);
//   void On_Swipe(Gesture*);     // in each frame in which the finger moves
//   void On_TouchUp(Gesture*);
//   void On_PinchIn(Gesture*);   // two fingers come closer
//   void On_PinchOut(Gesture*);  // and go apart
//
// Once there were two fingers, nothing but pinches comes of them until both are lifted. Only components that are
// switched on hear gestures.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// What a finger does in this frame, or the first of two.
class Gesture : public Object {
  PLAIN_CLASS(Gesture, Object)
 public:
  std::int64_t finger = 0;  // the mouse is finger -1
  Vector2 position, delta;  // on the screen, in pixels, and moved in this frame
  float pinch = 0;          // how much closer two fingers came, or farther apart
};

class Gestures : public Component {
  PLAIN_CLASS(Gestures, Component)
 public:
  /// The one that messages are sent for just now, or null.
  static Gesture* get_currentGesture() { return gesture_; }
  /// To all that hear gestures.
  static void tell(std::string_view message, const Any& value);

  void OnEnable() override { hearers_.push_back(this); }
  void OnDisable() override { std::erase(hearers_, this); }

 private:
  inline static std::vector<Handle<Gestures>> hearers_;  // running ones
  inline static Gesture* gesture_ = nullptr;
};

}  // namespace dance
