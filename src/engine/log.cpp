#include "engine/log.h"

#include <chrono>
#include <cstdio>
#include <mutex>
#include <unordered_map>

#include "engine/binding/script_tables.h"

namespace dance::engine_log {

namespace {
struct Line {
  std::string message, stackTrace;
  LogType type;
};
std::mutex lock;
std::vector<Line> waiting;  // the lines of worker threads, until deliver()

/// Whether a problem keeps coming back, such as in every frame or every second: its lines would hide all the others.
bool goesOn(const std::string& problem) {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::seconds pause{2};
  static auto& last = *new std::unordered_map<std::string, Clock::time_point>;  // never destroyed: workers may log at the end
  static Clock::time_point cleared;
  const auto now = Clock::now();
  // Forgets old problems, but not at every call, as a broken scene may have thousands.
  if (now - cleared > pause) cleared = now, std::erase_if(last, [&](auto& each) { return now - each.second > pause; });
  auto& before = last.try_emplace(problem, now - 2 * pause).first->second;
  return now - std::exchange(before, now) <= pause;
}

/// Lines that a listener writes are only printed, and so are its failures. Otherwise each would cause the next, without end.
void tell(const Line& line) {
  static bool telling = false;
  if (std::exchange(telling, true)) return;
  try {
    messages()(line.message, line.stackTrace, line.type);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "A listener of the log failed: %s\n", failure.what());
  }
  telling = false;
}
}  // namespace

Event<void(std::string, std::string, LogType)>& messages() {
  static Event<void(std::string, std::string, LogType)> event;
  return event;
}

void write(LogType type, std::string_view message, std::string_view stackTrace) {
  const bool quiet = type == LogType::Log;
  {
    const std::lock_guard guard(lock);
    if (quiet || !goesOn(std::string(message) + '\n' + std::string(stackTrace))) {
      std::FILE* to = quiet ? stdout : stderr;
      std::fprintf(to, "%.*s\n", int(message.size()), message.data());
      if (!quiet && !stackTrace.empty()) std::fprintf(to, "%.*s\n", int(stackTrace.size()), stackTrace.data());
    }
    if (!vm::onMainThread()) {
      waiting.push_back({std::string(message), std::string(stackTrace), type});
      return;
    }
  }
  tell({std::string(message), std::string(stackTrace), type});
}

const bool hearsOfNames = (vm::onMisspelt = [](const std::string& what) { warning(what); }, true);

void exception(const std::exception& failure, std::string_view where) {
  std::string text(where);
  if (!text.empty()) text += ": ";
  if (auto* script = dynamic_cast<const ScriptError*>(&failure))
    write(LogType::Exception, "LuaException: " + text + script->what(), script->trace);
  else
    write(LogType::Exception, text + failure.what());
}

void deliver() {
  std::vector<Line> lines;
  {
    const std::lock_guard guard(lock);
    lines.swap(waiting);
  }
  for (auto& line : lines) tell(line);
}

}  // namespace dance::engine_log
