// A web server on loopback that answers what the test says, faults included.
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <list>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/engine.h"

namespace dance {

// One thread accepts connections and each connection gets a thread of its own. The handler runs on
// those threads, possibly several at once, so it must guard whatever it shares with the test.
class FaultServer {
 public:
  struct Request {
    std::string method, target, headers, body;
    // The socket's descriptor. Sockets are closed only in the destructor, so equal numbers mean
    // that requests came over the same connection.
    int connection = 0;
  };
  struct Reply {
    std::string body = {};
    int status = 200;
    std::string headers = {};          // whole lines
    bool sized = true;                 // with a Content-Length
    std::size_t sent = std::string::npos;  // how much of the body is sent before the connection breaks
    bool silent = false;               // the connection stays open instead, without another byte
  };
  using Handler = std::function<Reply(const Request&)>;

  explicit FaultServer(Handler handler) : handler_(std::move(handler)) {
    // The port is left at 0, so the system picks a free one, which getsockname then reads back for
    // the address.
    listener_ = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof at;
    auto* const where = reinterpret_cast<sockaddr*>(&at);
    if (::bind(listener_, where, size) || ::listen(listener_, 64)) throw std::runtime_error("no server");
    ::getsockname(listener_, where, &size);
    address = "http://127.0.0.1:" + std::to_string(ntohs(at.sin_port));
    accepting_ = std::thread([this] {
      for (int peer; (peer = ::accept(listener_, nullptr, nullptr)) >= 0;) {
        const std::lock_guard guard(lock_);
        peers_.push_back(peer);
        serving_.emplace_back([this, peer] { serve(peer); });
      }
    });
  }
  // The order matters. Ending the listener stops the accepting thread, after which no peer can be
  // added and the lists may be read without the lock. Shutting the peers down wakes threads that
  // wait in recv, and descriptors are closed only once no thread uses them.
  ~FaultServer() {
    ::shutdown(listener_, SHUT_RDWR);
    accepting_.join();
    for (const int peer : peers_) ::shutdown(peer, SHUT_RDWR);
    for (auto& each : serving_) each.join();
    for (const int peer : peers_) ::close(peer);
    ::close(listener_);
  }

  std::string address;  // "http://127.0.0.1:PORT"
  std::vector<Request> requests() {
    const std::lock_guard guard(lock_);
    return requests_;
  }

 private:
  void serve(int peer) {
    // Keeps bytes that arrive beyond the current request, since they begin the next one on this
    // connection.
    std::string in;
    const auto more = [&] {
      char piece[4096];
      const auto count = ::recv(peer, piece, sizeof piece, 0);
      if (count > 0) in.append(piece, std::size_t(count));
      return count > 0;
    };
    for (;;) {
      std::size_t end;
      while ((end = in.find("\r\n\r\n")) == in.npos)
        if (!more()) return;
      const auto first = in.find(' '), second = in.find(' ', first + 1), line = in.find("\r\n");
      // For "GET /a HTTP/1.1" the spaces are at 3 and 6, so the target is the two characters from
      // 4. The headers keep their last line break.
      Request request{in.substr(0, first), in.substr(first + 1, second - first - 1), in.substr(line + 2, end - line), {}, peer};
      in.erase(0, end + 4);
      const auto sized = request.headers.find("Content-Length: ");
      const std::size_t length = sized == std::string::npos ? 0 : std::stoul(request.headers.substr(sized + 16));
      while (in.size() < length)
        if (!more()) return;
      request.body = in.substr(0, length);
      in.erase(0, length);
      {
        // The lock is released before the handler runs, so a handler may call requests() and finds
        // the current request in it.
        const std::lock_guard guard(lock_);
        requests_.push_back(request);
      }
      const Reply reply = handler_(request);
      std::string out = "HTTP/1.1 " + std::to_string(reply.status) + " X\r\n" + reply.headers;
      // Announces the whole body even if less is sent: "hello" with sent = 2 promises 5 bytes and
      // delivers "he".
      if (reply.sized) out += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
      out += "\r\n" + reply.body.substr(0, reply.sent);
      ::send(peer, out.data(), out.size(), MSG_NOSIGNAL);
      if (reply.silent) {
        while (more()) continue;
        return;
      }
      // Without a length, the end of the connection is what marks the end of the body.
      if (!reply.sized || reply.sent < reply.body.size()) {
        ::shutdown(peer, SHUT_RDWR);
        return;
      }
    }
  }

  Handler handler_;
  int listener_;
  std::mutex lock_;
  std::vector<Request> requests_;
  std::vector<int> peers_;
  std::list<std::thread> serving_;
  std::thread accepting_;
};

/// Runs frames until so() is true, but no more than ten thousand.
inline bool framesUntil(const std::function<bool()>& so) {
  for (int i = 0; i < 10000 && !so(); ++i) {
    // The pause gives the server's threads real time to answer between frames.
    Engine::runFrame(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return so();
}

}  // namespace dance
