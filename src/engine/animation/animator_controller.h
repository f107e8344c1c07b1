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
// Without layers there is one, with a state for each clip.
#pragma once
#include <map>

#include "engine/animation/animation_clip.h"
#include "engine/animation/avatar_mask.h"
#include "engine/animation/name_hash.h"

namespace dance {

/// A trigger is true until a transition has followed it.
ENUM(AnimatorParameterKind, Float, Integer, Bool, Trigger);
ENUM(AnimatorTest, IsTrue, IsFalse, Greater, Less, Equals, Differs);

class AnimatorParameter : public Record {
  PLAIN_CLASS(AnimatorParameter, Record)
 public:
  std::string name;
  AnimatorParameterKind kind = AnimatorParameterKind::Float;
  double value = 0;  // at first; true is 1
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
  std::string clip;  // by its name in the controller; none leaves the bones to the layers below
  float speed = 1;
};

class AnimatorTransition : public Record {
  PLAIN_CLASS(AnimatorTransition, Record)
 public:
  std::string from;  // any state when empty
  std::string to;
  float duration = 0;  // of the cross-fade, in seconds
  float offset = 0;    // where the new state begins, as a part of its length
  float exitTime = 0;  // the part of the old state's length at which it can be left; 0 for any time
  std::vector<Shared<AnimatorCondition>> conditions;  // all must hold
};

class AnimatorLayer : public Record {
  PLAIN_CLASS(AnimatorLayer, Record)
 public:
  std::string name;
  float weight = 1;
  bool additive = false;
  Shared<AvatarMask> mask;  // none moves all bones
  std::vector<Shared<AnimatorState>> states;  // it begins with the first
  std::vector<Shared<AnimatorTransition>> transitions;
};

/// Its clips can be exchanged under their names.
class OverrideController : public Object {
  PLAIN_CLASS(OverrideController, Object)
 public:
  std::vector<Shared<AnimationClip>> clips;  // the names it was made with
  std::vector<Shared<AnimatorParameter>> parameters;
  std::vector<Shared<AnimatorLayer>> layers;

  /// What is played for a clip of the controller: the clip itself until another takes its place. Null for a name that the
  /// controller does not have.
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
