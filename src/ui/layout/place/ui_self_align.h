// Puts its object at an edge, a corner or the middle of the screen when it starts, clear of a notch. In a scene file:
//
//   {"class": "UISelfAlign", "side": "BottomRight", "Offset": [-80, 60]}
//
// If a designer has given the object a tween or an animation that moves it, the movement is shifted as well.
#pragma once
#include "engine/drawing/camera.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {

class UISelfAlign : public Component {
  CLASS(UISelfAlign, Component)
 public:
  NESTED_ENUM(UISelfAlign, Side, BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center);
  /// Along which axis the object moves, and which end of the movement is at the aligned place.
  NESTED_ENUM(UISelfAlign, TweenMoveDirection, MoveTarget_X_From, MoveTarget_X_To, MoveTarget_Y_From, MoveTarget_Y_To);

  UISelfAlign() { HOTFIX_NEW(); }

  Side side = Side::Center;
  TweenMoveDirection tweenMoveDirection = TweenMoveDirection::MoveTarget_X_To;
  Vector2 Offset;
  bool iPhoneXBottomMove = false;  // with a notch, an object at the bottom is lifted by the usual height
  float iPhoneXCustomMove = 0;     // with a notch, an object at the bottom is lifted by this much as well
  bool EnableNotchNode = true;

  /// Aligns the object again, wherever it is now.
  void DoUpdateAlign();

  void Awake() override;
  void Start() override;

 private:
  void UpdateAlign();
  /// Shifts the object's tween and animation to the position, and the object with them. Returns whether it has either.
  bool ApplyToTween(Vector3 position, bool worldPos);

  /// How far a notch moves the object.
  Vector2 clearance(glm::vec2 anchor) const;
  void carry(Vector3& from, Vector3& to, bool ignoreZ, Vector3 target, bool inWorld);

  Handle<Camera> uiCamera;
  Handle<TweenPosition> twPosition;
  Handle<UIAnimation> uiAnim;
};

}  // namespace dance
