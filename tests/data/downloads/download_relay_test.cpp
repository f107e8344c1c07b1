/*
 * Checks how LuaDownLoadMgr collects download events under the asset's name and passes them to the
 * script's downloader when Update runs. The fixture puts in a downloader that appends what it is
 * told to the global heard, and step sets the game clock, runs one Update and returns what was
 * heard during it. Progress is held back and merged, while an end is told at the next Update.
 */
#include "data/downloads/lua_download_mgr.h"
#include "engine/binding/lua_host.h"
#include "engine/clock.h"
#include "script.h"

namespace dance {
namespace {

class DownloadRelay : public testing::Test {
 protected:
  void SetUp() override {
    vm::close();
    LuaHost::Instance();
    // The stub sits in package.preload, so the require of this module finds it instead of a file.
    // It raises an error for the asset bad, after noting it.
    lua(R"(
      heard = ''
      local downloader = {}
      function downloader:OnDownloadProgressChanged(sender, event)
        heard = heard .. event.UserState .. event.BytesReceived .. ' '
      end
      function downloader:OnDownloadFileCompleted(sender, event)
        heard = heard .. event.UserState .. (event.Cancelled and ' stopped ' or ' done ')
        if event.UserState == 'bad' then error('broken', 0) end
      end
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        LuaClassMgr = {GetAssetDownloader = function() return downloader end}
      end)");
    gameClock = {};
  }
  void TearDown() override { vm::close(); }
  static void progress(const char* asset, int bytes) {
    auto event = make<DownloadProgressEvent>();
    event->BytesReceived = bytes;
    event->UserState = asset;
    LuaDownLoadMgr::GetInstance()->AddDownLoadChangeCB(asset, event);
  }
  static void complete(const char* asset) {
    auto event = make<DownloadCompletedEvent>();
    event->UserState = asset;
    LuaDownLoadMgr::GetInstance()->AddDownLoadCompleteCB(asset, event);
  }
  static std::string step(double time) {
    gameClock.time = time;
    LuaDownLoadMgr::GetInstance()->Update();
    // Reads and empties the text at once, so a step returns just what came since the last one.
    return lua("local h = heard heard = '' return h");
  }
};

TEST_F(DownloadRelay, HoldsProgressBackAndTellsTheNewest) {
  // Report 0 at 1.0 s is held until 1.2 s, when the newest, 4, is told. Report 5 at 1.25 s starts
  // the next wait, which ends with 9 at 1.45 s.
  for (int i = 0; i <= 10; ++i) {
    progress("hat", i);
    EXPECT_EQ(step(1 + i * 0.05), i == 4 ? "hat4 " : i == 9 ? "hat9 " : "") << i;
  }
  EXPECT_EQ(step(1.5), "");
  complete("hat");  // the end overtakes the progress that is still held back
  EXPECT_EQ(step(1.5), "hat done ") << "the game's time may stand still";
  EXPECT_EQ(step(9), "");

  progress("b", 1);
  progress("a", 2);
  complete("d");
  progress("c", 3);
  complete("c");
  // The end of c drops its held progress. Ends are told by name, not in the order they came, and a
  // and b still wait.
  EXPECT_EQ(step(10), "c done d done ");
  complete("e");
  EXPECT_EQ(step(11), "a2 b1 e done ");
  // An event without a name and a missing event are both ignored.
  progress("", 1);
  LuaDownLoadMgr::GetInstance()->AddDownLoadCompleteCB("x", nullptr);
  EXPECT_EQ(step(12), "");
}

TEST_F(DownloadRelay, GoesOnAfterAFailure) {
  for (auto* asset : {"a", "bad", "c"}) complete(asset);
  // The script's error leaves Update, yet after one more Update all three ends have been heard
  // once, including the one after the failure.
  EXPECT_THROW(LuaDownLoadMgr::GetInstance()->Update(), ScriptError);
  EXPECT_EQ(step(0), "a done bad done c done ") << "each is told once";
}

}  // namespace
}  // namespace dance
