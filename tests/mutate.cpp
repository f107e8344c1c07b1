/*
 * Runs a reader on numbered inputs in forked workers and tells how the first failed worker ended.
 * Each worker limits its own memory and time, builds its inputs one by one and notes the current
 * number in memory shared with the parent. When a worker dies, the parent combines its exit
 * status, that number and its captured output into the text it returns. An input depends only on
 * the samples and its number, so a reported number is enough to make it again.
 */
#include "mutate.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <fstream>
#include <new>
#include <thread>

// Part of the address sanitizer's run time; missing in a build without it.
extern "C" {
// An undefined weak function has a null address, which capMemory tests before it uses the hooks.
[[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, std::size_t),
                                                            void (*)(const volatile void*));
[[gnu::weak]] std::size_t __sanitizer_get_allocated_size(const volatile void*);
}

namespace dance::mutate {

namespace {

// The exit status by which a worker tells its parent that it hit the memory limit.
constexpr int outOfMemory = 77;
// Signed, because a worker also frees blocks from before the hooks were installed, which can take
// the sum below zero.
std::atomic<std::ptrdiff_t> allocated = 0;  // the request thread allocates, too

/// Sets the system's own limit. It is for builds without the sanitizer, whose shadow memory would count as well.
void capData() {
  long pages[6] = {};  // the last one counts the memory that a process may write to
  std::ifstream file("/proc/self/statm");
  for (long& each : pages) file >> each;
  // The limit counts from what the process already uses: 1000 pages of 4096 bytes make 4,096,000
  // plus memoryCap.
  const rlim_t cap = rlim_t(pages[5]) * rlim_t(::sysconf(_SC_PAGESIZE)) + memoryCap;
  const rlimit limit{cap, cap};
  ::setrlimit(RLIMIT_DATA, &limit);
  // Without this handler, new would throw std::bad_alloc, which readAll would take for a proper
  // refusal of the input.
  std::set_new_handler([] { ::_exit(outOfMemory); });
}

void capMemory() {
  if (!__sanitizer_install_malloc_and_free_hooks) return capData();
  __sanitizer_install_malloc_and_free_hooks(
      [](const volatile void*, std::size_t size) {
        allocated += std::ptrdiff_t(size);
        if (allocated > std::ptrdiff_t(memoryCap)) ::_exit(outOfMemory);
      },
      [](const volatile void* block) {
        if (block) allocated -= std::ptrdiff_t(__sanitizer_get_allocated_size(block));
      });
}

/// Starts the time limit, which 64 inputs share, since resetting the timer takes longer than most inputs.
void capTime(unsigned number) {
  if (number % 64) return;
  // The zero interval makes the timer fire once. SIGPROF then ends the process, which the parent
  // reports as "hung".
  const itimerval limit{{}, {secondsCap, 0}};
  ::setitimer(ITIMER_PROF, &limit, nullptr);
}

using Inputs = std::function<Bytes(unsigned number)>;

/// A worker's share: every `step`th input. The output goes to a file that only holds the lines of the last input.
void readAll(unsigned first, unsigned step, int output, unsigned& at, unsigned count, const Inputs& inputOf,
             const std::function<void(const Bytes&)>& reader) {
  ::dup2(output, STDOUT_FILENO);
  ::dup2(output, STDERR_FILENO);
  capMemory();
  // `at` refers to shared memory, so its value outlives the worker. With first 3 and step 8 it
  // runs 3, 11, 19.
  for (at = first; at < count; at += step) {
    capTime((at - first) / step);
    const Bytes input = inputOf(at);
    // The position is above zero only if the last input wrote something. Emptying the file without
    // going back to its start would leave a gap of zeros before the next output.
    if (::lseek(output, 0, SEEK_CUR) && ::ftruncate(output, 0) == 0) ::lseek(output, 0, SEEK_SET);
    try {
      reader(input);
    } catch (const std::exception&) {
    }
  }
}

// Reads at most the first 3000 bytes; a failed read gives an empty text.
std::string textOf(int file) {
  std::string text(3000, '\0');
  text.resize(std::size_t(std::max<ssize_t>(::pread(file, text.data(), text.size(), 0), 0)));
  return text;
}

}  // namespace

Bytes damaged(const std::vector<Bytes>& samples, unsigned number) {
  std::uint64_t state = number;
  // Returns a number from 0 to limit - 1, or 0 for a limit of 0.
  const auto below = [&](std::size_t limit) {  // the generator of "splitmix64"
    std::uint64_t z = state += 0x9e3779b97f4a7c15;
    z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
    z = (z ^ z >> 27) * 0x94d049bb133111eb;
    return limit ? std::size_t((z ^ z >> 31) % limit) : 0;
  };
  // There must be at least one sample, since an empty list would still be asked for its element 0.
  Bytes bytes = samples[below(samples.size())];
  for (auto changes = 1 + below(4); changes; --changes) {
    // The place may be the very end, and the length never reaches past it: with 10 bytes and place
    // 7, it is 0 to 3.
    const std::size_t at = below(bytes.size() + 1), length = below(std::min<std::size_t>(bytes.size() - at, 16) + 1);
    const auto place = bytes.begin() + std::ptrdiff_t(at);
    switch (below(7)) {
      case 0:
        if (at < bytes.size()) *place ^= std::uint8_t(1u << below(8));
        break;
      case 1:
        if (at < bytes.size()) *place = std::uint8_t(below(256));
        break;
      case 2: {  // a number that lengths and counts are sensitive to
        static constexpr std::int32_t numbers[] = {0, -1, 1, 0x7fffffff, -0x7fffffff - 1, 0xffff, 0x10000000};
        // Near the end only the part of the number that fits is written.
        std::memcpy(bytes.data() + at, &numbers[below(std::size(numbers))], std::min<std::size_t>(bytes.size() - at, 4));
        break;
      }
      case 3: bytes.erase(place, place + std::ptrdiff_t(length)); break;
      case 4: bytes.resize(at); break;
      case 5: {
        // Copied first, because the insertion may move the bytes it would be reading from.
        const Bytes twice(place, place + std::ptrdiff_t(length));
        bytes.insert(place, twice.begin(), twice.end());
        break;
      }
      default: {
        const Bytes& other = samples[below(samples.size())];
        const auto from = other.begin() + std::ptrdiff_t(below(other.size() + 1));
        bytes.insert(place, from, from + std::min<std::ptrdiff_t>(other.end() - from, 32));
      }
    }
  }
  return bytes;
}

namespace {
std::string failure(unsigned count, const Inputs& inputOf, const std::function<void(const Bytes&)>& reader) {
  // hardware_concurrency may return 0, and a single input needs just one worker.
  const unsigned workers = std::clamp(std::thread::hardware_concurrency(), 1u, count);
  struct Worker {
    pid_t process;
    int output;
  };
  std::vector<Worker> all;
  auto* const at = static_cast<unsigned*>(
      ::mmap(nullptr, workers * sizeof(unsigned), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  // Text still buffered here would be inherited by each child and could turn up in its output.
  std::fflush(nullptr);
  for (unsigned i = 0; i < workers; ++i) {
    const int output = ::memfd_create("output", MFD_CLOEXEC);
    const pid_t process = ::fork();
    if (process == 0) {
      readAll(i, workers, output, at[i], count, inputOf, reader);
      ::_exit(0);
    }
    all.push_back({process, output});
  }
  std::string found;
  // Waits for every worker, even after a failure. The failure kept is that of the lowest worker,
  // not necessarily of the lowest input number.
  for (unsigned i = 0; i < workers; ++i) {
    int status = 0;
    ::waitpid(all[i].process, &status, 0);
    if (status && found.empty()) {
      const char* how = WIFSIGNALED(status)                  ? WTERMSIG(status) == SIGPROF ? "hung" : strsignal(WTERMSIG(status))
                        : WEXITSTATUS(status) == outOfMemory ? "took too much memory"
                                                             : "crashed";
      found = std::string(how) + " at input " + std::to_string(at[i]) + "\n" + textOf(all[i].output);
    }
    ::close(all[i].output);
  }
  ::munmap(at, workers * sizeof(unsigned));
  return found;
}
}  // namespace

std::string failure(const std::vector<Bytes>& samples, const std::function<void(const Bytes&)>& reader) {
  return failure(
      inputs, [&](unsigned number) { return damaged(samples, number); }, reader);
}
std::string failureOn(const Bytes& input, const std::function<void(const Bytes&)>& reader) {
  return failure(
      1, [&](unsigned) { return input; }, reader);
}

}  // namespace dance::mutate
