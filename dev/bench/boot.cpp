// Starts a client whose code packs are all up to date. The reference only reads and decodes the same packs, on one core.
#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <filesystem>
#include <fstream>
#include <random>

#include "bench.h"
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "foundation/build_settings.h"
#include "foundation/bytes/open_file.h"
#include "foundation/bytes/step_cipher.h"
#include "foundation/paths/asset_path.h"
#include "luahost/boot/lua_code_loader.h"
#include "lzma_reference.h"

namespace dance {
namespace {

namespace fs = std::filesystem;

/// Writes as much script code as a real game has, and as compressible: 20 MB in 2000 modules, some in each of the 100 packs.
void writeScripts(const fs::path& folder) {
  std::minstd_rand chance;
  std::vector<std::string> names(3000);
  for (auto& name : names)
    for (auto i = 1 + chance() % 3; i > 0; --i)
      name += std::array{"Panel", "Song", "Note", "Star", "Item", "List", "Show",
                         "Play",  "Time", "Room", "Get",  "On",   "Load", "Info"}[chance() % 14];
  const auto name = [&] { return names[chance() % names.size()]; };
  const auto number = [&] { return std::to_string(chance() % 20000); };
  fs::create_directories(folder);
  for (int i = 0; i < 2000; ++i) {
    std::string text;
    while (text.size() < 10'000)
      text += "function " + name() + ":" + name() + "(" + name() + ", " + name() + ")\n  if self." + name() + " > " + number() +
              " then\n    self." + name() + "." + name() + " = " + name() + ":" + name() + "(" + number() +
              ")\n  end\n  return " + name() + "." + name() + "\nend\n";
    std::ofstream(folder / ("Module" + std::to_string(i) + ".lua")) << text;
  }
}

/// Silences stdout and stderr while it exists, so that the client's log doesn't get into the table of results.
class Quiet {
 public:
  ~Quiet() {
    std::fflush(stdout);
    for (int i = 0; i < 2; ++i) ::dup2(before_[i], i + 1), ::close(before_[i]);
  }

 private:
  const int before_[2] = {silence(STDOUT_FILENO), silence(STDERR_FILENO)};
  static int silence(int file) {
    const int before = ::dup(file), nowhere = ::open("/dev/null", O_WRONLY);
    ::dup2(nowhere, file);
    ::close(nowhere);
    return before;
  }
};

/// A client and its server, with their files in the build's own folder. The server ends with this process.
class Game {
 public:
  static Game& get() {
    static Game game;
    return game;
  }

  long start() {
    const Quiet quiet;
    loader_ = make<LuaCodeLoader>();  // a new one, which has no modules yet
    bool done = false;
    component_->startRoutine(loader_->LoadLuaAsset([&] { done = true; }, nullptr, nullptr, nullptr, nullptr, false));
    for (const double start = gameClock.realTime; !done && gameClock.realTime - start < 1e4;) Engine::runFrame(0.001);
    return done;
  }
  long decode() {
    static Bytes out(1 << 20);
    long good = 0;
    for (auto& file : plain_) good += decodeWithLzmaAlone(readFile(file), out);
    return good == LuaCodeLoader::LUA_CODE_ASSET_COUNT;
  }

 private:
  Game() {
    writeScripts(folder_ / "game/Lua");
    const std::string here = "cd '" + folder_.string() + "' && exec ";
    if (std::system((here + "../pack --keys ../../keys --server served game").c_str()))
      throw std::runtime_error("there are no packs");
    std::FILE* server = ::popen((here + "../server served").c_str(), "r");
    char address[100] = "";
    if (!server || std::fscanf(server, "%99s", address) != 1) throw std::runtime_error("there is no server");
    build_settings::quenbyVersionHost = *new std::string(address);

    systemFacts.persistentPath = folder_ / "data";
    component_ = &SceneObject::create("Boot").add<Label>();
    start();  // downloads all packs
    StepCipher cipher(build_settings::cipherKey);
    for (int i = 0; i < LuaCodeLoader::LUA_CODE_ASSET_COUNT; ++i) {
      const auto name = LuaCodeLoader::GetLuaAssetName(i);
      Bytes pack = readFile(AssetPath::GetInstance()->GetAssetDownloadSavePath(name, EAssetType::ASSET_TXTDATA));
      cipher.decipher(pack, pack.data(), codeCipherStep);
      plain_.push_back(folder_ / name);
      replaceFile(plain_.back(), pack);
    }
  }

  const fs::path folder_ = fs::read_symlink("/proc/self/exe").replace_filename("bench-game");
  std::vector<std::string> plain_;
  Handle<Component> component_;
  Shared<LuaCodeLoader> loader_;
};

const bench::Row boot{"boot-current-packs", [] { return Game::get().start(); }, [] { return Game::get().decode(); }};

}  // namespace
}  // namespace dance
