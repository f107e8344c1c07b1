// Blocking TCP sockets, one thread for each connection.
#pragma once
#include <functional>
#include <string>

#include "fault.h"

namespace server {

/// A loopback socket, at any free port for 0. Who connects before listen() waits.
int bind(int port);
int portOf(int socket);
/// Calls the function on a thread of its own for each connection, and closes the connection afterwards. Never returns.
[[noreturn]] void listen(int socket, const std::function<void(int connection)>& serve);

/// Whether nothing comes for so many seconds, and no end either.
bool isSilent(int connection, int seconds);
/// Appends what arrives next; false when the other side is gone.
bool receiveMore(int connection, std::string& to);
/// Answers whether the connection can go on.
bool sendBadly(int connection, std::string data, Fault fault);

}  // namespace server
