// Puts the bones of an object where one or more clips have them:
//
//   PoseBlender pose;                // kept with what animates the object
//   pose.begin(dancer);
//   pose.add(*walk, 1.5f, 0.75f);    // the clips of a layer are mixed
//   pose.add(*run, 0.2f, 0.25f);
//   pose.layer(1, true, upperBody);  // and layers lie one over the other
//   pose.add(*wave, 0.5f);
//   pose.apply();
//
// Where the weights of a layer are less than 1, the rest is what lies below: at the bottom, how the bone stood before it
// was animated, or where others have put it since.
#pragma once
#include <memory>

#include "engine/animation/animation_clip.h"
#include "engine/animation/avatar_mask.h"
#include "engine/transform.h"

namespace dance {

class ClipCurves;

class PoseBlender {
 public:
  PoseBlender();
  ~PoseBlender();
  /// A new pose, of this object and what is below it.
  void begin(SceneObject& root);
  /// What is added from now on lies over what was added before, or moves it on when additive. Without a mask all bones move.
  void layer(float weight, bool additive = false, AvatarMask* mask = nullptr);
  /// What is added to the layer from now on moves these bones, or all without a mask.
  void moveOnly(AvatarMask* mask);
  void add(AnimationClip& clip, float time, float weight = 1);
  /// What moved in the last pose and is in none of this one's clips goes back to how it stood before it was animated.
  void release();
  void apply();

  /// Clips find their bones when they are first added. From now on they look for them anew.
  void rebind();
  /// How the bones stand now is what lies at the bottom.
  void settle();

 private:
  /// The position, rotation or scale of a bone.
  struct Channel;
  struct Bound;
  struct Masked;
  Bound& bind(AnimationClip& clip);
  int channelOf(const std::string& path, TrackKind kind);
  void endLayer();

  Handle<SceneObject> root_;
  std::vector<Channel> channels_;
  std::vector<std::string> paths_;  // one for each of them
  std::vector<Bound> clips_;
  std::vector<Masked> masks_;
  float weight_ = 1;  // of the present layer
  bool additive_ = false;
  Masked* mask_ = nullptr;
};

}  // namespace dance
