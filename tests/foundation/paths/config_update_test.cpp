/*
 * Feeds small version lists to ConfigUpdate and checks the addresses it builds from them for data,
 * uploads and players' files, as well as the choice of the list itself and the saving of
 * downloaded files. ReadDataURL must come first, since it takes over the servers that the other
 * calls use. It also writes to GlobalValue and reads preferences, and Lua replacements stand in
 * for the edition and the device's address; the fixture closes the script state and reloads the
 * preferences after each test.
 */
#include "foundation/paths/config_update.h"

#include <filesystem>

#include "engine/preferences.h"
#include "foundation/build_settings.h"
#include "foundation/state/global_value.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

struct ConfigUpdateTest : testing::Test {
  void TearDown() override {
    vm::close();
    preferences::reload();
  }
  static Shared<VersionXML> listOf(const std::string& content) {
    auto list = make<VersionXML>();
    list->ParseXML("<VersionXML>" + content + "</VersionXML>");
    return list;
  }
  Shared<ConfigUpdate> config = make<ConfigUpdate>();
};

// The servers may be left empty, which gives a build that can't serve by itself.
constexpr auto build = [](const char* name, const char* servers) {
  return std::string("<ResVersion><BuildV>") + name + "</BuildV><G>http://gate</G>" + servers + "</ResVersion>";
};
constexpr char servers[] =
    "<VL><T>0</T><V>57</V><BV>50</BV><TxtMem>0</TxtMem><U>http://data</U></VL>"
    "<VL><T>4</T><V>7</V><BV>7</BV><TxtMem>1</TxtMem><U>http://four/</U></VL>";

TEST_F(ConfigUpdateTest, AppliesTheListsOwnBuild) {
  ASSERT_TRUE(config->ReadDataURL(listOf(build("1.0.0", "") + build("3.3.0", servers))));
  // The list's build 3.3.0 is picked over 1.0.0, and its server of type 0 is the one used. With
  // true the address ends in V, 57; the call for an asset below takes BV, 50. A missing slash
  // after the host is added.
  EXPECT_EQ(config->DataDownURL(true), "http://data/Data_3.3.0.57");
  EXPECT_EQ(config->DataDownURL("a", EAssetType::ASSET_MUSIC), "http://data/Data_3.3.0.50");
  EXPECT_EQ(config->GetLuaVersionFile(), "http://data/Data_3.3.0.57/AssetBundlesAndroid/DownConfig/lua_version.txt");
  EXPECT_FALSE(GlobalValue::IsTxtCompressMem());

  // Type 4 now selects the second server, whose V and BV are both 7. That is why asking for newer
  // data gives an empty address.
  preferences::set("CU_LAST_SEL_SERVER_TYPE", 4);
  ASSERT_TRUE(config->ReadDataURL(listOf(build("1.0.0", servers)))) << "without its own build the first one serves";
  EXPECT_EQ(config->DataDownURL(false), "http://four/Data_3.3.0.7");
  EXPECT_EQ(config->DataDownURL(true), "") << "nothing is newer than the base data";
  EXPECT_TRUE(GlobalValue::IsTxtCompressMem());

  EXPECT_FALSE(config->ReadDataURL(nullptr));
  // The build has no servers, so the call fails, but the voice address read before that is kept
  // and "2" takes the place of {0}.
  EXPECT_FALSE(config->ReadDataURL(listOf("<UV>http://voice/{0}</UV>" + build("3.3.0", ""))));
  EXPECT_EQ(config->MergeSoundUploadURL("2"), "http://voice/2/") << "what stood before the fault is in force";

  // A list without builds falls back on the spare address, and the stored update version, 9, ends
  // it.
  preferences::set("TOLV_Update_VERSION", 9);
  ASSERT_TRUE(config->ReadDataURL(listOf("<BakU>http://spare</BakU>")));
  EXPECT_EQ(config->DataDownURL(true), "http://spare/Data_3.3.0.9");
  EXPECT_THROW(make<VersionXML>()->ParseXML("<html></html>"), std::invalid_argument);
}

TEST_F(ConfigUpdateTest, FindsPlayersFiles) {
  EXPECT_EQ(config->GetPicUploadURLServer(), "") << "no server yet";
  config->ReadDataURL(listOf("<UP>http://up</UP><DP>http://pic{0}/</DP>"
                             "<DV>http://voice{0}</DV><QUV>http://q/?a=1&amp;b=2</QUV>"));
  // A picture's last field picks the host, so "..._7" leads to pic7; a sound uses its fifth field,
  // here 3. Names without fields go to host 1. The first field becomes a folder. A fourth field of
  // 2 puts a sound in KeepSound, while x, which isn't a number, puts it in UserSound. A name that
  // is missing, climbs out of the folder, holds characters with a meaning in addresses, or has
  // text where the host number belongs gives an empty address.
  const struct {
    EAssetType type;
    std::optional<std::string> name;
    const char* want;
  } cases[] = {
      {EAssetType::ASSET_USERPIC, "20240105_1_2_3_7", "http://pic7/UserPicture/20240105/20240105_1_2_3_7.bytes"},
      {EAssetType::ASSET_USERPIC, "me", "http://pic1/UserPicture/me.bytes"},
      {EAssetType::ASSET_USERSOUND, "20240105_21_1_2_3_4.50", "http://voice3/KeepSound/20240105/20240105_21_1_2_3_4.50.bytes"},
      {EAssetType::ASSET_USERSOUND, "20240105_21_1_x_3_4.50", "http://voice3/UserSound/20240105/20240105_21_1_x_3_4.50.bytes"},
      {EAssetType::ASSET_USERSOUND, "old", "http://voice1/UserSound/old.bytes"},
      {EAssetType::ASSET_EXT, "a", ""},
      {EAssetType::ASSET_USERPIC, std::nullopt, ""},
      {EAssetType::ASSET_USERPIC, "../../a", ""},
      {EAssetType::ASSET_USERPIC, "a?b=c#", ""},
      {EAssetType::ASSET_USERPIC, "1_2_3_4_another.host", ""},
  };
  for (auto& c : cases) EXPECT_EQ(config->GetUploadDownURL(c.type, c.name), c.want);
  EXPECT_EQ(config->GetPicUploadURLServer(), "http://up/upload.do");
  EXPECT_EQ(config->GetQuenbyUploadVoiceURL(), "http://q/?a=1&b=2");
}

TEST_F(ConfigUpdateTest, ChoosesTheVersionListByEdition) {
  const std::string host(build_settings::quenbyVersionHost), gateway(build_settings::tessaryGatewayHost),
      test(build_settings::tessaryTestPrefix), design(build_settings::designTestPrefix), office(build_settings::officeIPv4Prefix);
  const std::pair<const char*, std::string> cases[] = {
      {"", host + "versions_android_b.txt"},
      {"IsDevVersion", design + "versions_android_debug.txt"},
      {"IsDevVersion AtTheOffice", std::string(build_settings::internalResourceHost) + "clientresource/versions_android_debug.txt"},
      {"IsTessaryVersion", gateway + "login_gateway/versions_android_b.txt"},
      {"IsTessaryVersion IsOurTestVersion_Online", test + "versions_android_b_online.txt"},
      {"IsOpenMusicEditVersion", std::string(build_settings::musicEditResourceHost) + "clientresource/versions_musicedit.txt"},
  };
  for (auto& [switches, want] : cases) {
    // The words in on are method names to be replaced by ones that return true, except
    // AtTheOffice, which matters only to GetIP. Each is tried on three classes, and pcall lets the
    // loop go on when a replacement fails. Some editions also need IsQuenbyVersion turned off.
    lua("local on = '" + std::string(switches) + "'"
        "Host.replace(IPManager, 'GetIP', function() return on:find('Office') and '" + office + "1.2' or '192.168.1.2' end)"
        "if on:find('Tessary') or on:find('MusicEdit') then"
        "  Host.replace(CommonDefines, 'IsQuenbyVersion', function() return false end) end "
        "for name in on:gmatch('%S+') do for _, class in ipairs{CommonDefines, ExDefines, OpenMusicEdit} do"
        "  pcall(Host.replace, class, name, function() return true end) end end");
    EXPECT_EQ(make<ConfigUpdate>()->GetVersionsTxtFileName(), want) << switches;
    // Drops the replacements, which would otherwise add up from case to case.
    vm::close();
  }
}

TEST_F(ConfigUpdateTest, TheMakersOwnBuildsTakeServersOfTheOffice) {
  const auto list = listOf("<G>http://players</G><GEditor>http://makers</GEditor>"
                           "<ResVersion><VL><U>http://data</U><UEditor>http://office</UEditor></VL></ResVersion>");
  setGlobal("office", std::string(build_settings::officeIPv4Prefix));
  lua("Host.replace(IPManager, 'GetIP', function() return office .. '1.2' end)");
  // The address alone isn't enough: the office's servers are used only when the edition is one of
  // the makers' own as well. The same list is read again below, so only the edition differs.
  config->ReadDataURL(list);
  EXPECT_EQ(config->DataDownURL(false), "http://data/Data_3.3.0.0") << "a player's device may have such an address too";
  lua("Host.replace(CommonDefines, 'IsDevTest2Version', function() return true end)"
      "Host.replace(GlobalValue, 'GetPlatform', function() end)");  // gives scripts access to members that aren't public
  config->ReadDataURL(list);
  EXPECT_EQ(config->DataDownURL(false), "http://office/Data_3.3.0.0");
  EXPECT_EQ(lua("return GlobalValue.m_szRegionURL"), "http://makers/");
}

TEST_F(ConfigUpdateTest, SavesFilesOfAnAllowedSize) {
  const TempFolder folder;
  setGlobal("folder", folder.path);
  lua("Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return folder end)");
  constexpr auto icon = EAssetType::ASSET_ICON;
  // 31457280 is 30 * 1024 * 1024, the largest size that is saved; one byte more is refused.
  EXPECT_TRUE(config->SaveAssetToDisk("a", icon, Bytes(31457280)));
  EXPECT_FALSE(config->SaveAssetToDisk("a", icon, Bytes(31457281)));
  EXPECT_FALSE(config->SaveAssetToDisk("a", icon, std::nullopt));
  EXPECT_FALSE(config->SaveAssetToDisk("", icon, Bytes{1}));
  EXPECT_FALSE(config->SaveAssetToDisk("../a", icon, Bytes{1}));
  // The refused saves under the same name have left the first file whole.
  EXPECT_EQ(std::filesystem::file_size(folder / "a.bytes"), 31457280u);
}

}  // namespace
}  // namespace dance
