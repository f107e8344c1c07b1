// The Android host's socket client as a transport. It reports with messages to a scene object, and received bytes have to be
// fetched from it. On other platforms nothing happens.
#pragma once
#include "net/connection/socket_transport.h"
#include "platform/android_host.h"

namespace dance {

class NettySocketAndroid : public SocketTransport {
  CLASS(NettySocketAndroid, SocketTransport)
 public:
  NettySocketAndroid();

  /// Names the scene object that is told when an operation has ended, and its methods for that.
  void SetCallback(std::string gameObjectName, std::string mConnect, std::string mSend, std::string mRecv, std::string mClose);
  int get_ReceiveBufferSize() { HOTFIX(get_ReceiveBufferSize); return host("GetRcvBufSize").as<int>(); }
  void set_ReceiveBufferSize(int size) { HOTFIX(set_ReceiveBufferSize, size); host("SetRcvBufSize", {size}); }
  int get_SendBufferSize() { HOTFIX(get_SendBufferSize); return host("GetSndBufSize").as<int>(); }
  void set_SendBufferSize(int size) { HOTFIX(set_SendBufferSize, size); host("SetSndBufSize", {size}); }
  bool get_Connected() { HOTFIX(get_Connected); return host("Connected").as<bool>(); }
  void BeginConnect(std::string address, int port) { HOTFIX(BeginConnect, address, port); host("connect", {address, port}); }
  void BeginSend(const Bytes& buffer) { HOTFIX(BeginSend, buffer); host("Send", {buffer}); }
  void BeginReceive() { HOTFIX(BeginReceive); host("Recv"); }
  std::optional<Bytes> GetReceiveBuffer();
  bool isReceiveDone() { HOTFIX(isReceiveDone); return host("GetIsReceiveDone").as<bool>(); }
  void Close() { HOTFIX(Close); host("Close"); }

  bool connected() override { return get_Connected(); }
  int option(SocketOption which) override;
  void setOption(SocketOption which, int value) override;
  void connect(const IPEndPoint& to, AsyncCallback, Any) override { BeginConnect(to.Address, to.Port); }
  void send(const Bytes& bytes, int, int, AsyncCallback, Any) override { BeginSend(bytes); }
  void receive(Shared<MsgReceiveHelper>, int, int, AsyncCallback, Any) override { BeginReceive(); }
  void close() override { Close(); }

 private:
  Any host(std::string_view method, const AnyList& arguments = {}) const;

  Shared<android_host::JavaObject> nettySocket;
};

}  // namespace dance
