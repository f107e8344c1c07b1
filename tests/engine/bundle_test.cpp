/*
 * Opens bundles from zip data in memory and checks how long their assets and scenes can be
 * reached: until the bundle is unloaded or its last holder lets go. Scenes are found by name
 * through loadScene, outside the bundle, so a leftover entry would show there.
 */
#include "engine/bundle.h"

#include <malloc.h>

#include "engine/engine.h"
#include "engine/scene_file.h"
#include "script.h"
#include "zipped.h"

namespace dance {
namespace {

struct Bundles : testing::Test {
  static Shared<AssetBundle> opened(const std::map<std::string, std::string>& files) {
    return AssetBundle::openFromMemory(zipped(files), "a test")->wait();
  }
};

TEST_F(Bundles, GiveTheirAssetsUntilTheyAreUnloaded) {
  const auto bundle = opened({{"a.txt", "one"}, {"b.record", R"({"class": "Material"})"}, {"hall.json", R"({"objects": []})"}});
  setGlobal("b", bundle);
  EXPECT_EQ(lua("all = b:LoadAllAssets() main = b.mainAsset return all.Count, main.text"), "3 one");
  EXPECT_TRUE(loadScene("hall"));
  // With false, assets that were already handed out stay alive. With true, as below, they are
  // destroyed too.
  lua("b:Unload(false)");
  EXPECT_EQ(lua("return #b:names(), main.text, b.mainAsset"), "0 one nil");
  EXPECT_FALSE(loadScene("hall"));

  const auto other = opened({{"a.txt", "two"}});
  setGlobal("b", other);
  EXPECT_EQ(lua("main = b.mainAsset b:Unload(true) return tostring(main)"), "null");
  Engine::clear();
}

TEST_F(Bundles, GoWithTheLastWhoHoldsThem) {
  {
    const auto bundle = opened({{"hall.json", R"({"objects": []})"}});
    EXPECT_TRUE(loadScene("hall"));
  }
  EXPECT_FALSE(loadScene("hall"));
  Engine::clear();
}

TEST_F(Bundles, LeaveNothingBehind) {
  const auto memory = [] {
    const auto used = ::mallinfo2();
    // Large blocks are mapped separately and counted in the second number.
    return std::int64_t(used.uordblks + used.hblkhd);
  };
  std::string noise(100'000, 0);
  for (std::size_t i = 0; i < noise.size(); ++i) noise[i] = char(i * i >> 7);
  std::int64_t afterTen = 0;
  for (int i = 0; i < 1000; ++i) {
    const auto bundle = opened({{"a.txt", noise}, {"hall.json", R"({"objects": [{"name": "Hall"}]})"}});
    EXPECT_EQ(bundle->LoadAllAssets()->get_Count(), 2);
    bundle->Unload(i % 2);
    // The first ten rounds may fill lasting caches. After that, 990 rounds together must not leave
    // as much as one copy of the text.
    if (i == 9) afterTen = memory();
  }
  EXPECT_LT(memory() - afterTen, std::int64_t(noise.size()));
  Engine::clear();
}

}  // namespace
}  // namespace dance
