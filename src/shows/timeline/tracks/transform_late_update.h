// Places its object in LateUpdate, after animators and timelines, for tracks whose objects are moved by something else as well.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class TransformLateUpdate : public Component {
  CLASS(TransformLateUpdate, Component)
 public:
  TransformLateUpdate() { HOTFIX_NEW(); }
  bool IsLocal = false, TweenPosition = false, TweenRotation = false, TweenScale = false;
  Vector3 Position, Rotation, Scale;  // the rotation in degrees
  void LateUpdate() override;
};

}  // namespace dance
