// Numbered jobs that worker threads do ahead of the main thread, which takes the results in their order.
#pragma once
#include <algorithm>
#include <atomic>
#include <chrono>
#include <functional>
#include <future>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "engine/routine.h"

namespace dance {

template <class T>
class Ahead {
 public:
  Ahead(std::size_t count, std::function<T(std::size_t)> job) : results_(count), job_(std::move(job)) {
    const std::size_t workers = std::min<std::size_t>(count, std::max(1u, std::thread::hardware_concurrency()));
    for (std::size_t i = 0; i < workers; ++i) workers_.push_back(std::async(std::launch::async, [this]() noexcept { work(); }));
  }
  ~Ahead() { next_ = results_.size(); }

  std::size_t taken() const { return taken_; }
  bool over() const { return taken_ == results_.size(); }
  /// The next result in order, once it is there.
  std::optional<T> take() {
    const std::lock_guard guard(lock_);
    if (over() || !results_[taken_]) return std::nullopt;
    return std::move(results_[taken_++]);
  }

 private:
  void work() {
    for (std::size_t i; (i = next_++) < results_.size();) {
      T result = job_(i);
      const std::lock_guard guard(lock_);
      results_[i] = std::move(result);
    }
  }

  std::vector<std::optional<T>> results_;
  std::function<T(std::size_t)> job_;
  std::atomic<std::size_t> next_ = 0;
  std::size_t taken_ = 0;
  std::mutex lock_;
  std::vector<std::future<void>> workers_;  // last: they end before the rest goes
};

/// Uses all results, but only so many in a frame that the screen keeps moving.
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
