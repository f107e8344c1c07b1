// Scripts fetch and store things as in a real game: they keep no references to requests, the folders don't exist yet, and the
// main loop is the sample's.
#include <filesystem>

#include "engine/binding/lua_host.h"
#include "engine/requests/fault_server.h"
#include "foundation/bytes/open_file.h"
#include "foundation/events/event_mgr.h"
#include "net/http/http_util.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

TEST(GameRequests, Arrive) {
  // These are raw strings, so the backslashes are sent as they stand. In /lines the JSON text
  // a\\nb\nc decodes to a backslash with n and a real line break, and the script is to get two
  // line breaks.
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    if (r.target == "/lines") return {.body = R"({"msg": "a\\nb\nc"})"};
    if (r.target == "/quotes") return {.body = R"({"msg": "\"a\"", "more": "x\\ty"})"};
    if (r.target == "/nested") return {.body = R"({"msg": "{\"a\": \"\\\"\"}"})"};
    if (r.target == "/path") return {.body = R"({"msg": "C:\\_"})"};
    // Here the quotes of the whole reply are escaped too. Once that layer is undone, the message
    // decodes to a backslash followed by n and has to stay so, not become a line break.
    if (r.target == "/escaped") return {.body = R"({\"msg\": \"a\\\\nb\"})"};
    return {.body = "a song"};
  });
  const TempFolder folder;
  vm::close();
  LuaHost::Instance();
  // Finds the sample from the test program's own place, two folders up, so the working directory
  // does not matter. The link under /proc exists on Linux.
  const auto root = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../..";
  ASSERT_EQ(lua(std::string(asText(readFile(root / "sample/Lua/MainLoop/MainLoopScript.lua")))), "");
  // An empty result means that the chunk raised no error. The functions file and ask stay global
  // for the cases below, and both save folders are paths that nobody has created yet.
  ASSERT_EQ(lua("server, folder = '" + server.address + "', '" + folder.path + "'" + R"(
    MainLoopScript.Awake()
    Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return folder .. '/dress/new' end)
    Host.HttpUtil.Instance.IsUseNativeHttp = false
    function file(name) return Host.FileIO.Instance:ReadAllText(folder .. name) end
    function ask(path)
      local params = Host.URLParams()
      params.LuaCallback = function(_, map) heard = map:get_Item('msg') .. (map:ContainsKey('more') and map:get_Item('more') or '') end
      Host.HttpUtil.Instance:RequestUrl(server .. path, params)
    end
    local downloader = {OnDownloadFileCompleted = function(_, _, event) heard = event.UserState .. ': ' .. file('/music/new/song') end}
    package.preload['Lua.Loader.LuaClassMgr'] = function()
      LuaClassMgr = {GetAssetDownloader = function() return downloader end}
    end)"),
            "");

  // Each case is Lua code that starts something and leaves its outcome in the global heard, some
  // frames later or at once.
  const struct {
    const char *what, *ask, *heard;
  } cases[] = {
      {"a download",
       "Host.WebDownload():CallStartDownLoad(server .. '/song', folder .. '/music/new/song', 'song')",
       "song: a song"},
      {"a direct request",
       "Host.HttpInterface(server):BeginGetResponse(function(r) heard = r.AsyncState end, nil, 'direct')",
       "direct"},
      {"a stored asset",
       "Host.AssetDownloader.GetInstance():SaveAssetToDisk('hat', EAssetType.ASSET_MUSIC, 'red') heard = "
       "file('/dress/new/hat.bytes')",
       "red"},
      {"line breaks, escaped once more", "ask('/lines')", "a\nb\nc"},
      {"quotes", "ask('/quotes')", "\"a\"x\ty"},
      {"a reply in a reply", "ask('/nested')", R"({"a": "\""})"},
      {"a backslash that is meant", "ask('/path')", R"(C:\_)"},
      {"a whole reply, escaped once more", "ask('/escaped')", R"(a\nb)"},
  };
  for (auto& c : cases) {
    // Collects garbage while the request is still under way. No script variable holds it, so it
    // arrives only if the engine keeps it alive. The second pass frees objects whose finalizers
    // ran in the first.
    EXPECT_EQ(lua(std::string("heard = nil ") + c.ask + " collectgarbage() collectgarbage()"), "") << c.what;
    // The result is not looked at: if time runs out, heard is still nil and the comparison below
    // reports it.
    framesUntil([] {
      EXPECT_EQ(lua("MainLoopScript.Update()"), "");
      return lua("return heard") != "nil";
    });
    EXPECT_EQ(lua("return heard"), c.heard) << c.what;
  }
  // HttpUtil and EventMgr are singletons that outlive this test, so the setting is put back, and
  // the handlers are dropped before the VM closes.
  HttpUtil::Instance->set_IsUseNativeHttp(true);
  EventMgr::get_Instance()->GetEventItem(EEventType::AppPause)->m_Handle.clear();
  vm::close();
}

}  // namespace
}  // namespace dance
