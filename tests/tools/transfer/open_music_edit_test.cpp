// Chart authors upload their charts to the server, and download them again.
#include "tools/transfer/open_music_edit.h"

#include "engine/engine.h"
#include "engine/physics/collider.h"
#include "engine/system_facts.h"
#include "foundation/bytes/file_io.h"
#include "heard_log.h"
#include "packed_game.h"
#include "script.h"
#include "temp_folder.h"
#include "ui/text/label/ui_label.h"

namespace dance {
namespace {

// Runs a real server for each test, with an account to log in to, and gives the scripts a list of
// twelve songs. Charts travel up by FTP and down over the web.
class MusicEdit : public testing::Test {
 protected:
  void SetUp() override {
    systemFacts.platform = RunningPlatform::Linux;
    systemFacts.dataPath = folder.path;
    // Marking the module as loaded keeps a later require from putting the real LuaClassMgr in
    // place of this table. The twelve ids from 101 to 112 are what downloads go through, and
    // cleared counts how often the old charts are dropped.
    lua(R"(
      package.loaded['Lua.Loader.LuaClassMgr'] = true
      cleared, songs = 0, {}
      for id = 101, 112 do songs[#songs + 1] = Host.MusicListTabLine() songs[#songs].M_wId = id end
      local loader = {GetMusicList = function() return songs end, ClearDynInputDataForOpenMusicEdit = function() cleared = cleared + 1 end}
      LuaClassMgr = {GetDataLoader = function() return loader end})");
    const std::string web = server.address(), all = server.output();
    const auto ftp = all.find("ftp://");
    lua("Host.replace(Host.OpenMusicEdit, 'getResName', nil) edit = Host.OpenMusicEdit.GetInstance()\n"
        "edit.m_DownURLPre, edit.m_UploadURL = '" + web + "UserUpload/MusicEdit/', '" + all.substr(ftp, all.find('\n', ftp) - ftp) + "'");
    // Uploads log in with this account, so it must exist before a test begins.
    const auto enrolled = WebRequest::send({.url = web + "account/register?name=author_1&password=secret_1&repassword=secret_1"});
    enrolled->wait();
    ASSERT_NE(enrolled->text().find("true"), std::string::npos);
  }
  void TearDown() override {
    // Done here and not in the test, so it is undone even if the test stops early.
    lua("Host.replace(Host.OpenMusicEdit, 'IsMusicEditPhoneVersion', nil)");
    Engine::clear();
    systemFacts = {};
  }
  static bool comes(const std::string& condition) {
    // Answers arrive while frames run, so frames and real time alternate, for at least four
    // seconds before it gives up.
    for (int i = 0; i < 2000 && lua("return " + condition) != "true"; ++i) {
      Engine::runFrame(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return lua("return " + condition) == "true";
  }
  const TempFolder folder;
  // Declared after its folder, so it is started later and ended earlier than the folder exists.
  Server server{{folder.path}};
  HeardLog heard;
};

TEST_F(MusicEdit, ChartsGoToTheServerAndComeBack) {
  lua("Host.replace(Host.OpenMusicEdit, 'IsMusicEditPhoneVersion', function() return true end)");
  const std::string own = AssetPath::GetInstance()->GetAssetDownloadSaveDirectoryRoot() + "UserTextData/";
  // Two of the twelve songs get a chart, one of them the last in the list.
  for (const int id : {103, 112}) {
    const std::string name = "DynamicMusicData_" + std::to_string(id) + "_TxtPKG.txt", chart = "<chart of " + std::to_string(id) + ">";
    FileIO::get_Instance()->CheckOrCreateDirectory(own);
    FileIO::get_Instance()->WriteToFile(own + name, {chart.begin(), chart.end()});
    lua("edit:StartUpload('author_1', 'secret_1', " + std::to_string(id) + ")");
    // 226 is FTP's reply to a finished transfer. Before it the file may still be in use and
    // mustn't be removed.
    EXPECT_TRUE(server.says("STOR author_1/" + name + " 226"));
    // With the local file gone, what is read at the end can only have come from the server.
    std::filesystem::remove(own + name);
  }
  // The old charts are dropped once, as soon as the download begins and before any answer.
  EXPECT_EQ(lua("edit:StartDownload('author_1', Host.OpenMusicEdit.ELoadType.DynamicMusicData) return #edit.m_listMusicId, cleared"), "2 1");
  EXPECT_TRUE(comes("edit.m_iCurCount == 12"));
  // All twelve are counted as done, but just the two that were uploaded as successes.
  EXPECT_EQ(lua("return edit.m_iSuccessCount, edit.m_iTotalCount, edit:GetSavedFTPAccount()"), "2 12 author_1");
  EXPECT_EQ(FileIO::get_Instance()->ReadAllText(own + "DynamicMusicData_112_TxtPKG.txt"), "<chart of 112>");

  // Charts of another kind add to the same count. Without an account there are none.
  lua("edit:StartDownload('', Host.OpenMusicEdit.ELoadType.TRAMusicData)");
  EXPECT_TRUE(comes("edit.m_iCurCount == 12"));
  EXPECT_EQ(lua("return edit.m_iSuccessCount"), "2");
}

TEST_F(MusicEdit, ADownloadLeavesUploadsAlone) {
  const std::string own = AssetPath::GetInstance()->GetAssetDownloadSaveDirectoryRoot() + "UserTextData/";
  FileIO::get_Instance()->CheckOrCreateDirectory(own);
  FileIO::get_Instance()->WriteToFile(own + "DynamicMusicData_8_TxtPKG.txt", {'x'});
  // Both begin in one script with no frame between them, so the upload is still under way when the
  // download starts.
  lua("edit:StartUpload('author_1', 'secret_1', 8) edit:StartDownload('author_1', Host.OpenMusicEdit.ELoadType.DynamicMusicData)");
  EXPECT_TRUE(server.says("STOR author_1/DynamicMusicData_8_TxtPKG.txt 226"));
  EXPECT_TRUE(comes("edit.m_iCurCount == 12"));
  // None of the twelve songs has a chart on this server, and that isn't logged either.
  EXPECT_EQ(heard.lines, "") << "a failure of the upload";
}

TEST_F(MusicEdit, TheScreenWorksForAsLongAsItsButtonsAreKnownAndWithoutSongs) {
  auto& panel = SceneObject::create("Panel").add<BoxCollider>();
  setGlobal("panel", &panel);
  setGlobal("account", &SceneObject::create("Account").add<UILabel>());
  // The list of songs is emptied, pressed handlers are kept by name, and the constructor gets its
  // two widgets from the test.
  lua(R"(
    songs, buttons = {}, {}
    Host.replace(Host.MonoToScript, 'RegisterFunction', function(_, name, pressed) buttons[name] = pressed end)
    Host.replace(Host.GUIMusicEditMain, '.ctor', function(screen) screen.m_ProgressCol, screen.m_AccountLabel = panel, account end))");
  lua("Host.GUIMusicEditMain()");  // no script keeps it
  Engine::runFrame(0);
  // The collection would take the screen if nothing but scripts could hold it. The panel is
  // switched off first, so finding it on shows that the button still reached its screen.
  lua("collectgarbage() panel.enabled = false buttons['GUIMusicEditMain.ClickDownload'](nil)");
  EXPECT_TRUE(panel.get_enabled());
  // TearDown doesn't undo these two, and they would change the screens of later tests.
  lua("Host.replace(Host.MonoToScript, 'RegisterFunction', nil) Host.replace(Host.GUIMusicEditMain, '.ctor', nil)");
}

TEST_F(MusicEdit, AWrongLoginIsToldInTheLogAndNowhereElse) {
  const std::string own = AssetPath::GetInstance()->GetAssetDownloadSaveDirectoryRoot() + "UserTextData/";
  FileIO::get_Instance()->CheckOrCreateDirectory(own);
  FileIO::get_Instance()->WriteToFile(own + "DynamicMusicData_7_TxtPKG.txt", {'x'});
  // Lua turns the escapes into a real line break. FTP commands end at one, so the rest of the
  // password would be a command of its own. The part before it is the right password, so cutting
  // it there would log in.
  const std::pair<const char*, const char*> cases[] = {{"guessed", "denied"}, {"secret_1\\r\\nguessed", "line break"}};
  for (auto& [password, told] : cases) {
    // Otherwise the second case would find the message of the first.
    heard.lines.clear();
    lua("edit:StartUpload('author_1', '" + std::string(password) + "', 7)");
    for (int i = 0; i < 2000 && heard.lines.empty(); ++i) {
      Engine::runFrame(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_TRUE(heard.has(told)) << heard.lines;
    // The log may tell of the failure, but not repeat the password.
    EXPECT_FALSE(heard.has("guessed"));
  }
  // Neither attempt got as far as sending a file.
  EXPECT_EQ(server.output().find("STOR"), std::string::npos);
}

TEST_F(MusicEdit, SaysWhatBecameOfAnUpload) {
  lua("Host.replace(Host.MessageBox, 'CreateMsgBox', function(_, text) said = text return 1 end)");
  // The order counts, because the last case uses the answer that the third has made. An absent
  // file and an absent answer are told apart, and a status is named in words.
  const std::pair<const char*, const char*> cases[] = {
      {"edit:StartUpload('author_1', '', 99)", "Error! File [DynamicMusicData_99_TxtPKG.txt] not exists!"},
      {"edit:PostFileCallback(nil)", "Upload Error!"},
      {"answer = Host.URLParams() answer.StatusCode = 404 edit:PostFileCallback(answer)", "Upload Error! Code = NotFound"},
      {"answer.StatusCode, answer.Param = 200, 12 edit:PostFileCallback(answer)", "Upload Success! MusicId = 12"},
  };
  // The text said last stays until the next message. As all four differ, a call that says nothing
  // fails too.
  for (auto& [call, said] : cases) EXPECT_EQ(lua(std::string(call) + " return said"), said);
  lua("Host.replace(Host.MessageBox, 'CreateMsgBox', nil)");
}

}  // namespace
}  // namespace dance
