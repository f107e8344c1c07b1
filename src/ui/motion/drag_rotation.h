// Turns other objects, such as an avatar, while a finger drags over its own. In a scene file:
//
//   {"class": "BoxCollider", ...}, {"class": "DragRotation", "TargetCamera": "@/UICamera:Camera", "RotationTargets": ["@/Avatar"]}
#pragma once
#include "engine/drawing/camera.h"
#include "engine/physics/collider.h"
#include "engine/scene_object.h"

namespace dance {

class DragRotation : public Component {
  CLASS(DragRotation, Component)
 public:
  DragRotation() { HOTFIX_NEW(); }
  Handle<Camera> TargetCamera;
  std::vector<Handle<SceneObject>> RotationTargets;

  void Start() override;
  void Update() override;

 private:
  Handle<Collider> mSelfCollider;
  float mPressPosX = 0;
  bool mPressed = false;
  Vector3 mAxis{0, 1, 0};
};

}  // namespace dance
