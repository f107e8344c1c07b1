// The connection to the game server. Requests and replies are script tables. Once per frame, scripts are told what has happened
// to the connection, and then get up to sixteen messages. Scripts choose the transport and the address, and decide when to
// connect, to start receiving and to close:
//
//   local connection = object:GetComponent(Host.SocketClient)
//   connection:Init{ConnectCallback = ..., ReceiveMsgCallbackNew = ..., OnDisconnect = ..., ConvertMsgType = ...}
//   connection.socketClient = Host.SocketInterface(2, 1, 6)
//   connection:TryConnect(Host.IPEndPoint('127.0.0.1', 5000))
//   connection:StartRecevieMsg()  -- once connected
//   connection:StartSendMsg(type, {Name = '小雨'})
//
// A frame on the wire begins with its whole length and its type, two bytes each with the high one first. A structure in the
// compact protocol follows.
#pragma once
#include "engine/binding/map.h"
#include "engine/component.h"
#include "net/connection/byte_buffer.h"
#include "net/connection/socket_interface.h"

namespace dance {

/// An event on the connection that scripts have not been told of yet.
struct LuaCallBackInfo {
  PLAIN_CLASS(LuaCallBackInfo, void)
 public:
  enum Kind { None = -1, Connected, Disconnected };
  int FuncType = None;
  bool bParam = false;  // for a disconnect: the argument of Close
  bool operator==(const LuaCallBackInfo&) const = default;
};

class SocketClient : public Component {
  CLASS(SocketClient, Component)
 public:
  static constexpr int MAX_MSG_PER_LOOP = 16;
  static constexpr int DEFAULT_RECEIVE_SIZE = 262144;

  SocketClient() { HOTFIX_NEW(); }

  Shared<SocketInterface> socketClient;
  bool m_bUseAsyncSocketIOS = false;
  bool m_bUseAsyncSocketAndroid = false;  // the transport is the Android host's

  /// Takes the callbacks from the table. Their first argument is the table itself; the members m_lua... show the others.
  void Init(LuaTableRef luaClass);
  /// Finds the address to connect to, and its family for SocketInterface.
  static void getIPType(std::string serverIp, std::string serverPort, Out<std::string> newServerIp, Out<int> family);
  void TryConnect(Shared<IPEndPoint> ipe);
  bool IsConnected() { HOTFIX(IsConnected); return socketClient && socketClient->get_Connected(); }
  void Close(bool bFromDestroy);

  void StartSendMsg(int msgType, LuaTableRef msg);

  /// Keeps receiving from now on. With the Android host's client, each call receives only once.
  void StartRecevieMsg();
  /// Takes the complete frames out of the stream of received bytes, and keeps the rest for the next call.
  void DecodeMsg(const Bytes& bytes, int count);
  /// Both fetch what the host's client has received. The first does nothing before something has arrived; the second may only
  /// be called after that.
  void ReceiveMsgUpdateOfAsyncSocketIOS(bool isClose);
  void ReceiveMsgOfAsyncSocketAndroid();

  void Update() override;
  void HandleLuaCallback();
  void HandleReceiveMsgs();
  int GetHandleMsgCount() { HOTFIX(GetHandleMsgCount); return m_msgCopy->get_Count(); }
  Shared<MemoryStream> PopHandleMsg();
  void ClearReceivedMsg();
  void OnDestroy() override;
  void ClearMsgTypeMap() { HOTFIX(ClearMsgTypeMap); m_msgTypes->Clear(); }

 private:
  using Streams = List<Shared<MemoryStream>>;
  static constexpr std::size_t headerSize = 4;
  static constexpr int longestQueue = 1024;  // when this many frames wait, the server has to wait, too

  bool bUseAsyncSocketIOS() { HOTFIX(bUseAsyncSocketIOS); return false; }
  bool bUseAsyncSocketAndroid() { HOTFIX(bUseAsyncSocketAndroid); return m_bUseAsyncSocketAndroid; }

  void ConnectCallback(Shared<AsyncResult> ar);
  void ReceiveMsgCallback(Shared<AsyncResult> ar);
  void SendMsgCallback(Shared<AsyncResult> ar);
  void receiveInto(Shared<MsgReceiveHelper> helper);
  void receive(const Bytes& buffer, const std::function<int()>& end);
  void receiveFromHost();

  int getMsgType(Shared<MemoryStream> msg);
  std::string converMsgType(int msgType);
  void AssignHeader(Ref<Bytes> frame, int msgType);
  void ProcessMsg(Shared<MemoryStream> msg);
  void PushBufStream(Shared<MemoryStream> stream);
  Shared<MemoryStream> PopBufStream();

  // The last failure of the network, for developers.
  enum Failing { PeerClosed = 1, ReceiveFailed, ReceiveBroke, NothingSent, SendFailed };
  void SetShowNetworkError(int showIndex, int errorCode, SocketError socketError);
  inline static int _ShowErrorIndex = 0, _ErrorCode = 0;
  inline static SocketError _SocketError = SocketError::Success;

  Shared<SocketInterface> m_connecting;  // the transport of the last TryConnect
  // Scripts that replace the methods work on these lists.
  const Shared<Streams> m_recMsgs = make<Streams>(), m_msgCopy = make<Streams>();  // received; to be handled in this frame
  const Shared<Streams> m_listBufStream = make<Streams>();                         // empty ones, to be used again
  const Shared<List<LuaCallBackInfo>> m_luaCallBack = make<List<LuaCallBackInfo>>();
  const Shared<Map> m_msgTypes = make<Map>();  // the schema class's name by message type
  Shared<ByteBuffer> m_recMsgBuf = make<ByteBuffer>(32768);
  Bytes m_ReceivebufferAndroid;

  LuaTableRef m_luaClass;
  Callback<void(LuaTableRef)> m_luaConnectCallback;
  Callback<void(LuaTableRef, int type, int rootTable)> m_luaReceiveMsgCallback;
  Callback<void(LuaTableRef, bool fromDestroy)> m_luaOnDisconnect;
  Callback<int(LuaTableRef, int type)> m_luaSendPrePrc;              // returns 1 to apply MessageCode, 0 to reset it
  Callback<std::string(LuaTableRef, int type)> m_luaConvertMsgType;  // the schema class's name
};

}  // namespace dance
