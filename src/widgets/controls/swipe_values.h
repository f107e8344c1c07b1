// Turns the movement of a finger into two values that follow it smoothly. A DisplayControl scrolls its column by them.
// When the finger lets go, the values come to rest at whole numbers. The finger takes hold of the object's own collider, or of
// a DragContents on what the values scroll. In a scene file:
//
//   {"class": "BoxCollider", "size": [300, 400, 0]},
//   {"class": "SwipeValues", "pxDistBetweenValues": [200, 80], "maxValue": [0, 4]}
#pragma once
#include "widgets/controls/drag_contents.h"

namespace dance {

class SwipeValues : public Component, public DraggedByContents {
  PLAIN_CLASS(SwipeValues, Component)
 public:
  // Changes to these take effect with the next Setup.
  Vector2 pxDistBetweenValues{100, 100};  // in pixels of the screen, at least 1
  Vector2 maxValue;                       // the values go from 0 to this

  void Setup();
  /// From SetPress(true) to SetPress(false) the finger moves the values, and with them whatever they scroll.
  void SetPress(bool pressed);
  Vector2 get_smoothValue() const { return smooth_; }

  void OnPress(bool pressed) { SetPress(pressed); }
  void Press(bool pressed) override { SetPress(pressed); }

  void Awake() override { Setup(); }
  void Update() override;

 private:
  void follow();
  glm::vec2 step_{100}, last_{0};
  glm::vec2 value_{0};
  Vector2 smooth_;
  bool pressed_ = false;
  std::int64_t finger_ = 0;  // the finger that moves the values; place_ is where it was last
  glm::vec2 place_{0};
};

}  // namespace dance
