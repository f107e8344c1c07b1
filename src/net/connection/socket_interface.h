// The socket that scripts create for a game-server connection: the system's or the Android host's. The Begin methods only start
// an operation, and a callback says when it has ended.
#pragma once
#include "net/connection/netty_socket_android.h"
#include "net/connection/tcp_socket.h"

namespace dance {

/// Another platform's socket, which does nothing here.
class GCDAsyncSocket : public Object {
  CLASS(GCDAsyncSocket, Object)
 public:
  GCDAsyncSocket() { HOTFIX_NEW(); }
};

class SocketInterface : public Object {
  CLASS(SocketInterface, Object)
 public:
  static constexpr int ipv4 = 2, ipv6 = 23;  // address families, as scripts number them

  /// Makes a system socket: always a TCP stream, whatever `socketType` and `protocolType` say.
  SocketInterface(int family, int socketType, int protocolType);
  /// Uses the Android host's socket client. There is only one, whatever `name` says.
  explicit SocketInterface(std::string name);

  void SetCallback(std::string gameObjectName, std::string mConnect, std::string mSend, std::string mRecv, std::string mClose);
  bool get_Blocking() { HOTFIX(get_Blocking); return m_blocking; }
  void set_Blocking(bool blocking) { HOTFIX(set_Blocking, blocking); m_blocking = blocking && socketClient; }
  bool get_Connected() { HOTFIX(get_Connected); return transport().connected(); }
#define OPTION(name)                                                                             \
  int get_##name() { HOTFIX(get_##name); return transport().option(SocketOption::name); }        \
  void set_##name(int value) { HOTFIX(set_##name, value); transport().setOption(SocketOption::name, value); }
  OPTION(ReceiveBufferSize)
  OPTION(SendBufferSize)
  OPTION(ReceiveTimeout)
  OPTION(SendTimeout)
#undef OPTION
  void set_ReceiveEnable(bool enable) { HOTFIX(set_ReceiveEnable, enable); }

  void BeginConnect(Shared<IPEndPoint> ipe, AsyncCallback callback, Any state);
  void BeginSend(const Bytes& buffer, int offset, int size, int socketFlags, AsyncCallback callback, Any state);
  /// Receives into the buffer of a MsgReceiveHelper, since scripts only ever get copies of byte arrays.
  void BeginReceive(Shared<MsgReceiveHelper> buffer, int offset, int size, int socketFlags, AsyncCallback callback, Any state);
  // These return the outcome of an operation, and throw if it has failed.
  void EndConnect(Shared<AsyncResult> result) { HOTFIX(EndConnect, result); outcome(result); }
  int EndSend(Shared<AsyncResult> result) { HOTFIX(EndSend, result); return outcome(result); }
  int EndReceive(Shared<AsyncResult> result) { HOTFIX(EndReceive, result); return outcome(result); }
  void Close() { HOTFIX(Close); transport().close(); }

  bool get_isReceiveDone();
  std::optional<Bytes> GetReceiveBuffer();

 private:
  SocketTransport& transport() const;
  static int outcome(const Shared<AsyncResult>& result);

  Shared<TcpSocket> socketClient;
  Shared<GCDAsyncSocket> asyncSocketIOSClient;
  Shared<NettySocketAndroid> asyncSocketAndroidClient;
  bool m_blocking = true;  // only stored: the client never waits for a socket
};

}  // namespace dance
