// The base classes of everything that a timeline is made of: the stored parts, and the behaviours that play them.
#pragma once
#include "shows/timeline/play/playable.h"

namespace dance {

class TimelineClip;
class TimelineTarget;
class TimelineAssetPlayInfo;

/// What a clip can do, as flags.
namespace clip_caps {
inline constexpr int looping = 1, clipIn = 4, speed = 8, blending = 16;
}

class PlayableAsset : public Record {
  PLAIN_CLASS(PlayableAsset, Record)
 public:
  std::string name;
  /// Makes a node for the tree whose root is `graph`. `owner` is the director's object.
  virtual Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner);
  /// Returns the asset's natural length, in seconds.
  virtual double get_duration();
  virtual int get_clipCaps();
};

class BrovaPlayableAsset : public PlayableAsset {
  CLASS(BrovaPlayableAsset, PlayableAsset)
 public:
  BrovaPlayableAsset() { HOTFIX_NEW(); }
  Handle<TimelineClip> m_TimelineClip;  // the clip that it belongs to

  virtual void Ex_OnInit();
  virtual void Ex_OnSerialized();
  virtual void Ex_OnDeserialized();
  virtual void Ex_OnDestroy();
  void Ex_SetTimelineClip(TimelineClip* clip);
  TimelineClip* Ex_GetTimelineClip();

  // For derived classes that work on targets.
  virtual void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>>, bool) {}
  virtual void Ex_OnChangeStartTime(double) {}
};

class BrovaPlayableBehaviour : public PlayableBehaviour {
  CLASS(BrovaPlayableBehaviour, PlayableBehaviour)
 public:
  BrovaPlayableBehaviour() { HOTFIX_NEW(); }
  Handle<PlayableDirector> m_Director;
  Handle<TimelineAssetPlayInfo> m_PlayInfo;
  Handle<TimelineClip> m_TimelineClip;  // null for mixers

  /// Registers the behaviour with the director's play info.
  void InitBehaviour(PlayableDirector* director, TimelineClip* clip);
  PlayableDirector* GetDirector();
  TimelineAssetPlayInfo* GetPlayInfo();
  TimelineClip* GetTimelineClip();
  void SetTimelineClip(TimelineClip* clip);
  double GetClipStart();
  double GetClipEnd();
  bool IsClipPlayable();

  /// Prepares what is needed in the `cacheTime` seconds from `startTime` on. Returns false until that is done.
  virtual bool Ex_OnCacheLoad(float startTime, float cacheTime);
  /// Called when the time has jumped back.
  virtual void Ex_OnResetIndex();
  virtual void Ex_OnReset();
};

}  // namespace dance
