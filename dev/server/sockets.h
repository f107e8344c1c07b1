// Blocking TCP sockets, one thread for each connection.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "fault.h"

namespace server {

/// A loopback socket, at any free port for 0. Who connects before listen() waits.
int bind(int port);
int portOf(int socket);
/// Calls the function on a thread of its own for each connection, and closes the connection afterwards. Never returns. Later
/// connections have higher numbers; their threads may be faster.
[[noreturn]] void listen(int socket, const std::function<void(int connection, std::uint64_t number)>& serve);

/// Whether nothing comes for so many seconds, and no end either.
bool isSilent(int connection, int seconds);
constexpr int firstWords = 25;  // seconds: a connection that has said nothing by then makes room for others
/// Appends what arrives next; false when the other side is gone.
bool receiveMore(int connection, std::string& to);
/// Answers whether the connection can go on.
bool sendBadly(int connection, std::string data, Fault fault);

}  // namespace server
