// Carries the bytes between the client and the game server. Operations that a transport doesn't have do nothing and return 0.
#pragma once
#include "engine/requests/async_result.h"
#include "engine/requests/tcp_stream.h"

namespace dance {

class SocketInterface;

/// Where a server listens, by address or by name.
class IPEndPoint : public Object {
  PLAIN_CLASS(IPEndPoint, Object)
 public:
  IPEndPoint(std::string address, int port) : Address(std::move(address)), Port(port) {}
  std::string Address;
  int Port;
};

/// A receive in progress, and the buffer for its bytes.
class MsgReceiveHelper : public Object {
  CLASS(MsgReceiveHelper, Object)
 public:
  MsgReceiveHelper(SocketInterface* socket, Bytes buffer);
  Handle<SocketInterface> socket;  // null once nobody else holds it
  Bytes buffer;
  std::function<bool()> wanted;  // while it returns false, the server has to wait; may be empty
};

/// The outcome of an operation on a socket.
class SocketResult : public AsyncResult {
  PLAIN_CLASS(SocketResult, AsyncResult)
 public:
  SocketResult(Any state, int count, std::optional<SocketFailure> failure)
      : AsyncResult(std::move(state)), count(count), failure(std::move(failure)) {}
  const int count;
  const std::optional<SocketFailure> failure;
};

enum class SocketOption { ReceiveBufferSize, SendBufferSize, ReceiveTimeout, SendTimeout };

class SocketTransport : public Object {
  PLAIN_CLASS(SocketTransport, Object)
 public:
  virtual bool connected() { return false; }
  virtual int option(SocketOption) { return 0; }
  virtual void setOption(SocketOption, int) {}

  virtual void connect(const IPEndPoint&, AsyncCallback, Any) {}
  /// `from` and `size` say which part of the bytes to send.
  virtual void send(const Bytes&, int /*from*/, int /*size*/, AsyncCallback, Any) {}
  /// Receives at most `size` bytes into the helper's buffer, from `from` on.
  virtual void receive(Shared<MsgReceiveHelper>, int /*from*/, int /*size*/, AsyncCallback, Any) {}
  virtual void close() {}
};

}  // namespace dance
