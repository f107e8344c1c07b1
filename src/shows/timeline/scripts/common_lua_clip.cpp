/*
 * Drives a timeline clip from a script whose class is named by the clip's parent track. Ex_OnInit
 * first prepares clipData and then makes the script object, which fills luaCreatePlayable.
 * CreatePlayable calls that function and then builds a node around what clipData returns for the
 * play. Ex_OnDestroy lets go of the script object and its function, except in the timeline editor.
 */
#include "shows/timeline/scripts/common_lua_clip.h"

#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/timeline_global.h"

namespace dance {

const ScriptFunctions<CommonLuaClip>& CommonLuaClip::functions() {
  static const ScriptFunctions<CommonLuaClip> all = {{"CreatePlayable", &CommonLuaClip::luaCreatePlayable}};
  return all;
}

std::string CommonLuaClip::getLuaClip() {
  HOTFIX(getLuaClip);
  // Without a clip, a parent track or a class name this is empty, and InitLua then logs an error
  // and returns false.
  return m_TimelineClip && m_TimelineClip->parentTrack ? m_TimelineClip->parentTrack->luaClip : "";
}
bool CommonLuaClip::InitLua() {
  HOTFIX(InitLua);
  return makeScriptObject(*this, getLuaClip(), "getLuaClip() is null", functions());
}

Shared<Playable> CommonLuaClip::CreatePlayable(Playable* graph, SceneObject* owner) {
  HOTFIX(CreatePlayable, graph, owner);
  // The script's result is not used, and the call is made even if clipData is null and no node
  // follows.
  if (luaCreatePlayable) luaCreatePlayable(scriptEnv, graph, owner);
  if (!clipData) return nullptr;
  const auto behaviour = clipData->copyForPlay();
  auto playable = Playable::create(graph, behaviour);
  behaviour->InitBehaviour(owner ? owner->component<PlayableDirector>() : nullptr, m_TimelineClip);
  return playable;
}
double CommonLuaClip::get_duration() { return isOverrideDuration ? clipDuration : Super::get_duration(); }

void CommonLuaClip::Ex_OnInit() {
  HOTFIX(Ex_OnInit);
  if (clipData) {
    // The clip has to be set first, so that clipData's own Ex_OnInit can already use it.
    clipData->SetTimelineClip(m_TimelineClip);
    clipData->Ex_OnInit();
  }
  InitLua();
}
void CommonLuaClip::Ex_OnSerialized() { HOTFIX(Ex_OnSerialized); if (clipData) clipData->Ex_OnSerialized(); }
void CommonLuaClip::Ex_OnDeserialized() { HOTFIX(Ex_OnDeserialized); if (clipData) clipData->Ex_OnDeserialized(); }
void CommonLuaClip::Ex_OnDestroy() {
  HOTFIX(Ex_OnDestroy);
  if (BrovaTimelineGlobal::IsTimelineEditor) return;
  if (clipData) clipData->Ex_OnDestroy();
  releaseScriptObject(*this, functions());
}

void CommonLuaClip::Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool includeChildren) {
  HOTFIX(Ex_CollectTimelineTarget, list, includeChildren);
  if (!clipData || !clipData->targetList) return;
  // Targets are appended, so whatever the caller has collected before stays in the list.
  for (auto& target : clipData->targetList->items) list.value.push_back(target);
}
void CommonLuaClip::Ex_OnClone(PlayableAsset* source) { HOTFIX(Ex_OnClone, source); }
void CommonLuaClip::Ex_OnChangeStartTime(double start) { HOTFIX(Ex_OnChangeStartTime, start); }

MEMBERS(CommonLuaClip) {
  return {FIELD(clipData), FIELD(isOverrideDuration), FIELD(clipDuration), FIELD(scriptEnv), HIDDEN_FIELD(m_bInited),
          METHOD(InitLua), METHOD(getLuaClip), METHOD(CreatePlayable), METHOD(Ex_OnInit), METHOD(Ex_OnSerialized),
          METHOD(Ex_OnDeserialized), METHOD(Ex_OnDestroy), METHOD(Ex_CollectTimelineTarget), METHOD(Ex_OnClone),
          METHOD(Ex_OnChangeStartTime), BASE_CALL(Ex_OnInit), BASE_CALL(Ex_OnSerialized), BASE_CALL(Ex_OnDeserialized),
          BASE_CALL(Ex_OnDestroy), CONSTRUCTOR()};
}

}  // namespace dance
