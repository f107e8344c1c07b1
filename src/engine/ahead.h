// Numbered jobs that worker threads do ahead of the main thread, which takes the results in order. A job that throws ends the
// program, so it has to return its failures.
#pragma once
#include <algorithm>
#include <atomic>
#include <chrono>
#include <functional>
#include <future>
#include <mutex>
#include <optional>
#include <system_error>
#include <thread>
#include <vector>

#include "engine/routine.h"

namespace dance {

template <class T>
class Ahead {
 public:
  Ahead(std::size_t count, std::function<T(std::size_t)> job) : results_(count), job_(std::move(job)) {
    const std::size_t workers = std::min<std::size_t>(count, std::max(1u, std::thread::hardware_concurrency()));
    try {
      for (std::size_t i = 0; i < workers; ++i)
        workers_.push_back(std::async(std::launch::async, [this] { while (work()) {} }));
    } catch (const std::system_error&) {
      // A device that is short of memory may refuse a thread. The other workers then do all jobs, or take() if there are none.
    }
  }
  ~Ahead() { next_ = results_.size(); }

  std::size_t taken() const { return taken_; }
  bool over() const { return taken_ == results_.size(); }
  /// Returns the next result in order, or nothing while it isn't ready. If there are no workers, each call does one job itself.
  std::optional<T> take() {
    if (workers_.empty()) work();
    const std::lock_guard guard(lock_);
    if (over() || !results_[taken_]) return std::nullopt;
    return std::move(results_[taken_++]);
  }

 private:
  /// Does the next job, and returns false when there is none left.
  bool work() noexcept {
    const std::size_t i = next_++;
    if (i >= results_.size()) return false;
    T result = job_(i);
    const std::lock_guard guard(lock_);
    results_[i] = std::move(result);
    return true;
  }

  std::vector<std::optional<T>> results_;
  std::function<T(std::size_t)> job_;
  std::atomic<std::size_t> next_ = 0;
  std::size_t taken_ = 0;
  std::mutex lock_;
  std::vector<std::future<void>> workers_;  // last, so that the threads end before the members that they use are destroyed
};

/// Calls `use` for all results in order, but only for a few milliseconds per frame, so that the screen keeps moving.
template <class T>
Shared<Routine> workAhead(std::size_t count, std::function<T(std::size_t)> job, std::function<void(std::size_t, T)> use) {
  constexpr std::chrono::milliseconds frameShare{8};
  Ahead<T> work(count, std::move(job));
  while (!work.over()) {
    const auto end = std::chrono::steady_clock::now() + frameShare;
    while (std::chrono::steady_clock::now() < end) {
      const std::size_t i = work.taken();
      auto result = work.take();
      if (!result) break;
      use(i, std::move(*result));
    }
    co_await nextFrame();
  }
}

}  // namespace dance
