// Components that move their objects in every frame, after Update and before LateUpdate.
#pragma once
#include "engine/component.h"

namespace dance {

class Animated : public Component {
  PLAIN_CLASS(Animated, Component)
 public:
  /// `delta` is the frame's game time.
  virtual void advance(float delta) = 0;
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace dance
