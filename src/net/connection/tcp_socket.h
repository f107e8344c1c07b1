// A system socket as a transport. It works on the main thread, at the start of each frame.
#pragma once
#include <deque>

#include "net/connection/socket_transport.h"

namespace dance {

class TcpSocket : public SocketTransport {
  PLAIN_CLASS(TcpSocket, SocketTransport)
 public:
  explicit TcpSocket(IpVersion version);

  bool connected() override { return stream_.connected(); }
  int option(SocketOption which) override;
  void setOption(SocketOption which, int value) override;

  void connect(const IPEndPoint& to, AsyncCallback completion, Any state) override;
  void send(const Bytes& bytes, int from, int size, AsyncCallback completion, Any state) override;
  void receive(Shared<MsgReceiveHelper> into, int from, int size, AsyncCallback completion, Any state) override;
  /// Drops pending operations without calling back.
  void close() override;
  /// Goes on with pending operations, and calls back for those that have ended.
  void step();

 private:
  struct Operation {
    AsyncCallback completion;
    Any state;
    void end(int count, std::optional<SocketFailure> failure = {}) const;
  };
  struct Sending : Operation {
    int size;
    std::uint64_t last;  // the operation ends once the stream has sent this many bytes in all
  };
  struct Receiving : Operation {
    Shared<MsgReceiveHelper> into;
    int from, size;
  };

  TcpStream stream_;
  std::optional<Operation> connecting_;
  std::deque<Sending> sending_;
  std::optional<Receiving> receiving_;
  int timeouts_[2] = {};  // only stored: nothing here blocks
};

}  // namespace dance
