// Settings that designers make for a scene's cameras. The script classes of the same names read them, and place and fly the
// cameras.
#include "engine/animation/animation.h"
#include "engine/animation/path_ease.h"
#include "ui/layout/snapshots/scene_camera_setting.h"

namespace dance {

namespace {

// CameraPathTrail is only an entry in the table below, so this struct holds its enum. TrailObjType
// starts as ETrail_Camera.
struct PathTrailEnums {
  NESTED_ENUM(CameraPathTrail, ETrailType, ETrail_Camera, ETrail_Target);
};
using Transforms = std::vector<Handle<Transform>>;

// Each entry declares a class by data alone: its name, the class it extends, its fields with their
// defaults, and the messages it handles. The names are strings, so the compiler does not notice
// one that differs from the script's. A default also shows the field's type, so times are written
// 0.f and not 0, and an empty handle names the kind of object it takes. SceneCameraSettingNew
// extends SceneCameraPlace, and adds its two vectors to what that class has.
// AgainRotateCameraTarget is the one handler here that is declared with an argument.
const ScriptClass records[] = {
    {.name = "CameraPathTrail",
     .base = extends<LuaBehaviourAll>(),
     .fields = {{"TrailObjType", PathTrailEnums::ETrailType::ETrail_Camera},
                {"PathMoveType", PathEase::linear},
                {"PathMoveTime", -1.f},
                {"SmoothToFirstNode", false},
                {"OrientToPath", false},
                {"RotateToFirstNode", false},
                {"RotateFirstNodeTime", 0.1f},
                {"LookTarget", Handle<Transform>()},
                {"ManualNodes", std::vector<Vector3>()},
                {"PathObjects", Transforms()}},
     .handlers = {"OnMoveEnd"}},  // a flight ends with this message
    {.name = "CameraAnimControl",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"Anims", std::vector<Shared<AnimationClip>>()},
                hidden("m_bPlayingAnim", false),
                hidden("m_iPlayIndex", 0),
                hidden("m_Animation", Handle<Animation>())},
     .handlers = {hidden("PlayCameraAnim")}},
    {.name = "CameraFacingBillboard",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"FacingAxis", Vector3(1, 0, 1)},
                hidden("cameraToLookAt", Handle<Transform>()),
                hidden("CachedTransform", Handle<Transform>()),
                hidden("m_DirCamera", Handle<Transform>()),
                hidden("CachedGameObject", Handle<SceneObject>()),
                hidden("iUI2DLayer", 0),
                hidden("iUI2DRenderTexLayer", 0),
                hidden("vForward", Vector3(0, 0, 1)),
                hidden("vUp", Vector3(0, 1, 0))},
     .handlers = {hidden("AgainRotateCameraTarget").takes(Arg::Any)}},
    {.name = "CameraTools",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"FollowTarget", Handle<SceneObject>()},
                {"FollowBone", ""},
                {"FollowRot", false},
                {"ResetPlayTime", 0.f},
                {"CameraTrail", Handle<SceneObject>()},
                {"PlayCamera", false}}},
    {.name = "SceneCameraSettingNew",
     .base = extends<SceneCameraPlace>(),
     .fields = {{"ParentPosition", Vector3()}, {"ParentRotation", Vector3()}}},
    {.name = "PetSceneCameraSetting", .base = extends<LuaBehaviourUpdate>(), .fields = {{"CameraFOV", 45.f}}},
};

}  // namespace
}  // namespace dance
