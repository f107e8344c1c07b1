// Drives all clip players of a dancer at once: on the body, and on whatever moves with it.
#pragma once
#include "engine/animation/animation.h"

namespace dance {

class PreviewDancers;

/// Switches the animation's object off and on, which makes its clips look for their bones again.
void findBonesAnew(const Animation& animation);

class DanceEditorPlayerAnim : public Object {
  CLASS(DanceEditorPlayerAnim, Object)
 public:
  DanceEditorPlayerAnim(SceneObject* root, PreviewDancers* player);
  std::vector<Handle<Animation>> anims;
  Handle<PreviewDancers> danceMian;

  /// Does nothing while the dancer is already playing a clip.
  void PlayAnim(float speed, std::string name);
  /// Fades over to the clip, or with `seekSeconds` only shows the pose at that time in the clip.
  void CrossFadePlayAnim(std::string name, float speed, float fadeSeconds, float seekSeconds);
  void AddClip(std::string name, AnimationClip* clip);
  void Stop();
  /// Plays the clip that each animation begins with.
  void Play();
  /// These look for the bones again, after they have been renamed.
  void Refresh();
  void RefreshPlayAnim(std::string name);
  void Foreach(Callback<void(Handle<Animation>)> action);

 private:
  /// Goes through a copy of the list, because scripts may change it on the way.
  template <class Act>
  void each(const Act& act) {
    for (const auto& one : std::vector(anims))
      if (one) act(one);
  }
};

}  // namespace dance
