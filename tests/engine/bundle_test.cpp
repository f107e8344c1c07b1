#include "engine/bundle.h"

#include "engine/engine.h"
#include "engine/scene_file.h"
#include "script.h"
#include "zipped.h"

namespace dance {
namespace {

struct Bundles : testing::Test {
  static Shared<AssetBundle> opened(const std::map<std::string, std::string>& files) {
    return AssetBundle::openFromMemory(zipped(files))->wait();
  }
};

TEST_F(Bundles, GiveTheirAssetsUntilTheyAreUnloaded) {
  const auto bundle = opened({{"a.txt", "one"}, {"b.record", R"({"class": "Material"})"}, {"hall.json", R"({"objects": []})"}});
  setGlobal("b", bundle);
  EXPECT_EQ(lua("all = b:LoadAllAssets() main = b.mainAsset return all.Count, main.text"), "3 one");
  EXPECT_TRUE(loadScene("hall"));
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

}  // namespace
}  // namespace dance
