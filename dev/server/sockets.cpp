/*
 * Opens sockets on loopback, gives each connection a thread, and sends data whole or spoiled by a
 * fault. receiveMore() and sendBadly() return false when the connection can't go on; the caller
 * then stops, and listen() closes the connection once `serve` returns.
 */
#include "sockets.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cstring>
#include <stdexcept>
#include <thread>

namespace server {

int bind(int port) {
  const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const int on = 1;
  setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(std::uint16_t(port));
  if (::bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) || ::listen(socket, SOMAXCONN))
    throw std::runtime_error("port " + std::to_string(port) + ": " + std::strerror(errno));
  return socket;
}

int portOf(int socket) {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
  return ntohs(address.sin_port);
}

// Numbers grow with each connection, so the higher one is newer; a failed accept skips one. The
// threads keep a reference to `serve`, which therefore has to live as long as they do. It must not
// throw, as that would end the whole program.
void listen(int socket, const std::function<void(int, std::uint64_t)>& serve) {
  for (std::uint64_t number = 1;; ++number) {
    const int connection = accept4(socket, nullptr, nullptr, SOCK_CLOEXEC);
    if (connection < 0) {  // there are too many connections: waits until some end
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      continue;
    }
    std::thread([&serve, connection, number] {
      serve(connection, number);
      close(connection);
    }).detach();
  }
}

bool isSilent(int connection, int seconds) {
  pollfd more{connection, POLLIN, 0};
  return poll(&more, 1, seconds * 1000) == 0;
}

bool receiveMore(int connection, std::string& to) {
  char buffer[65536];
  const ssize_t size = recv(connection, buffer, sizeof buffer, 0);
  if (size > 0) to.append(buffer, std::size_t(size));
  return size > 0;
}

namespace {
bool sendAll(int connection, std::string_view data) {
  while (!data.empty()) {
    // May take only a part of the data. Without MSG_NOSIGNAL, sending to a closed connection would
    // end the program with SIGPIPE.
    const ssize_t size = send(connection, data.data(), data.size(), MSG_NOSIGNAL);
    if (size <= 0) return false;
    data.remove_prefix(std::size_t(size));
  }
  return true;
}
}  // namespace

bool sendBadly(int connection, std::string data, Fault fault) {
  using namespace std::chrono_literals;
  // `data` must not be empty, or the size would wrap round.
  const std::string_view most(data.data(), data.size() - 1);
  switch (fault) {
    case Fault::Refuse: return false;
    case Fault::Short: return sendAll(connection, most), false;
    case Fault::Stall:
      sendAll(connection, most);
      // Keeps the connection open, with the last byte still owed, until the client gives up.
      while (receiveMore(connection, data)) {}
      return false;
    // Flips one bit and keeps the length: "}" becomes "|".
    case Fault::Change: data.back() ^= 1; break;
    case Fault::Delay: std::this_thread::sleep_for(500ms); break;
    case Fault::Split: {
      const int on = 1;
      // Otherwise the system may join the single bytes into larger packets.
      setsockopt(connection, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
      for (const char& byte : data)
        if (!sendAll(connection, {&byte, 1})) return false;
      return true;
    }
    default: break;
  }
  return sendAll(connection, data);
}

}  // namespace server
