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
#include "engine/animation/target_match.h"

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

class Animator : public Animated {
  PLAIN_CLASS(Animator, Animated)
 public:
  using ClipInfos = Shared<List<Shared<AnimatorClipInfo>>>;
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

  bool GetBool(NameHash parameter) { return get(parameter) != 0; }
  float GetFloat(NameHash parameter) { return float(get(parameter)); }
  int GetInteger(NameHash parameter) { return saturate<int>(get(parameter)); }
  void SetBool(NameHash parameter, bool value) { set(parameter, value); }
  void SetFloat(NameHash parameter, float value) { set(parameter, value); }
  /// Towards the value: two thirds of the way are done after the damping time.
  void SetFloat(NameHash parameter, float value, float dampTime, float deltaTime);
  void SetInteger(NameHash parameter, int value) { set(parameter, value); }
  void SetTrigger(NameHash parameter) { set(parameter, 1); }
  void ResetTrigger(NameHash parameter) { set(parameter, 0); }
  /// No parameter is.
  bool IsParameterControlledByCurve(NameHash) const { return false; }

  /// Of the state that plays, or is being left.
  ClipInfos GetCurrentAnimatorClipInfo(int layer);
  /// Of the state that is being faded to.
  ClipInfos GetNextAnimatorClipInfo(int layer);

  /// Moves the object so that the target arrives at a place while the present state goes from one time to another, both as
  /// parts of its length. When the state is left before, what is missing is done at once if it is to be complete.
  void MatchTarget(Vector3 position, Quaternion rotation, AvatarTarget target, MatchTargetWeightMask weights, float from,
                   float to = 1, bool complete = true);
  void InterruptMatchTarget(bool complete = true);
  /// Kept for those who ask: no figure turns its eyes.
  void SetLookAtWeight(float weight, float body = 0, float head = 1, float eyes = 0, float clamp = 0.5f);

  void OnEnable() override;
  void advance(float delta) override;

 private:
  struct Playing {
    Shared<AnimatorState> state;
    Shared<AnimationClip> clip;  // when another takes its place, that begins anew
    double time = 0;             // in seconds of the clip, over all rounds
    double before = 0;           // the same, in the last frame
    float fadeTime = 0;          // until it makes all of the pose
    float share = 1;             // of the pose, over those before it
    float length() const;
  };
  /// The states that play in a layer: the present one, and those that are being faded to.
  using Layer = std::vector<Playing>;

  /// Puts the layers into their first states when the controller is another one. False without a controller.
  bool begin();
  /// The layer that has the state, and what it is there.
  std::pair<Layer*, Playing> find(NameHash state, int layer);
  void enter(Layer& layer, Playing next, float fadeTime);
  void advance(Layer& layer, float delta);
  void followTransitions(int layer);
  void pose();
  void match();
  ClipInfos infoOf(int layer, bool next);
  /// Null when the controller has no such parameter.
  double* value(NameHash parameter);
  double get(NameHash parameter);
  void set(NameHash parameter, double to);

  Shared<OverrideController> begun_;
  std::vector<Layer> layers_;
  std::map<int, double> values_;  // of parameters, by their numbers
  PoseBlender pose_;
  std::optional<TargetMatch> match_;
  Shared<AnimatorState> matched_;  // in which the target is brought to its place
  std::array<float, 5> lookAt_{};
};

}  // namespace dance
