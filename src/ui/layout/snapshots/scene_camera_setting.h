// Where a scene's camera stands and what it sees, as a designer set it. The scripts place the camera accordingly.
#pragma once
#include "luahost/script_class.h"

namespace dance {

/// What the script component SceneCameraSetting holds.
class SceneCameraPlace : public LuaBehaviourUpdate {
  CLASS(SceneCameraPlace, LuaBehaviourUpdate)
 public:
  Vector3 CameraPosition, CameraRotation;  // the rotation in Euler angles
  float CameraFOV = 45;
};

}  // namespace dance
