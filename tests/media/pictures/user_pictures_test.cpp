// Players' pictures: how they are kept and sent, and what scripts are told.
#include <filesystem>

#include "engine/engine.h"
#include "engine/part_file.h"
#include "engine/requests/fault_server.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"
#include "foundation/bytes/open_file.h"
#include "foundation/paths/asset_path.h"
#include "foundation/paths/config_update.h"
#include "media/pictures/user_pic_uploader_tools.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

// Each test stores into its own temporary folder. The system facts and the shared AssetPath
// outlive a test, so SetUp swaps both and TearDown puts them back.
struct UserPictures : testing::Test {
  void SetUp() override {
    before = std::exchange(systemFacts.persistentPath, folder.path);
    // Uses a new AssetPath, as the shared one may remember another test's folder.
    lua("local own = Host.AssetPath() Host.replace(Host.AssetPath, 'GetInstance', function() return own end)");
    setGlobal("tools", &SceneObject::create("Tools").add<UserPicUploaderTools>());
    lua("P, data = Host.UserPicUploaderTools, Host.UserPicData() data.texture2D, data.quality, data.name = Picture(8, 4), 80, 'a_1'");
  }
  void TearDown() override {
    Engine::clear();
    lua("Host.replace(Host.AssetPath, 'GetInstance', nil)");
    systemFacts.persistentPath = before;
  }
  /// Returns the names and sizes of the stored pictures.
  static std::string kept() {
    // Tells "no folder" from an empty folder, which gives an empty text, so a test can see that a
    // refused picture did not even create the directory. The order of a directory's files is not
    // fixed, so the checks here expect one file at most.
    std::string all;
    const std::string pictures = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERPIC);
    if (!fs::exists(pictures)) return "no folder";
    for (auto& file : fs::directory_iterator(pictures)) all += file.path().filename().string() + " " + std::to_string(file.file_size()) + ";";
    return all;
  }
  const TempFolder folder;
  std::string before;
};

TEST_F(UserPictures, AreKeptUnderPlainNamesAndNeverReplaced) {
  // Refused are names with a slash, a line break or nothing in them, a missing name, and data that
  // is missing, empty or longer than 1,048,576 bytes. The last length tried is one byte over.
  for (auto* refused : {"'../x', 'abc'", "'a/b', 'abc'", "'', 'abc'", "'x', ''", "'x', nil", "nil, 'abc'", "'x', ('x'):rep(1048577)", "'a\\nb', 'abc'"}) {
    lua("P.SaveUserPicToFile(" + std::string(refused) + ")");
    EXPECT_EQ(kept(), "no folder") << refused;
  }
  // Exactly 1,048,576 bytes are still accepted. The second save under the same name changes
  // nothing, as the size stays the same.
  lua("P.SaveUserPicToFile('most', ('x'):rep(1048576)) P.SaveUserPicToFile('most', 'other')");
  EXPECT_EQ(kept(), "most.bytes 1048576;");
}

TEST_F(UserPictures, StopNoScriptWhereTheyCanNotBeKept) {
  const std::string pictures = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERPIC);
  makeFolderFor(pictures);
  replaceFile(pictures, Bytes{'x'});  // a file in the folder's place
  gameClock.time += 31;               // the stored pictures are only checked every 30 seconds
  // A script error would end the chunk before its return, so 'goes on' shows that the failed save
  // raised none.
  EXPECT_EQ(lua("P.SaveUserPicToFile('a', 'abc') return 'goes on'"), "goes on");
  std::filesystem::remove(pictures);
}

TEST_F(UserPictures, GoToTheServerInAForm) {
  // Answers "1" if the body has the form part with this name, file name and type, followed after
  // the blank line by FF D8, the bytes with which a JPEG begins. Otherwise it answers "0".
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    return {.body = std::to_string(r.body.find("name=\"PictureData\"; filename=\"a_1.bytes\"\r\nContent-Type: UserPicture\r\n\r\n\xff\xd8") != std::string::npos)};
  });
  setGlobal("address", server.address + "/");
  // The picture is encoded and saved first, and the upload runs as a routine over the following
  // frames. So the stored file can be compared with data.data at once, while the upload needs
  // framesUntil.
  lua("Host.replace(P, 'processTextureImpl', nil) Host.replace(Host.ConfigUpdate, 'GetPicUploadURLServer', function() return address .. 'upload.do' end)"
      "tools:SaveTextureCoroutine(data) tools:startRoutine(tools:UploadToServer(data)) www = data.UploadWWW");
  EXPECT_EQ(kept(), "a_1.bytes " + lua("return #data.data") + ";");
  EXPECT_TRUE(framesUntil([] { return lua("return www:IsUploadDone()") == "true"; }));
  EXPECT_EQ(lua("return www:IsUploadError(), www:GetUploadProgress(), www:GetWWW():text()"), "false 1.0 1");
  // After ReleaseWWW the upload is back in its first state: neither done nor failed, with no
  // request and no progress.
  EXPECT_EQ(lua("www:ReleaseWWW() return www:IsUploadDone(), www:IsUploadError(), www:GetWWW(), www:GetUploadProgress()"), "false false nil 0.0");
  // The server ends with this test, so its address must not stay behind for others.
  lua("Host.replace(Host.ConfigUpdate, 'GetPicUploadURLServer', nil)");
}

TEST_F(UserPictures, ThatTakeTooLongHaveFailed) {
  // The server never answers, so nothing but the time limit can end the request.
  FaultServer server([](const FaultServer::Request&) -> FaultServer::Reply { return {.silent = true}; });
  const auto request = WebRequest::send({.url = server.address, .method = "POST"});
  setGlobal("request", request);
  EXPECT_EQ(lua("www = data.UploadWWW www:SetWWW(request) www:CheckTimeOut() return www:IsUploadDone()"), "false");
  gameClock.realTime += 13;
  // Once the limit has passed, the upload counts as done and failed, lets go of its request and
  // cancels it. The script still holds the request and can read why it ended.
  EXPECT_EQ(lua("www:CheckTimeOut() return www:IsUploadDone(), www:IsUploadError(), www:GetWWW(), request:error()"), "true true nil cancelled");
  // Without a request, scripts say how the upload ended. A time limit that was never set counts as passed.
  EXPECT_EQ(lua("w = Host.PictureUploadWWW() w:OnHttpUploadFinish(false) w:CheckTimeOut() return w:IsUploadDone(), w:IsUploadError()"), "true false");
  EXPECT_EQ(lua("w = Host.PictureUploadWWW() w:CheckTimeOut() return w:IsUploadDone(), w:IsUploadError()"), "true true");
}

}  // namespace
}  // namespace dance
