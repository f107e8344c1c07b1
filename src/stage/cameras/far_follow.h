// Components that need no script, for a stage's main camera and the far scenery around it.
#pragma once
#include "stage/cameras/scene_drag.h"

namespace dance {

/// Far scenery on a turntable. It also turns around the camera, by the turntable's RotationAngle times `RotateReduction`. In a
/// scene file:
///
///   {"class": "FarFollowRotaion", "RotateReduction": 0.6}
class FarFollowRotaion : public Component {
  CLASS(FarFollowRotaion, Component)
 public:
  FarFollowRotaion() { HOTFIX_NEW(); }
  float RotateReduction = 0.6f;
  void Start() override;
  void LateUpdate() override;

 private:
  Handle<Transform> mParentTransform, mCameraTransform;
  Handle<SceneDragRotate> mSceneDragRotate;
};

/// For a flat stage: while this is enabled, the main camera draws over the picture that is already there.
class Stage2DCamera : public Component {
  CLASS(Stage2DCamera, Component)
 public:
  Stage2DCamera() { HOTFIX_NEW(); }
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace dance
