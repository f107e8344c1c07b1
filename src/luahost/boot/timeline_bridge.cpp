#include "luahost/boot/timeline_bridge.h"

#include "engine/log.h"

namespace dance {

MEMBERS(LuaTrackInfo) {
  return {FIELD(IsEnable), FIELD(MenuName), FIELD(ClipCaps), FIELD(LuaTrack), FIELD(LuaMixer), FIELD(LuaClip),
          FIELD(LuaBehaviour), FIELD(TrackColor), CONSTRUCTOR()};
}
MEMBERS(TimelineLuaTrackInfos) { return {FIELD(LuaTrackInfos), HOST_CONSTRUCTOR}; }
MEMBERS(ProjectConfig) { return {FIELD(TimelineHelpEx), FIELD(IsConnectDebuger), HOST_CONSTRUCTOR}; }
MEMBERS(BrovaTimelineBridge) {
  return {HOST_CONSTRUCTOR, FIELD(InitTimelineHandle), FIELD(CurLuaTrackInfos), FIELD(CurProjectConfig), METHOD(InitTimeline)};
}
MEMBERS(LuaTrackConfigs) { return {READONLY(Instance), METHOD(Init), HIDDEN_FIELD(m_LuaScriptNames), HOST_CONSTRUCTOR}; }

void BrovaTimelineBridge::InitTimeline() {
  HOTFIX_STATIC(InitTimeline);
  if (InitTimelineHandle) return InitTimelineHandle();
  engine_log::error("BrovaTimelineBridge  InitTimelineHandle Is Null");
}

LuaTrackConfigs* LuaTrackConfigs::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<LuaTrackConfigs>();
  return instance;
}
void LuaTrackConfigs::Init() {
  HOTFIX(Init);
  m_LuaScriptNames.clear();
  if (auto* rows = BrovaTimelineBridge::CurLuaTrackInfos.get()) m_LuaScriptNames = rows->LuaTrackInfos;
}

}  // namespace dance
