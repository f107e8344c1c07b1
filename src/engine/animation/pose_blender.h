// Puts the bones of an object where one or more clips have them:
//
//   PoseBlender pose;                // kept by whatever animates the object
//   pose.begin(dancer);
//   pose.add(*walk, 1.5f, 0.75f);    // the clips of a layer are mixed
//   pose.add(*run, 0.2f, 0.25f);
//   pose.layer(1, true, upperBody);  // and layers lie one over the other
//   pose.add(*wave, 0.5f);
//   pose.apply();
//
// Where the weights of a layer add up to less than 1, the rest comes from the layers below. Below all layers is the bone's own
// pose: the one before it was animated, or the one that other code has given it since.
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
  /// Starts a new pose of this object and everything below it.
  void begin(SceneObject& root);
  /// Clips added from now on cover those added before, or add to them when additive. Without a mask all bones move.
  void layer(float weight, bool additive = false, AvatarMask* mask = nullptr);
  /// Clips added to the layer from now on move only the mask's bones. Without a mask they move all.
  void moveOnly(AvatarMask* mask);
  void add(AnimationClip& clip, float time, float weight = 1);
  /// Puts bones that only the last pose moved back to how they were before they were animated.
  void release();
  void apply();

  /// Clips look up their bones when they are first added. This makes them look again.
  void rebind();
  /// Takes the bones' current pose as the one that lies below all layers.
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
  std::vector<std::string> paths_;  // one for each channel
  std::vector<Bound> clips_;
  std::vector<Masked> masks_;
  float weight_ = 1;  // the current layer's weight
  bool additive_ = false;
  Masked* mask_ = nullptr;
};

}  // namespace dance
