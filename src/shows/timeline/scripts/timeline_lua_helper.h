// What scripts do with the nodes and directors of timelines.
#pragma once
#include "engine/drawing/particles/particle_system.h"
#include "shows/timeline/play/playable_director_ex.h"
#include "shows/timeline/scripts/common_lua_behaviour.h"
#include "shows/timeline/scripts/common_lua_track.h"

namespace dance {

struct TimelineLuaHelper {
  CLASS(TimelineLuaHelper, void)
 public:
  static PlayState GetPlayStateLua(Playable* playable);
  static int GetInputCountLua(Playable* playable);
  static Playable* GetInputLua(Playable* playable, int index);
  static CommonLuaBehaviour* GetBehaviourLua(Playable* playable);
  static float GetInputWeightLua(Playable* playable, int inputIndex);
  static double GetTimeLua(Playable* playable);
  static double GetTimeLua(CommonLuaTrack* track);  // the time of the track's last play
  static double GetDurationLua(Playable* playable);
  static PlayableDirector* GetDirectorLua(Playable* playable);
  static bool AnimationConnectLua(Playable* graph, Playable* source, int sourceOutputPort, Playable* destination,
                                  int destinationInputPort);

  static Object* GetBindingLua(TimelineAssetPlayInfo* playInfo, TimelineTarget* target);
  static Shared<TimelineAssetPlayInfo> GeDefaultTimelineAssetPlayInfo();

  static void PlayLua(PlayableDirector* director, TimelineAssetPlayInfo* playInfo, bool isLoop);
  static void PlayLua1(PlayableDirector* director, TimelineAssetPlayInfo* playInfo, bool isLoop, float fSpeed,
                       float fStartTime);
  static void StopLua(PlayableDirector* director);
  static float Director_GetSpeedLua(PlayableDirector* director);
  static void Director_SetTimeLua(PlayableDirector* director, float fTime);
  static void Director_SetSpeedLua(PlayableDirector* director, float fSpeed);
  static void Director_SetPlayInfo(PlayableDirector* director, TimelineAssetPlayInfo* playInfo);
  static TimelineAssetPlayInfo* Director_GetPlayInfoLua(PlayableDirector* director);
  static bool Director_Ex_OnCacheLoad(PlayableDirector* director, float startTime, float cacheTime);
  static void Director_Ex_OnResetIndex(PlayableDirector* director);
  static void UnLoadTimeline(PlayableDirector* director, bool bNoDelayRelease);

  /// These work on the data table of the clip or track.
  static Any GetLuaTableValue(CommonLuaBehaviour* behaviour, std::string propName);
  static Any GetLuaTableValue(CommonLuaTrack* track, std::string propName);
  static void SetLuaTableValue(CommonLuaBehaviour* behaviour, std::string propName, Any value);
  static void SetLuaTableValue(CommonLuaTrack* track, std::string propName, Any value);

  /// Returns the topmost particle systems in the object's tree, including the object's own.
  static std::vector<Handle<ParticleSystem>> GetParticleSystemRoots(SceneObject* go);
};

/// A list of tracks, with a note on what it is for.
class TrackIDs : public Object {
  CLASS(TrackIDs, Object)
 public:
  TrackIDs() { HOTFIX_NEW(); }
  std::string Desc;
  std::vector<std::string> IDLst;
};

}  // namespace dance
