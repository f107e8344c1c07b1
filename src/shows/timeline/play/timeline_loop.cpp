/*
 * Connects a scene's component events to a script table. Awake finds the director, loads the
 * script and takes its four functions; Start, Update and LateUpdate then call whichever of them
 * exist. OnStart and OnUpdate are empty hooks for derived classes and run before the script's
 * function.
 */
#include "shows/timeline/play/timeline_loop.h"

#include "luahost/boot/lua_track_configs.h"
#include "luahost/lua_mgr.h"

namespace dance {

void TimelineLoop::LaunchLuaEntrance() {
  HOTFIX(LaunchLuaEntrance);
  LuaHost::Instance().RunChunk("require 'Lua.TimelineFramework.TimelineLoop'");
  scriptEnv = LuaHost::Instance().Globals().Get<LuaTableRef>("TimelineLoop");
  // Without the global table the callbacks aren't fetched, and the events skip those that are
  // empty.
  if (!scriptEnv) return engine_log::error("Lua Error: Not Find 'Lua.Timeline.TimelineLoop.lua'");
  luaAwake = scriptEnv.Get<Callback<void()>>("Awake");
  luaStart = scriptEnv.Get<Callback<void()>>("Start");
  luaUpdate = scriptEnv.Get<Callback<void()>>("Update");
  luaLateUpdate = scriptEnv.Get<Callback<void()>>("LateUpdate");
}
void TimelineLoop::OnStart() { HOTFIX(OnStart); }
void TimelineLoop::OnUpdate() { HOTFIX(OnUpdate); }
// The new object isn't kept; making it is all that this step does.
void TimelineLoop::InitTrackType() { HOTFIX(InitTrackType); make<ETimelineTrackType>(); }

void TimelineLoop::Awake() {
  HOTFIX(Awake);
  auto* const player = SceneObject::find("PlayableDirector");
  m_PlayableDirector = player ? player->component<PlayableDirector>() : nullptr;
  // This is set before the script is loaded, so that code run by LaunchLuaEntrance or luaAwake can
  // already reach the loop and its director.
  Instance = this;
  InitTrackType();
  LaunchLuaEntrance();
  if (luaAwake) luaAwake();
}
void TimelineLoop::Start() {
  HOTFIX(Start);
  OnStart();
  if (luaStart) luaStart();
  // The script's Start has returned by now, and the flag is set before InitLuaBehaviour is called.
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  LuaMgr::get_Instance()->InitLuaBehaviour();
}
void TimelineLoop::Update() {
  HOTFIX(Update);
  OnUpdate();
  if (luaUpdate) luaUpdate();
}
void TimelineLoop::LateUpdate() { HOTFIX(LateUpdate); if (luaLateUpdate) luaLateUpdate(); }
void TimelineLoop::OnDestroy() { HOTFIX(OnDestroy); }

MEMBERS(TimelineLoop) {
  return {FIELD(Instance), FIELD(m_PlayableDirector), FIELD(luaAwake), FIELD(luaStart), FIELD(luaUpdate), FIELD(luaLateUpdate),
          FIELD(scriptEnv), METHOD(LaunchLuaEntrance), METHOD(OnStart), METHOD(OnUpdate), METHOD(InitTrackType), HIDDEN(Awake),
          HIDDEN(Start), HIDDEN(Update), HIDDEN(LateUpdate), HIDDEN(OnDestroy), HOST_CONSTRUCTOR};
}

}  // namespace dance
