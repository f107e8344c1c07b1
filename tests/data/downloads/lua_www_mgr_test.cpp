/*
 * Checks the numbered download slots of LuaWWWMgr, which scripts create with an address and a kind
 * and then ask for progress, bytes, text or a decoded asset. A local server supplies a picture, an
 * archive, a stalled reply, an error and plain text. The slots live in a singleton, so TearDown
 * calls Init before it closes the VM. Failures show in two ways: a failed download marks its slot,
 * while content of the wrong kind is logged when the asset is asked for.
 */
#include "data/downloads/lua_www_mgr.h"

#include <numeric>

#include "engine/drawing/picture_files.h"
#include "engine/requests/fault_server.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/bytes/file_io.h"
#include "heard_log.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

class DownloadSlots : public testing::Test {
 protected:
  void SetUp() override { setGlobal("www", LuaWWWMgr::get_Instance()); }
  void TearDown() override {
    LuaWWWMgr::Instance->Init();
    vm::close();
  }
  static void finish(int id) {
    EXPECT_TRUE(framesUntil([&] { return LuaWWWMgr::Instance->IsDone(id) == 1; }));
  }
  // The one coloured pixel lies in the last column and the second row, so a picture that was
  // mirrored or had its sides swapped would not pass.
  static std::string png() {
    const auto picture = make<Picture>(3, 2);
    picture->SetPixel(2, 1, {1, 0, 0, 1});
    const Bytes file = encodePng(*picture);
    return {file.begin(), file.end()};
  }
  /// Makes an archive with one empty file.
  static std::string bundle() {
    // This is a tar header of 512 bytes: the name at 0, the size in octal at 124, the checksum at
    // 148 and the file type at 156. The checksum counts its own field as eight spaces, so they
    // have to be in place before the sum.
    std::string header(512, '\0');
    header.replace(0, 8, "song.txt"), header.replace(124, 11, "00000000000"), header.replace(148, 8, "        ");
    header[156] = '0';
    char sum[8];
    std::snprintf(sum, sizeof sum, "%06o", unsigned(std::accumulate(header.begin(), header.end(), 0)));
    // Copies six octal digits and the closing zero; the eighth character stays a space. The 1024
    // zero bytes are the two empty blocks that end an archive.
    return header.replace(148, 7, sum, 7) + std::string(1024, '\0');
  }
  // The picture is encoded once, when the fixture is built, and the archive for each request. The
  // test for /none looks at the beginning because the target includes the query.
  FaultServer server{[picture = png()](const FaultServer::Request& r) -> FaultServer::Reply {
    if (r.target == "/picture") return {.body = picture};
    if (r.target == "/bundle") return {.body = bundle()};
    if (r.target == "/half") return {.body = std::string(100, 'x'), .sent = 50, .silent = true};
    return {.body = "song", .status = r.target.starts_with("/none") ? 404 : 200};
  }};
};

TEST_F(DownloadSlots, GiveTheirAnswerOnceItIsWhole) {
  const std::string at = "'" + server.address;
  // Slot 1 is taken when the second call comes, so that call changes nothing. Both addresses
  // answer song, and only the Url below tells them apart.
  lua("www:CreateWWW(1, " + at + "/song', 3) www:CreateWWW(1, " + at + "/other', 3)");
  finish(1);
  EXPECT_EQ(lua("return www:Bytes(1), www:Text(1), www:Url(1), www:Error(1), www:Progress(1), www:Size(1)"),
            "song song " + server.address + "/song 0 1.0 4");
  EXPECT_EQ(LuaWWWMgr::Instance->LocalCRC(1), CRCUtility::GetStreamCrcInt({'s', 'o', 'n', 'g'}));
  const TempFolder folder;
  EXPECT_TRUE(FileIO::get_Instance()->WriteToFile2(folder / "song", 1));
  EXPECT_EQ(std::filesystem::file_size(folder / "song"), 4u);

  lua("www:CreateWWW(2, " + at + "/half', 3)");
  EXPECT_TRUE(framesUntil([&] { return LuaWWWMgr::Instance->BytesDownloaded(2) == 50; }));
  // At 50 of 100 bytes the progress is 0.5, but bytes and text are held back until the reply is
  // whole.
  EXPECT_EQ(lua("return www:IsDone(2), www:Progress(2), www:Bytes(2), www:Text(2)"), "0 0.5 nil ");
  lua("www:DelWWW(2)");
  EXPECT_EQ(LuaWWWMgr::Instance->BytesDownloaded(2), 0);

  lua("www:CreateWWW(3, " + at + "/picture', 1)");
  finish(3);
  const auto picture = dynamic_cast<Picture*>(LuaWWWMgr::Instance->Texture(3));
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->get_width(), 3);
  EXPECT_EQ(picture->GetPixel(2, 1).r, 1);
  // Asking again gives the same object and does not decode the file a second time.
  EXPECT_EQ(LuaWWWMgr::Instance->Texture(3), picture);
  const Shared<Texture> kept = picture;
  lua("www:Destory(3) www:Destory(1)");
  // The reference is empty although the test still holds it: Destory ends the picture itself, not
  // just the slot's hold on it.
  EXPECT_FALSE(kept);

  lua("www:CreateWWW(4, " + at + "/bundle', 0)");
  finish(4);
  const auto* bundle = LuaWWWMgr::Instance->AssetBundle(4);
  ASSERT_TRUE(bundle);
  EXPECT_EQ(bundle->names(), std::vector<std::string>{"song.txt"});
}

TEST_F(DownloadSlots, TellFailures) {
  const std::string url = server.address + "/none?token=abc";
  LuaWWWMgr::Instance->CreateWWW(1, url, 3, "");
  finish(1);
  LuaWWWMgr::Instance->CreateWWW(2, "", 3, "");
  HeardLog log;
  // Slot 2 has an empty address and is logged as Null. Slot 3 was never created and adds no line.
  lua("www:LoadFailedLog(1, 'hat') www:LoadFailedLog(2, 'shoe') www:LoadFailedLog(3, 'none')");
  EXPECT_EQ(log.lines, "LoadAsset error : Name [hat] : the server answered with status 404 , Url : " + server.address +
                           "/none?token=***\nLoadAsset error : Name [shoe] :  , Url : Null\n");
  // A failed slot gives no address, bytes or checksum to scripts, and the log shows the address
  // with the token's value masked.
  EXPECT_EQ(lua("return www:Error(1), www:Url(1), www:Bytes(1), www:LocalCRC(1), www:AssetBundle(1)"), "1  nil 0 nil");
  // A slot made with an empty address answers like one that does not exist.
  EXPECT_EQ(lua("return www:IsDone(2), www:Error(2), www:Url(2), www:IsDone(3), www:Text(3), www:Texture(3)"), "0 0  0  nil");

  const std::string song = server.address + "/song?token=";
  // The text song is neither a bundle, a picture nor a sound, but the download itself succeeds for
  // the three kinds. The failure comes when the asset is asked for.
  for (int kind : {0, 1, 2}) {
    LuaWWWMgr::Instance->CreateWWW(10 + kind, song + "abc", kind, "");
    finish(10 + kind);
  }
  log.lines.clear();
  EXPECT_EQ(lua("return www:AssetBundle(10), www:Texture(11), www:GetAudioClipCompressed(12)"), "nil nil nil");
  for (auto* what : {"the bundle can not be opened", "this is neither a PNG nor a JPEG file", "the MPEG sound can not be read"})
    EXPECT_TRUE(log.has(song + "***: " + what)) << log.lines;
}

}  // namespace
}  // namespace dance
