/*
 * Carries a track's events to its clips and gathers the targets that the track and its clips refer
 * to. Ex_OnInit comes first, as it fills in the settings that belong to the track's type and ties
 * each clip to the track. Loops that call into clips run over a copy of the list, so a clip may
 * add or remove clips meanwhile. Tracks nested inside this one are not visited here; TimelineAsset
 * walks the tree and calls each track itself.
 */
#include "shows/timeline/timeline_track.h"

#include "luahost/boot/lua_track_configs.h"
#include "shows/timeline/play/timeline_asset_play_info.h"
#include "shows/timeline/targets/timeline_target_binding.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

TimelineTarget* TimelineTrack::get_timelineTarget() { HOTFIX(get_timelineTarget); return m_TimelineTarget; }
void TimelineTrack::set_timelineTarget(Shared<TimelineTarget> target) {
  HOTFIX(set_timelineTarget, target);
  m_TimelineTarget = target;
}
void TimelineTrack::OnCreateClip(TimelineClip* clip) { HOTFIX(OnCreateClip, clip); }
void TimelineTrack::Ex_OnClone(TimelineTrack* source) { HOTFIX(Ex_OnClone, source); }

Shared<Playable> TimelineTrack::CreateTrackMixer(Playable* graph, SceneObject* owner, int inputCount) {
  HOTFIX(CreateTrackMixer, graph, owner, inputCount);
  // By default the mixer is a plain behaviour that only provides the inputs.
  return Playable::create(graph, make<PlayableBehaviour>(), inputCount);
}
Shared<Playable> TimelineTrack::CreatePlayable(Playable* graph, SceneObject* owner, TimelineClip* clip) {
  HOTFIX(CreatePlayable, graph, owner, clip);
  // A missing clip, or one without an asset, gives null instead of a playable.
  return clip && clip->asset ? clip->asset->CreatePlayable(graph, owner) : nullptr;
}

std::string TimelineTrack::place() const {
  // TimelineAsset sets CacheTimelineAsset when it collects targets, which comes after the first
  // Ex_OnInit. Messages from before that name the track alone.
  return " (" + (CacheTimelineAsset ? "the timeline " + CacheTimelineAsset->name + ", " : std::string()) + get_title() + ")";
}

void TimelineTrack::Ex_OnInit() {
  HOTFIX(Ex_OnInit);
  try {
    // These values are looked up from trackType each time and overwrite what the fields held, so
    // changing them beforehand has no effect.
    auto& types = *LuaTrackConfigs::get_Instance();
    trackColor = types.GetLuaTrackColor(trackType);
    clipCaps = types.GetClipCaps(trackType);
    luaMixer = types.GetLusMixer(trackType);
    luaClip = types.GetLuaClip(trackType);
    luaTrack = types.GetLuaTrack(trackType);
    luaBehaviour = types.GetLuaBehaviour(trackType);
    for (auto& clip : std::vector(clips)) {
      if (!clip) continue;
      // Has to be set before the clip's Ex_OnInit, which may lead to code that asks the clip for
      // its track.
      clip->parentTrack = this;
      clip->Ex_OnInit();
    }
  } catch (const std::exception& failure) {
    // The whole loop is inside the try, so after a clip fails, the later clips of this track are
    // not initialized. The exception ends here, and the timeline goes on with the next track.
    engine_log::error("error:Ex_OnInit-" + std::string(failure.what()) + place());
  }
}
void TimelineTrack::Ex_OnSerialized() {
  HOTFIX(Ex_OnSerialized);
  try {
    for (auto& clip : std::vector(clips)) {
      // The flag is shared by all timelines and is checked before each clip, so saving stops at
      // the next clip once an error is set anywhere.
      if (BrovaTimelineGlobal::SaveError) return;
      if (clip) clip->Ex_OnSerialized();
    }
  } catch (const std::exception&) {  // the rest of the track's clips stay as they were stored
  }
}
void TimelineTrack::Ex_OnDeserialized() {
  HOTFIX(Ex_OnDeserialized);
  try {
    for (auto& clip : std::vector(clips))
      if (clip) clip->Ex_OnDeserialized();
  } catch (const std::exception& failure) {
    // As in Ex_OnInit, a failing clip ends the loop for this track only.
    engine_log::error(failure.what() + place());
  }
}
void TimelineTrack::Destroy() {
  HOTFIX(Destroy);
  for (auto& clip : std::vector(clips))
    if (clip) clip->Destroy();
}

TimelineTargetBinding* TimelineTrack::trackBinding(TimelineAssetPlayInfo* playInfo, bool isNullForceRefresh) {
  HOTFIX(trackBinding, playInfo, isNullForceRefresh);
  // The binding belongs to the pair of playInfo and target, so it is looked up on each call and
  // not kept in the track, which may be played under another playInfo.
  return TimelineTargetBindingMgr::get_Instance()->GetBinding(playInfo, m_TimelineTarget, isNullForceRefresh);
}
void TimelineTrack::Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool includeChildren) {
  HOTFIX(Ex_CollectTimelineTarget, list, includeChildren);
  // The track's own target goes before those of its clips. If two share an id,
  // TimelineAsset::enter therefore keeps the track's own.
  if (m_TimelineTarget) list.value.push_back(m_TimelineTarget);
  // Despite its name, the flag concerns the targets of the clips, not the tracks in children.
  if (!includeChildren) return;
  for (auto& target : GetAllClipTimelineTarget()) list.value.push_back(target);
}
std::vector<Shared<TimelineTarget>> TimelineTrack::GetAllClipTimelineTarget() {
  HOTFIX(GetAllClipTimelineTarget);
  std::vector<Shared<TimelineTarget>> targets;
  // The clips all append to one list, so the targets keep clip order, and one that is used by two
  // clips can appear twice.
  for (auto& clip : std::vector(clips))
    if (clip) clip->Ex_CollectTimelineTarget(targets, true);
  return targets;
}
void TimelineTrack::Ex_OnChangeStartTime(double startTime) {
  HOTFIX(Ex_OnChangeStartTime, startTime);
  if (m_TimelineTarget) m_TimelineTarget->StartTime = 0;
}

MEMBERS(TimelineTrack) {
  return {FIELD(trackType), FIELD(UniqueID), FIELD(luaBindingType), FIELD(muted), FIELD(IsOtherTimelineTrack), FIELD(clips),
          FIELD(children), FIELD(m_TimelineTarget), FIELD(m_AnimClip), FIELD(trackColor), FIELD(clipCaps), FIELD(luaMixer),
          FIELD(luaClip), FIELD(luaTrack), FIELD(luaBehaviour), FIELD(CacheTimelineAsset), PROPERTY(timelineTarget),
          METHOD(CreateTrackMixer), METHOD(CreatePlayable), METHOD(OnCreateClip), METHOD(Ex_OnInit), METHOD(Ex_OnSerialized),
          METHOD(Ex_OnDeserialized), METHOD(Destroy), METHOD(trackBinding), METHOD(Ex_CollectTimelineTarget),
          METHOD(GetAllClipTimelineTarget), METHOD(Ex_OnChangeStartTime), METHOD(Ex_OnClone), BASE_CALL(Ex_OnInit),
          BASE_CALL(Ex_OnSerialized), BASE_CALL(Ex_OnDeserialized), CONSTRUCTOR()};
}

}  // namespace dance
