// What one connection still has to be sent. Whoever puts something in never waits for the other side.
#pragma once
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <mutex>
#include <thread>

#include "fault.h"

namespace server {

class Outbox {
 public:
  explicit Outbox(int connection);
  /// Sends the rest first.
  ~Outbox();
  Outbox(const Outbox&) = delete;

  void put(std::string data, Fault fault = Fault::None);
  /// Ends what the connection's thread reads, and with it the connection. The rest is sent first.
  void hangUp();
  bool isNewerThan(const Outbox& other) const { return number_ > other.number_; }

 private:
  void send();

  inline static std::atomic<std::uint64_t> count_ = 0;
  const std::uint64_t number_ = ++count_;
  const int connection_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::pair<std::string, Fault>> waiting_;
  bool ending_ = false;
  std::thread sender_;
};

}  // namespace server
