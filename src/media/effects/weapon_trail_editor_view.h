// Has weapon trails follow their animation in steps that are smaller than a frame, so that a quick blow draws a curve.
#pragma once
#include "engine/drawing/particles/trail.h"

namespace dance {

class WeaponTrailEditorView : public Component {
  CLASS(WeaponTrailEditorView, Component)
 public:
  WeaponTrailEditorView() { HOTFIX_NEW(); }
  std::vector<Handle<Trail>> WeaponTrails;
  float TrailDeltaT = 0.033f;
  float AnimationIncrement = 0.003f;

  void Start() override;
  void LateUpdate() override;

 private:
  inline static bool mCreateWeaponThread = false;
};

}  // namespace dance
