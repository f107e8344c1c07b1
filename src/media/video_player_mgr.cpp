/*
 * Gives scripts a video manager that has no operations itself.
 */
#include "media/video_player_mgr.h"

namespace dance {

MEMBERS(VideoPlayerMgr) { return {HOST_CONSTRUCTOR}; }

}  // namespace dance
