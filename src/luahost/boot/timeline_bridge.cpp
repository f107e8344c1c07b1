/*
 * Holds the member lists of the timeline records and passes the launch of the timelines to
 * InitTimelineHandle, which must be set before InitTimeline is called, or only an error is logged.
 */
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

void BrovaTimelineBridge::InitTimeline() {
  HOTFIX_STATIC(InitTimeline);
  if (InitTimelineHandle) return InitTimelineHandle();
  engine_log::error("BrovaTimelineBridge  InitTimelineHandle Is Null");
}

// A static inside the function exists by its first use, so Step objects can add to it while the
// globals of other files are still being set up.
std::vector<void (*)()>& BrovaTimelineBridge::steps() {
  static std::vector<void (*)()> all;
  return all;
}

}  // namespace dance
