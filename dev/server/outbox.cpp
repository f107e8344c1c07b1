/*
 * Queues data and lets a thread of its own send it. The mutex guards the queue and `ending_`, but
 * is released while data is sent, or put() would have to wait for the client.
 */
#include "outbox.h"

#include <sys/socket.h>

#include "sockets.h"

namespace server {

Outbox::Outbox(int connection, std::uint64_t number) : connection_(connection), number_(number) {
  const timeval patience{10, 0};  // seconds to wait for a client that doesn't read
  ::setsockopt(connection, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
  sender_ = std::thread([this] { send(); });
}

Outbox::~Outbox() {
  {
    const std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_one();
  sender_.join();
}

void Outbox::put(std::string data, Fault fault) {
  {
    const std::lock_guard lock(mutex_);
    waiting_.emplace_back(std::move(data), fault);
  }
  changed_.notify_one();
}

void Outbox::hangUp() { ::shutdown(connection_, SHUT_RD); }

void Outbox::send() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [&] { return ending_ || !waiting_.empty(); });
    // Woken with an empty queue, it must be ending. `ending_` alone doesn't stop the loop, so what
    // is still queued goes out first.
    if (waiting_.empty()) return;
    const auto [data, fault] = std::move(waiting_.front());
    waiting_.pop_front();
    lock.unlock();
    const bool goesOn = sendBadly(connection_, data, fault);
    // Also ends the reading side, so a thread that waits for data from this client wakes up.
    if (!goesOn) hangUp();
    lock.lock();
    if (!goesOn) return;
  }
}

}  // namespace server
