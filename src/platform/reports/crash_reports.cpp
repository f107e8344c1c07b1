/*
 * Leaves a folder of text files behind when the process fails. Three paths lead there: write()
 * from ordinary code, tellWhy() from std::terminate and onCrash() from a signal. They share the
 * attached texts, guarded by lock, and dataFolder, which tells tellWhy() whether onCrash() will do
 * the writing. If so, the exception's text is attached, and the SIGABRT of the abort turns it into
 * part of the report. A marker file then carries the news of the crash to lastRunCrashed() in the
 * next run.
 */
#include "platform/reports/crash_reports.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <ctime>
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

/// Names come from scripts, and must not lead out of the folder.
std::string plain(std::string name) {
  // Control characters are replaced as well as slashes: "a/b" becomes "a_b".
  for (char& c : name)
    if (c == '/' || c < ' ') c = '_';
  // The cut at 200 bytes leaves room below the usual limit of 255 for each "+" that write() may
  // append.
  return name.empty() || name == "." || name == ".." ? "_" : name.substr(0, 200);
}

void removeOldest(const fs::path& folder) {
  std::vector<fs::path> all;
  for (auto& each : fs::directory_iterator(folder)) all.push_back(each.path());
  // The times are microsecond counts with equally many digits, so the order of the texts is the
  // order in time.
  std::ranges::sort(all);  // their names are times
  // With 23 reports, i runs from 0 to 2 and the three oldest go. Adding 20 on the left avoids
  // size() - 20, which would wrap around for a shorter list.
  for (std::size_t i = 0; i + 20 < all.size(); ++i) fs::remove_all(all[i]);
}

/// "Song.Play() (at :0)" for each stack frame, as the program doesn't know its source files.
std::string stackText() {
  void* frames[64];
  std::string text;
  for (int i = 0, count = ::backtrace(frames, 64); i < count; ++i) {
    Dl_info place{};
    ::dladdr(frames[i], &place);
    // dladdr() leaves the name null where it finds no symbol; the frame then still gets its line.
    const char* symbol = place.dli_sname ? place.dli_sname : "";
    int fault = 0;
    // The demangler allocates with malloc, hence the free. For a plain C name it returns null, and
    // the symbol is used as it stands.
    const std::unique_ptr<char, decltype(&std::free)> full(abi::__cxa_demangle(symbol, nullptr, nullptr, &fault), &std::free);
    std::string name = full ? full.get() : symbol;
    name.resize(std::min(name.find('('), name.size()));
    // "dance::Song::Play(int)" has lost its parameters by now and becomes "dance::Song.Play". The
    // search stops at the first "<", so that a "::" inside template arguments isn't taken for the
    // one before the method.
    if (const auto at = name.substr(0, name.find('<')).rfind("::"); at != name.npos) name.replace(at, 2, ".");
    text += name + "() (at :0)\n";
  }
  return text;
}

std::mutex lock;
// The keys have been through plain() already, so onCrash() can use them as file names without any
// work on the heap.
std::map<std::string, std::string> attached;  // by file name
std::terminate_handler before;
// Stays open, so that the signal handler can reach its files relative to it without building a
// path. While it is negative, no signal handler is installed.
int dataFolder = -1;  // opened by keepCrashes()

[[noreturn]] void tellWhy() {
  try {
    // Rethrowing is the way to get at the type and text of the exception. Without a current one,
    // as after a direct call of std::terminate, nothing is noted.
    if (const auto last = std::current_exception()) std::rethrow_exception(last);
  } catch (const std::exception& failure) {
    const File why{"Exception", std::string(failure.what()) + "\n" + stackText()};
    if (dataFolder >= 0) {  // the abort that follows writes the report
      attach(why);
    } else if (typeid(failure) == typeid(std::runtime_error)) {  // exceptions of any other type leave no report
      try {
        write({why});
      } catch (const std::exception& fault) {
        std::fprintf(stderr, "no crash report: %s\n", fault.what());
      }
    }
  } catch (...) {
  }
  // The earlier handler normally ends the process; the abort covers one that returns.
  before();
  std::abort();
}

// ---- crashes are written down with system calls alone, as the heap may be broken too

constexpr int crashes[] = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT};
constexpr char lastCrash[] = "last crash";
// Indexed by signal number: keepCrashes() fills the slots, and onCrash() puts them back.
struct sigaction earlier[NSIG];

int create(int folder, const char* name) { return ::openat(folder, name, O_CREAT | O_WRONLY | O_CLOEXEC, 0644); }
void put(int file, std::string_view text) { [[maybe_unused]] const auto written = ::write(file, text.data(), text.size()); }

// The earlier action is restored first, so the raise at the end reaches it instead of this
// handler. The raised signal stays blocked until the handler returns.
void onCrash(int signal) {
  ::sigaction(signal, &earlier[signal], nullptr);
  ::close(create(dataFolder, lastCrash));
  // The rest of the array is zero, which ends the name, as std::to_chars writes no terminator.
  char name[40] = "crashes/";
  timespec now;
  ::clock_gettime(CLOCK_REALTIME, &now);
  // The same unit as in write(), so both kinds of report sort together: 5 s and 2,000,000 ns give
  // 5002000. Old reports are not removed here but by the next write().
  std::to_chars(name + std::strlen(name), std::end(name) - 1, now.tv_sec * 1'000'000 + now.tv_nsec / 1000);
  ::mkdirat(dataFolder, "crashes", 0755);
  ::mkdirat(dataFolder, name, 0755);
  const int report = ::openat(dataFolder, name, O_DIRECTORY | O_CLOEXEC);
  const int crash = create(report, "crash");
  put(crash, ::sigdescr_np(signal));
  put(crash, "\n");
  // The symbols go straight to the descriptor; backtrace_symbols() would allocate memory.
  void* frames[64];
  ::backtrace_symbols_fd(frames, ::backtrace(frames, 64), crash);
  // Waiting could hang forever, as the holder may be the interrupted code. If the lock is taken,
  // the report goes without the attached files.
  if (lock.try_lock())  // never unlocked: the process ends here
    for (auto& [file, text] : attached) put(create(report, file.c_str()), text);
  ::raise(signal);
}

}  // namespace

void write(const std::vector<File>& files) {
  const std::lock_guard guard(lock);
  const fs::path folder = fs::path(systemFacts.persistentPath) / "crashes";
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  const fs::path report = folder / std::to_string(std::chrono::duration_cast<std::chrono::microseconds>(now).count());
  fs::create_directories(report);
  const auto add = [&](const std::string& name, const std::string& text) {
    fs::path path = report / plain(name);
    while (fs::exists(path)) path += "+";  // for another file of the same name
    // The flush brings out errors such as a full disk, which buffered output would hide until the
    // file closes.
    if (std::ofstream file(path, std::ios::binary); !(file << text).flush())
      throw std::runtime_error("can not write " + path.string());
  };
  // Attached files come first, so if "log" is both attached and passed in, the latter becomes
  // "log+".
  for (auto& [name, text] : attached) add(name, text);
  for (auto& [name, text] : files) add(name, text);
  removeOldest(folder);
}

void attach(const File& file) {
  const std::lock_guard guard(lock);
  if (file.text.empty())
    attached.erase(plain(file.name));
  else
    attached[plain(file.name)] = file.text;
}

void keepLastException() {
  // The static makes this happen once; a second round would store tellWhy() as its own
  // predecessor, and it would call itself without end.
  static const bool once = (before = std::set_terminate(tellWhy), true);
  (void)once;
}

void keepCrashes() {
  // A repeated call reopens the folder from the current path, while the handlers below are
  // installed once.
  if (dataFolder >= 0) ::close(dataFolder);
  dataFolder = ::open(systemFacts.persistentPath.c_str(), O_DIRECTORY | O_CLOEXEC);
  static const bool once = [] {
    void* frame;
    ::backtrace(&frame, 1);  // the first call loads a library, which must not happen in a crash
    // After a stack overflow, the handler needs another stack.
    static char room[1 << 16];
    const stack_t stack{room, 0, sizeof room};
    // An alternative stack belongs to one thread, here the first caller, and one that is already
    // set up is kept.
    if (stack_t now; !::sigaltstack(nullptr, &now) && now.ss_flags & SS_DISABLE) ::sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_handler = onCrash;
    action.sa_flags = SA_ONSTACK;
    for (const int signal : crashes) ::sigaction(signal, &action, &earlier[signal]);
    return true;
  }();
  (void)once;
}

bool lastRunCrashed() {
  static bool crashed = false;
  std::error_code stays;
  // Removing the marker succeeds once; the static keeps that answer for later calls in this run. A
  // missing marker or an error counts as no crash.
  return crashed |= fs::remove(fs::path(systemFacts.persistentPath) / lastCrash, stays);
}

}  // namespace dance::crash_reports
