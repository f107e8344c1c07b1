// Makes everything that the client is given, out of a game's source folders:
//
//   Lua/**.lua        script modules: Lua/Stage/Note.lua is the module Lua.Stage.Note
//   schemas/*.def     message and table schemas
//   scenes/*          the main scene with its templates and pictures
//
// A file of a later folder takes the place of an earlier one's.
#include <archive.h>
#include <archive_entry.h>

#include <algorithm>
#include <iostream>
#include <stdexcept>
#include <vector>

#include "files.h"
#include "schema.h"

namespace {

using namespace pack;
namespace fs = std::filesystem;

constexpr char usage[] = R"(Usage: pack [--keys DIR] [--package DIR] [--server DIR] [--build A.B.C] [--data N] [--spoil MODULE] SOURCE...

  --keys DIR      holds cipher.txt and signature.pem (build/keys)
  --package DIR   write an installed package there
  --server DIR    write there what the update server serves
  --build A.B.C   the client build it is for (3.3.0)
  --data N        the data version on the server (1)
  --spoil MODULE  change a byte of this module after it was signed
)";

const char* const schemaNames[] = {"loaderdefines.def", "oldloaderdefines.def", "messagedefines.def"};

struct Options {
  fs::path keys = "build/keys", package, server;
  std::string build = "3.3.0";
  std::string data = "1";
  std::string spoiled;
  std::vector<fs::path> sources;
};

struct Game {
  Files modules, schemas, scenes;
};

Options readArguments(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (!name.starts_with("--")) {
      options.sources.push_back(name);
      continue;
    }
    if (++i == count) throw std::runtime_error(name + " needs a value");
    const std::string value = arguments[i];
    if (name == "--keys") options.keys = value;
    else if (name == "--package") options.package = value;
    else if (name == "--server") options.server = value;
    else if (name == "--build") options.build = value;
    else if (name == "--data") options.data = value;
    else if (name == "--spoil") options.spoiled = value;
    else throw std::runtime_error("there is no " + name);
  }
  return options;
}

Game readGame(const std::vector<fs::path>& sources) {
  Game game;
  for (auto& source : sources) {
    if (!fs::is_directory(source)) throw std::runtime_error("there is no folder " + source.string());
    for (auto& [file, text] : readTree(source / "Lua", ".lua")) {
      std::string module = "Lua." + file.substr(0, file.size() - 4);
      std::replace(module.begin(), module.end(), '/', '.');
      game.modules[module] = text;
    }
    for (auto& [file, text] : readTree(source / "schemas")) game.schemas[file] = text;
    for (auto& [file, content] : readTree(source / "scenes")) game.scenes[file] = content;
  }
  return game;
}

/// The 103 files that the client compares with the server's list.
Files makePacks(const Files& modules, const Files& schemas, const Keys& keys) {
  Files packs = codePacks(modules, keys);
  for (const char* name : schemaNames) {
    const auto text = schemas.find(name);
    try {
      packs[name] = keys.seal(compileSchema(text == schemas.end() ? "" : text->second));
    } catch (const std::runtime_error& failure) {
      throw std::runtime_error(std::string(name) + ", " + failure.what());
    }
  }
  return packs;
}

/// The build version in 24 bytes, then a zip file of the scene and all it refers to.
Bytes sceneBundle(const Files& scenes, const std::string& build) {
  Bytes bundle = build;
  bundle.resize(24, ' ');
  archive* zip = archive_write_new();
  archive_write_set_format_zip(zip);
  archive_write_open(
      zip, &bundle, nullptr,
      [](archive*, void* to, const void* data, std::size_t size) {
        static_cast<Bytes*>(to)->append(static_cast<const char*>(data), size);
        return la_ssize_t(size);
      },
      nullptr);
  for (auto& [name, content] : scenes) {
    archive_entry* entry = archive_entry_new();
    archive_entry_set_pathname(entry, name.c_str());
    archive_entry_set_size(entry, la_int64_t(content.size()));
    archive_entry_set_filetype(entry, AE_IFREG);
    archive_entry_set_perm(entry, 0644);
    archive_write_header(zip, entry);
    archive_write_data(zip, content.data(), content.size());
    archive_entry_free(entry);
  }
  const bool good = archive_write_close(zip) == ARCHIVE_OK;
  archive_write_free(zip);
  if (!good) throw std::runtime_error("the scene bundle could not be made");
  return bundle;
}

/// The server puts its own addresses in place of the words in braces.
Bytes versionList(const Options& options) {
  return "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
         "<VersionXML>\n"
         "  <NewV>" + options.data + "</NewV><BaseV>0</BaseV>\n"
         "  <G>{game server}</G><GDev>{game server}</GDev>\n"
         "  <UP>http://{web server}/{0}</UP><DP>http://{web server}/{0}</DP>\n"
         "  <UV>http://{web server}/{0}</UV><DV>http://{web server}/{0}</DV>\n"
         "  <BakU>http://{web server}/</BakU>\n"
         "  <ResVersion>\n"
         "    <BuildV>" + options.build + "</BuildV><G>{game server}</G>\n"
         "    <VL><T>0</T><V>" + options.data + "</V><BV>0</BV><TxtMem>1</TxtMem><U>http://{web server}/</U></VL>\n"
         "  </ResVersion>\n"
         "</VersionXML>\n";
}

/// Phones get packs: from the installed package, and newer ones from the server.
struct Phone {
  const char *package, *server, *versions;
};
constexpr Phone phones[] = {{"assets/AssetBundlesAndroid", "AssetBundlesAndroid", "versions_android_b.txt"},
                            {"Raw/AssetBundlesiOS", "AssetBundlesiOS", "versions_ios_b.txt"}};

void writePackage(const Options& options, const Files& packs, const Files& modules, const Bytes& scene) {
  constexpr const char* sceneName = "Scene/mainscene_scenepkg.bytes";
  for (auto& phone : phones) {
    for (auto& [name, data] : packs) write(options.package / phone.package / "TxtData" / (name + ".bytes"), data);
    write(options.package / phone.package / sceneName, scene);
  }
  // Desktops load single modules: Windows from the folder that scenes are in, others from their own.
  write(options.package / "StreamingAssets/AssetBundlesWeb" / sceneName, scene);
  for (auto& [name, body] : modules) {
    std::string file = name;
    std::replace(file.begin(), file.end(), '.', '/');
    for (const char* folder : {"StreamingAssets", "Scripts"}) write(options.package / folder / (file + ".lua"), body);
  }
}

void writeServer(const Options& options, const Files& packs) {
  for (auto& phone : phones) {
    const fs::path folder = options.server / ("Data_" + options.build + "." + options.data) / phone.server;
    for (auto& [name, data] : packs) write(folder / "TxtData" / (name + ".bytes"), data);
    write(folder / "DownConfig/lua_version.txt", crcList(packs));
    write(options.server / phone.versions, versionList(options));
  }
}

void run(const Options& options) {
  const Game game = readGame(options.sources);
  const Keys keys(options.keys / "cipher.txt", options.keys / "signature.pem");
  Files modules;
  for (auto& [name, text] : game.modules) modules[name] = keys.sign(text);
  if (!options.spoiled.empty()) modules.at(options.spoiled).back() ^= 1;

  const Files packs = makePacks(modules, game.schemas, keys);
  if (!options.package.empty()) writePackage(options, packs, modules, sceneBundle(game.scenes, options.build));
  if (!options.server.empty()) writeServer(options, packs);
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const Options options = readArguments(count, arguments);
    if (options.sources.empty()) return std::cerr << usage, 2;
    run(options);
  } catch (const std::exception& failure) {
    std::cerr << "pack: " << failure.what() << '\n';
    return 1;
  }
}
