// Blocking TCP sockets, one thread for each connection.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "fault.h"

namespace server {

/// Opens a loopback socket; port 0 takes any free port. Clients that connect before listen() is called have to wait.
int bind(int port);
int portOf(int socket);
/// Calls the function on a thread of its own for each connection, and closes the connection afterwards. Never returns. Later
/// connections have higher numbers, though their threads may start earlier.
[[noreturn]] void listen(int socket, const std::function<void(int connection, std::uint64_t number)>& serve);

/// Whether nothing arrives for that many seconds, not even the end of the connection.
bool isSilent(int connection, int seconds);
constexpr int firstWords = 25;  // seconds after which a silent new connection is closed to make room
/// Waits for data and appends it to `to`. Returns false when the other side is gone.
bool receiveMore(int connection, std::string& to);
/// Sends the data with this fault, if any. Returns whether the connection can go on.
bool sendBadly(int connection, std::string data, Fault fault);

}  // namespace server
