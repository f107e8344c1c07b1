#include "platform/reports/crash_reports.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "engine/system_facts.h"

namespace dance::crash_reports {

namespace {

namespace fs = std::filesystem;

/// Names come from scripts: none may lead out of the folder.
std::string plain(std::string name) {
  for (char& c : name)
    if (c == '/' || c < ' ') c = '_';
  return name.empty() || name == "." || name == ".." ? "_" : name.substr(0, 200);
}

void removeOldest(const fs::path& folder) {
  std::vector<fs::path> all;
  for (auto& each : fs::directory_iterator(folder)) all.push_back(each.path());
  std::ranges::sort(all);  // their names are times
  for (std::size_t i = 0; i + 20 < all.size(); ++i) fs::remove_all(all[i]);
}

/// "Song.Play() (at :0)" for each frame: the program does not know its files.
std::string stackText() {
  void* frames[64];
  std::string text;
  for (int i = 0, count = ::backtrace(frames, 64); i < count; ++i) {
    Dl_info place{};
    ::dladdr(frames[i], &place);
    const char* symbol = place.dli_sname ? place.dli_sname : "";
    int fault = 0;
    const std::unique_ptr<char, decltype(&std::free)> full(abi::__cxa_demangle(symbol, nullptr, nullptr, &fault), &std::free);
    std::string name = full ? full.get() : symbol;
    name.resize(std::min(name.find('('), name.size()));
    if (const auto at = name.substr(0, name.find('<')).rfind("::"); at != name.npos) name.replace(at, 2, ".");
    text += name + "() (at :0)\n";
  }
  return text;
}

std::mutex lock;
std::map<std::string, std::string> attached;  // by name
std::terminate_handler before;

[[noreturn]] void tellWhy() {
  try {
    if (const auto last = std::current_exception()) std::rethrow_exception(last);
  } catch (const std::exception& failure) {
    // A failure of a kind of its own is not reported.
    if (typeid(failure) == typeid(std::runtime_error)) try {
        write({{"Exception", std::string(failure.what()) + "\n" + stackText()}});
      } catch (const std::exception& fault) {
        std::fprintf(stderr, "no crash report: %s\n", fault.what());
      }
  } catch (...) {
  }
  before();
  std::abort();
}

}  // namespace

void write(const std::vector<File>& files) {
  const std::lock_guard guard(lock);
  const fs::path folder = fs::path(systemFacts.persistentPath) / "crashes";
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  const fs::path report = folder / std::to_string(std::chrono::duration_cast<std::chrono::microseconds>(now).count());
  fs::create_directories(report);
  const auto add = [&](const std::string& name, const std::string& text) {
    if (std::ofstream file(report / plain(name), std::ios::binary); !(file << text).flush())
      throw std::runtime_error("can not write " + (report / plain(name)).string());
  };
  for (auto& [name, text] : attached) add(name, text);
  for (auto& [name, text] : files) add(name, text);
  removeOldest(folder);
}

void attach(const File& file) {
  const std::lock_guard guard(lock);
  if (file.text.empty())
    attached.erase(file.name);
  else
    attached[file.name] = file.text;
}

void keepLastException() {
  static const bool once = (before = std::set_terminate(tellWhy), true);
  (void)once;
}

}  // namespace dance::crash_reports
