// Drives all clip players of a dancer at once: on the body, and on whatever moves with it.
#pragma once
#include "engine/animation/animation.h"

namespace dance {

class PreviewDancers;

/// Switches the object off and on, after which clips look for its bones anew.
void findBonesAnew(const Animation& animation);

class DanceEditorPlayerAnim : public Object {
  CLASS(DanceEditorPlayerAnim, Object)
 public:
  DanceEditorPlayerAnim(SceneObject* root, PreviewDancers* player);
  std::vector<Handle<Animation>> anims;
  Handle<PreviewDancers> danceMian;

  /// Only when none plays yet.
  void PlayAnim(float speed, std::string name);
  /// Changes to the clip softly, or shows how the dancer stands at a time in it, in seconds.
  void CrossFadePlayAnim(std::string name, float speed, float fadeSeconds, float seekSeconds);
  void AddClip(std::string name, AnimationClip* clip);
  void Stop();
  /// What each of them begins with.
  void Play();
  /// For bones that have got other names.
  void Refresh();
  void RefreshPlayAnim(std::string name);
  void Foreach(Callback<void(Handle<Animation>)> action);

 private:
  /// Scripts hear of much that is done here, and may change the list.
  template <class Act>
  void each(const Act& act) {
    for (const auto& one : std::vector(anims))
      if (one) act(one);
  }
};

}  // namespace dance
