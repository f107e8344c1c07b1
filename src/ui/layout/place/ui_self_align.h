// Puts its object to an edge, a corner or the middle of the screen when it starts, clear of a notch. In a scene file:
//
//   {"class": "UISelfAlign", "side": "BottomRight", "Offset": [-80, 60]}
//
// A movement that a designer gave the object goes along with it.
#pragma once
#include "engine/drawing/camera.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {

class UISelfAlign : public Component {
  CLASS(UISelfAlign, Component)
 public:
  NESTED_ENUM(UISelfAlign, Side, BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center);
  /// Along which axis the object moves, and which end of its way is its place.
  NESTED_ENUM(UISelfAlign, TweenMoveDirection, MoveTarget_X_From, MoveTarget_X_To, MoveTarget_Y_From, MoveTarget_Y_To);

  UISelfAlign() { HOTFIX_NEW(); }

  Side side = Side::Center;
  TweenMoveDirection tweenMoveDirection = TweenMoveDirection::MoveTarget_X_To;
  Vector2 Offset;
  bool iPhoneXBottomMove = false;  // a notch lifts what stands at the bottom, by what the display tells
  float iPhoneXCustomMove = 0;     // and by so much
  bool EnableNotchNode = true;

  /// Again, wherever the object is now.
  void DoUpdateAlign();

  void Awake() override;
  void Start() override;

 private:
  void UpdateAlign();
  /// Answers whether a movement has taken the place over.
  bool ApplyToTween(Vector3 position, bool worldPos);

  /// What a notch moves it by.
  Vector2 clearance(glm::vec2 anchor) const;
  void carry(Vector3& from, Vector3& to, bool ignoreZ, Vector3 target, bool inWorld);

  Handle<Camera> uiCamera;
  Handle<TweenPosition> twPosition;
  Handle<UIAnimation> uiAnim;
};

}  // namespace dance
