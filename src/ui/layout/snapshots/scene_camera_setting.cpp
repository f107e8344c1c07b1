/*
 * Lists the camera's place for scripts and registers the script class SceneCameraSetting that
 * extends it.
 */
#include "ui/layout/snapshots/scene_camera_setting.h"

namespace dance {

MemberList SceneCameraPlace::members() { return {FIELD(CameraPosition), FIELD(CameraRotation), FIELD(CameraFOV)}; }

static const ScriptClass sceneCameraSetting{.name = "SceneCameraSetting", .base = extends<SceneCameraPlace>()};

}  // namespace dance
