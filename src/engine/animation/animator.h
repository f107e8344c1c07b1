// Plays the clips of a controller, whose clips can be exchanged under their names. In a scene file:
//
//   {"class": "Animator", "controller": {"class": "OverrideController", "clips": [...]}, "playing": "AnimState0_0"}
#pragma once
#include <map>

#include "engine/animation/animation.h"

namespace dance {

class OverrideController : public Object {
  PLAIN_CLASS(OverrideController, Object)
 public:
  std::vector<Shared<AnimationClip>> clips;  // the names it was made with
  /// What is played for a clip of the controller: the clip itself until another takes its place. Null for a name that
  /// the controller does not have.
  Shared<AnimationClip> GetClip(const std::string& name) const;
  void SetClip(const std::string& name, Shared<AnimationClip> instead);

 private:
  std::map<std::string, Shared<AnimationClip>> instead_;
};

class Animator : public Animated {
  PLAIN_CLASS(Animator, Animated)
 public:
  Shared<OverrideController> controller;
  std::string playing;
  float speed = 1;

  void Play(std::string name);
  void advance(float delta) override;

 private:
  Shared<AnimationState> state_;
};

}  // namespace dance
