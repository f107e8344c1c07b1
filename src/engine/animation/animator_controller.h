// What an animator plays: clips, and the states in which it plays them. In a scene file:
//
//   {"class": "OverrideController", "clips": [{"class": "AnimationClip", "name": "walk", ...}, ...],
//    "parameters": [{"class": "AnimatorParameter", "name": "speed", "kind": "Float", "value": 1}],
//    "layers": [
//      {"class": "AnimatorLayer", "name": "Body",
//       "states": [{"class": "AnimatorState", "name": "Walk", "clip": "walk"},
//                  {"class": "AnimatorState", "name": "Run", "clip": "run", "speed": 1.2}],
//       "transitions": [{"class": "AnimatorTransition", "from": "Walk", "to": "Run", "duration": 0.25, "conditions": [
//         {"class": "AnimatorCondition", "parameter": "speed", "test": "Greater", "value": 2}]}]},
//      {"class": "AnimatorLayer", "name": "Face", "weight": 0.5, "additive": true,
//       "mask": {"class": "AvatarMask", "bones": ["Hips/Head"]}, "states": [...]}]}
//
// A controller that lists no layers has a single one, with a state for each clip.
#pragma once
#include <map>

#include "engine/animation/animation_clip.h"
#include "engine/animation/avatar_mask.h"
#include "engine/animation/name_hash.h"

namespace dance {

/// A trigger stays true until a transition uses it.
ENUM(AnimatorParameterKind, Float, Integer, Bool, Trigger);
ENUM(AnimatorTest, IsTrue, IsFalse, Greater, Less, Equals, Differs);

class AnimatorParameter : public Record {
  PLAIN_CLASS(AnimatorParameter, Record)
 public:
  std::string name;
  AnimatorParameterKind kind = AnimatorParameterKind::Float;
  double value = 0;  // the initial value; 1 for true
};

class AnimatorCondition : public Record {
  PLAIN_CLASS(AnimatorCondition, Record)
 public:
  std::string parameter;
  AnimatorTest test = AnimatorTest::IsTrue;
  double value = 0;
  bool holds(double parameterValue) const;
};

class AnimatorState : public Record {
  PLAIN_CLASS(AnimatorState, Record)
 public:
  std::string name;
  std::string clip;  // the clip's name in the controller; empty to leave the bones to the layers below
  float speed = 1;
};

class AnimatorTransition : public Record {
  PLAIN_CLASS(AnimatorTransition, Record)
 public:
  std::string from;  // the state to leave; empty for any
  std::string to;
  float duration = 0;  // how long the cross-fade takes, in seconds
  float offset = 0;    // where the new state starts, as a fraction of its length
  float exitTime = 0;  // when the old state can be left, as a fraction of its length; 0 for any time
  std::vector<Shared<AnimatorCondition>> conditions;  // all must hold
};

class AnimatorLayer : public Record {
  PLAIN_CLASS(AnimatorLayer, Record)
 public:
  std::string name;
  float weight = 1;
  bool additive = false;
  Shared<AvatarMask> mask;  // null: it moves all bones
  std::vector<Shared<AnimatorState>> states;  // the layer starts in the first one
  std::vector<Shared<AnimatorTransition>> transitions;
};

/// A controller whose clips can be replaced: the new clip then plays in all states that name the old one.
class OverrideController : public Object {
  PLAIN_CLASS(OverrideController, Object)
 public:
  std::vector<Shared<AnimationClip>> clips;  // the original clips, whatever replaces them
  std::vector<Shared<AnimatorParameter>> parameters;
  std::vector<Shared<AnimatorLayer>> layers;

  /// The clip that plays under that name: the controller's own until another replaces it. Null when the controller has no clip
  /// of that name.
  Shared<AnimationClip> GetClip(const std::string& name) const;
  void SetClip(const std::string& name, Shared<AnimationClip> instead);

  int layerCount() const { return layers.empty() ? 1 : int(layers.size()); }
  /// Null for the single layer of a controller that lists none.
  AnimatorLayer* layer(int i) const { return layers.empty() ? nullptr : layers.at(std::size_t(i)).get(); }
  /// Null when the layer has no such state.
  Shared<AnimatorState> state(int layer, NameHash name) const;
  Shared<AnimatorState> firstState(int layer) const;
  AnimatorParameter* parameter(NameHash name) const;

 private:
  std::map<std::string, Shared<AnimationClip>> instead_;
};

}  // namespace dance
