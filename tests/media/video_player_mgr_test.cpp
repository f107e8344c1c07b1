/*
 * Two fetches must give one and the same object, to C++ by pointer and to scripts by comparison.
 */
#include "media/video_player_mgr.h"

#include "script.h"

namespace dance {
namespace {

TEST(VideoPlayerMgr, IsMadeOnce) {
  EXPECT_EQ(VideoPlayerMgr::get_Instance(), VideoPlayerMgr::get_Instance());
  EXPECT_EQ(lua("return Host.VideoPlayerMgr.Instance, Host.VideoPlayerMgr.Instance == Host.VideoPlayerMgr.Instance"),
            "VideoPlayerMgr true");
}

}  // namespace
}  // namespace dance
