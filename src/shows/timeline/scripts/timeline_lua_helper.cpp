/*
 * Gives scripts static functions for timeline nodes, directors, play infos and the data tables of
 * clips and tracks. Functions for nodes and data tables need an object and get it through
 * present(), while those for directors accept null and then do nothing or return a fixed value.
 * Most of the work is passed on to the node, the director or PlayableDirectorEx, and little state
 * is kept here: only the shared timeline helper is made on first need. Unloading also informs the
 * script side, after the director has let go.
 */
#include "shows/timeline/scripts/timeline_lua_helper.h"

#include "luahost/lua_mgr.h"
#include "shows/timeline/editing/brova_timeline_helper.h"

namespace dance {

// ---- nodes

PlayState TimelineLuaHelper::GetPlayStateLua(Playable* playable) {
  HOTFIX_STATIC(GetPlayStateLua, playable);
  return present(playable).state;
}
int TimelineLuaHelper::GetInputCountLua(Playable* playable) {
  HOTFIX_STATIC(GetInputCountLua, playable);
  return int(present(playable).inputs.size());
}
Playable* TimelineLuaHelper::GetInputLua(Playable* playable, int index) {
  HOTFIX_STATIC(GetInputLua, playable, index);
  // A negative index becomes a huge number in the conversion, so the range check of at() catches
  // it as well as one that is too large.
  return present(playable).inputs.at(std::size_t(index));
}
CommonLuaBehaviour* TimelineLuaHelper::GetBehaviourLua(Playable* playable) {
  HOTFIX_STATIC(GetBehaviourLua, playable);
  // Gives null if the node's behaviour is of another class, so scripts can use this to tell
  // scripted clips from others.
  return Any(present(playable).behaviour).object<CommonLuaBehaviour>();
}
float TimelineLuaHelper::GetInputWeightLua(Playable* playable, int inputIndex) {
  HOTFIX_STATIC(GetInputWeightLua, playable, inputIndex);
  return present(playable).weightOf(inputIndex);
}
double TimelineLuaHelper::GetTimeLua(Playable* playable) { HOTFIX_STATIC(GetTimeLua, playable); return present(playable).time; }
double TimelineLuaHelper::GetTimeLua(CommonLuaTrack* track) {
  HOTFIX_STATIC(GetTimeLua, track);
  // The mixer is replaced whenever the track creates a new one, and it is null before the first
  // play and after the track's Destroy outside the editor. The time is 0 then.
  return present(track).mixer ? track->mixer->time : 0;
}
double TimelineLuaHelper::GetDurationLua(Playable* playable) {
  HOTFIX_STATIC(GetDurationLua, playable);
  return present(playable).duration;
}
PlayableDirector* TimelineLuaHelper::GetDirectorLua(Playable* playable) {
  HOTFIX_STATIC(GetDirectorLua, playable);
  return present(playable).director;
}
bool TimelineLuaHelper::AnimationConnectLua(Playable* graph, Playable* source, int sourceOutputPort, Playable* destination,
                                            int destinationInputPort) {
  HOTFIX_STATIC(AnimationConnectLua, graph, source, sourceOutputPort, destination, destinationInputPort);
  // The tests run from left to right, and connect is only reached if all of them hold. Output 0 is
  // the only one accepted: with sourceOutputPort 1, the result is false and the destination stays
  // unchanged. The graph just has to exist, as the destination makes the connection itself.
  return graph && destination && sourceOutputPort == 0 && destination->connect(destinationInputPort, source);
}

// ---- plays

Object* TimelineLuaHelper::GetBindingLua(TimelineAssetPlayInfo* playInfo, TimelineTarget* target) {
  HOTFIX_STATIC(GetBindingLua, playInfo, target);
  return TimelineTarget::GetBinding(playInfo, target);
}
Shared<TimelineAssetPlayInfo> TimelineLuaHelper::GeDefaultTimelineAssetPlayInfo() {
  HOTFIX_STATIC(GeDefaultTimelineAssetPlayInfo);
  // The helper is global and made only once, so later calls keep the existing one. The play info,
  // in contrast, is new in each call and belongs to the caller.
  if (!BrovaTimelineGlobal::Helper) BrovaTimelineGlobal::Helper = make<BrovaTimelineHelper>();
  return make<TimelineAssetPlayInfo>();
}

void TimelineLuaHelper::PlayLua(PlayableDirector* director, TimelineAssetPlayInfo* playInfo, bool isLoop) {
  HOTFIX_STATIC(PlayLua, director, playInfo, isLoop);
  // Plays at speed 1 from time 0. It goes through PlayLua1, so both ways to play share the same
  // null test.
  PlayLua1(director, playInfo, isLoop, 1, 0);
}
void TimelineLuaHelper::PlayLua1(PlayableDirector* director, TimelineAssetPlayInfo* playInfo, bool isLoop, float fSpeed,
                                 float fStartTime) {
  HOTFIX_STATIC(PlayLua1, director, playInfo, isLoop, fSpeed, fStartTime);
  if (director) PlayableDirectorEx::Play(director, playInfo, isLoop, fSpeed, fStartTime);
}
void TimelineLuaHelper::StopLua(PlayableDirector* director) {
  HOTFIX_STATIC(StopLua, director);
  if (director) director->Stop();
}
float TimelineLuaHelper::Director_GetSpeedLua(PlayableDirector* director) {
  HOTFIX_STATIC(Director_GetSpeedLua, director);
  // Without a director this is 1, the speed that PlayLua uses, so scripts can multiply by it
  // without a test.
  return director ? PlayableDirectorEx::GetSpeed(director) : 1;
}
void TimelineLuaHelper::Director_SetTimeLua(PlayableDirector* director, float fTime) {
  HOTFIX_STATIC(Director_SetTimeLua, director, fTime);
  if (director) PlayableDirectorEx::SetTime(director, fTime);
}
void TimelineLuaHelper::Director_SetSpeedLua(PlayableDirector* director, float fSpeed) {
  HOTFIX_STATIC(Director_SetSpeedLua, director, fSpeed);
  if (director) PlayableDirectorEx::SetSpeed(director, fSpeed);
}
void TimelineLuaHelper::Director_SetPlayInfo(PlayableDirector* director, TimelineAssetPlayInfo* playInfo) {
  HOTFIX_STATIC(Director_SetPlayInfo, director, playInfo);
  if (director) PlayableDirectorEx::SetPlayInfo(director, playInfo);
}
TimelineAssetPlayInfo* TimelineLuaHelper::Director_GetPlayInfoLua(PlayableDirector* director) {
  HOTFIX_STATIC(Director_GetPlayInfoLua, director);
  return director ? PlayableDirectorEx::GetPlayInfo(director) : nullptr;
}
bool TimelineLuaHelper::Director_Ex_OnCacheLoad(PlayableDirector* director, float startTime, float cacheTime) {
  HOTFIX_STATIC(Director_Ex_OnCacheLoad, director, startTime, cacheTime);
  // A missing director gives true, without a call. Scripts can't tell this from a true that the
  // director itself returned.
  return !director || PlayableDirectorEx::Ex_OnCacheLoad(director, startTime, cacheTime);
}
void TimelineLuaHelper::Director_Ex_OnResetIndex(PlayableDirector* director) {
  HOTFIX_STATIC(Director_Ex_OnResetIndex, director);
  if (director) PlayableDirectorEx::Ex_OnResetIndex(director);
}

void TimelineLuaHelper::UnLoadTimeline(PlayableDirector* director, bool bNoDelayRelease) {
  HOTFIX_STATIC(UnLoadTimeline, director, bNoDelayRelease);
  if (!director) return;
  auto* const playInfo = PlayableDirectorEx::GetPlayInfo(director);
  // The key is taken before UnLoad, so it doesn't depend on what that leaves of the play info.
  // Without a play info, the script side gets an empty value.
  const Any cacheKey = playInfo ? Any(playInfo->cacheKey) : Any();
  PlayableDirectorEx::UnLoad(director, bNoDelayRelease);
  // Comes after UnLoad, so the director has been told to let go before the script side deals with
  // the asset.
  LuaMgr::CSCallLua("BrovaTimelineMgr", "UnLoadTimelineAsset", false, Rest{cacheKey, bNoDelayRelease});
}

// ---- data of clips and tracks

Any TimelineLuaHelper::GetLuaTableValue(CommonLuaBehaviour* behaviour, std::string propName) {
  HOTFIX_STATIC(GetLuaTableValue, behaviour, propName);
  return present(behaviour).LuaClipData.Get<Any>(propName);
}
Any TimelineLuaHelper::GetLuaTableValue(CommonLuaTrack* track, std::string propName) {
  HOTFIX_STATIC(GetLuaTableValue, track, propName);
  // Reads the table that the track's script made from m_Data, not the stored bytes.
  return present(track).LuaTrackData.Get<Any>(propName);
}
void TimelineLuaHelper::SetLuaTableValue(CommonLuaBehaviour* behaviour, std::string propName, Any value) {
  HOTFIX_STATIC(SetLuaTableValue, behaviour, propName, value);
  present(behaviour).LuaClipData.SetInPath(propName, value);
}
void TimelineLuaHelper::SetLuaTableValue(CommonLuaTrack* track, std::string propName, Any value) {
  HOTFIX_STATIC(SetLuaTableValue, track, propName, value);
  // The change stays in LuaTrackData until the track's Ex_OnSerialized has the script turn it into
  // m_Data.
  present(track).LuaTrackData.SetInPath(propName, value);
}

std::vector<Handle<ParticleSystem>> TimelineLuaHelper::GetParticleSystemRoots(SceneObject* go) {
  HOTFIX_STATIC(GetParticleSystemRoots, go);
  std::vector<Handle<ParticleSystem>> roots;
  // A lambda can't call itself by name here, so it gets itself as an argument.
  const auto look = [&](const auto& self, SceneObject& object) -> void {
    // The search ends at the first particle system on each branch. If an object without one has
    // the children B and D, both with particle systems, and B has a child C with another, the
    // result is B and D, in this order, without C.
    if (auto* particles = object.component<ParticleSystem>()) return roots.push_back(particles);
    for (auto* child : object.children()) self(self, *child);
  };
  look(look, present(go));
  return roots;
}

MEMBERS(TrackIDs) { return {FIELD(Desc), FIELD(IDLst), CONSTRUCTOR()}; }
MEMBERS(TimelineLuaHelper) {
  // GetTimeLua and the table functions exist once for each kind of object, so their names alone
  // are ambiguous. The parameter types choose the right one, and a new overload needs its own
  // entry.
  return {METHOD(GetPlayStateLua), METHOD(GetInputCountLua), METHOD(GetInputLua), METHOD(GetBehaviourLua),
          METHOD(GetInputWeightLua), OVERLOAD(GetTimeLua, Playable*), OVERLOAD(GetTimeLua, CommonLuaTrack*),
          METHOD(GetDurationLua), METHOD(GetDirectorLua), METHOD(AnimationConnectLua), METHOD(GetBindingLua),
          METHOD(GeDefaultTimelineAssetPlayInfo), METHOD(PlayLua), METHOD(PlayLua1), METHOD(StopLua),
          METHOD(Director_GetSpeedLua), METHOD(Director_SetTimeLua), METHOD(Director_SetSpeedLua), METHOD(Director_SetPlayInfo),
          METHOD(Director_GetPlayInfoLua), METHOD(Director_Ex_OnCacheLoad), METHOD(Director_Ex_OnResetIndex),
          METHOD(UnLoadTimeline), OVERLOAD(GetLuaTableValue, CommonLuaBehaviour*, std::string),
          OVERLOAD(GetLuaTableValue, CommonLuaTrack*, std::string),
          OVERLOAD(SetLuaTableValue, CommonLuaBehaviour*, std::string, Any),
          OVERLOAD(SetLuaTableValue, CommonLuaTrack*, std::string, Any), METHOD(GetParticleSystemRoots), HOST_CONSTRUCTOR};
}

}  // namespace dance
