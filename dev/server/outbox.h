// The data that still has to be sent over one connection. `put` never waits for the other side.
#pragma once
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <mutex>
#include <thread>

#include "fault.h"

namespace server {

class Outbox {
 public:
  Outbox(int connection, std::uint64_t number);
  /// Sends the remaining data first.
  ~Outbox();
  Outbox(const Outbox&) = delete;

  void put(std::string data, Fault fault = Fault::None);
  /// Stops reading from the connection, which ends it once the rest has been sent.
  void hangUp();
  bool isNewerThan(const Outbox& other) const { return number_ > other.number_; }

 private:
  void send();

  const int connection_;
  const std::uint64_t number_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::pair<std::string, Fault>> waiting_;
  bool ending_ = false;
  std::thread sender_;
};

}  // namespace server
