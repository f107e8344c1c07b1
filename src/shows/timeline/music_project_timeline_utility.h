// What scripts ask about timelines.
#pragma once
#include "shows/timeline/timeline_asset.h"

namespace dance {

struct MusicProjectTimelineUtility {
  CLASS(MusicProjectTimelineUtility, void)
 public:
  /// Whether the animation of the timeline's clips loops; the last clip with an animation decides.
  static bool GetFirstClipLoopByTimelineasset(TimelineAsset* timelineAsset);
};

}  // namespace dance
