// The bases of all that a timeline is made of: of what is stored, and of what plays it.
#pragma once
#include "shows/timeline/play/playable.h"

namespace dance {

class TimelineClip;
class TimelineTarget;
class TimelineAssetPlayInfo;

/// What a clip can do; the numbers are added up.
namespace clip_caps {
inline constexpr int looping = 1, clipIn = 4, speed = 8, blending = 16;
}

class PlayableAsset : public Record {
  PLAIN_CLASS(PlayableAsset, Record)
 public:
  std::string name;
  /// A node for the tree of that root, on whose object the director is.
  virtual Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner);
  /// How long it goes by itself, in seconds.
  virtual double get_duration();
  virtual int get_clipCaps();
};

class BrovaPlayableAsset : public PlayableAsset {
  CLASS(BrovaPlayableAsset, PlayableAsset)
 public:
  BrovaPlayableAsset() { HOTFIX_NEW(); }
  Handle<TimelineClip> m_TimelineClip;  // the clip that has it

  virtual void Ex_OnInit();
  virtual void Ex_OnSerialized();
  virtual void Ex_OnDeserialized();
  virtual void Ex_OnDestroy();
  void Ex_SetTimelineClip(TimelineClip* clip);
  TimelineClip* Ex_GetTimelineClip();

  // For those that work on targets.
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

  /// Enters it in the director's play.
  void InitBehaviour(PlayableDirector* director, TimelineClip* clip);
  PlayableDirector* GetDirector();
  TimelineAssetPlayInfo* GetPlayInfo();
  TimelineClip* GetTimelineClip();
  void SetTimelineClip(TimelineClip* clip);
  double GetClipStart();
  double GetClipEnd();
  bool IsClipPlayable();

  /// What will be needed soon is to be got ready. False while that isn't done.
  virtual bool Ex_OnCacheLoad(float startTime, float cacheTime);
  /// The time has jumped back.
  virtual void Ex_OnResetIndex();
  virtual void Ex_OnReset();
};

}  // namespace dance
