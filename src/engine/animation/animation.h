// Plays clips by name. In a scene file:
//
//   {"class": "Animation", "clips": [{"class": "AnimationClip", "name": "wave", ...}], "playing": "wave"}
//
// Clips may play in layers, one over the other. Playing one ends or fades those of its own layer only.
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
  float speed = 1, time = 0;  // in seconds of the clip
  int layer = 0;              // higher ones lie over lower ones
  Shared<AvatarMask> mask;    // the bones that it moves, or none for all
  bool playing = false;
  float weight = 1;  // beside the others, while it fades in or out
  float fade = 0;    // how the weight changes in a second
  /// Goes on by a frame's time; a clip that does not loop ends in its last pose, and keeps that while it fades.
  void advance(float delta);
  bool isOver() const { return !clip->loops && (time > clip->get_length() || time < 0); }
};

class Animation : public Animated {
  PLAIN_CLASS(Animation, Animated)
 public:
  std::vector<Shared<AnimationClip>> clips;
  std::string playing;  // what it begins with

  /// One for each clip, in their order.
  const std::vector<Shared<AnimationState>>& GetStates();
  /// Null when there is no clip of that name.
  AnimationState* GetState(std::string_view name);
  /// Under a name of its own. False without a clip, or when another has that name already.
  bool AddClip(AnimationClip* clip, std::string name);
  /// From the beginning, in place of what was played before in its layer. False when there is no such clip.
  bool Play(const std::string& name);
  /// The same, softly.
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
