#include "sockets.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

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
  if (::bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address))
    throw std::runtime_error("port " + std::to_string(port) + ": " + std::strerror(errno));
  return socket;
}

int portOf(int socket) {
  sockaddr_in address{};
  socklen_t size = sizeof address;
  getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
  return ntohs(address.sin_port);
}

void listen(int socket, const std::function<void(int)>& serve) {
  if (::listen(socket, SOMAXCONN)) throw std::runtime_error(std::strerror(errno));
  while (true) {
    const int connection = accept4(socket, nullptr, nullptr, SOCK_CLOEXEC);
    if (connection < 0) continue;
    std::thread([&serve, connection] {
      serve(connection);
      close(connection);
    }).detach();
  }
}

bool receiveMore(int connection, std::string& to) {
  char buffer[65536];
  const ssize_t size = recv(connection, buffer, sizeof buffer, 0);
  if (size > 0) to.append(buffer, std::size_t(size));
  return size > 0;
}

bool sendAll(int connection, const std::string& data) {
  for (std::size_t at = 0; at < data.size();) {
    const ssize_t size = send(connection, data.data() + at, data.size() - at, MSG_NOSIGNAL);
    if (size <= 0) return false;
    at += std::size_t(size);
  }
  return true;
}

}  // namespace server
