// What the package launch hands to the timelines, above all the rows that name the script classes for each kind of track.
#pragma once
#include "engine/math.h"

namespace dance {

class LuaTrackInfo : public Record {
  CLASS(LuaTrackInfo, Record)
 public:
  LuaTrackInfo() { HOTFIX_NEW(); }
  bool IsEnable = true;
  std::string MenuName;
  int ClipCaps = 0;
  std::string LuaTrack, LuaMixer, LuaClip, LuaBehaviour;  // script classes
  Color TrackColor{1, 1, 1, 1};
};

class TimelineLuaTrackInfos : public Record {
  CLASS(TimelineLuaTrackInfos, Record)
 public:
  TimelineLuaTrackInfos() { HOTFIX_NEW(); }
  std::vector<Shared<LuaTrackInfo>> LuaTrackInfos;
};

class ProjectConfig : public Record {
  CLASS(ProjectConfig, Record)
 public:
  ProjectConfig() { HOTFIX_NEW(); }
  std::string TimelineHelpEx;
  bool IsConnectDebuger = false;
};

struct BrovaTimelineBridge {
  CLASS(BrovaTimelineBridge, void)
 public:
  inline static Callback<void()> InitTimelineHandle;
  inline static Shared<TimelineLuaTrackInfos> CurLuaTrackInfos;
  inline static Shared<ProjectConfig> CurProjectConfig;
  static void InitTimeline();

  /// Something that the timelines do at launch. They add it here, as their code is in a layer above the launch.
  struct Step {
    explicit Step(void (*step)()) { steps().push_back(step); }
  };
  static std::vector<void (*)()>& steps();
};

}  // namespace dance
