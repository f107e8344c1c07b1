// Has the last word on where its object stands, for tracks that move objects which others move as well.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class TransformLateUpdate : public Component {
  CLASS(TransformLateUpdate, Component)
 public:
  TransformLateUpdate() { HOTFIX_NEW(); }
  bool IsLocal = false, TweenPosition = false, TweenRotation = false, TweenScale = false;
  Vector3 Position, Rotation, Scale;  // the second in degrees
  void LateUpdate() override;
};

}  // namespace dance
