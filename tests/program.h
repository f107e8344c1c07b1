// Runs one of this build's own programs, and reads its output.
#pragma once
#include <signal.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <string>
#include <thread>
#include <vector>

namespace dance {

class Program {
 public:
  Program(const std::string& name, const std::vector<std::string>& arguments) {
    const std::string file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
    std::vector<char*> all{const_cast<char*>(file.c_str())};
    for (auto& argument : arguments) all.push_back(const_cast<char*>(argument.c_str()));
    all.push_back(nullptr);
    process_ = ::vfork();
    if (process_ != 0) return;
    ::dup2(said_, STDOUT_FILENO);
    ::dup2(said_, STDERR_FILENO);
    ::execv(all[0], all.data());
    ::_exit(127);
  }
  ~Program() {
    kill();
    ::close(said_);
  }
  Program(const Program&) = delete;

  /// Returns everything that the program has written so far, errors included.
  std::string output() const {
    struct stat now{};
    ::fstat(said_, &now);
    std::string all(std::size_t(now.st_size), 0);
    return all.substr(0, std::size_t(std::max(::pread(said_, all.data(), all.size(), 0), ssize_t(0))));
  }
  /// Waits for the text. Returns false when the program ends without it.
  bool says(std::string_view text) {
    const auto heard = [&] { return output().find(text) != std::string::npos; };
    return waitFor([&] { return heard() || ended(); }) && heard();
  }
  /// Waits for the program's end, for three minutes at most. Returns the exit status, or 128 plus the signal that ended it.
  int end() {
    waitFor([&] { return ended(); });
    return kill();
  }
  int kill() {
    if (!ended()) ::kill(process_, SIGKILL), ended(0);
    return WIFEXITED(status_) ? WEXITSTATUS(status_) : 128 + WTERMSIG(status_);
  }

 private:
  bool ended(int how = WNOHANG) {
    if (process_ && ::waitpid(process_, &status_, how) > 0) process_ = 0;
    return !process_;
  }
  template <class F>
  static bool waitFor(const F& so) {
    for (int i = 0; i < 90'000 && !so(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    return so();
  }

  const int said_ = ::memfd_create("output", MFD_CLOEXEC);
  pid_t process_ = 0;
  int status_ = 0;
};

}  // namespace dance
