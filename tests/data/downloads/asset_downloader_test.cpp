/*
 * Runs the asset loader and its download clients against a local server whose replies can fail or
 * stall, and checks the files, records and events they leave. The fixture gives one loader to both
 * C++ and the scripts and points the save directory at a temporary folder, so a test can act
 * through Lua and look at the result from C++. Downloads advance while framesUntil runs frames.
 * They report to an AssetDownloadInfo record that the test keeps or, when started with a name, to
 * the list of ended downloads in LuaDownLoadMgr, a singleton that has to be emptied after use.
 */
#include "data/downloads/asset_downloader.h"

#include <filesystem>
#include <fstream>

#include "data/downloads/lua_download_mgr.h"
#include "engine/binding/lua_host.h"
#include "engine/requests/fault_server.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

class Downloader : public testing::Test {
 protected:
  void SetUp() override {
    setGlobal("loader", loader);
    lua("Host.replace(Host.AssetDownloader, 'DownloadAsset')");  // opens members that aren't public
    lua("Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return '" + folder.string() + "' end)");
  }
  void TearDown() override {
    // Has to come before vm::close, while the VM that owns the function from SetUp still exists.
    lua("Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory')");
    vm::close();
  }
  // Counts direct entries, a subfolder as one. A folder that does not exist makes
  // directory_iterator throw.
  static std::size_t filesIn(const fs::path& at) {
    return std::size_t(std::distance(fs::directory_iterator(at), fs::directory_iterator()));
  }
  const Shared<AssetDownloader> loader = make<AssetDownloader>();
  // Has to stay above folder, which is initialised from it: members are set up in the order of
  // their declaration.
  const TempFolder temporary;
  const fs::path folder = temporary.path;
  // The reply to /half stops after 250 of its 1000 bytes, which leaves a download in progress, at
  // 250 / 1000 = 0.25, for as long as a test needs it.
  FaultServer server{[](const FaultServer::Request& r) -> FaultServer::Reply {
    if (r.target == "/none") return {.body = "error page", .status = 404};
    return {.body = std::string(1000, 'x'), .sent = r.target == "/half" ? 250 : std::string::npos, .silent = r.target == "/half"};
  }};
};

TEST_F(Downloader, KeepsTheRecordOfADownload) {
  lua("loader:CreateAllDownloadTool(1) client = loader.m_listWebClient[0]");
  // This reference keeps the client usable for the third download, after RecreateAllDownTool has
  // run.
  const Shared<WebDownload> client = LuaHost::Instance().Globals().Get<WebDownload*>("client");
  ASSERT_TRUE(client);
  const auto download = [&](const char* path, const fs::path& file) {
    auto info = make<AssetDownloadInfo>();
    info->m_szSavePath = file;
    client->DownloadFileAsync(server.address + path, file, info);
    return info;
  };
  const auto whole = download("/all", folder / "whole");
  ASSERT_TRUE(framesUntil([&] { return whole->IsCompleted(); }));
  EXPECT_EQ(whole->m_BytesReceived, 1000);
  EXPECT_EQ(whole->m_BytesTotal, 1000);
  EXPECT_FALSE(whole->GetExceptionError());
  EXPECT_EQ(fs::file_size(folder / "whole"), 1000u);

  const auto half = download("/half", folder / "half");
  // Waits for the bytes and not for the end, since this reply does not finish by itself.
  ASSERT_TRUE(framesUntil([&] { return half->m_BytesReceived == 250; }));
  EXPECT_FLOAT_EQ(half->GetDownProgress(), 0.25f);
  // The client still works on /half here, so a second download is refused with an exception. The
  // check has to come before the tools are recreated.
  EXPECT_THROW(client->DownloadFileAsync(server.address, folder / "two", {}), std::logic_error) << "one at a time";
  lua("loader:RecreateAllDownTool()");
  EXPECT_TRUE(half->IsCancelled());
  // The 1250 bytes are the 1000 of the whole download and the 250 of the cancelled one. The idle
  // tools number 20, although one was asked for at the start.
  EXPECT_EQ(lua("return loader:GetIdleDownloadToolCount(), loader.m_DownloadBytesSecond"), "20 1250");

  // An error status ends the download with an error but not as cancelled, and the body of the
  // error page must not stay on disk as if it were the asset.
  const auto none = download("/none", folder / "none");
  ASSERT_TRUE(framesUntil([&] { return none->IsCompleted(); }));
  EXPECT_FALSE(none->IsCancelled());
  EXPECT_EQ(none->GetExceptionError()->Message, "the server answered with status 404");
  // Leftovers of the cancelled and the failed download may go some frames after their records are
  // done, hence the wait.
  EXPECT_TRUE(framesUntil([&] { return filesIn(folder) == 1; })) << "only the whole one";
}

// Two clients load the same file at once. The one that comes second must fail without taking away
// what the first has put there.
TEST_F(Downloader, KeepsWhatAnotherHasFinished) {
  const fs::path file = folder / "song";
  lua("loader:CreateAllDownloadTool(2)");
  std::vector<Shared<AssetDownloadInfo>> both;
  for (auto* client : {"return loader.m_listWebClient[0]", "return loader.m_listWebClient[1]"}) {
    auto info = both.emplace_back(make<AssetDownloadInfo>());
    info->m_szSavePath = file;
    // The text is a whole chunk with its own return, so it is wrapped in a function to get its
    // value into a global that C++ can read.
    lua(std::string("client = (function() ") + client + " end)()");
    LuaHost::Instance().Globals().Get<WebDownload*>("client")->DownloadFileAsync(server.address + "/all", file, info);
  }
  std::this_thread::sleep_for(std::chrono::milliseconds(200));  // both downloads end before the next frame
  ASSERT_TRUE(framesUntil([&] { return both[0]->IsCompleted() && both[1]->IsCompleted(); }));
  // The negations turn the errors into truth values, so this holds when exactly one of the two has
  // failed.
  EXPECT_NE(!both[0]->GetExceptionError(), !both[1]->GetExceptionError()) << "one of them has the file";
  EXPECT_TRUE(fs::exists(file));
}

TEST_F(Downloader, GivesNamedDownloadsToTheRelay) {
  // A reference to the manager's own list, so erase and clear below change the singleton itself.
  auto& ended = LuaDownLoadMgr::GetInstance()->m_DownCompleteEventsList->items;
  const auto client = make<WebDownload>();
  client->CallStartDownLoad(server.address + "/song", folder / "song", "song");
  EXPECT_TRUE(framesUntil([&] { return ended.contains("song"); }));
  EXPECT_TRUE(fs::exists(folder / "song"));
  for (auto* broken : {"", "no address", "http://"}) {
    client->CallStartDownLoad(broken, folder / "x", "broken");
    // No frame runs in between: an address that can not be used is reported during the call.
    ASSERT_TRUE(ended.contains("broken")) << broken;
    const auto* event = ended["broken"].object<DownloadCompletedEvent>();
    EXPECT_TRUE(event->Cancelled && event->Error) << broken;
    // Without this the next address would pass on the event of the one before.
    ended.erase("broken");
  }
  client->CallStartDownLoad(server.address + "/song", "", "nowhere");  // AssetPath gives an empty path for a bad name
  ASSERT_TRUE(ended.contains("nowhere"));
  EXPECT_TRUE(ended["nowhere"].object<DownloadCompletedEvent>()->Error);
  // The manager outlives the test, and events left here would reach whichever test calls its
  // Update next.
  ended.clear();
  LuaDownLoadMgr::GetInstance()->m_DownChangeEventsList->Clear();
}

TEST_F(Downloader, JoinsRequestersOfOneAsset) {
  // The helper info is local to this chunk, while param, running and waiting are global because
  // the later chunks use them.
  lua(R"(
    local function info(name) local i = Host.AssetDownloadInfo() i.m_szAssetName = name i.m_bBackGroundDown = true return i end
    function param(back)
      local p = Host.AssetDownloadParam()
      p.Param = Host.ParamData()
      p.Param.bBackGroundDown = back
      return p
    end
    running, waiting = info('a'), info('b')
    loader.m_listDownloadingInfo:Add(running) loader.m_listWaitDownloadInfo:Add(waiting))");
  // Asset a is running and b is waiting, so both requests join; c is unknown and does not. The
  // foreground request for a leaves the running download in the background.
  EXPECT_EQ(lua("return loader:HandleExistsDownload('a', param(false)), loader:HandleExistsDownload('b', param(true)), "
                "loader:HandleExistsDownload('c', param(true)), running.m_bBackGroundDown, waiting.m_bBackGroundDown"),
            "true true false true true");
  // A waiting download can still change: one foreground request moves it out of the background.
  // Its list now holds two parameters, from this request and the earlier one.
  lua("loader:HandleExistsDownload('b', param(false))");
  EXPECT_EQ(lua("return waiting.m_bBackGroundDown, #waiting.m_ParamList"), "false 2");
  // Known assets without any bytes yet give 0, running or waiting, and -1 tells that the asset is
  // unknown.
  EXPECT_EQ(loader->GetDownloadProgress("a"), 0);
  EXPECT_EQ(loader->GetDownloadProgress("b"), 0);
  EXPECT_EQ(loader->GetDownloadProgress("c"), -1);
}

TEST_F(Downloader, StoresAssetsInTheirFolder) {
  // Content may have 1 to 30 << 20 = 31457280 bytes, both included. Empty content, an empty name
  // and a name that leads out of the folder are refused.
  const struct {
    const char* name;
    std::size_t size;
    bool stored;
  } cases[] = {
      {"hat", 1, true},  {"hat", 30 << 20, true}, {"hat", (30 << 20) + 1, false},
      {"hat", 0, false}, {"", 1, false},          {"../hat", 1, false},
  };
  for (auto& c : cases)
    EXPECT_EQ(loader->SaveAssetToDisk(c.name, EAssetType::ASSET_MUSIC, Bytes(c.size)), c.stored) << c.name << c.size;
  // The second hat has replaced the first, and the refused ones after it have left it as it was.
  EXPECT_EQ(fs::file_size(folder / "hat.bytes"), std::size_t(30 << 20));
  EXPECT_EQ(filesIn(folder), 1u);
}

TEST_F(Downloader, KeepsOnlySoManyVoices) {
  auto info = make<AssetDownloadInfo>();
  info->m_AssetType = EAssetType::ASSET_USERSOUND;
  for (int i = 0; i < 21; ++i) {
    EXPECT_TRUE(loader->CheckSelfSaveFileAssetType(info));
    // Counted after the check and before the next file is written, so with 0 to 20 voices the
    // check removes nothing.
    EXPECT_EQ(filesIn(folder), std::size_t(i));
    std::ofstream(folder / (std::to_string(i) + ".bytes")) << "voice";
  }
  // The loop has left 21 voices. This check finds one more than 20 and removes 10, which leaves
  // 11.
  EXPECT_TRUE(loader->CheckSelfSaveFileAssetType(info));
  EXPECT_EQ(filesIn(folder), 11u);
  info->m_AssetType = EAssetType::ASSET_MUSIC;
  EXPECT_FALSE(loader->CheckSelfSaveFileAssetType(info));
}

}  // namespace
}  // namespace dance
