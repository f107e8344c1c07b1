// A manager without any operations, for the scripts to hang their management of video players on.
#pragma once
#include "foundation/singleton.h"

namespace dance {

class VideoPlayerMgr : public BrovaSingleton<VideoPlayerMgr> {
  CLASS(VideoPlayerMgr, BrovaSingleton<VideoPlayerMgr>)
 public:
  VideoPlayerMgr() { HOTFIX_NEW(); }
};

}  // namespace dance
