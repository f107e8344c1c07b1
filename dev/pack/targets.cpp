#include "targets.h"

#include <algorithm>
#include <chrono>
#include <regex>
#include <stdexcept>

#include "../made_files.h"
#include "bundle.h"
#include "files.h"
#include "table.h"

namespace pack {

namespace fs = std::filesystem;

namespace {

constexpr const char* tableSchema = "loaderdefines.def";
const char* const schemaNames[] = {tableSchema, "oldloaderdefines.def", "messagedefines.def"};

/// The modification time of files that no maker has changed yet.
const auto untouched = std::chrono::file_clock::from_sys(std::chrono::sys_seconds());

/// Where phones find their packs: in the installed package, and newer ones on the server.
struct Phone {
  const char *package, *server, *versions;
};
constexpr Phone phones[] = {{"assets/AssetBundlesAndroid", "AssetBundlesAndroid", "versions_android_b.txt"},
                            {"Raw/AssetBundlesiOS", "AssetBundlesiOS", "versions_ios_b.txt"}};

/// Makes the scene's bundle: the build version in 24 bytes, then a zip file of the scene and all it refers to.
Bytes sceneBundle(const Files& scenes, const std::string& build) {
  Bytes bundle = build;
  bundle.resize(24, ' ');
  return bundle + bundleOf(scenes);
}

/// Returns a version list's entries for other builds. Their players go on with the scripts that fit their app.
Bytes otherBuilds(const Bytes& list, const std::string& build) {
  static const std::regex entry(R"(<ResVersion>\s*<BuildV>(.*?)</BuildV>[\s\S]*?</ResVersion>)");
  Bytes others;
  for (std::sregex_iterator each(list.begin(), list.end(), entry), end; each != end; ++each)
    if ((*each)[1] != build) others += "  " + each->str() + '\n';
  return others;
}

/// Makes the version list. The server replaces the words in braces with its own addresses. `before` is the previous list.
Bytes versionList(const Release& release, const Bytes& before) {
  return "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
         "<VersionXML>\n"
         "  <NewV>" + release.data + "</NewV><BaseV>0</BaseV>\n"
         "  <G>{game server}</G><GDev>{game server}</GDev>\n"
         "  <UP>http://{web server}/{0}</UP><DP>http://{web server}/{0}</DP>\n"
         "  <UV>http://{web server}/{0}</UV><DV>http://{web server}/{0}</DV>\n"
         "  <BakU>http://{web server}/</BakU>\n"
         "  <ResVersion>\n"
         "    <BuildV>" + release.build + "</BuildV><G>{game server}</G>\n"
         "    <VL><T>0</T><V>" + release.data + "</V><BV>0</BV><TxtMem>1</TxtMem><U>http://{web server}/</U></VL>\n"
         "  </ResVersion>\n" +
         otherBuilds(before, release.build) + "</VersionXML>\n";
}

}  // namespace

Files makePacks(const Game& game, const Keys& keys, bool quickly) {
  Files packs = codePacks(game.modules, keys, quickly);
  for (const char* name : schemaNames) {
    const auto schema = game.schemas.find(name);
    packs[name] = keys.seal(schema == game.schemas.end() ? Schema().definitions : schema->second.definitions, quickly);
  }
  return packs;
}

void writePackage(const fs::path& folder, const Game& game, const Files& packs, const Release& release) {
  const Bytes scene = sceneBundle(game.scenes, release.build);
  constexpr const char* sceneName = "Scene/mainscene_scenepkg.bytes";
  MadeFiles made(folder);
  const auto put = [&](const fs::path& file, const Bytes& content) {
    write(file, content);
    made.add(file);
  };
  const fs::path desktop = folder / "StreamingAssets/AssetBundlesWeb";
  for (auto& phone : phones) {
    for (auto& [name, content] : packs) put(folder / phone.package / "TxtData" / (name + ".bytes"), content);
    put(folder / phone.package / sceneName, scene);
  }
  // Desktops load each module from a file of its own: Windows below StreamingAssets, the others below Scripts.
  put(desktop / sceneName, scene);
  for (auto& [name, body] : game.modules) {
    std::string file = name;
    std::replace(file.begin(), file.end(), '.', '/');
    for (const char* place : {"StreamingAssets", "Scripts"}) put(folder / place / (file + ".lua"), body);
  }
  // Data tables are not among the packs that phones compare. Desktops need the tables' schema as well.
  put(desktop / "TxtData" / (tableSchema + std::string(".bytes")), packs.at(tableSchema));
  const auto add = [&](const fs::path& file, const Bytes& content) {
    for (const fs::path& place : {desktop, folder / phones[0].package, folder / phones[1].package})
      put(place / file, content);
  };
  for (auto& [name, rows] : game.tables)
    add("TxtData/" + name + ".bytes",
        within("tables/" + name + ".txt, ", [&] { return compileTable(name, rows, game.schemas.at(tableSchema)); }));
  for (auto& [name, chart] : game.charts) {
    const std::string song = name.substr(0, name.size() - 4);
    const auto exported = folder / "ResData/ResTxtData/VosMusicData" / ("VosMusicData_" + song + "_TxtPKG.txt");
    const bool isNewer = fs::exists(exported) && fs::last_write_time(exported) > game.changed.at(name);
    add("TxtData/" + name + ".bytes", isNewer ? read(exported) : chart);
  }
  for (auto& [name, song] : game.music) add("Music/" + name + ".bytes", song);
  // The developers' checks load these: a bundle for each PNG of the scenes, and one with shaders.
  for (auto& [name, content] : game.scenes)
    if (name.ends_with(".png")) add("Player/" + name.substr(0, name.size() - 4) + ".bytes", bundleOf({{name, content}}));
  Files shaders;
  for (char number = '1'; number <= '8'; ++number)
    shaders[std::string("Unlit - Transparent Colored Circle (HardClip)") + number + ".shader"] =
        "Unlit/Transparent Colored Circle";
  put(folder / "StreamingAssets/shaderTest.bytes", bundleOf(shaders));
  made.clearOthers();  // or files that the game no longer has would still work here, but nowhere else
  for (auto& [name, content] : game.authored) {
    const auto file = folder / "ResData" / name;
    if (fs::exists(file) && fs::last_write_time(file) != untouched) continue;
    write(file, content);
    fs::last_write_time(file, untouched);
  }
}

void writeServer(const fs::path& folder, const Files& packs, const Release& release, bool forPlayers) {
  // A power cut must not leave players with empty packs, nor older apps without their entries in the lists.
  const auto store = [=](const fs::path& file, const Bytes& content) { write(file, content, forPlayers); };
  for (auto& phone : phones) {
    const fs::path data = folder / ("Data_" + release.build + "." + release.data) / phone.server;
    for (auto& [name, content] : packs) store(data / "TxtData" / (name + ".bytes"), content);
    store(data / "DownConfig/lua_version.txt", crcList(packs));
    const fs::path versions = folder / phone.versions;
    store(versions, versionList(release, fs::exists(versions) ? read(versions) : ""));
  }
}

}  // namespace pack
