// EngineEx's members for scene objects: animations, messages, materials, pictures, rays and boxes.
#pragma once
#include "engine/animation/animation.h"
#include "engine/animation/animator.h"
#include "engine/drawing/material.h"
#include "engine/physics/queries.h"
#include "engine/scene_object.h"

namespace dance {

struct EngineScene {
  CLASS(EngineScene, void)
 public:
  /// Controllers are made with placeholder clips, named "AnimState0_2" for layer 0 and index 2. The first method replaces one
  /// with `clip`, the second returns whether `clip` has replaced it.
  static void SetAnimatorOverrideController(OverrideController* controller, double layer, double index, AnimationClip* clip);
  static bool ComparaAnimatorOverrideControllerClip(OverrideController* controller, double layer, double index,
                                                    AnimationClip* clip);
  static AnimationState* GetAnimationState(Animation* animation, std::string name);
  static Shared<List<Shared<AnimationState>>> GetAnimitaionStateList(Animation* animation);

  /// `obj` is the message's argument, `obj2` the option for a missing receiver. An option alone may also come as `obj`.
  static void SendMessage(Component* component, std::optional<std::string> method, Any obj, Any obj2);
  static void BroadcastMessage(Component* component, std::optional<std::string> method, Any obj, Any obj2);
  /// Also sets every object below this one.
  static void SetActive(SceneObject* object, bool show);

  static Shared<Material> MaterialByShader(Shared<Shader> shader);
  static Shared<Material> MaterialByString(std::string text);
  static Shared<Material> MaterialByMateral(Material* material);
  static Any LoadLocalMaterial();
  static void LoadImage(Picture* picture, Bytes image);
  /// Encodes the picture as a JPEG file.
  static Bytes GetStreamBuffer(Picture* picture, int quality);

  static bool RaycastOutHitInfo(Vector3 origin, Vector3 direction, Out<RayHit> hit, float maxDistance, Bits layerMask);
  static bool Raycast10(Ray ray, Out<RayHit> hit, float maxDistance, Bits layerMask);
  static bool Raycast9(Ray ray, Out<RayHit> hit);
  static Bounds Encapsulate1(Bounds box, Vector3 point);
  static Bounds Encapsulate2(Bounds box, Bounds other);
  static void ShakePositionByVector3(SceneObject* object, Vector3 amount, double time);
};

/// A method that scripts find on every transform.
struct TransformExtension {
  CLASS(TransformExtension, void)
 public:
  static void LookAtLua(Transform* transform, Vector3 worldPosition, Vector3 worldUp);
};

}  // namespace dance
