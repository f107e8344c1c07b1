/*
 * Turns far scenery by a share of the turntable's angle, and switches how the main camera clears
 * the picture. Start builds the pivot that LateUpdate turns.
 */
#include "stage/cameras/far_follow.h"

#include "engine/drawing/camera.h"
#include "foundation/scene/tree_tools.h"

namespace dance {

void FarFollowRotaion::Start() {
  HOTFIX(Start);
  auto* camera = Camera::get_main();
  mCameraTransform = camera ? camera->get_transform() : get_transform();
  // The pivot goes between the scenery and its old parent, at the camera's place, so turning it
  // swings the scenery around that point. Later camera moves don't shift it.
  SceneObject& pivot = SceneObject::create(owner().get_name(), owner().parent());
  mParentTransform = pivot.get_transform();
  mParentTransform->set_position(mCameraTransform->get_position());
  owner().setParent(&pivot);
  mSceneDragRotate = Any(TreeTools::FindInParents(&owner(), &classOf<SceneDragRotate>())).object<SceneDragRotate>();
}
void FarFollowRotaion::LateUpdate() {
  HOTFIX(LateUpdate);
  // A turntable angle of 10 with a RotateReduction of 0.6 gives 6 degrees.
  if (mSceneDragRotate && mParentTransform)
    mParentTransform->set_localEulerAngles({0, mSceneDragRotate->get_RotationAngle() * RotateReduction, 0});
}

void Stage2DCamera::OnEnable() {
  HOTFIX(OnEnable);
  if (auto* camera = Camera::get_main()) camera->clear = CameraClear::DepthOnly;
}
// Sets a solid color, whatever the camera had before OnEnable.
void Stage2DCamera::OnDisable() {
  HOTFIX(OnDisable);
  if (auto* camera = Camera::get_main()) camera->clear = CameraClear::SolidColor;
}

MEMBERS(FarFollowRotaion) {
  return {FIELD(RotateReduction), HIDDEN(Start), HIDDEN(LateUpdate), HIDDEN_FIELD(mParentTransform),
          HIDDEN_FIELD(mCameraTransform), HIDDEN_FIELD(mSceneDragRotate), HOST_CONSTRUCTOR};
}
MEMBERS(Stage2DCamera) { return {HIDDEN(OnEnable), HIDDEN(OnDisable), HOST_CONSTRUCTOR}; }

}  // namespace dance
