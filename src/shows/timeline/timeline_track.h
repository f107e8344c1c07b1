// One line of a timeline: clips that work on the same target, one after the other or blended.
#pragma once
#include "engine/math.h"
#include "shows/timeline/targets/timeline_target.h"
#include "shows/timeline/timeline_clip.h"

namespace dance {

class TimelineTargetBinding;

class TimelineTrack : public BrovaPlayableAsset {
  CLASS(TimelineTrack, BrovaPlayableAsset)
 public:
  TimelineTrack() { HOTFIX_NEW(); }

  std::string trackType;  // names the script classes that play it
  std::string UniqueID, luaBindingType;
  bool muted = false, IsOtherTimelineTrack = false;
  std::vector<Shared<TimelineClip>> clips;
  std::vector<Shared<TimelineTrack>> children;
  Shared<TimelineTarget> m_TimelineTarget = make<TimelineTarget>();
  Any m_AnimClip;

  // From the table of track types.
  Color trackColor;
  int clipCaps = clip_caps::blending;
  std::string luaMixer, luaClip, luaTrack, luaBehaviour;

  Handle<TimelineAsset> CacheTimelineAsset;
  Handle<TimelineTrack> parent;  // the track that this one is inside

  /// Returns the track's name for log lines.
  std::string get_title() const { return name.empty() ? trackType : name; }
  bool hasNoClips() const { return clips.empty(); }
  /// Whether it is muted, by itself or with the track that it is inside.
  bool isMuted() const { return muted || (parent && parent->isMuted()); }
  TimelineTarget* get_timelineTarget();
  void set_timelineTarget(Shared<TimelineTarget> target);

  /// Makes the node that takes the clips' nodes as its inputs.
  virtual Shared<Playable> CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount);
  virtual Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner, TimelineClip* clip);
  /// Called when a clip is added while the timeline is edited.
  virtual void OnCreateClip(TimelineClip* clip);

  void Ex_OnInit() override;
  void Ex_OnSerialized() override;
  void Ex_OnDeserialized() override;
  virtual void Destroy();

  TimelineTargetBinding* trackBinding(TimelineAssetPlayInfo* playInfo, bool isNullForceRefresh);
  void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool includeChildren) override;
  std::vector<Shared<TimelineTarget>> GetAllClipTimelineTarget();
  void Ex_OnChangeStartTime(double startTime) override;
  void Ex_OnClone(TimelineTrack* source);

  /// Says where the track is, for the end of a log line.
  std::string place() const;
};

}  // namespace dance
