// What all timelines share, and the helper that is installed at launch.
#pragma once
#include "shows/timeline/targets/timeline_target_info.h"

namespace dance {

class PlayableDirector;

class BrovaTimelineHelperBase : public Object {
  CLASS(BrovaTimelineHelperBase, Object)
 public:
  BrovaTimelineHelperBase() { HOTFIX_NEW(); }
  virtual Object* GetBindObject(ETargetInfoType kind, TimelineTargetInfo* targetInfo, TimelineAssetPlayInfo* playInfo);
  virtual void InitPreviewResOfEditor(TimelineAsset* asset);
  virtual void InitTimelineAssetOfEditor(PlayableDirector* director, TimelineAsset* pAsset, Callback<void()> cb);
};

struct BrovaTimelineGlobal {
  CLASS(BrovaTimelineGlobal, void)
 public:
  inline static bool IsTimelineEditor = false;  // a timeline is being edited: its script objects are kept
  inline static Shared<BrovaTimelineHelperBase> Helper;
  inline static bool SaveError = false;
  inline static bool IsBrovaTimeline = true;
};

}  // namespace dance
