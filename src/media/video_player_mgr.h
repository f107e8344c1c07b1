// The scripts' place for video players.
#pragma once
#include "foundation/singleton.h"

namespace dance {

class VideoPlayerMgr : public BrovaSingleton<VideoPlayerMgr> {
  CLASS(VideoPlayerMgr, BrovaSingleton<VideoPlayerMgr>)
 public:
  VideoPlayerMgr() { HOTFIX_NEW(); }
};

}  // namespace dance
