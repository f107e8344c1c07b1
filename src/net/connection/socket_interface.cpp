/*
 * Forwards the calls scripts make on a socket object to the one transport behind it, and turns
 * finished operations back into counts or exceptions. A Begin method hands the callback and its
 * state to the transport; the result that the callback later receives goes to the matching End
 * method, which reads it through outcome. Which transport is used depends on the constructor that
 * made the object.
 */
#include "net/connection/socket_interface.h"

#include "engine/binding/hook.h"

namespace dance {

MsgReceiveHelper::MsgReceiveHelper(SocketInterface* socket, Bytes buffer) : socket(socket), buffer(std::move(buffer)) {
  // Passes the member, because the parameter of the same name has already been moved from.
  HOTFIX_NEW(socket, this->buffer);
}

// Only 23 selects IPv6; any other family, such as 2, gives IPv4.
SocketInterface::SocketInterface(int family, int socketType, int protocolType)
    : socketClient(make<TcpSocket>(family == ipv6 ? IpVersion::Six : IpVersion::Four)) {
  HOTFIX_NEW(family, socketType, protocolType);
}
// Blocking starts as false here, in line with set_Blocking, which can only store true while there
// is a system socket.
SocketInterface::SocketInterface(std::string name) : asyncSocketAndroidClient(make<NettySocketAndroid>()), m_blocking(false) {
  HOTFIX_NEW(name);
}

// The system socket takes precedence over the Android host's. If neither is set, a shared
// transport that does nothing stands in, so callers need no null check: Connected is then false
// and every option reads 0.
SocketTransport& SocketInterface::transport() const {
  static const auto none = make<SocketTransport>();
  if (socketClient) return *socketClient;
  if (asyncSocketAndroidClient) return *asyncSocketAndroidClient;
  return *none;
}

// A result that isn't a SocketResult counts as 0 and never throws. The stored failure is copied,
// so asking again about the same result throws again.
int SocketInterface::outcome(const Shared<AsyncResult>& result) {
  auto* ended = Any(result).object<SocketResult>();
  if (!ended) return 0;
  if (ended->failure) throw SocketFailure(*ended->failure);
  return ended->count;
}

void SocketInterface::SetCallback(std::string gameObjectName, std::string mConnect, std::string mSend, std::string mRecv,
                                  std::string mClose) {
  HOTFIX(SetCallback, gameObjectName, mConnect, mSend, mRecv, mClose);
  if (asyncSocketAndroidClient) asyncSocketAndroidClient->SetCallback(gameObjectName, mConnect, mSend, mRecv, mClose);
}

void SocketInterface::BeginConnect(Shared<IPEndPoint> ipe, AsyncCallback callback, Any state) {
  HOTFIX(BeginConnect, ipe, callback, state);
  // Must come before the dereference below. This exception goes straight to the caller; the
  // callback isn't called.
  if (!ipe) throw std::invalid_argument("there is no address to connect to");
  transport().connect(*ipe, callback, state);
}
// The flags reach only the hook; the transport never sees them.
void SocketInterface::BeginSend(const Bytes& buffer, int offset, int size, int socketFlags, AsyncCallback callback, Any state) {
  HOTFIX(BeginSend, buffer, offset, size, socketFlags, callback, state);
  transport().send(buffer, offset, size, callback, state);
}
void SocketInterface::BeginReceive(Shared<MsgReceiveHelper> buffer, int offset, int size, int socketFlags,
                                   AsyncCallback callback, Any state) {
  HOTFIX(BeginReceive, buffer, offset, size, socketFlags, callback, state);
  transport().receive(buffer, offset, size, callback, state);
}

// Always false for a system socket, which reports the end of a receive through its callback alone.
bool SocketInterface::get_isReceiveDone() {
  HOTFIX(get_isReceiveDone);
  return asyncSocketAndroidClient && asyncSocketAndroidClient->isReceiveDone();
}
std::optional<Bytes> SocketInterface::GetReceiveBuffer() {
  HOTFIX(GetReceiveBuffer);
  return asyncSocketAndroidClient ? asyncSocketAndroidClient->GetReceiveBuffer() : std::nullopt;
}

MEMBERS(IPEndPoint) { return {FIELD(Address), FIELD(Port), CONSTRUCTOR(std::string, int)}; }
MEMBERS(MsgReceiveHelper) { return {FIELD(socket), FIELD(buffer), CONSTRUCTOR(SocketInterface*, Bytes)}; }
MEMBERS(SocketResult) { return {}; }
MEMBERS(SocketTransport) { return {}; }
MEMBERS(TcpSocket) { return {}; }
MEMBERS(GCDAsyncSocket) { return {CONSTRUCTOR()}; }
MEMBERS(SocketInterface) {
  return {METHOD(SetCallback), PROPERTY(Blocking), PROPERTY(ReceiveBufferSize), PROPERTY(SendBufferSize),
          PROPERTY(ReceiveTimeout), PROPERTY(SendTimeout), READONLY(Connected), READONLY(isReceiveDone),
          WRITEONLY(ReceiveEnable), METHOD(BeginConnect), METHOD(BeginSend), METHOD(BeginReceive), METHOD(EndConnect),
          METHOD(EndSend), METHOD(EndReceive), METHOD(Close), METHOD(GetReceiveBuffer), HOOK(FreeMemory),
          HIDDEN_FIELD(socketClient), HIDDEN_FIELD(asyncSocketIOSClient), HIDDEN_FIELD(asyncSocketAndroidClient),
          HIDDEN_FIELD(m_blocking), CONSTRUCTOR(int, int, int), CONSTRUCTOR(std::string)};
}

}  // namespace dance
