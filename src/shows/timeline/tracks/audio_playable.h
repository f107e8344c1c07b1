// Sounds in a timeline. A clip plays its stored sound, or else the one that its target stands for.
#pragma once
#include "engine/sound/audio_source.h"
#include "shows/timeline/timeline_track.h"

namespace dance {

/// How loud a clip is, and the source that plays it.
class AudioPlayableBehaviour : public BrovaPlayableBehaviour {
  CLASS(AudioPlayableBehaviour, BrovaPlayableBehaviour)
 public:
  AudioPlayableBehaviour() { HOTFIX_NEW(); }
  float volume = 1;
  Handle<AudioSource> source;
  double place = 0;  // position in the sound, in the last frame
  void OnBehaviourPause(Playable* playable, FrameData* info) override;
  void OnPlayableDestroy(Playable* playable) override;
};

class AudioPlayableClip : public BrovaPlayableAsset {
  CLASS(AudioPlayableClip, BrovaPlayableAsset)
 public:
  AudioPlayableClip() { HOTFIX_NEW(); }
  Shared<AudioClip> m_AudiClip;
  Shared<TimelineTarget> Target = make<TimelineTarget>();
  bool m_Loop = false;
  float m_bufferingTime = 0.1f;
  Shared<AudioPlayableBehaviour> m_ClipProperties = make<AudioPlayableBehaviour>();

  AudioClip* get_m_Clip();
  AudioClip* get_clip();
  void set_clip(AudioClip* sound);

  Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner) override;
  double get_duration() override;
  int get_clipCaps() override;
  void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool flag) override;
  void Ex_OnChangeStartTime(double start) override;
  void Ex_OnClone(PlayableAsset* source);
};

class AudioPlayableMixerBehaviour : public BrovaPlayableBehaviour {
  CLASS(AudioPlayableMixerBehaviour, BrovaPlayableBehaviour)
 public:
  AudioPlayableMixerBehaviour() { HOTFIX_NEW(); }
  float volume = 1, stereoPan = 0, spatialBlend = 0;
  void PrepareFrame(Playable* playable, FrameData* info) override;
  void Show(Playable* playable, Object* bound) override;
  bool shows() const override { return true; }
};

class AudioPlayableTrack : public TimelineTrack {
  CLASS(AudioPlayableTrack, TimelineTrack)
 public:
  AudioPlayableTrack() { HOTFIX_NEW(); }
  Shared<AudioPlayableMixerBehaviour> m_TrackProperties = make<AudioPlayableMixerBehaviour>();
  Shared<Playable> CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) override;
  /// For editing tools: adds a clip that plays the sound.
  Shared<TimelineClip> CreateClip(AudioClip* sound);
  void OnValidate();
};

}  // namespace dance
