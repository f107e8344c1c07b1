// Plays the states of a controller and blends from one to the next (see animator_controller.h). In a scene file:
//
//   {"class": "Animator", "controller": {"class": "OverrideController", "clips": [...]}, "playing": "AnimState0_0"}
//
// States and parameters are given by name, or by the number made from it. Layer -1 is the first one that has the state.
#pragma once
#include <limits>

#include "engine/animation/animated.h"
#include "engine/animation/animator_controller.h"
#include "engine/animation/pose_blender.h"
#include "engine/animation/target_match.h"

namespace dance {

/// A clip that is playing, and its share of its layer's pose.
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
  std::string playing;  // the state that it starts in; empty for the controller's first
  float speed = 1;
  std::vector<std::string> bodyParts;  // paths of the bones that AvatarTarget names, starting with Body

  /// Changes the state at once. A state that is playing already goes on from where it is, unless a time is given: as a fraction
  /// of its length, or in seconds.
  void Play(NameHash state, int layer = -1, float normalizedTime = goOn);
  void PlayInFixedTime(NameHash state, int layer = -1, float fixedTime = goOn);
  /// Fades over to the state. The duration is a fraction of the current state's length, or in seconds. The offset is where the
  /// new state starts, in the same way.
  void CrossFade(NameHash state, float normalizedDuration, int layer = -1, float normalizedOffset = 0);
  void CrossFadeInFixedTime(NameHash state, float fixedDuration, int layer = -1, float fixedOffset = 0);

  bool GetBool(NameHash parameter) { return get(parameter) != 0; }
  float GetFloat(NameHash parameter) { return float(get(parameter)); }
  int GetInteger(NameHash parameter) { return saturate<int>(get(parameter)); }
  void SetBool(NameHash parameter, bool value) { set(parameter, value); }
  void SetFloat(NameHash parameter, float value) { set(parameter, value); }
  /// Moves towards the value: about two thirds of the way in the damping time.
  void SetFloat(NameHash parameter, float value, float dampTime, float deltaTime);
  void SetInteger(NameHash parameter, int value) { set(parameter, value); }
  void SetTrigger(NameHash parameter) { set(parameter, 1); }
  void ResetTrigger(NameHash parameter) { set(parameter, 0); }
  /// Always false: clips move objects, not parameters.
  bool IsParameterControlledByCurve(NameHash) const { return false; }

  /// The clip of the current state. During a fade, that is the state that is being left.
  ClipInfos GetCurrentAnimatorClipInfo(int layer);
  /// The clip of the state that is being faded to.
  ClipInfos GetNextAnimatorClipInfo(int layer);

  /// Moves the object so that `target`, such as its left hand, reaches the given place. `from` and `to` say when, as fractions
  /// of the current state's length. If the state is left before `to`, `complete` makes the object jump the rest of the way.
  void MatchTarget(Vector3 position, Quaternion rotation, AvatarTarget target, MatchTargetWeightMask weights, float from,
                   float to = 1, bool complete = true);
  void InterruptMatchTarget(bool complete = true);
  /// Has no effect: characters never turn to look at anything here.
  void SetLookAtWeight(float weight, float body = 0, float head = 1, float eyes = 0, float clamp = 0.5f);

  void OnEnable() override;
  void advance(float delta) override;

 private:
  struct Playing {
    Shared<AnimatorState> state;
    Shared<AnimationClip> clip;  // when the controller replaces it, the new clip starts from its beginning
    double time = 0;             // the place in the clip, in seconds; goes on growing when the clip loops
    double before = 0;           // `time` in the last frame
    float fadeTime = 0;          // how long the fade to this state takes, in seconds; 0 without a fade
    float share = 1;             // how much it covers the states before it: 1 when the fade is over
    float length() const;
  };
  /// The states that play in a layer: the current one, then those that are being faded to.
  using Layer = std::vector<Playing>;

  /// Puts the layers into their first states when the controller has changed. False without a controller.
  bool begin();
  /// Finds a state, ready to play, and the layer that has it. Null, with a warning in the log, when there is none.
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
  std::map<int, double> values_;  // the parameters' values, by the hashes of their names
  PoseBlender pose_;
  std::optional<TargetMatch> match_;
  Shared<AnimatorState> matched_;  // `match_` only goes on while this state plays
  std::array<float, 5> lookAt_{};
};

}  // namespace dance
