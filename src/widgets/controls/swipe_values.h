// Turns the way of a finger into two values that follow it smoothly: lists show by them how far they are scrolled. When the
// finger lets go, they come to rest at whole numbers. It takes hold of the object's collider, or of a DragContents on what
// the values scroll. In a scene file:
//
//   {"class": "BoxCollider", "size": [300, 400, 0]},
//   {"class": "SwipeValues", "pxDistBetweenValues": [200, 80], "maxValue": [0, 4]}
#pragma once
#include "widgets/controls/drag_contents.h"

namespace dance {

class SwipeValues : public Component, public DraggedByContents {
  PLAIN_CLASS(SwipeValues, Component)
 public:
  // They count from the next Setup on.
  Vector2 pxDistBetweenValues{100, 100};  // pixels of the screen, one at least
  Vector2 maxValue;                       // from 0 on

  void Setup();
  /// While it is pressed the finger moves the values: what they scroll goes along with it.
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
  std::int64_t finger_ = 0;  // which one it is, and where it was
  glm::vec2 place_{0};
};

}  // namespace dance
