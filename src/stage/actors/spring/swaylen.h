// Hair, skirts and ribbons: a chain of bones that hang, swing after their avatar and keep out of its body. In
// a scene file, on the avatar:
//
//   {"class": "Swaylen", "m_Root": "@/Dancer/Head/Hair:Transform", "m_Elasticity": 0.05, "m_Force": [0, -0.002, 0],
//    "m_Colliders": ["@/Dancer/Spine:SwaylenCollider"]}
//
// Before the animators run, the bones are put back into their initial pose. Afterwards each joint of the chain is a particle,
// which is pulled to its bone's place and keeps its distance from the joint above; then the bones turn towards the particles.
// Forces act once per step, however long the step is: avatars are tuned that way.
#pragma once
#include "engine/animation/animation_curve.h"
#include "stage/actors/spring/swaylen_collider.h"

namespace dance {

class Swaylen : public Component {
  CLASS(Swaylen, Component)
 public:
  NESTED_ENUM(Swaylen, UpdateMode, Normal, AnimatePhysics, UnscaledTime);
  NESTED_ENUM(Swaylen, FreezeAxis, None, X, Y, Z);
  NESTED_ENUM(Swaylen, PlaneDirection, X, X_, Y, Y_, Z, Z_);

  /// A joint, or the free end of a bone that has no further joint.
  class Particle : public Object {
    CLASS(Particle, Object)
   public:
    Particle() { HOTFIX_NEW(); }
    Handle<Transform> m_Transform;  // null for a free end
    int m_ParentIndex = -1;
    float m_Damping = 0, m_Elasticity = 0, m_Stiffness = 0, m_Inert = 0, m_Radius = 0, m_PlaneRadius = 0;
    float m_BoneLength = 0;  // the length of the chain from the root to this joint
    Vector3 m_Position, m_PrevPosition;
    Vector3 m_EndOffset;  // in the space of the bone above
    Vector3 m_InitLocalPosition;
    Quaternion m_InitLocalRotation;
  };
  /// The colliders of another avatar, which this chain keeps out of as well.
  class DyColliderInfo : public Record {
    CLASS(DyColliderInfo, Record)
   public:
    DyColliderInfo() { HOTFIX_NEW(); }
    Handle<SceneObject> AvatarGo;
    Shared<List<Handle<SwaylenCollider>>> Colliders;
  };
  using CustomColliders = Shared<List<Shared<DyColliderInfo>>>;

  Swaylen() { HOTFIX_NEW(); }
  std::string m_EditorName;
  Handle<Transform> m_Root;
  float m_UpdateRate = 0;  // steps per second; 0: one in each frame
  UpdateMode m_UpdateMode = UpdateMode::Normal;

  // These hold for all particles. The curves below scale them along the chain.
  float m_Damping = 0.1f, m_Elasticity = 0.1f, m_Stiffness = 0.1f, m_Inert = 0, m_Radius = 0,
        m_PlaneRadius = 0.2f;
  Shared<AnimationCurve> m_DampingDistrib, m_ElasticityDistrib, m_StiffnessDistrib, m_InertDistrib,
      m_RadiusDistrib, m_PlaneRadiusDistrib;

  bool m_IsPlaneCollider = false;  // colliders push along an axis of the bone, not away from their own centre
  float m_PlaneOffset = 0.02f;
  PlaneDirection m_PlaneNormalDirection = PlaneDirection::Y;
  float m_EndLength = 0;  // length of the free ends, as a multiple of the last bone's; 0: m_EndOffset places them
  Vector3 m_EndOffset;
  Vector3 m_Gravity, m_Force;
  std::vector<Handle<SwaylenCollider>> m_Colliders;
  std::vector<Handle<Transform>> m_Exclusions;  // left out of the chain, with everything below them
  CustomColliders m_CustomColliders;
  FreezeAxis m_FreezeAxis = FreezeAxis::None;  // particles can't move along this axis of the bone above
  bool m_DistantDisable = true;
  Handle<Transform> m_ReferenceObject;  // the distance is measured from here; null: from the main camera
  float m_DistanceToObject = 10;
  std::vector<std::string> ColliderBones{"Bip01 Neck",       "Bip01 Spine1",     "Bip01 Spine",
                                         "Bip01 Pelvis",     "Bip01 L UpperArm", "Bip01 L Forearm",
                                         "Bip01 R UpperArm", "Bip01 R Forearm"};

  void SetupParticles();
  /// 1: the chain swings freely; 0: it doesn't swing.
  void SetWeight(float w);
  float GetWeight() {
    HOTFIX(GetWeight);
    return m_Weight;
  }
  void SetCustomColliders(CustomColliders colliders) {
    HOTFIX(SetCustomColliders, colliders);
    m_CustomColliders = colliders;
  }
  /// Fills m_Colliders with the colliders on the bones that ColliderBones names, from `RootBone` down.
  void InitColliderBones(Transform* RootBone);

  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
  void FixedUpdate() override;
  void LateUpdate() override;
  /// For tools that change the values: corrects those out of range, and sets up the chain again.
  void OnValidate();

 private:
  class Step;
  void append(Transform* bone, int parent, float length);
  void shareOut();
  void restoreBones();
  void resetParticles();
  void checkDistance();
  bool swings() const { return m_Weight > 0 && !(m_DistantDisable && m_DistantDisabled); }
  void simulate(float seconds);

  Vector3 m_LocalGravity, m_ObjectMove, m_ObjectPrevPosition;
  Quaternion m_ObjectPrevRotation;
  float m_BoneTotalLength = 0, m_ObjectScale = 1, m_Time = 0, m_Weight = 1;
  bool m_DistantDisabled = false;
  Handle<Transform> m_CachedTransform;
  std::vector<Shared<Particle>> m_Particles;

  // Shared by all chains.
  inline static bool m_lua_isLowPerformance = false;
  inline static int m_get_lua_LowPFrame = 0;  // after this frame, scripts are asked again whether the phone is slow
};

}  // namespace dance
