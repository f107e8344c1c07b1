/*
 * Speaks just enough FTP to receive a file. serve cuts lines from a buffer and answers one command
 * before it looks at the next. PASS sets the flag that opens the commands after it, EPSV opens a
 * socket, and STOR accepts one connection there, reads the file from it and hands it to the store.
 * The loop ends on QUIT, when an answer can't be sent or nothing more arrives, or when 4096 bytes
 * hold no line end.
 */
#include "chart_uploads.h"

#include <sys/socket.h>
#include <unistd.h>

#include <iostream>
#include <utility>

#include "accounts.h"
#include "sockets.h"

namespace server {

void ChartUploads::serve(int connection) {
  const auto say = [&](const std::string& line) { return sendBadly(connection, line + "\r\n", Fault::None); };
  std::string received, account;
  bool inside = false;
  int door = -1;  // the socket for the connection that brings the file
  for (bool goesOn = say("220 Charts") && !isSilent(connection, firstWords); goesOn;) {
    const auto end = received.find("\r\n");
    if (end == received.npos) {
      goesOn = received.size() < 4096 && receiveMore(connection, received);
      continue;
    }
    const std::string line = received.substr(0, end), command = line.substr(0, line.find(' '));
    // Without the min, a bare "PWD" would ask for a substring from 4 in a line of 3, and substr
    // would throw.
    const std::string rest = line.substr(std::min(command.size() + 1, line.size()));
    received.erase(0, end + 2);
    if (command == "USER") {
      // A new name ends the old login, or else a chart could be stored for an account whose
      // password was not checked.
      account = rest, inside = false;
      goesOn = say("331 Password required");
    } else if (command == "PASS") {
      inside = isOwner(world_, account, rest);
      goesOn = say(inside ? "230 Welcome" : "530 Wrong account or password");
    } else if (command == "QUIT") {
      say("221 Bye");
      break;
    } else if (!inside) {
      goesOn = say("530 Log in first");
    } else if (command == "PWD") {
      goesOn = say("257 \"/\"");
    } else if (command == "TYPE" || command == "CWD") {
      goesOn = say("200 OK");
    } else if (command == "EPSV") {
      if (door >= 0) close(door);
      door = bind(0);
      goesOn = say("229 Extended passive mode (|||" + std::to_string(portOf(door)) + "|)");
    } else if (command == "STOR" && door >= 0) {
      goesOn = say("150 Go ahead");
      const int file = accept4(door, nullptr, nullptr, SOCK_CLOEXEC);
      // A door serves one file. The -1 makes the next STOR need another EPSV, and keeps the end of
      // serve from closing the same descriptor twice.
      close(std::exchange(door, -1));
      std::string content;
      // The file ends where its connection does. Reading also stops once the content is over the
      // limit, so an endless upload can't fill the memory.
      while (content.size() <= Uploads::largest && receiveMore(file, content)) {}
      close(file);
      const bool kept = faults_.take(rest) != Fault::Error &&
                        charts_.takeChart(account, {.name = rest, .type = {}, .content = content});
      std::cout << "STOR " + account + '/' + rest + (kept ? " 226\n" : " 552\n") << std::flush;
      goesOn = say(kept ? "226 Saved" : "552 The chart can't be stored");
    } else {
      goesOn = say("502 Unknown command");
    }
  }
  if (door >= 0) close(door);
}

}  // namespace server
