// The client program starts with a game that the pack tool made, and talks to the server program.
#include <gtest/gtest.h>

#include <fstream>
#include <future>

#include "engine/drawing/picture_files.h"
#include "foundation/bytes/open_file.h"
#include "packed_game.h"
#include "temp_folder.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

// The packed game and the server's files are made once for the suite, and the tests only add
// folders of their own beside them. Each test starts the real client as a process of its own and
// judges it by exit status, output and files.
struct Client : testing::Test {
  /// Almost every pack has some of the game's 200 parts. Each part returns its build: 1 in the installed package, 2 for the 30
  /// that are newer on the server. So an update brings about a quarter of the packs.
  static void SetUpTestSuite() {
    // This path is kept in memory on Linux, so the many small files never go to a disk.
    // TearDownTestSuite deletes the object, and with it the folder.
    folder = new TempFolder("/dev/shm");  // some thousand small files, written over and over
    // The scene names MainLoopScript and Game, which are the script files written below. A changed
    // name has to change in both places.
    write("game/scenes/MainScene_ScenePKG.json", R"({"objects": [{"components": [
      {"class": "MusicPackageLaunch", "m_MainLoop": "MainLoopScript", "m_LuaPackageConfig": {"class": "LuaPackageConfig",
        "m_LuaPackages": [{"class": "LuaPackageInfo", "m_PackageLua": "Game"}]}}]}]})");
    write("game/scenes/Bühne.json", R"({"objects": []})");  // names are UTF-8, even when the device has no language set
    write("game/Lua/PreLoadLibs.lua", "");
    write("game/Lua/MainLoop/MainLoopScript.lua", "MainLoopScript = {Update = function() end}");
    // pcall lets the game go on when a part can't be loaded: the part adds nothing and its error
    // is printed. With 170 parts that return 1 and 30 that return 2 the sum is 230. The sum is
    // printed last, so once it appears the lines about device and display are out too.
    write("game/Lua/Game.lua", R"(Game = {}
      function Game.Init()
        local sum = 0
        for i = 1, 200 do
          local good, part = pcall(require, 'Lua.Part' .. i)
          if good then sum = sum + part else print(part) end
        end
        print('device ' .. ChannelSdkController.GetIOSUdid())
        print('display ' .. tostring(os.getenv 'WAYLAND_DISPLAY'))
        print('the parts make ' .. sum)
      end)");
    for (int i = 1; i <= 200; ++i) write("game/Lua/Part" + std::to_string(i) + ".lua", "return 1");
    for (int i = 1; i <= 30; ++i) write("newer/Lua/Part" + std::to_string(i) + ".lua", "return 2");
    pack({"--package", *folder / "package", *folder / "game"});
    // The folder of newer parts is named after the game's, and its files take the place of those
    // with the same names. The installed package above is made without it, so an update is needed
    // to get from 200 to 230.
    pack({"--server", *folder / "served", *folder / "game", *folder / "newer"});
    ::unsetenv("DISPLAY");
    ::unsetenv("WAYLAND_DISPLAY");
  }
  static void TearDownTestSuite() { delete folder; }

  static void write(const std::string& name, std::string_view text) {
    // Missing parent folders are made on the way, and a file that exists is overwritten.
    const fs::path file = *folder / name;
    fs::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }
  /// A client that plays for one frame and stores its files under `data`.
  struct Player : Program {
    // with() is static because it runs before the base class, and so the object, is built.
    Player(const Server& server, const std::string& data, const Arguments& more = {}) : Program("client", with(server, data, more)) {}
    static Arguments with(const Server& server, const std::string& data, const Arguments& more) {
      // The extra arguments come after these. Some tests repeat --package, --data or --frames
      // there and count on the later one to win.
      Arguments all{"--server", server.address(), "--package", *folder / "package", "--data", *folder / data, "--frames", "1"};
      all.insert(all.end(), more.begin(), more.end());
      return all;
    }
  };
  // end() comes first, so the output is complete when it is searched. The line break after the sum
  // keeps a longer number from matching.
  static void expectPlays(Player& player, const std::string& sum = "230") {
    EXPECT_EQ(player.end(), 0) << player.output();
    EXPECT_NE(player.output().find("the parts make " + sum + "\n"), std::string::npos) << player.output();
  }

  inline static TempFolder* folder;
};

// All these faults meet the client in a single run, and it still has to reach the full sum. The
// six lines looked for in the log show that the faults really took place and were noticed, because
// the sum alone would also be right without them.
TEST_F(Client, StartsThroughEveryFaultOfTheServer) {
  const Server server({*folder / "served", "--fault", "refuse:versions_:2", "--fault", "cut:versions_:1",
                       "--fault", "page:lua_version:1", "--fault", "change:resource4_:1", "--fault",
                       "short:resource5_:1", "--fault", "page:resource9_:1"});
  Player player(server, "faults");
  expectPlays(player);
  const std::string log = player.output();
  for (auto* line : {"==> Download Version File Error : ", "the version list was cut off",
                     "Lua version txt file data error.", "Retry : resource4_txtpkg - error = not the bytes",
                     "Retry : resource5_txtpkg", "Retry : resource9_txtpkg"})
    EXPECT_NE(log.find(line), std::string::npos) << line;
}

// The second call adds data for build 3.4.0 to the same server folder, made from the old parts
// alone. A client that took those would reach only 200, so the 230 shows that it kept to the data
// for its own build.
TEST_F(Client, KeepsItsScriptsWhenThereAreNewOnesForANewerBuild) {
  pack({"--server", *folder / "builds", *folder / "game", *folder / "newer"});
  pack({"--server", *folder / "builds", "--build", "3.4.0", "--data", "7", *folder / "game"});
  const Server server({*folder / "builds"});
  Player player(server, "builds");
  expectPlays(player);
}

// Part 7 is one of the newer ones and would add 2. Its refusal is caught by pcall in Game.Init, so
// the sum is 230 - 2 = 228.
TEST_F(Client, RefusesAChangedModuleAndRunsTheRest) {
  pack({"--server", *folder / "spoiled", "--spoil", "Lua.Part7", *folder / "game", *folder / "newer"});
  const Server server({*folder / "spoiled"});
  Player player(server, "spoiled-data");
  expectPlays(player, "228");
  EXPECT_TRUE(player.says("Lua/Part7.lua has invalid signature!"));
}

TEST_F(Client, OpensTheInstalledSceneWhenTheDownloadedOneIsDamaged) {
  // One bit in the middle of a good scene is flipped, and the result is put where the client keeps
  // downloaded scenes. The log line shows that the client did turn to this file, so the run did
  // not succeed merely by overlooking it.
  Bytes scene = readFile(*folder / "package/assets/AssetBundlesAndroid/Scene/mainscene_scenepkg.bytes");
  scene[scene.size() / 2] ^= 1;
  write("scene/AssetBundlesAndroid/Scene/mainscene.bytes", {reinterpret_cast<const char*>(scene.data()), scene.size()});
  const Server server({*folder / "served"});
  Player player(server, "scene");
  expectPlays(player);
  EXPECT_TRUE(player.says("Use OutSide Scene."));
}

TEST_F(Client, FollowsItsDataFolder) {
  const Server server({*folder / "served"});
  Player first(server, "first");
  expectPlays(first);
  // The second client finds the first one's files under a new path. If a stored path were
  // absolute, it would unpack again or make the old folder anew, and the checks below look for
  // both.
  fs::rename(*folder / "first", *folder / "moved");
  std::string address = server.address();
  address.pop_back();  // the last "/" may be missing
  Player second(server, "moved", {"--server", address});
  expectPlays(second);
  EXPECT_EQ(second.output().find("Extract"), std::string::npos) << "everything is there";
  EXPECT_FALSE(fs::exists(*folder / "first"));
  // Takes the text from "device " to the end of that line. If no such line was printed, substr
  // throws and the test fails.
  const auto device = [](const Player& player) {
    const std::string all = player.output(), line = all.substr(all.find("device "));
    return line.substr(0, line.find('\n'));
  };
  EXPECT_EQ(device(first), device(second));
  // "device " has 7 characters, so more than 30 means an identifier of at least 24. Without this
  // check two empty identifiers would count as equal.
  EXPECT_GT(device(first).size(), 30u);
}

TEST_F(Client, HasADisplayIfItIsToldToDrawOffscreen) {
  const Server server({*folder / "served"});
  const std::pair<const char*, const char*> wanted[] = {{"WAYLAND_DISPLAY", "nowhere"}, {"SDL_VIDEODRIVER", "offscreen"}};
  // A child process gets the environment as it is when it starts, so the variables are set just
  // before and taken back right after. The other tests count on there being no display.
  for (auto& [name, value] : wanted) ::setenv(name, value, 1);
  Player player(server, "offscreen");
  for (auto& [name, value] : wanted) ::unsetenv(name);
  expectPlays(player);
  EXPECT_TRUE(player.says("display nowhere\n")) << "or the tour would play in the player's account";
}

TEST_F(Client, DrawsOffscreenIfTheChosenDriverHasNoDisplay) {
  const Server server({*folder / "served"});
  ::setenv("SDL_VIDEODRIVER", "wayland", 1);
  // SetUpTestSuite has removed WAYLAND_DISPLAY, so the driver that is asked for has nothing to
  // connect to, and the client must still play its frame and exit with 0.
  Player player(server, "undisplayed");
  ::unsetenv("SDL_VIDEODRIVER");
  expectPlays(player);
}

TEST_F(Client, SaysWhyItCanNotPlay) {
  const auto file = *folder / "served/versions_android_b.txt";
  const std::pair<Arguments, std::string> cases[] = {
      {{"--package", folder->path, "--data", file}, "can't create the data folder " + std::string(file) + ": Not a directory\n"},
      {{"--package", "/nowhere"}, "there is no installed package in /nowhere\n"},
      {{"--platform", "toaster"}, "unknown platform toaster\nclient --help shows the options\n"},
  };
  // The output is compared as a whole, so the client may print nothing but the reason. In the
  // first case the data folder's path is that of an ordinary file.
  for (auto& [arguments, reason] : cases) {
    Program client("client", arguments);
    EXPECT_NE(client.end(), 0);
    EXPECT_EQ(client.output(), "client: " + reason);
  }
}

TEST_F(Client, OpensAMakersSceneWithoutServerAndScripts) {
  const std::pair<std::string, std::string> cases[] = {{"Bühne", ""}, {"Nowhere", "client: there is no scene Nowhere\n"}};
  for (auto& [scene, reason] : cases) {
    // No server is named here. An empty reason fits the end of any output, so the good case rests
    // on the exit status, and the other one on its message as well.
    Program client("client", {"--platform", "linux", "--package", *folder / "package", "--data", *folder / "tool", "--frames", "1", "--scene", scene});
    EXPECT_EQ(client.end(), reason.empty() ? 0 : 1) << client.output();
    EXPECT_TRUE(client.output().ends_with(reason)) << client.output();
  }
}

TEST_F(Client, StartsAfterAKillAtAnyMomentOfTheUpdate) {
  using clock = std::chrono::steady_clock;
  const Server server({*folder / "served"});
  // A client is killed some time after its update has begun, and a second one then starts on the
  // same data folder. Whatever half-written files the first has left, the second must reach the
  // full sum.
  const auto killed = [&](int i, clock::duration after) {
    const std::string data = "killed" + std::to_string(i);
    Player first(server, data);
    first.says("==> Load Lua Asset...");
    std::this_thread::sleep_for(after);
    first.kill();
    Player second(server, data);
    expectPlays(second);
  };
  // An undisturbed run measures how long the update takes, from its first log line to the sum.
  // says() serves as a wait here, so the two times are taken while the client is running.
  Player whole(server, "whole");
  whole.says("==> Load Lua Asset...");
  const auto start = clock::now();
  whole.says("the parts make");
  const auto update = clock::now() - start;

  constexpr int moments = 20, atOnce = 5;
  // These futures come from std::async, so destroying them waits for their threads. The vector is
  // declared after the server and what the threads refer to, and therefore goes first.
  std::vector<std::future<void>> all;
  for (int first = 0; first < atOnce; ++first)
    all.push_back(std::async(std::launch::async, [&, first] {
      // The 20 moments are spread evenly over the measured time: moment 0 kills at once, and
      // moment 10 halfway through. Five threads share them in steps of five, so the first takes 0,
      // 5, 10 and 15. Each moment has its own data folder, so the clients do not meet.
      for (int i = first; i < moments; i += atOnce) killed(i, update * i / moments);
    }));
}

TEST_F(Client, ShowsDevelopersWhatFailsInScripts) {
  write("console/Lua/Game.lua", R"(Game = {}
    function Game.Init() Host.replace(Host.CommonDefines, 'IsDevVersion', function() return true end) end)");
  // The error is raised in the frame's update, after Game.Init has declared this a developer
  // version. The client must survive it and exit with 0, and the picture it saves then shows the
  // failure.
  write("console/Lua/MainLoop/MainLoopScript.lua", "MainLoopScript = {Update = function() error('an accident') end}");
  pack({"--server", *folder / "console-served", *folder / "game", *folder / "console"});
  const Server server({*folder / "console-served"});
  const auto file = *folder / "console.png";
  Player player(server, "console-data", {"--picture", file});
  EXPECT_EQ(player.end(), 0) << player.output();

  const auto picture = make<Picture>(1, 1, PictureFormat::RGB24);
  decodePicture(readFile(file), *picture);
  int red = 0;
  for (int y = 0; y < picture->get_height(); ++y)
    for (int x = 0; x < picture->get_width(); ++x) {
      const Color c = picture->GetPixel(x, y);
      // The comparison gives 0 or 1, so this counts the pixels that are strongly red with hardly
      // any green or blue. White text or a light background does not count, since its green and
      // blue are high too.
      red += c.r > 0.5f && c.g < 0.1f && c.b < 0.1f;
    }
  EXPECT_GT(red, 200) << "the console writes failures in red";
}

/// A guest keeps trying until the server answers, and a player whom the phone knows is greeted by name.
TEST_F(Client, PlaysTheSampleGameWhichLogsIn) {
  // The sample is looked up from the place of the test program itself, two folders above it, so
  // the working directory does not matter.
  const auto sample = fs::read_symlink("/proc/self/exe").parent_path() / "../../sample";
  pack({"--package", *folder / "sample", "--server", *folder / "sample-served", sample});
  Server server({*folder / "sample-served", "--fault", "short:game:1"});
  // The last value says whether the phone's Java side is absent. The guest starts without a phone
  // file, so the log must complain of a missing Java class; the known player brings one, and the
  // log must not. Both use the same data folder, one after the other.
  const std::tuple<std::string, Arguments, bool> players[] = {{"欢迎, 游客!", {}, true}, {"欢迎, 小雨!", {"--phone", sample / "phone.json"}, false}};
  for (auto& [welcome, phone, misses] : players) {
    Arguments more{"--package", *folder / "sample", "--frames", "1000", "--size", "426x240"};
    more.insert(more.end(), phone.begin(), phone.end());
    Player player(server, "sample-data", more);
    EXPECT_TRUE(player.says(welcome)) << player.output();
    EXPECT_TRUE(misses || server.says("GET /geocode 200 \n")) << "the lobby asks for it, once the logo is gone";
    const std::string log = player.output();
    EXPECT_EQ(log.find("Exception:"), std::string::npos) << log;
    EXPECT_EQ(log.find("sdkerr:no Java class") != std::string::npos, misses) << log;
  }
  for (auto* heard : {"message 1 short\n", "POST /log 200 \n"})
    EXPECT_NE(server.output().find(heard), std::string::npos) << server.output();
}

}  // namespace
}  // namespace dance
