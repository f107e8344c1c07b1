// A timeline as it is stored: tracks of clips, and what the clips work on.
#pragma once
#include "engine/animation/animation_clip.h"

namespace dance {

/// Something a timeline needs, with what was loaded for it.
class TlAssetInfo : public Record {
  CLASS(TlAssetInfo, Record)
 public:
  TlAssetInfo() { HOTFIX_NEW(); }
  std::string pkgName, childPkgName;
  AnyList ResObjects;  // of the scene too, which go when that does
  /// The animation clip of the child name in any letter case, or the only object if it is a clip.
  AnimationClip* GetChildRes();
};

class TimelineTargetInfo : public Record {
  CLASS(TimelineTargetInfo, Record)
 public:
  TimelineTargetInfo() { HOTFIX_NEW(); }
};

class ResLoadTimelineTargetInfo : public TimelineTargetInfo {
  CLASS(ResLoadTimelineTargetInfo, TimelineTargetInfo)
 public:
  ResLoadTimelineTargetInfo() { HOTFIX_NEW(); }
  Shared<TlAssetInfo> m_AssetInfo;
};

/// What a clip moves or shows.
class TimelineTarget : public Record {
  CLASS(TimelineTarget, Record)
 public:
  NESTED_ENUM(TimelineTarget, ETargetInfoType, Scene, Camera, PostEffect, PlayDynamicParam, UI, ResLoad, GetOtherTarget,
              DancePlayer, DialogScene, Light, Test)
  TimelineTarget() { HOTFIX_NEW(); }
  ETargetInfoType m_ETargetInfoType = ETargetInfoType::Scene;
  Shared<ResLoadTimelineTargetInfo> m_ResLoadTargetInfo;
  /// The info of the target's own kind.
  TimelineTargetInfo* get_targetInfo();
};

class CommonLuaBehaviour : public Record {
  CLASS(CommonLuaBehaviour, Record)
 public:
  CommonLuaBehaviour() { HOTFIX_NEW(); }
  std::vector<Shared<TimelineTarget>> targetList;
};

/// What a clip plays.
class PlayableAsset : public Record {
  PLAIN_CLASS(PlayableAsset, Record)
};

/// A clip whose behaviour is a script.
class CommonLuaClip : public PlayableAsset {
  CLASS(CommonLuaClip, PlayableAsset)
 public:
  CommonLuaClip() { HOTFIX_NEW(); }
  Shared<CommonLuaBehaviour> clipData;
};

class TimelineClip : public Record {
  PLAIN_CLASS(TimelineClip, Record)
 public:
  Shared<PlayableAsset> asset;
};

class TimelineTrack : public Record {
  PLAIN_CLASS(TimelineTrack, Record)
 public:
  std::string trackType;  // names the script classes that play it
  std::vector<Shared<TimelineClip>> clips;
  std::vector<Shared<TimelineTrack>> children;
};

class TimelineAsset : public Record {
  PLAIN_CLASS(TimelineAsset, Record)
 public:
  std::vector<Shared<TimelineTrack>> tracks;
  /// First the top ones, then those inside others.
  std::vector<Shared<TimelineTrack>> GetAllTracks() const;
};

}  // namespace dance
