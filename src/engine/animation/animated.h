// Components that move objects by themselves: after the per-frame calls and before the after-update calls.
#pragma once
#include "engine/component.h"

namespace dance {

class Animated : public Component {
  PLAIN_CLASS(Animated, Component)
 public:
  /// Goes on by a frame's game time.
  virtual void advance(float delta) = 0;
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace dance
