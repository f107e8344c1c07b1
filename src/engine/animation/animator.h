// Plays the states of a controller, with soft changes between them (see animator_controller.h). In a scene file:
//
//   {"class": "Animator", "controller": {"class": "OverrideController", "clips": [...]}, "playing": "AnimState0_0"}
//
// States and parameters go by their names or by the numbers that are made of them; layer -1 is the first that has the state.
#pragma once
#include <limits>

#include "engine/animation/animated.h"
#include "engine/animation/animator_controller.h"
#include "engine/animation/pose_blender.h"

namespace dance {

/// A clip that plays, and how much of its layer's pose it makes.
class AnimatorClipInfo : public Record {
  PLAIN_CLASS(AnimatorClipInfo, Record)
 public:
  AnimatorClipInfo() = default;
  AnimatorClipInfo(Shared<AnimationClip> clip, float weight) : clip(std::move(clip)), weight(weight) {}
  Shared<AnimationClip> clip;
  float weight = 0;
};

/// What can be brought to a place.
ENUM(AvatarTarget, Root, Body, LeftFoot, RightFoot, LeftHand, RightHand);

/// How far a target is followed along each axis, and in its rotation.
struct MatchTargetWeightMask {
  PLAIN_CLASS(MatchTargetWeightMask, void)
 public:
  Vector3 positionXYZWeight;
  float rotationWeight = 0;
  MatchTargetWeightMask() = default;
  MatchTargetWeightMask(Vector3 position, float rotation) : positionXYZWeight(position), rotationWeight(rotation) {}
  bool operator==(const MatchTargetWeightMask&) const = default;
};

class Animator : public Animated {
  PLAIN_CLASS(Animator, Animated)
 public:
  using Clips = std::vector<Shared<AnimatorClipInfo>>;
  static constexpr float goOn = -std::numeric_limits<float>::infinity();

  Shared<OverrideController> controller;
  std::string playing;  // the state that it begins with; the controller's first when empty
  float speed = 1;
  std::vector<std::string> bodyParts;  // paths of the bones that AvatarTarget names, from Body on

  /// At once. A state that plays already goes on where it is, unless a time is given: as a part of its length, or in seconds.
  void Play(NameHash state, int layer = -1, float normalizedTime = goOn);
  void PlayInFixedTime(NameHash state, int layer = -1, float fixedTime = goOn);
  /// Softly. The duration is a part of the present state's length, or in seconds; so is the offset, in the new state.
  void CrossFade(NameHash state, float normalizedDuration, int layer = -1, float normalizedOffset = 0);
  void CrossFadeInFixedTime(NameHash state, float fixedDuration, int layer = -1, float fixedOffset = 0);

  bool GetBool(NameHash parameter);
  float GetFloat(NameHash parameter);
  int GetInteger(NameHash parameter);
  void SetBool(NameHash parameter, bool value);
  void SetFloat(NameHash parameter, float value);
  /// Towards the value: two thirds of the way are done after the damping time.
  void SetFloatDamped(NameHash parameter, float value, float dampTime, float deltaTime);
  void SetInteger(NameHash parameter, int value);
  void SetTrigger(NameHash parameter);
  void ResetTrigger(NameHash parameter);
  /// No parameter is.
  bool IsParameterControlledByCurve(NameHash parameter) const;

  /// Of the state that plays, or is being left.
  Clips GetCurrentAnimatorClipInfo(int layer) const;
  /// Of the state that is being faded to.
  Clips GetNextAnimatorClipInfo(int layer) const;

  /// Moves the object so that the target arrives at a place while the present state goes from one time to the other, both
  /// as parts of its length.
  void MatchTarget(Vector3 position, Quaternion rotation, AvatarTarget target, MatchTargetWeightMask weights, float from, float to = 1,
                   bool complete = true);
  /// Ends that, at the place when it is to be completed.
  void InterruptMatchTarget(bool complete = true);
  /// Kept for those who ask; no figure turns its eyes.
  void SetLookAtWeight(float weight, float body = 0, float head = 1, float eyes = 0, float clamp = 0.5f);

  void OnEnable() override;
  void advance(float delta) override;

 private:
  struct Playing {
    Shared<AnimatorState> state;
    double time = 0;      // in seconds of the clip, all rounds
    Shared<AnimationClip> clip = nullptr;  // when another takes its place, that begins anew
    float share = 1;      // of the pose, over those before it
    float fadeTime = 0;   // until it has all of it
  };
  /// The states that play in a layer: the present one, and those that are being faded to.
  using Layer = std::vector<Playing>;

  /// Puts the layers into their first states, when the controller is a new one.
  void begin();
  void start(NameHash state, int layer, float fadeTime, float time, bool normalized);
  float lengthOf(const AnimatorState& state) const;
  void pose();
  Clips infoOf(int layer, bool next) const;
  /// Null when the controller has no such parameter.
  double* value(NameHash parameter);
  double get(NameHash parameter);
  void set(NameHash parameter, double to);

  std::map<int, double> values_;  // of parameters, by their numbers
  std::vector<Layer> layers_;
  Shared<OverrideController> begun_;
  PoseBlender pose_;
};

}  // namespace dance
