// The client as a program: opens the window, loads the boot scene and runs 60 frames per second.
#include <sys/utsname.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <iostream>
#include <map>
#include <random>
#include <thread>

#include "engine/binding/lua_host.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/guard_call.h"
#include "engine/preferences.h"
#include "engine/scene_file.h"
#include "engine/sound/audio_output.h"
#include "engine/system_facts.h"
#include "foundation/build_settings.h"
#include "foundation/bytes/open_file.h"
#include "foundation/text/parse.h"
#include "luahost/boot/package_launch.h"
#include "luahost/boot/start_main_scene.h"
#include "luahost/lua_mgr.h"
#include "luahost/main_loop_script.h"
#include "platform/android_host.h"
#include "shows/timeline/play/timeline_loop.h"

namespace {

using namespace dance;
namespace fs = std::filesystem;

constexpr char usage[] = R"(Usage: client [OPTION]...

  --frames N          quit N frames after the scripts' first update
  --speed N           game seconds per real second, for tests (1)
  --picture FILE.png  save the last frame in this file
  --size WxH          display size in pixels (1280x720)
  --data DIR          where everything is stored (~/.local/share/dance)
  --package DIR       the installed package (the folder "package" beside the program)
  --server URL        address of the version list, instead of the built-in one
  --phone FILE        a file with the phone's answers, see src/platform/android_host.h
  --scene NAME        open this scene instead of the game, such as a maker's tool
  --platform NAME     run as on android, iphone, windows, linux, mac, editor, ... (android)

Without a display and without --frames it plays for ten seconds and writes play.png.
)";

// A mistake on the command line. main() answers it with exit code 2 and a hint at --help, while
// other failures give 1.
struct UsageError : std::runtime_error {
  using runtime_error::runtime_error;
};

// What play() and setFolders() need to know. An empty path stands for the default folder, which
// setFolders() works out.
struct Options {
  long frames = 0;  // 0: until the player quits, or for ten seconds without a display
  long speed = 1;
  std::string picture;
  int width = 1280, height = 720;
  fs::path data, package;
};

RunningPlatform platformNamed(const std::string& name) {
  for (auto& [member, value] : enumInfo(RunningPlatform()).entries())
    if (sameWord(name, member)) return RunningPlatform(value);
  throw UsageError("unknown platform " + name);
}

// strtol stops at the first character that doesn't fit. "10x" leaves `end` on the x and is
// refused, and "abc" gives 0, which is refused as well.
long countOf(const char* option, const char* text) {
  char* end = nullptr;
  const long count = std::strtol(text, &end, 10);
  if (count <= 0 || *end) throw UsageError(std::string(option) + " needs a whole number above 0");
  return count;
}

void readSize(const std::string& text, Options& options) {
  int end = 0;
  // %n stores how many characters were read and doesn't count as a result, hence the 2. For
  // "1280x720p" it stores 8, but the text has 9 characters, so trailing text is refused. Five
  // characters at most for each number keep it within an int.
  if (std::sscanf(text.c_str(), "%5dx%5d%n", &options.width, &options.height, &end) != 2 || std::size_t(end) != text.size() ||
      std::min(options.width, options.height) <= 0 || std::max(options.width, options.height) > Texture::largestSide)
    throw UsageError("--size needs two numbers, such as 1920x1080");
}

Options readArguments(int count, char** arguments) {
  Options options;
  // Each entry stores its value as soon as it is read, so an option given twice keeps the last
  // value. The server, phone, scene and platform go straight into program-wide settings and not
  // into `options`.
  const std::map<std::string, std::function<void(const char*)>> known{
      {"--frames", [&](auto value) { options.frames = countOf("--frames", value); }},
      {"--speed", [&](auto value) { options.speed = countOf("--speed", value); }},
      {"--picture", [&](auto value) { options.picture = value; }},
      {"--size", [&](auto value) { readSize(value, options); }},
      {"--data", [&](auto value) { options.data = value; }},
      {"--package", [&](auto value) { options.package = value; }},
      {"--server", [&](auto value) {
         // Static, so that the text outlives this call even if the setting only refers to it.
         static std::string address;
         address = value;
         if (!address.ends_with('/')) address += '/';
         build_settings::quenbyVersionHost = address;
       }},
      {"--phone", [&](auto value) { android_host::read(value); }},
      {"--scene", [&](auto value) { StartMainScene::sceneName = value; }},
      {"--platform", [&](auto value) { systemFacts.platform = platformNamed(value); }},
  };
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--help") {
      std::cout << usage;
      std::exit(0);
    }
    const auto option = known.find(name);
    if (option == known.end()) throw UsageError("unknown option " + name);
    // Every option but --help takes a value, so this steps on to the next argument, whatever it
    // looks like. An empty value is refused too.
    if (++i == count || !*arguments[i]) throw UsageError(name + " needs a value");
    option->second(arguments[i]);
  }
  return options;
}

// Follows the XDG convention: an unset or empty variable means ~/.local/share. Without HOME the
// current folder takes its place.
fs::path userData() {
  if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder) return fs::path(folder) / "dance";
  const char* home = std::getenv("HOME");
  return fs::path(home ? home : ".") / ".local/share/dance";
}

void setFolders(const Options& options) {
  // /proc/self/exe links to the running program, so the default package is found beside it from
  // any working directory.
  const fs::path package = options.package.empty() ? fs::read_symlink("/proc/self/exe").parent_path() / "package"
                                                   : options.package;
  if (!fs::exists(package)) throw std::runtime_error("there is no installed package in " + package.string());
  const fs::path data = fs::absolute(options.data.empty() ? userData() : options.data);
  // A folder that exists already is no failure. The condition after the comma tests the error code
  // that the call has just filled in.
  if (std::error_code failure; fs::create_directories(data, failure), failure)
    throw std::runtime_error("can't create the data folder " + data.string() + ": " + failure.message());
  // The path must end in the folder's name, or what lies beside the folder isn't found. Shells add a slash.
  fs::path installed = fs::absolute(package);
  // "/games/package/" has an empty last part and "/games/package/." ends in a dot; the parent of
  // either is "/games/package". The first test ends the loop at the root, whose parent is itself.
  while (installed.has_relative_path() && (installed.filename().empty() || installed.filename() == "."))
    installed = installed.parent_path();
  systemFacts.dataPath = installed;
  systemFacts.streamingAssetsPath = systemFacts.dataPath + "/StreamingAssets";
  systemFacts.persistentPath = data;
  // AssetPath keeps the folder that was stored at the first start. This one may have been moved since, so it is stored anew.
  preferences::set("TOLV_persistentDataPath", std::string_view(systemFacts.persistentPath));
}

/// Identifies this installation from run to run.
std::string deviceId() {
  constexpr char key[] = "TOLV_deviceId";
  std::string id = preferences::text(key);
  if (!id.empty()) return id;
  std::random_device chance;
  // Made once, at the first run: 32 hexadecimal digits, each picked by a random number modulo 16.
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[chance() % 16];
  preferences::set(key, std::string_view(id));
  return id;
}

void askMachine() {
  utsname system{};
  ::uname(&system);
  systemFacts.operatingSystem = std::string(system.sysname) + " " + system.release;
  systemFacts.deviceId = deviceId();
  // The shift comes after the product and turns bytes into megabytes: 4194304 pages of 4096 bytes
  // give 16384. The product is worked out in 64 bits, as it would overflow an int.
  systemFacts.memoryMegabytes = int(std::int64_t(::sysconf(_SC_PHYS_PAGES)) * ::sysconf(_SC_PAGESIZE) >> 20);
}

/// Files that belong to the program itself: the boot scene and its picture.
std::optional<Bytes> ownResource(const std::string& name) {
  const fs::path file = fs::path(CLIENT_RESOURCES) / name;
  if (!fs::is_regular_file(file)) return std::nullopt;
  return readFile(file);
}

/// Whether the game is running. Some tool scenes have no scripts: they count as running when the boot scene is gone.
bool started() {
  return MainLoopScript::updates() || TimelineLoop::Instance ||
         (!StartMainScene::s_Instance && !BrovaPackageLaunch::get_Instance());
}

/// Makers' tools may keep the window open, for instance while work is unsaved. If asking them fails, it closes.
bool mayClose() {
  // Stays true if the call below throws. No answer, or an empty one, also counts as a yes, so
  // scenes without such a script can be closed.
  bool may = true;
  guardCall([&] {
    const auto answer = LuaMgr::CSCallLua("Unsaved", "MayClose", true, {});
    may = !answer || answer->empty() || answer->front().to<bool>();
  }, "Closing the window");
  return may;
}

// Runs the boot scene and what follows it until the engine quits or one of the limits in the loop
// is reached, then saves the picture if one is wanted. Failures leave as exceptions for main() to
// report.
void play(const Options& options) {
  using clock = std::chrono::steady_clock;
  constexpr std::chrono::nanoseconds frameTime{1'000'000'000 / 60};
  constexpr std::chrono::seconds scriptLimit{60}, shortPlay{10};

  const bool seen = window::open(options.width, options.height);
  if (!seen) ::unsetenv("DISPLAY"), ::unsetenv("WAYLAND_DISPLAY");  // scripts look there, too
  window::mayClose = mayClose;
  const bool brief = !seen && !options.frames;
  // An explicit --picture always counts. The default name is used just for the short run without a
  // display; with --frames and no --picture nothing is saved.
  const std::string picture = options.picture.empty() && brief ? "play.png" : options.picture;
  // Must come before loadScene, since the boot scene is itself one of these resources.
  addAssetSource(ownResource);
  if (!loadScene("BootScene")) throw std::runtime_error("the boot scene is missing");

  AudioOutput sound;
  const auto start = clock::now();
  auto last = start, next = start;
  std::optional<std::pair<long, clock::time_point>> scripts;  // the frame and time of their first update
  for (long frame = 0; !Engine::quitting(); ++frame) {
    const auto now = clock::now();
    sound.look();
    // Game time is the real time since the last frame, multiplied: at speed 2, a frame of 1/60
    // second moves the game on by 1/30.
    Engine::runFrame(double(options.speed) * std::chrono::duration<double>(now - last).count());
    preferences::save();
    last = now;
    if (StartMainScene::sceneIsMissing) throw std::runtime_error("there is no scene " + StartMainScene::sceneName);
    // Set once. The limits below count from here, so a slow start doesn't use up the frames or
    // seconds asked for.
    if (!scripts && started()) scripts = {frame, now};
    // Just runs that are to end by themselves give up on a slow start. With a display and no
    // --frames, the player decides how long to wait.
    if (!scripts && (brief || options.frames) && now - start > scriptLimit) break;
    // If the scripts start in frame 40, --frames 100 ends the loop after frame 140.
    if (scripts && options.frames && frame - scripts->first >= options.frames) break;
    // Measured in real seconds, whatever the speed.
    if (scripts && brief && now - scripts->second >= shortPlay) break;
    // A frame that took too long is not made up for.
    next = std::max(next + frameTime, clock::now());
    std::this_thread::sleep_until(next);
  }
  // Done before the check for a failed start, so that such a run still leaves a picture of how far
  // it got.
  if (!picture.empty()) {
    window::save(picture);
    if (brief) std::cout << "There is no display; the last picture is in " << picture << '\n';
  }
  // Quitting before the scripts have started is no error; running out of time is.
  if (!scripts && !Engine::quitting()) throw std::runtime_error("the scripts did not start within 60 seconds");
}

}  // namespace

int main(int count, char** arguments) {
  std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);  // the log can be followed line by line
  // Failure until play() has returned normally.
  int status = 1;
  try {
    const Options options = readArguments(count, arguments);
    setFolders(options);
    askMachine();
    play(options);
    status = 0;
  } catch (const UsageError& error) {
    std::cerr << "client: " << error.what() << "\nclient --help shows the options\n";
    // The arguments are read before anything is set up, so this way out can skip the shutdown
    // below.
    return 2;
  } catch (const std::exception& error) {
    std::cerr << "client: " << error.what() << '\n';
  }
  // A finished run and a failed one both come through here. The engine is cleared while the script
  // host still exists, since its objects may hold on to scripts.
  preferences::save(true);
  Engine::clear();
  LuaHost::Instance().Dispose();
  return status;
}
