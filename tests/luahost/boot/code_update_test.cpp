/*
 * Runs the script update of the client against a small server inside the test, with good, broken,
 * outdated and changing answers. PackUpdate keeps the server's packs in a map and gives the client
 * the same ones as its installed package; a test then changes the map or plants a fault and calls
 * start(), which plays frames until the update is done. The reported steps, the files asked for
 * and the modules handed out afterwards show which way the update went. Calling start() again is
 * like opening the client once more with the files it has stored.
 */
#include <fstream>
#include <map>
#include <set>

#include "data/codec/codec_fixture.h"
#include "engine/preferences.h"
#include "engine/requests/fault_server.h"
#include "engine/system_facts.h"
#include "foundation/bytes/crc_utility.h"
#include "luahost/boot/lua_code_loader.h"
#include "luahost/boot/made_packs.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

TEST(CodeUpdate, ShowsWhyItWaitsAndGoesOnByItself) {
  std::string list;
  // The list has 103 packs, so pack102 is its last line, and its checksum of 7 below shows that
  // the list was read to the end.
  for (int i = 0; i < 103; ++i) list += "pack" + std::to_string(i) + " 7\n";
  const FaultServer::Reply replies[] = {{.status = 500}, {.body = "<html></html>"}, {.body = list + "pack1 7\n"}, {.body = list}};
  std::atomic<std::size_t> asked = 0;
  // The fourth reply is repeated for any later request, since the index stops at 3. So the client
  // can't run past the array, and the count of requests shows whether it asked too often.
  FaultServer server([&](auto&) { return replies[std::min<std::size_t>(asked++, 3)]; });
  lua("Host.replace(Host.ConfigUpdate, 'GetLuaVersionFile', function() return '" + server.address + "/list' end)");

  auto& box = SceneObject::create("Box");
  auto &message = SceneObject::create("Message").add<Label>(), &code = SceneObject::create("Code").add<Label>();
  box.SetActive(false);
  auto* loader = LuaCodeLoader::GetInstance();
  message.startRoutine(loader->DownloadLuaVersionFile(&box, &message, &code));
  std::string shown;
  // Ten times the speed shortens the waits between the attempts, which pass in game time.
  gameClock.timeScale = 10;
  framesUntil([&] {
    // Adds the text only when it differs from what was added last, with "-" for a hidden box. The
    // three bad replies therefore leave just two codes in the result, because a code that stays on
    // the screen is written once.
    if (const std::string now = box.get_activeSelf() ? code.text : "-"; !shown.ends_with(now)) shown += now;
    return shown.ends_with("-") && shown.size() > 1;
  });
  gameClock.timeScale = 1;
  EXPECT_EQ(shown, "-错误码：105错误码：104-");
  EXPECT_EQ(message.text, "网络不稳定，请退出重试");
  EXPECT_EQ(asked, 4u) << "a page, and a list that names a pack twice, are no lists";
  EXPECT_EQ(loader->GetLuaAssetServerCRC("pack102"), 7u);
  // The scene objects go before the script machine is closed, and PackUpdate keeps to the same
  // order.
  Engine::clear();
  vm::close();
}

/// A client whose installed package and server hold a hundred packs of one module each.
struct PackUpdate : testing::Test {
  void SetUp() override {
    // The client's paths are turned to the test's folder before the preferences are read again, so
    // that they come from there. TearDown() resets the facts first and then reads once more, for
    // the same reason.
    systemFacts.dataPath = folder / "package";
    systemFacts.persistentPath = folder / "data";
    preferences::reload();
    gameClock.timeScale = 100;  // the pauses between attempts are in game time
    for (int i = 0; i < 100; ++i) put(LuaCodeLoader::GetLuaAssetName(i), "installed");
    for (auto& row : LuaCodeLoader::LUA_DEF_FILES) put(row[1], "installed");
    // All packs are in the map by now, and the loop below writes the same bytes into the package.
    // So at first the installed files equal the server's, and a test makes an update necessary by
    // calling put().
    for (auto& [name, pack] : served) {
      const std::filesystem::path file = folder / ("package/assets/AssetBundlesAndroid/TxtData/" + name + ".bytes");
      std::filesystem::create_directories(file.parent_path());
      std::ofstream(file, std::ios::binary) << pack;
    }
    setGlobal("saved", folder / "data/TxtData");
    setGlobal("list", server.address + "/versions.txt");
    // The replaced report function adds the step and only the first word of its result to `marks`,
    // as in "0-4 successed, ". start() has to set `marks` to an empty text before the loader runs,
    // or the first report would fail.
    lua(R"(Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return saved end)
      Host.replace(Host.ConfigUpdate, 'GetVersionsTxtFileName', function() return list end)
      Host.replace(Host.BrovaLog, 'ReportDot', function(_, step, result)
        marks = marks .. step .. (result and ' ' .. result:match('%a+') or '') .. ', '
      end))");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
    gameClock = {};
    systemFacts = {};
    preferences::reload();
  }

  /// From now on the server has this pack, whose only module holds the text.
  void put(const std::string& name, const std::string& text) {
    Bytes records;
    append(records, "Lua." + name, text, int(text.size()));
    const Bytes pack = enciphered(lzma_container::pack(records));
    served[name] = {pack.begin(), pack.end()};
  }
  // The list is made from the packs as they are now. A test can therefore keep the text, change a
  // pack with put(), and send a list that no longer fits.
  std::string checksums() const {
    std::string list;
    for (auto& [name, pack] : served) list += name + " " + std::to_string(crc32Of(Bytes(pack.begin(), pack.end()))) + "\r\n";
    return list;
  }
  FaultServer::Reply answer(const std::string& target) {
    const std::lock_guard guard(lock);
    const std::string file = target.substr(target.rfind('/') + 1);
    asked.insert(file);
    // extract takes the fault out of the map, so the next request for the same file gets the true
    // answer. The name was noted in `asked` before, so faulty answers count as requests too.
    if (const auto fault = faults.extract(file)) return {.body = fault.mapped()};
    if (target == "/versions.txt")
      return {"<VersionXML><ResVersion><VL><V>2</V><BV>1</BV><U>" + server.address + "</U></VL></ResVersion></VersionXML>"};
    const std::string data = "/Data_3.3.0.2/AssetBundlesAndroid/";
    if (target == data + "DownConfig/lua_version.txt") return {listed.empty() ? checksums() : listed};
    for (auto& [name, pack] : served)
      if (target == data + "TxtData/" + name + ".bytes") return {pack};
    // A name that is neither a fault, a list nor a known pack ends here, which the client sees as
    // an ordinary missing file.
    return {.status = 404};
  }

  /// Starts the client, and returns the steps that it reported.
  std::string start() {
    lua("marks = ''");
    asked.clear();
    // A new loader knows nothing of the previous start, but the data folder is still there. That
    // makes a second call a second launch and not a continued one.
    loader = make<LuaCodeLoader>();
    auto& screen = SceneObject::create("Screen");
    progress = &screen.add<Slider>();
    errorCode = &screen.add<Label>();
    box = &SceneObject::create("Box");
    bool done = false;
    progress->startRoutine(loader->LoadLuaAsset([&] { done = true; }, progress, box, nullptr, errorCode, false));
    box->SetActive(false);
    boxShown = 0;
    EXPECT_TRUE(framesUntil([&, was = false]() mutable {
      // `was` changes only when the box appears or goes, and the assignment adds 1 for appearing
      // and 0 for going. A box that stays up through many frames therefore counts once.
      if (const bool is = box->get_activeSelf(); is != was) boxShown += was = is;
      return done;
    }));
    EXPECT_FALSE(box->get_activeSelf());
    return lua("return marks");
  }
  std::string module(const std::string& pack) {
    const auto code = loader->GetLuaCode("Lua/" + pack + ".lua");
    return code ? std::string(code->begin(), code->end()) : "none";
  }

  // The folder, the maps and the lock are declared before the server, whose answers use them.
  // Members are destroyed in reverse order, so the server stops before they go.
  const TempFolder folder;
  std::map<std::string, std::string> served;
  std::map<std::string, std::string> faults;  // by file name; each is sent once, instead of the file
  std::string listed;                         // sent instead of the true checksums, unless it is empty
  std::set<std::string> asked;
  int boxShown;  // how often the message box appeared
  std::mutex lock;
  FaultServer server{[this](const FaultServer::Request& request) { return answer(request.target); }};
  Shared<LuaCodeLoader> loader;
  Slider* progress;
  Label* errorCode;
  SceneObject* box;
};

TEST_F(PackUpdate, FetchesWhatTheServerHasNewer) {
  put("resource7_txtpkg", "new");
  put("messagedefines.def", "new");
  EXPECT_EQ(start(), "0-2, 0-3, 0-4 successed, 0-5 successed, 0-6 successed, ");
  // Of more than a hundred packs only the two changed ones are asked for, beside the two lists.
  const std::set<std::string> needed{"versions.txt", "lua_version.txt", "resource7_txtpkg.bytes", "messagedefines.def.bytes"};
  EXPECT_EQ(asked, needed);
  EXPECT_EQ(module("resource7_txtpkg"), "new");
  EXPECT_EQ(module("resource7_txtpkg"), "none") << "each is handed out once";
  EXPECT_EQ(module("resource99_txtpkg"), "installed");
  EXPECT_EQ(module("messagedefines.def"), "none") << "schemas are no modules";
  EXPECT_EQ(loader->GetLuaAssetServerCRC("other"), 0u);

  // On the second start the installed packs are not unpacked again, so step 0-3 is absent. The
  // stored packs fit the list, so the two lists are all that is asked for.
  EXPECT_EQ(start(), "0-2, 0-4 successed, 0-5 successed, 0-6 NoUpdate, ");
  EXPECT_EQ(asked.size(), 2u);
  EXPECT_EQ(module("resource7_txtpkg"), "new");
  EXPECT_EQ(progress->get_value(), 1);
}

TEST_F(PackUpdate, AsksAgainUntilAGoodAnswerComes) {
  // This first start stores the packs. In the cases below nothing is left to fetch, so the only
  // failure in the steps comes from the planted answer.
  start();
  const struct {
    const char *answer, *code;
  } cases[] = {
      {"", "103"},
      {"<html></html>", "102"},
      {"<VersionXML><ResVersion></ResVersion></VersionXML>", "101"},
      {"<VersionXML><ResVersion><VL><V>2</V><BV>1</BV><U>ht", "102"},
  };
  for (auto& c : cases) {
    // The fault is sent once. The client reports a failure, waits, asks again and gets the true
    // list, while the code of the failure can still be read in the label.
    faults["versions.txt"] = c.answer;
    EXPECT_EQ(start(), "0-2, 0-4 failed, 0-4 successed, 0-5 successed, 0-6 NoUpdate, ");
    EXPECT_EQ(errorCode->text, std::string("错误码：") + c.code);
  }
  put("resource7_txtpkg", "new");
  faults["resource7_txtpkg.bytes"] = "an error page";
  EXPECT_EQ(start(), "0-2, 0-4 successed, 0-5 successed, 0-6 failed, 0-6 successed, ");
  EXPECT_EQ(errorCode->text, "错误码：106");
  EXPECT_EQ(module("resource7_txtpkg"), "new");
}

TEST_F(PackUpdate, ReadsTheListAgainWhenTheServerGetsNewPacks) {
  start();
  put("resource7_txtpkg", "new");
  // The list is made while the pack still says "new", and the pack changes after that. The client
  // gets bytes that do not fit the first list, fails twice, and then reads the list again; by now
  // the server sends the true one, and the pack fits.
  faults["lua_version.txt"] = checksums();
  put("resource7_txtpkg", "newer");
  EXPECT_EQ(start(), "0-2, 0-4 successed, 0-5 successed, 0-6 failed, 0-6 failed, 0-5 successed, 0-6 successed, ");
  EXPECT_EQ(module("resource7_txtpkg"), "newer");
}

TEST_F(PackUpdate, RunsOneVersionWhenTheServerGetsNewPacks) {
  start();
  put("resource7_txtpkg", "new");
  faults["lua_version.txt"] = checksums();
  put("resource7_txtpkg", "newer");
  // The first list names the old version of this pack, so the client has no reason to fetch it
  // then. Only the second list shows that it has changed, and the client must compare all packs
  // again, or it would run modules from two versions.
  put("resource3_txtpkg", "newer");  // the client still has the one from the first list
  start();
  EXPECT_EQ(module("resource3_txtpkg") + module("resource7_txtpkg"), "newernewer");
}

TEST_F(PackUpdate, TakesWhatTheServerKeepsServingInPlaceOfWhatItLists) {
  start();
  const auto old = served;
  for (auto* name : {"resource7_txtpkg", "messagedefines.def"}) put(name, "new");
  // The list is made for "new", but the server goes on to send "stale", and `listed` keeps it from
  // ever sending a list that fits. The client must end its waiting and use what it gets.
  const std::string list = checksums();
  served = old;
  for (auto* name : {"resource7_txtpkg", "messagedefines.def"}) put(name, "stale");
  listed = list;
  // The second start must ask for the pack again. If the stale one had been stored as if it were
  // the listed one, the client would not notice when the server is put right.
  for (int i = 0; i < 2; ++i) {
    start();
    EXPECT_EQ(module("resource7_txtpkg"), "stale");
    EXPECT_EQ(boxShown, 1) << "it stays up and does not blink";
    EXPECT_TRUE(asked.contains("resource7_txtpkg.bytes")) << "it is not stored as current";
  }
}

TEST_F(PackUpdate, RunsWhatItCanNotStore) {
  constexpr int messages = 2;
  const Bytes schema = enciphered(lzma_container::pack(definitions({{"Welcome", {{1, ThriftType::String, "Text"}}}})));
  // The other tests fill this pack with plain text, but here it has to hold a real definition,
  // because the test goes on to read the message "Welcome" from it.
  served["messagedefines.def"] = {schema.begin(), schema.end()};
  // An ordinary file stands at the folder's path, so no pack can be stored below it. The modules
  // and the schema must then come from memory.
  std::ofstream(folder / "data") << "stands where the folder should be";
  EXPECT_EQ(start(), "0-2, 0-3, 0-4 successed, 0-5 successed, 0-6 successed, ");
  EXPECT_EQ(module("resource7_txtpkg"), "installed");
  ThriftCodeSet::clear();
  // No file can exist at this path, since its parent is a file. The set was cleared just before,
  // so if it is filled now, the schema was found without the disk.
  ThriftReadWrite::AddThriftDefFilePath(folder / "data/TxtData/messagedefines.def.bytes", messages);
  ASSERT_TRUE(ThriftCodeSet::of(messages)) << "without it nobody can speak to the game server";
  EXPECT_TRUE(ThriftCodeSet::of(messages)->find("Welcome"));
  ThriftCodeSet::clear();
}

TEST_F(PackUpdate, TakesTheInstalledPacksInEditionsWithoutUpdate) {
  lua("Host.replace(CommonDefines, 'IsNoUpdateVersion', function() return true end)");
  put("resource7_txtpkg", "new");
  // The server has something newer and must not be asked at all. Step 0-3 appears in both starts,
  // unlike in an edition with updates, where the second start leaves it out.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(start(), "0-2, 0-3, ");
    EXPECT_TRUE(asked.empty());
    EXPECT_EQ(module("resource7_txtpkg"), "installed");
  }
}

}  // namespace
}  // namespace dance
