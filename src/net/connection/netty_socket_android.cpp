/*
 * Hands socket work by method name to a Java client that the constructor fetches on Android. All
 * calls go through host, which gives an empty value when there is no client. The transport
 * overrides drop the AsyncCallback they are given, so the end of an operation is reported only to
 * the object and methods named in SetCallback, which should be called before the first operation.
 */
#include "net/connection/netty_socket_android.h"

#include "engine/system_facts.h"

namespace dance {

NettySocketAndroid::NettySocketAndroid() {
  if (systemFacts.platform == RunningPlatform::Android)
    nettySocket = android_host::call("com.brova.nativesocket.NettyClient", "GetInstance").object<android_host::JavaObject>();
  HOTFIX_NEW();
}

Any NettySocketAndroid::host(std::string_view method, const AnyList& arguments) const {
  if (!nettySocket || systemFacts.platform != RunningPlatform::Android) return {};
  return android_host::call(nettySocket, method, arguments);
}

void NettySocketAndroid::SetCallback(std::string gameObjectName, std::string mConnect, std::string mSend, std::string mRecv,
                                     std::string mClose) {
  HOTFIX(SetCallback, gameObjectName, mConnect, mSend, mRecv, mClose);
  host("SetCallback", {gameObjectName, mConnect, mSend, mRecv, mClose});
}

std::optional<Bytes> NettySocketAndroid::GetReceiveBuffer() {
  HOTFIX(GetReceiveBuffer);
  // The optional keeps a missing buffer apart from one with no bytes.
  return host("GetRecvBuffer").as<std::optional<Bytes>>();
}

// Only the two buffer sizes are supported. Another option reads as 0, and setting it has no
// effect.
int NettySocketAndroid::option(SocketOption which) {
  if (which == SocketOption::ReceiveBufferSize) return get_ReceiveBufferSize();
  if (which == SocketOption::SendBufferSize) return get_SendBufferSize();
  return 0;
}
void NettySocketAndroid::setOption(SocketOption which, int value) {
  if (which == SocketOption::ReceiveBufferSize) set_ReceiveBufferSize(value);
  if (which == SocketOption::SendBufferSize) set_SendBufferSize(value);
}

MEMBERS(NettySocketAndroid) {
  return {METHOD(SetCallback),  PROPERTY(ReceiveBufferSize), PROPERTY(SendBufferSize), READONLY(Connected),
          METHOD(BeginConnect), METHOD(BeginSend),           METHOD(BeginReceive),     METHOD(GetReceiveBuffer),
          METHOD(isReceiveDone), METHOD(Close),              HIDDEN_FIELD(nettySocket), CONSTRUCTOR()};
}

}  // namespace dance
