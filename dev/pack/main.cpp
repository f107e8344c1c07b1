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

constexpr char usage[] = R"(Usage: pack [--keys DIR] [--package DIR] [--server DIR] [--build A.B.C] [--data N] SOURCE...

  --keys DIR      holds cipher.txt and signature.pem (build/keys)
  --package DIR   write an installed package there
  --server DIR    write there what the update server serves
  --build A.B.C   the client build it is for (3.3.0)
  --data N        the data version on the server (1)
)";

const char* const schemaNames[] = {"loaderdefines.def", "oldloaderdefines.def", "messagedefines.def"};

struct Options {
  fs::path keys = "build/keys", package, server;
  std::string build = "3.3.0";
  std::string data = "1";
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
Files makePacks(const Game& game, const Keys& keys) {
  Files packs = codePacks(game.modules, keys);
  for (const char* name : schemaNames) {
    const auto text = game.schemas.find(name);
    try {
      packs[name] = keys.seal(compileSchema(text == game.schemas.end() ? "" : text->second));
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

void run(const Options& options) {
  const Game game = readGame(options.sources);
  const Keys keys(options.keys / "cipher.txt", options.keys / "signature.pem");
  const Files packs = makePacks(game, keys);
  if (!options.package.empty()) {
    const fs::path assets = options.package / "assets/AssetBundlesAndroid";
    for (auto& [name, data] : packs) write(assets / "TxtData" / (name + ".bytes"), data);
    write(assets / "Scene/mainscene_scenepkg.bytes", sceneBundle(game.scenes, options.build));
  }
  if (!options.server.empty()) {
    const fs::path assets = options.server / ("Data_" + options.build + "." + options.data) / "AssetBundlesAndroid";
    for (auto& [name, data] : packs) write(assets / "TxtData" / (name + ".bytes"), data);
    write(assets / "DownConfig/lua_version.txt", crcList(packs));
    write(options.server / "versions_android_b.txt", versionList(options));
  }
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
