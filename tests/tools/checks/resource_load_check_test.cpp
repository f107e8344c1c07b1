/*
 * Loads small bundles from a temporary folder and follows the work through the log. The fixture
 * writes the bundles and the list of names, then starts the component with them; the tests send it
 * messages or call its methods from Lua. Loading needs both engine frames and real time, so the
 * tests run frames with short sleeps between them until the awaited result is there.
 */
#include "tools/checks/resource_load_check.h"

#include <fstream>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "script.h"
#include "temp_folder.h"
#include "zipped.h"

namespace dance {
namespace {

class BundlesWithoutEnd : public testing::Test {
 protected:
  void SetUp() override {
    const std::filesystem::path folder = package / "StreamingAssets/AssetBundlesWeb/Player";
    std::filesystem::create_directories(folder);
    for (auto* name : {"hat", "shoe", "wig"}) {
      // Each bundle holds one text file named after it, so "hat" contains hat.txt.
      const Bytes bundle = zipped({{std::string(name) + ".txt", name}});
      std::ofstream(folder / name) << asText(bundle);
    }
    systemFacts.platform = RunningPlatform::Linux;
    systemFacts.dataPath = package.path;
    auto& object = SceneObject::create("Tool");
    check = &object.add<ResourceLoadCheck>();
    check->playerTextAsset = make<TextAsset>();
    // The list mixes both kinds of line ends and closes with one, which must not count as a fifth
    // name. No bundle is written for "missing", so one load is bound to fail.
    const std::string_view names = "hat\r\nshoe\nmissing\r\nwig\r\n";
    check->playerTextAsset->bytes.assign(names.begin(), names.end());
    lua("Host.replace(Host.ResourceLoadCheck, 'StopFollow', nil)");  // gives scripts access to the private fields used below
    setGlobal("check", check);
    Engine::runFrame(0);
  }
  void TearDown() override {
    Engine::clear();
    systemFacts = {};
  }
  /// Runs frames of a tenth of a second until the log has the line that many times.
  bool says(const std::string& line, int times = 1) const {
    // Gives up after 3000 frames, which are 300 seconds for the engine but may be little more than
    // 3 real ones. The sleep lets work outside the frames get on.
    for (int frame = 0; frame < 3000; ++frame) {
      int found = 0;
      for (auto at = heard.lines.find(line); at != std::string::npos; at = heard.lines.find(line, at + 1)) ++found;
      if (found >= times) return true;
      Engine::runFrame(0.1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }
  const TempFolder package;
  HeardLog heard;
  ResourceLoadCheck* check = nullptr;
};

TEST_F(BundlesWithoutEnd, LoadAtOnceThenInBatchesThenAnew) {
  lua("check.inputPerLoadCount = '3'");
  check->receive("CreateFollow", {});
  // The second start of Id 0 shows that a full cycle has ended and the next has begun.
  ASSERT_TRUE(says("启动流程 Id:0", 2)) << heard.lines;
  std::string steps;
  std::istringstream lines(heard.lines);
  for (std::string line; std::getline(lines, line);)
    if (line.find("流程") != line.npos) steps += line.substr(line.find("流程") - 6) + " ";
  // Step 3 logs its stop before its start; the other steps log them the other way round.
  EXPECT_EQ(steps, "启动流程 Id:0 停止流程 Id:0 启动流程 Id:1 停止流程 Id:1 启动流程 Id:2 停止流程 Id:2 停止流程 Id:3 启动流程 Id:3 启动流程 Id:0 ");
  EXPECT_TRUE(says("LoadAllAssetwig", 4)) << "twice in each cycle";
  EXPECT_FALSE(heard.has("LoadAllAssetmissing"));

  check->receive("StopFollow", {});
  const auto before = heard.lines;
  // Five seconds of engine time without a new line show that the cycle has really stopped.
  for (int frame = 0; frame < 50; ++frame) Engine::runFrame(0.1);
  EXPECT_EQ(heard.lines, before);
}

TEST_F(BundlesWithoutEnd, ScriptsWaitForOneAndMayEndTheOthersMeanwhile) {
  lua("load = Host.LoadResInfo() load.resName = 'hat' load:StartLoadAsset()");
  for (int frame = 0; frame < 100; ++frame) {
    Engine::runFrame(0.1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(lua("load:LoadAllAsset() return load.assetBundle:names()[0]"), "hat.txt");

  // IsDone is asked while the manager goes through its loads, and this replacement unloads them
  // all in the middle of that. The manager must then end with an empty list and without calling
  // the callback, so `ended` stays nil.
  lua(R"(
    all = Host.ResourceLoadManager()
    all:LoadAsset({'hat', 'shoe', 'wig'}, function() ended = true end)
    Host.replace(Host.LoadResInfo, 'IsDone', function() all:UnLoadAsset(true) return true end))");
  for (int frame = 0; frame < 3; ++frame) Engine::runFrame(0.1);
  // The original IsDone is put back before the results are read.
  EXPECT_EQ(lua("Host.replace(Host.LoadResInfo, 'IsDone', nil) return all.isFinish, #all.wwwLoadResInfoFinish, ended"), "true 0 nil");
}

TEST_F(BundlesWithoutEnd, CountNamesAsTheMakerWrote) {
  // Text that is no number gives the limit 100. The limit counts from the front of the list: with
  // 3, asking from index 1 yields the names at 1 and 2, and with 2, asking from index 2 yields
  // none.
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"", "check:GetMaxLoadCount()", "100"},
      {"many", "check:GetMaxLoadCount()", "100"},
      {"2", "check:GetResArray(2, 5).Count", "0"},
      {"3", "check:GetResArray(1, 9).Count", "2"},
      {"9", "check:GetResArray(9).Count", "4"},
      {"-4", "check:GetResArray(1, 3).Count", "0"},
  };
  for (auto& [most, asked, answer] : cases)
    EXPECT_EQ(lua("check.inputMaxLoadCount = '" + std::string(most) + "' return " + asked), answer) << most << ": " << asked;
}

}  // namespace
}  // namespace dance
