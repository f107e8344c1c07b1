// Plays clips by name. In a scene file:
//
//   {"class": "Animation", "clips": [{"class": "AnimationClip", "name": "wave", ...}], "playing": "wave"}
//
// Clips can play in layers, one on top of another. Starting a clip ends or fades only the others in its own layer.
#pragma once
#include "engine/animation/animated.h"
#include "engine/animation/pose_blender.h"

namespace dance {

/// One clip of an Animation, and how it is played.
class AnimationState : public Object {
  PLAIN_CLASS(AnimationState, Object)
 public:
  explicit AnimationState(Shared<AnimationClip> clip) : name(clip->name), clip(clip) {}
  std::string name;
  Shared<AnimationClip> clip;
  float speed = 1, time = 0;  // `time` is in seconds, and keeps growing when the clip loops
  int layer = 0;              // higher layers cover lower ones
  Shared<AvatarMask> mask;    // the bones that it moves; null for all
  bool playing = false;
  float weight = 1;  // the clip's share of the layer; where all shares together are less than 1, lower layers show through
  float fade = 0;    // change of the weight per second
  /// A clip that doesn't loop stops in its last pose, and holds it while it fades.
  void advance(float delta);
  bool isOver() const { return !clip->loops && (time > clip->get_length() || time < 0); }
};

class Animation : public Animated {
  PLAIN_CLASS(Animation, Animated)
 public:
  std::vector<Shared<AnimationClip>> clips;
  std::string playing;  // the name of the clip that plays from the start

  /// Returns a state for each clip, in the same order.
  const std::vector<Shared<AnimationState>>& GetStates();
  /// Null when there is no clip of that name.
  AnimationState* GetState(std::string_view name);
  /// Adds a copy of the clip under that name. False without a clip, or when the name is taken.
  bool AddClip(AnimationClip* clip, std::string name);
  /// Plays the clip from its beginning, and stops the others in its layer. False when there is no such clip.
  bool Play(const std::string& name);
  /// Fades over to the clip instead. A clip that is playing already goes on from where it is.
  bool CrossFade(const std::string& name, float seconds = 0.3f);
  void Stop();
  bool get_isPlaying();

  void OnEnable() override;
  void Start() override { Play(playing); }
  void advance(float delta) override;

 private:
  std::vector<Shared<AnimationState>> states_;
  PoseBlender pose_;
};

}  // namespace dance
