// Packs a game for its clients. Its source folders contain:
//
//   Lua/**.lua        script modules: Lua/Stage/Note.lua is the module Lua.Stage.Note
//   schemas/*.def     message and table schemas
//   tables/*.txt      data tables
//   scenes/*          the main scene with its templates, pictures, sounds and timelines
//   music/*.mp3       songs
//   music/*.xml       their charts; newer ones that makers have exported take their place in the package
//   ResData/**        files that makers continue in their tools: a package keeps those that they have changed
//   preview/*         clips and cameras of the dance preview
//
// If several source folders have a file of the same name, the last folder's is used.
#include <algorithm>
#include <clocale>
#include <cstdlib>
#include <iostream>
#include <stdexcept>
#include <vector>

#include "chart.h"
#include "files.h"
#include "preview.h"
#include "targets.h"
#include "timeline.h"
#include "turned.h"

namespace {

using namespace pack;
namespace fs = std::filesystem;

constexpr char usage[] = R"(Usage: pack [OPTION]... SOURCE...

  --keys DIR      the folder of cipher.txt and signature.pem (build/keys)
  --package DIR   write an installed package to this folder
  --preview DIR   write what the dance preview plays to this folder
  --server DIR    write what the update server serves to this folder
  --build A.B.C   the client build it is for (3.3.0)
  --data N        the data version on the server (1)
  --spoil MODULE  change a byte of this module after signing it
  --quick         make larger packs in less time: for trying the game, not for players
)";

struct Options {
  fs::path keys = "build/keys", package, preview, server;
  Release release;
  std::string spoiled;
  bool quick = false;
  std::vector<fs::path> sources;
};

Options readArguments(int count, char** arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--help") {
      std::cout << usage;
      std::exit(0);
    }
    if (name == "--quick") {
      options.quick = true;
      continue;
    }
    if (!name.starts_with("--")) {
      options.sources.push_back(name);
      continue;
    }
    if (++i == count) throw std::runtime_error(name + " needs a value");
    const std::string value = arguments[i];
    if (name == "--keys") options.keys = value;
    else if (name == "--package") options.package = value;
    else if (name == "--preview") options.preview = value;
    else if (name == "--server") options.server = value;
    else if (name == "--build") options.release.build = value;
    else if (name == "--data") options.release.data = value;
    else if (name == "--spoil") options.spoiled = value;
    else throw std::runtime_error("unknown option " + name);
  }
  return options;
}

Game readGame(const std::vector<fs::path>& sources) {
  Game game;
  game.schemas["loaderdefines.def"];  // empty if the game has none: errors then say which structure is missing
  for (auto& source : sources) {
    if (!fs::is_directory(source)) throw std::runtime_error("there is no folder " + source.string());
    for (auto& [file, text] : readTree(source / "Lua", ".lua")) {
      std::string module = "Lua." + file.substr(0, file.size() - 4);
      std::replace(module.begin(), module.end(), '/', '.');
      game.modules[module] = text;
    }
    for (auto& [file, text] : readTree(source / "schemas", ".def"))
      game.schemas[file] = within("schemas/" + file + ", ", [&] { return Schema(text); });
    for (auto& [file, text] : readTree(source / "tables", ".txt")) game.tables[file.substr(0, file.size() - 4)] = text;
    for (auto& [file, content] : readTree(source / "scenes"))
      game.scenes[file] = within("scenes/" + file + ", ", [&] {
        if (file.ends_with(".timeline")) return compileTimeline(content, game.schemas["loaderdefines.def"]);
        return file.ends_with(".json") ? turnMeshes(content, game.scenes) : content;
      });
    for (auto& [file, content] : readTree(source / "music", ".mp3")) game.music[file.substr(0, file.size() - 4)] = content;
    // ResData is read before the charts: if it comes from a package, it has older copies of them, which are replaced below.
    for (auto& [file, content] : readTree(source / "ResData")) game.authored[file] = content;
    for (auto& [file, text] : readTree(source / "music", ".xml")) {
      within("music/" + file + ", ", [&] { checkChart(text); });
      game.charts[file] = text;
      game.changed[file] = fs::last_write_time(source / "music" / file);
      for (const std::string folder : {"DynamicMusicData", "DynamicMusicDataTemp"})
        game.authored["ResTxtData/" + folder + "/DynamicMusicData_" + file.substr(0, file.size() - 4) + "_TxtPKG.txt"] = text;
    }
    for (auto& [file, text] : readTree(source / "preview")) game.preview[file] = text;
  }
  return game;
}

Bytes& partOf(Files& files, const std::string& name) {
  const auto found = files.find(name);
  if (found == files.end()) throw std::runtime_error("the game has no " + name);
  return found->second;
}

void run(const Options& options) {
  Game game = readGame(options.sources);
  const Keys keys(options.keys / "cipher.txt", options.keys / "signature.pem");
  for (auto& [name, body] : game.modules) body = keys.sign(body);
  if (!options.spoiled.empty()) partOf(game.modules, options.spoiled).back() ^= 1;

  const Files packs = makePacks(game, keys, options.quick);
  if (!options.package.empty()) writePackage(options.package, game, packs, options.release);
  if (!options.preview.empty()) {
    const Bytes moves = partOf(game.scenes, "moves.json");
    within("scenes/moves.json, ", [&] { writePreview(options.preview, moves, game.preview); });
  }
  if (!options.server.empty()) writeServer(options.server, packs, options.release, !options.quick);
}

}  // namespace

int main(int count, char** arguments) {
  std::setlocale(LC_CTYPE, "C.UTF-8");  // so that bundles say that their names are UTF-8
  try {
    const Options options = readArguments(count, arguments);
    if (options.sources.empty()) return std::cerr << usage, 2;
    run(options);
  } catch (const std::exception& failure) {
    std::cerr << "pack: " << failure.what() << '\n';
    return 1;
  }
}
