// Tweens of a panel's clip rectangle, a camera's field of view and a sound's volume.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/sound/audio_source.h"
#include "ui/motion/tweens/tween_of.h"
#include "widgets/panel.h"

namespace dance {

struct ClipStart : TweenStartOf<Vector4> {
  using S = ClipStart;
  using Forms = TweenForms<Given<&S::duration, &S::to>>;
};
class TweenPannelClip : public TweenOf<TweenPannelClip, ClipStart> {
  CLASS(TweenPannelClip, TweenOf)
 public:
  TweenPannelClip() { HOTFIX_NEW(); }
  Handle<Panel> panel;

  void settle(How&) { panel = owner().component<Panel>(); }
  Vector4 current() { return panel ? panel->clipRange : Vector4(); }
  void show(Vector4 value) {
    if (panel) panel->clipRange = value;
  }
};

struct NumberStart : TweenStartOf<float> {
  using S = NumberStart;
  using Forms = TweenForms<Given<&S::duration, &S::to>,  // 1
                           Given<&S::duration, &S::to, &S::intervalMin, &S::intervalMax>>;
};
class TweenFOV : public TweenOf<TweenFOV, NumberStart> {
  CLASS(TweenFOV, TweenOf)
 public:
  TweenFOV() { HOTFIX_NEW(); }
  Camera* get_cachedCamera();
  float get_fov();
  void set_fov(float value);

  float current() { return get_fov(); }
  void show(float value) { set_fov(value); }

 private:
  Handle<Camera> camera_;
};

class TweenVolume : public TweenOf<TweenVolume, NumberStart> {
  CLASS(TweenVolume, TweenOf)
 public:
  TweenVolume() { HOTFIX_NEW(); }
  /// The first AudioSource on the object or below it. The tween stops when there is none.
  AudioSource* get_audioSource();
  float get_volume();
  void set_volume(float value);

  float current() { return get_volume(); }
  void show(float value) { set_volume(value); }

 private:
  Handle<AudioSource> source_;
};

}  // namespace dance
