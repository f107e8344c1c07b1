// A player at the game server, whose client is the test itself.
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>

#include <list>

#include "../dev/server/codec.h"
#include "../dev/server/messages.h"
#include "engine/requests/web_request.h"
#include "packed_game.h"
#include "temp_folder.h"

namespace dance {

// Talks to the server over one blocking TCP connection, on the test's own thread. Nothing is read
// in the background: hear() first looks through the frames kept in frames_, and reads from the
// socket while none of them has the wanted type. So messages of different types can be heard in
// any order, but those of one type come in the order of their arrival.
class GameClient {
 public:
  explicit GameClient(const Server& server) {
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const std::string said = server.output();
    // The port is what follows the last colon in the first line of the server's output; atoi stops
    // at the line's end.
    at.sin_port = htons(std::uint16_t(std::atoi(said.c_str() + said.rfind(':', said.find('\n')) + 1)));
    // A message that doesn't come fails the test after ten seconds, where recv would otherwise
    // wait forever.
    const timeval patience{10, 0};
    ::setsockopt(connection_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    if (::connect(connection_, reinterpret_cast<sockaddr*>(&at), sizeof at)) throw std::runtime_error("no game server");
  }
  ~GameClient() { ::close(connection_); }
  GameClient(const GameClient&) = delete;

  // Without MSG_NOSIGNAL, writing to a connection that the server has closed could end the whole
  // test program.
  void send(const std::string& frame) { ::send(connection_, frame.data(), frame.size(), MSG_NOSIGNAL); }
  /// Returns the first message of that type that hasn't been read yet. Throws when none comes.
  template <class Message>
  Message hear() {
    while (true) {
      const auto frame = std::ranges::find(frames_, char(Message::type), [](auto& each) { return each[3]; });
      if (frame != frames_.end()) {
        const std::string payload = frame->substr(server::headerSize);
        frames_.erase(frame);
        return server::decoded<Message>(payload);
      }
      const std::string head = receive(server::headerSize);
      // The big-endian length counts the head too: bytes 1 and 44 mean 300, less the head that has
      // been read already. The casts keep bytes above 127 from becoming negative.
      frames_.push_back(head + receive(std::size_t(std::uint8_t(head[0]) << 8 | std::uint8_t(head[1])) - head.size()));
    }
  }
  // The answer is the oldest unread message of its type, so earlier news of that type has to be
  // heard before asking.
  template <class Answer, class Question>
  Answer ask(const Question& question) {
    send(server::frame(question));
    return hear<Answer>();
  }
  server::Welcome login(const std::string& name, const std::string& token = "", int line = 0, const std::string& proof = "") {
    return ask<server::Welcome>(server::Login{name, token, line, proof});
  }

 private:
  // MSG_WAITALL gathers a frame that arrives in pieces. A closed connection and a timeout both end
  // in the same exception.
  std::string receive(std::size_t size) {
    std::string bytes(size, 0);
    if (size && ::recv(connection_, bytes.data(), size, MSG_WAITALL) != ssize_t(size)) throw std::runtime_error("nothing came");
    return bytes;
  }

  // Programs that the test starts don't inherit the socket. A copy of it there would keep the
  // connection open after the destructor has closed this one.
  const int connection_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  std::list<std::string> frames_;
};

/// Returns the answer of a web service, whatever its status.
inline std::string fetched(const Server& server, const std::string& path) {
  const auto request = WebRequest::send({.url = server.address() + path, .wholeLimit = 10});
  request->wait();
  return std::string(request->text());
}

/// Makes an account, logs in to it, and returns the token.
inline std::string registered(const Server& server, const std::string& name) {
  fetched(server, "account/register?name=" + name +
                      "&password=secret_1&repassword=secret_1&user_agree=1&needCaptcha=N&f=sample");
  const std::string answer = fetched(server, "account/login?name=" + name + "&password=secret_1"), key = "\"token\":\"";
  const std::size_t at = answer.find(key);
  // Without a token the whole answer is returned, so what the service said can be seen in the
  // failing test.
  return at == answer.npos ? answer : answer.substr(at + key.size(), answer.find('"', at + key.size()) - at - key.size());
}

}  // namespace dance
