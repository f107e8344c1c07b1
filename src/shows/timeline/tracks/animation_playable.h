// Animations in a timeline. When its first clip plays, a track is bound to an animator, which it finds through its target. The
// clips override what the animator shows. A track inside another is a layer above it.
#pragma once
#include "engine/animation/animator.h"
#include "engine/animation/pose_blender.h"
#include "shows/timeline/timeline_track.h"

namespace dance {

ENUM(ClipOffsetType, Time, Distance);
ENUM(ClipType, None, StartClip, LoopClip, EndClip);

/// Only for the editing tools, like the field InsertOffsetInfos below.
struct ClipOffsetInfo {
  PLAIN_CLASS(ClipOffsetInfo, void)
 public:
  double StartTime = 0;
  Vector3 OriginPos, OriginOffset, AnimatorPos, AnimatorRot, RunTimeOffset;
  static ClipOffsetInfo get_Default() { return {}; }
  bool IsValid() const { return OriginPos != Vector3(); }
  bool operator==(const ClipOffsetInfo&) const = default;
};

class AnimationPlayableAsset : public BrovaPlayableAsset {
  CLASS(AnimationPlayableAsset, BrovaPlayableAsset)
 public:
  using AddAnimationStateHandle = Callback<void(TimelineClip* startClip, TimelineClip* loopClip, TimelineClip* endClip)>;

  AnimationPlayableAsset() { HOTFIX_NEW(); }
  Shared<TimelineTarget> m_ClipTarget = make<TimelineTarget>();
  std::vector<ClipOffsetInfo> InsertOffsetInfos;
  bool IsReturnBack = false;
  ClipOffsetType OffsetType = ClipOffsetType::Time;
  ClipType m_ClipType = ClipType::None;
  std::string m_StateName;
  inline static AddAnimationStateHandle m_AddAnimationStateHandle;

  /// Returns the stored clip, or else the one that the target stands for.
  AnimationClip* get_clip();
  void set_clip(Shared<AnimationClip> clip);

  Shared<Playable> CreatePlayable(Playable* graph, SceneObject* owner) override;
  double get_duration() override;
  int get_clipCaps() override;
  void Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool flag) override;
  void Ex_OnClone(AnimationPlayableAsset* source);
  void EditorInit(LuaTableRef luaClip);

 private:
  Shared<AnimationClip> m_Clip;
};

class TimelineAnimationTrack : public TimelineTrack {
  CLASS(TimelineAnimationTrack, TimelineTrack)
 public:
  TimelineAnimationTrack() { HOTFIX_NEW(); }
  Shared<TimelineTarget> m_AvatarMaskTarget = make<TimelineTarget>();
  bool m_IsAdditive = false;  // as a layer, it adds its movements to what lies below
  Handle<Animator> m_Animator;

  AvatarMask* get_avatarMask();
  void set_avatarMask(Shared<AvatarMask> mask);
  Animator* GetBinding(PlayableDirector* director);
  Shared<Playable> CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) override;
  /// Returns the track that this one is a layer of.
  TimelineAnimationTrack* base() const { return Any(parent).object<TimelineAnimationTrack>(); }

 private:
  Shared<AvatarMask> mask_;
};

/// Finds the asset that a node of a playing timeline was made from.
struct AnimationTrackHelper {
  CLASS(AnimationTrackHelper, void)
 public:
  static void Add(Playable* playable, AnimationPlayableAsset* asset);
  static AnimationPlayableAsset* Get(Playable* playable);
  static void Clear();

 private:
  friend class AnimationClipBehaviour;
  inline static const auto m_CacheDict = make<Map>();
};

}  // namespace dance
