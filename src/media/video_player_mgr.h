// A manager without any operations. Scripts add their handling of video players to it.
#pragma once
#include "foundation/singleton.h"

namespace dance {

class VideoPlayerMgr : public BrovaSingleton<VideoPlayerMgr> {
  CLASS(VideoPlayerMgr, BrovaSingleton<VideoPlayerMgr>)
 public:
  VideoPlayerMgr() { HOTFIX_NEW(); }
};

}  // namespace dance
