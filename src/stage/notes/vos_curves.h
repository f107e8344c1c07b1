// Curves that the game's scripts and the chart exporter take values from. In a scene file:
//
//   {"class": "VOSModelAnimationCurve", "curves": [{"class": "AnimationCurve", "keys": [[0, 0, 0, 1], [1, 1, 1, 0]]}]}
#pragma once
#include "engine/animation/animation_curve.h"
#include "engine/component.h"

namespace dance {

class VOSModelAnimationCurve : public Component {
  CLASS(VOSModelAnimationCurve, Component)
 public:
  VOSModelAnimationCurve() { HOTFIX_NEW(); }
  Shared<List<Shared<AnimationCurve>>> curves;
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }
};

}  // namespace dance
