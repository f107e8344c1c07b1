/*
 * Checks where AssetPath puts assets on each platform, how it treats names that lead out of their
 * folder, and that the place chosen at the first start stays in force. The paths are built from
 * the dataPath and persistentPath of the global systemFacts and from preferences, so the fixture
 * sets them before a test and restores them after it.
 */
#include "foundation/paths/asset_path.h"

#include "engine/preferences.h"
#include "engine/system_facts.h"
#include "foundation/state/global_value.h"
#include "script.h"

namespace dance {
namespace {

struct AssetPathTest : testing::Test {
  // Copied when the fixture is built, before SetUp changes the paths.
  SystemFacts before = systemFacts;
  void SetUp() override {
    preferences::reload();
    // Without the remembered path each test counts as a first start and takes "/p".
    preferences::remove("TOLV_persistentDataPath");
    systemFacts.dataPath = "/d";
    systemFacts.persistentPath = "/p";
  }
  void TearDown() override {
    systemFacts = before;
    preferences::reload();
  }
};

TEST_F(AssetPathTest, FollowsThePlatform) {
  const struct {
    RunningPlatform platform;
    const char *saved, *installed, *remote;
  } cases[] = {
      {RunningPlatform::Android, "/p/AssetBundlesAndroid/Music/a.bytes",
       "jar:file:///d!/assets/AssetBundlesAndroid/Music/a.bytes", "/AssetBundlesAndroid/"},
      {RunningPlatform::IPhone, "/p/AssetBundlesiOS/Music/a.bytes", "file:///d/Raw/AssetBundlesiOS/Music/a.bytes", "/AssetBundlesiOS/"},
      {RunningPlatform::Linux, "/d/StreamingAssets/AssetBundlesWeb/Music/a.bytes",
       "file:///d/StreamingAssets/AssetBundlesWeb/Music/a.bytes", "/AssetBundlesWeb/"},
      {RunningPlatform::Web, "/p/AssetBundlesWeb/Music/a.bytes", "file:///d/StreamingAssets/AssetBundlesWeb/Music/a.bytes", "/AssetBundlesWeb/"},
  };
  for (auto& c : cases) {
    systemFacts.platform = c.platform;
    // Made anew for each platform, because an AssetPath keeps the root it has once chosen.
    const auto paths = make<AssetPath>();
    EXPECT_EQ(paths->GetAssetDownloadSavePath("a", EAssetType::ASSET_MUSIC), c.saved);
    EXPECT_EQ(paths->GetAssetDownloadWWWPath("a", EAssetType::ASSET_MUSIC), std::string("file://") + c.saved);
    EXPECT_EQ(paths->GetAssetInstallWWWPath("a", EAssetType::ASSET_MUSIC), c.installed);
    EXPECT_EQ(AssetPath::remoteFolder(), c.remote);
  }
}

TEST_F(AssetPathTest, KeepsNamesInTheirFolder) {
  const auto paths = make<AssetPath>();
  // What counts is whether ".." stands as a part of its own: "a..b" is a plain name, while "b/.."
  // is refused although it doesn't climb above the folder. The last name needs its length of 3, or
  // the text would end at the zero byte.
  const std::pair<std::string, const char*> cases[] = {
      {"b/c", "/p/AssetBundlesAndroid/Icon/b/c.bytes"}, {"a..b", "/p/AssetBundlesAndroid/Icon/a..b.bytes"}, {"../x", ""},
      {"b/../../x", ""}, {"b/..", ""}, {"/etc/x", ""}, {std::string("a\0b", 3), ""}};
  for (auto& [name, want] : cases) EXPECT_EQ(paths->GetAssetDownloadSavePath(name, EAssetType::ASSET_ICON), want) << name;
  EXPECT_EQ(paths->GetVideoAssetWWWPath("v"), "file:///p/AssetBundlesAndroid/Video/v.mp4");
  // For players' pictures the install path is the same as the download path.
  EXPECT_EQ(paths->GetAssetInstallWWWPath("u", EAssetType::ASSET_USERPIC),
            paths->GetAssetDownloadWWWPath("u", EAssetType::ASSET_USERPIC));
}

TEST_F(AssetPathTest, KeepsThePlaceOfTheFirstStart) {
  EXPECT_EQ(make<AssetPath>()->getPersistentDataPath(), "/p");
  // The first AssetPath has stored "/p" in the preferences, and that wins over what the system
  // reports now.
  systemFacts.persistentPath = "/other";
  const auto later = make<AssetPath>();
  EXPECT_EQ(later->getPersistentDataPath(), "/p");
  EXPECT_EQ(later->GetAssetDownloadSaveDirectory(EAssetType::ASSET_LUA), "/p/AssetBundlesAndroid/");
  GlobalValue::set_AndroidDataFolder("Elsewhere");
  EXPECT_EQ(later->GetAssetDownloadSaveDirectory(EAssetType::ASSET_UI), "/p/AssetBundlesAndroid/UI") << "the root is chosen once";
  // The folder name is global and would otherwise change the paths in later tests.
  GlobalValue::set_AndroidDataFolder("AssetBundlesAndroid");
}

}  // namespace
}  // namespace dance
