// Advances weapon trails late in each frame, in smaller steps of time. Only the time advances: in all steps of a frame, the
// weapons are where the frame has left them.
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
