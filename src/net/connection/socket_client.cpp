/*
 * Carries Thrift messages between Lua scripts and the game server. StartSendMsg serializes a
 * table, adds the header, lets a script choose a transformation and sends the frame. Received
 * bytes collect in m_recMsgBuf, DecodeMsg cuts them into frames in m_recMsgs, and Update moves a
 * limited number to m_msgCopy, gives them to Lua and puts their streams back into a pool.
 * Connecting and closing only queue events, which Lua gets from Update. Init has to bind the
 * callbacks first, and receiving begins only with a call of StartRecevieMsg.
 */
#include "net/connection/socket_client.h"

#include "data/codec/thrift_read_write.h"
#include "engine/binding/operation.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "net/connection/message_code.h"
#include "platform/device/device_facts.h"

namespace dance {

namespace {

constexpr int messages = int(ThriftReadWrite::EThriftStructType::Message);
// Two bytes hold at most 65535. Read as signed, 40000 would become -25536.
constexpr std::size_t longestFrame = 65535, longestSafeFrame = 32767;  // some readers take the length as signed

/// Reads a number of two bytes, the high one first.
int number(std::span<const std::uint8_t> bytes, std::size_t at) { return bytes[at] << 8 | bytes[at + 1]; }

void logError(const std::string& line) { ClientLog::Instance->LogError(line); }
void logFailure(const char* line, const char* operation, const SocketFailure& failure) {
  logError(line + std::string(failure.what()));
  logError("Socket " + std::string(operation) + " Exception, ErrorCode = " + std::to_string(int(failure.code)) +
           ", SocketErrorCode = " + nameOf(failure.code));
}

}  // namespace

void SocketClient::Init(LuaTableRef luaClass) {
  HOTFIX(Init, luaClass);
  m_luaClass = luaClass;
  if (!luaClass) return;
  // The type of the member decides as which kind of function the Lua entry is fetched.
  const auto bind = [&]<class F>(F& to, const char* name) { to = luaClass.Get<F>(name); };
  bind(m_luaConnectCallback, "ConnectCallback");
  bind(m_luaReceiveMsgCallback, "ReceiveMsgCallbackNew");
  bind(m_luaOnDisconnect, "OnDisconnect");
  bind(m_luaSendPrePrc, "PreProcess");
  bind(m_luaConvertMsgType, "ConvertMsgType");
}

void SocketClient::SetShowNetworkError(int showIndex, int errorCode, SocketError socketError) {
  HOTFIX(SetShowNetworkError, showIndex, errorCode, socketError);
  // Outside development builds the last error is not recorded.
  if (!CommonDefines::IsDevVersion()) return;
  _ShowErrorIndex = showIndex, _ErrorCode = errorCode, _SocketError = socketError;
}

// ---- the connection

void SocketClient::getIPType(std::string serverIp, std::string serverPort, Out<std::string> newServerIp, Out<int> family) {
  HOTFIX_STATIC(getIPType, serverIp, serverPort, newServerIp, family);
  // These are the results unless the lookup finds something better, so an early return or an
  // exception still leaves a usable address.
  newServerIp.value = serverIp;
  family.value = SocketInterface::ipv4;
  try {
    const std::string answer = DeviceFacts::GetIPv6(serverIp, serverPort);
    const auto split = answer.find("&&");
    // The family stands between the first && and the next one, or the end. In "abcd&&ipv6&&x" the
    // marks are at 4 and 10, which leaves the 4 characters from 6 on. Without a second mark,
    // substr takes the rest.
    if (split == answer.npos || answer.substr(split + 2, answer.find("&&", split + 2) - split - 2) != "ipv6") return;
    newServerIp.value = answer.substr(0, split);
    family.value = SocketInterface::ipv6;
  } catch (const std::exception& failure) {
    ClientLog::Instance->Log(std::string("GetIPv6 error:") + failure.what());
  }
}

void SocketClient::TryConnect(Shared<IPEndPoint> ipe) {
  HOTFIX(TryConnect, ipe);
  try {
    // Closes the socket of the previous attempt if another has replaced it. A new attempt on the
    // same socket leaves it alone.
    if (m_connecting && m_connecting != socketClient) m_connecting->Close();
    m_connecting = socketClient;
    if (!socketClient) throw std::logic_error("there is no socket to connect");
    // The socket travels along as AsyncState, by which ConnectCallback recognizes results of a
    // replaced socket.
    socketClient->BeginConnect(ipe, AsyncCallback::to<&SocketClient::ConnectCallback>(this), socketClient);
    m_recMsgBuf->Clear();  // may hold half a frame from the previous connection
  } catch (const std::exception& failure) {
    logError(failure.what());
  }
}

void SocketClient::ConnectCallback(Shared<AsyncResult> ar) {
  HOTFIX(ConnectCallback, ar);
  if (!socketClient || needed(ar).AsyncState.object<SocketInterface>() != socketClient) return;
  try {
    socketClient->EndConnect(ar);
  } catch (const std::exception& failure) {
    logError(failure.what());
  }
  // Reached after a failure too: the event says that the attempt has ended, and IsConnected tells
  // how.
  m_luaCallBack->Add({LuaCallBackInfo::Connected});
}

void SocketClient::Close(bool bFromDestroy) {
  HOTFIX(Close, bFromDestroy);
  // Queued even without a socket, so each call gives Lua one event. Lua is not called from here,
  // but by the next HandleLuaCallback.
  m_luaCallBack->Add({LuaCallBackInfo::Disconnected, bFromDestroy});
  if (socketClient) socketClient->Close();
}

void SocketClient::OnDestroy() {
  HOTFIX(OnDestroy);
  // Unlike Close, this queues no event for Lua.
  if (m_connecting) m_connecting->Close();
}

// ---- sending

void SocketClient::StartSendMsg(int msgType, LuaTableRef msg) {
  HOTFIX(StartSendMsg, msgType, msg);
  if (!IsConnected()) return logError("server is not connected!");
  try {
    const std::string name = converMsgType(msgType);
    // The frame begins with headerSize bytes that AssignHeader overwrites, so its size already
    // includes the header.
    auto frame = ThriftReadWrite::SerializeThrift(msg, name, messages, headerSize);
    if (!frame) return;
    // Frames of 32768 to 65535 bytes are sent with a warning. Longer ones are refused, since their
    // length does not fit into the header.
    if (frame->size() > longestSafeFrame) {
      const std::string line = "The message " + name + " has " + std::to_string(frame->size()) + " bytes";
      if (frame->size() > longestFrame) return logError(line + " and is not sent: no frame is so long");
      ClientLog::Instance->LogWarning(line + ": a server may not read it");
    }
    AssignHeader(*frame, msgType);
    // The script answers with a number: 0 drops the key and the functions, 1 applies the function
    // whose turn it is, and with another number the frame goes out unchanged and the turn stays.
    // AssignHeader can come first because EncryptData spares the header.
    if (m_luaSendPrePrc) {
      const int transform = m_luaSendPrePrc(m_luaClass, msgType);
      if (transform == 0) MessageCode::GetInstance()->ClearEncryptOnRelogin();
      if (transform == 1) MessageCode::GetInstance()->EncryptData(*frame);
    }
    const auto sent = AsyncCallback::to<&SocketClient::SendMsgCallback>(this);
    socketClient->BeginSend(*frame, 0, int(frame->size()), 0, sent, socketClient);
  } catch (const std::exception& failure) {
    logError(failure.what());
  }
}

void SocketClient::AssignHeader(Ref<Bytes> frame, int msgType) {
  HOTFIX(AssignHeader, frame, msgType);
  const std::size_t size = frame.value.size(), type = std::size_t(msgType);
  // A frame of 300 bytes with type 258 gets 1, 44, 1, 2. Only the low sixteen bits of the type are
  // kept.
  const Bytes header{std::uint8_t(size >> 8), std::uint8_t(size), std::uint8_t(type >> 8), std::uint8_t(type)};
  if (size >= header.size()) std::ranges::copy(header, frame.value.begin());
}

void SocketClient::SendMsgCallback(Shared<AsyncResult> ar) {
  HOTFIX(SendMsgCallback, ar);
  try {
    // The socket comes from the result, because socketClient may have been replaced since the send
    // began.
    auto* socket = needed(ar).AsyncState.object<SocketInterface>();
    if (socket && socket->EndSend(ar) > 0) return;
    // A failed send is recorded and logged, but does not close the connection; failures while
    // receiving do that.
    SetShowNetworkError(NothingSent, 0, SocketError::SocketError);
    logError("send msg failed!");
  } catch (const SocketFailure& failure) {
    SetShowNetworkError(SendFailed, int(failure.code), failure.code);
    logFailure("send msg failed : ", "EndSend", failure);
  } catch (const std::exception& failure) {
    logError(std::string("send msg failed : ") + failure.what());
  }
}

// ---- receiving

void SocketClient::StartRecevieMsg() {
  HOTFIX(StartRecevieMsg);
  if (!socketClient) return;
  // These sockets keep the bytes on the host's side until receiveFromHost fetches them, so they
  // need neither a buffer nor a callback.
  if (bUseAsyncSocketAndroid() || bUseAsyncSocketIOS()) return socketClient->BeginReceive(nullptr, 0, 0, 0, {}, {});
  const auto helper = make<MsgReceiveHelper>(socketClient, Bytes(DEFAULT_RECEIVE_SIZE));
  // Captures the shared queue and not this, so the test works however long the helper lives. It
  // turns false once longestQueue frames wait.
  helper->wanted = [waiting = m_recMsgs] { return waiting->get_Count() < longestQueue; };
  receiveInto(helper);
}

void SocketClient::receiveInto(Shared<MsgReceiveHelper> helper) {
  const int size = int(helper->buffer.size());
  // The same helper and buffer serve each round, which is possible because DecodeMsg copies the
  // bytes out before the next receive begins.
  socketClient->BeginReceive(helper, 0, size, 0, AsyncCallback::to<&SocketClient::ReceiveMsgCallback>(this), helper);
}

void SocketClient::ReceiveMsgCallback(Shared<AsyncResult> ar) {
  HOTFIX(ReceiveMsgCallback, ar);
  const Shared<MsgReceiveHelper> helper = needed(ar).AsyncState.object<MsgReceiveHelper>();
  // Asked before and after handling: the result may belong to a replaced socket, and handling may
  // itself close the connection. Either way the loop must not go on with the old helper.
  const auto isCurrent = [&] { return helper && socketClient && helper->socket.get() == socketClient.get(); };
  if (!isCurrent()) return;
  if (!IsConnected()) return logError("ReceiveMsgCallback : the socket is not connected!!!");
  receive(helper->buffer, [&] { return socketClient->EndReceive(ar); });
  if (isCurrent() && IsConnected()) receiveInto(helper);
}

/// Handles received bytes. `end` ends the receive and returns how many are in the buffer: 0 once the server has closed.
void SocketClient::receive(const Bytes& buffer, const std::function<int()>& end) {
  try {
    // DecodeMsg runs inside the try, so its exceptions end up below as well and do not reach the
    // caller.
    if (const int count = end(); count > 0) return DecodeMsg(buffer, count);
    SetShowNetworkError(PeerClosed, 0, SocketError::SocketError);
    logError("Socket EndReceive failed, the size is 0. The remote socket is closed. Disconnect...");
    Close(false);
  } catch (const SocketFailure& failure) {
    SetShowNetworkError(ReceiveFailed, int(failure.code), failure.code);
    logFailure("receive msg failed : ", "EndReceive", failure);
    // WouldBlock only means that nothing could be read now, so the connection stays. Other socket
    // errors close it.
    if (failure.code == SocketError::WouldBlock) return;
    logError("Socket fatal exception, disconnect...");
    Close(false);
  } catch (const std::exception& failure) {
    // Failures that do not come from the socket, such as a missing host buffer, are recorded
    // without closing the connection.
    SetShowNetworkError(ReceiveBroke, 0, SocketError::SocketError);
    logError(std::string("receive msg failed : ") + failure.what());
  }
}

void SocketClient::receiveFromHost() {
  // The function replaces the contents of the very buffer that receive holds by reference. This
  // works because receive calls it before it looks at the bytes.
  receive(m_ReceivebufferAndroid, [&] {
    auto bytes = socketClient->GetReceiveBuffer();
    // A missing buffer is an error that leaves the connection open, whereas an empty one returns 0
    // and counts as closed by the server.
    if (!bytes) throw std::runtime_error("the host has received nothing");
    m_ReceivebufferAndroid = std::move(*bytes);
    return int(m_ReceivebufferAndroid.size());
  });
}

void SocketClient::ReceiveMsgUpdateOfAsyncSocketIOS(bool isClose) {
  HOTFIX(ReceiveMsgUpdateOfAsyncSocketIOS, isClose);
  if (!socketClient || !socketClient->get_isReceiveDone()) return;
  // With isClose, what the host still holds is handled although the connection is already down.
  if (!IsConnected() && !isClose) return logError("ReceiveMsgCallback : the socket is not connected!!!");
  receiveFromHost();
  // Starts the next receive at once. The Android variant below leaves that to its caller.
  StartRecevieMsg();
}

void SocketClient::ReceiveMsgOfAsyncSocketAndroid() {
  HOTFIX(ReceiveMsgOfAsyncSocketAndroid);
  if (socketClient) receiveFromHost();
}

void SocketClient::DecodeMsg(const Bytes& bytes, int count) {
  HOTFIX(DecodeMsg, bytes, count);
  if (count < 1) return;
  // The position stands behind what the last call left over, so the new bytes continue a frame
  // that was cut in two.
  m_recMsgBuf->Put(bytes, count);
  m_recMsgBuf->Flip();
  while (m_recMsgBuf->ahead().size() >= headerSize) {
    // The length counts the header too: 0, 12 announces 12 bytes in all. It is read as signed, so
    // a high byte of 128 or more gives a negative length and is skipped.
    const int length = std::int16_t(number(m_recMsgBuf->ahead(), 0));
    if (length < 1) {  // no frame begins here
      // Moves on by two bytes and tries again: in 0, 0, 0, 8 the length 8 is found at the second
      // try. Lengths of 1 to 3 do pass, and ProcessMsg ignores such frames.
      m_recMsgBuf->SetPosition(m_recMsgBuf->Position() + 2);
      continue;
    }
    // With 12 bytes announced and 7 there, the 7 wait for the next call.
    if (m_recMsgBuf->ahead().size() < std::size_t(length)) break;
    auto frame = PopBufStream();
    m_recMsgBuf->Get(frame, length);
    frame->set_Position(0);
    m_recMsgs->Add(std::move(frame));
  }
  // Compact does nothing at position 0, and the next Put would then overwrite the waiting bytes.
  // In that case the position has to be moved to the end here.
  if (m_recMsgBuf->Position())
    m_recMsgBuf->Compact();
  else
    m_recMsgBuf->SetPosition(m_recMsgBuf->Length());
}

Shared<MemoryStream> SocketClient::PopBufStream() {
  HOTFIX(PopBufStream);
  auto& pool = m_listBufStream->items;
  if (pool.empty()) return make<MemoryStream>();
  auto stream = std::move(pool.back());
  pool.pop_back();
  return stream;
}
void SocketClient::PushBufStream(Shared<MemoryStream> stream) {
  HOTFIX(PushBufStream, stream);
  if (!stream) return;
  // Has to be empty, because DecodeMsg appends a frame to whatever PopBufStream returns.
  stream->bytes.clear();
  stream->set_Position(0);
  m_listBufStream->Add(std::move(stream));
}

// ---- once per frame

void SocketClient::Update() {
  HOTFIX(Update);
  // Events come first, so Lua learns of a new connection before it gets messages in the same
  // frame.
  HandleLuaCallback();
  HandleReceiveMsgs();
  for (int left = GetHandleMsgCount(); left > 0; --left) {
    const auto msg = PopHandleMsg();
    // The count was taken before the loop, but a script that handles a message may call
    // ClearReceivedMsg, so the queue can be empty sooner.
    if (!msg) break;
    ProcessMsg(msg);
    PushBufStream(msg);
  }
}

void SocketClient::HandleLuaCallback() {
  HOTFIX(HandleLuaCallback);
  // Events that the callbacks cause wait for the next frame.
  for (const auto [happened, fromDestroy] : std::exchange(m_luaCallBack->items, {})) {
    // Each event has its own try, so an error in one callback does not keep the later events from
    // Lua.
    try {
      if (happened == LuaCallBackInfo::Connected && m_luaConnectCallback) m_luaConnectCallback(m_luaClass);
      if (happened == LuaCallBackInfo::Disconnected && m_luaOnDisconnect) m_luaOnDisconnect(m_luaClass, fromDestroy);
    } catch (const std::exception& failure) {
      engine_log::exception(failure, "game server connection");
    }
  }
}

void SocketClient::HandleReceiveMsgs() {
  HOTFIX(HandleReceiveMsgs);
  auto &received = m_recMsgs->items, &handled = m_msgCopy->items;
  // Limits the work of one frame. If the limit were 20 and 30 frames waited, 20 would move now and
  // 10 would stay, in their order.
  const auto end = received.begin() + std::min(m_recMsgs->get_Count(), MAX_MSG_PER_LOOP);
  handled.insert(handled.end(), received.begin(), end);
  received.erase(received.begin(), end);
}

Shared<MemoryStream> SocketClient::PopHandleMsg() {
  HOTFIX(PopHandleMsg);
  if (!m_msgCopy->get_Count()) return nullptr;
  const auto msg = m_msgCopy->get_Item(0);
  m_msgCopy->RemoveAt(0);
  return msg;
}
void SocketClient::ClearReceivedMsg() {
  HOTFIX(ClearReceivedMsg);
  // Drops only the frames that were already moved to m_msgCopy; those in m_recMsgs still get
  // handled. The streams go back to the pool.
  for (auto& msg : std::exchange(m_msgCopy->items, {})) PushBufStream(msg);
}

int SocketClient::getMsgType(Shared<MemoryStream> msg) {
  HOTFIX(getMsgType, msg);
  // Bytes 1 and 2 after the length give type 258. A null or too short message gives 0.
  return msg && msg->bytes.size() >= headerSize ? number(msg->bytes, 2) : 0;
}

std::string SocketClient::converMsgType(int msgType) {
  HOTFIX(converMsgType, msgType);
  if (const Any& known = m_msgTypes->find(msgType)) return known.toText();
  // This empty name is not stored, so the type can still be resolved once a function is bound.
  // Names from Lua are stored, which saves calling it for each message.
  if (!m_luaConvertMsgType) return {};
  const std::string name = m_luaConvertMsgType(m_luaClass, msgType);
  m_msgTypes->set_Item(msgType, name);
  return name;
}

void SocketClient::ProcessMsg(Shared<MemoryStream> msg) {
  HOTFIX(ProcessMsg, msg);
  if (!msg || msg->bytes.size() < headerSize) return;
  const int type = getMsgType(msg);
  std::string name;
  bool delivered = false;
  try {
    name = converMsgType(type);
    // The deserializer begins behind the header, and the length passed to it below leaves the
    // header out as well.
    msg->set_Position(headerSize);
    const auto deliver = [&](int rootTable) {
      if (!rootTable) return;
      // Set before Lua runs, so an error in the script is not also logged as a message that could
      // not be read. It is set without a bound callback too.
      delivered = true;
      if (m_luaReceiveMsgCallback) m_luaReceiveMsgCallback(m_luaClass, type, rootTable);
    };
    const int length = int(msg->bytes.size() - headerSize);
    ThriftReadWrite::DeserializeThrift(name, msg, messages, length, Callback<void(int)>(deliver));
  } catch (const std::exception& failure) {
    // The exception stops here, so Update can return the stream to the pool and go on with the
    // next message.
    engine_log::exception(failure, "message from the game server");
  }
  if (!delivered) ClientLog::Instance->Log("ProcessMsg error:msgType - " + std::to_string(type) + ", msgName - " + name);
}

MEMBERS(LuaCallBackInfo) { return {FIELD(FuncType), FIELD(bParam), CONSTRUCTOR()}; }
MEMBERS(SocketClient) {
  return {FIELD(MAX_MSG_PER_LOOP), FIELD(DEFAULT_RECEIVE_SIZE), FIELD(socketClient), FIELD(m_bUseAsyncSocketIOS),
          FIELD(m_bUseAsyncSocketAndroid), METHOD(Init), METHOD(getIPType), METHOD(TryConnect), METHOD(IsConnected),
          METHOD(Close), METHOD(StartSendMsg), METHOD(StartRecevieMsg), METHOD(DecodeMsg),
          METHOD(ReceiveMsgUpdateOfAsyncSocketIOS), METHOD(ReceiveMsgOfAsyncSocketAndroid), METHOD(Update),
          METHOD(HandleLuaCallback), METHOD(HandleReceiveMsgs), METHOD(GetHandleMsgCount), METHOD(PopHandleMsg),
          METHOD(ClearReceivedMsg), METHOD(ClearMsgTypeMap), HIDDEN(OnDestroy), HIDDEN(bUseAsyncSocketIOS),
          HIDDEN(bUseAsyncSocketAndroid), HIDDEN(ConnectCallback), HIDDEN(ReceiveMsgCallback), HIDDEN(SendMsgCallback),
          HIDDEN(getMsgType), HIDDEN(converMsgType), HIDDEN(AssignHeader), HIDDEN(ProcessMsg), HIDDEN(PushBufStream),
          HIDDEN(PopBufStream), HIDDEN(SetShowNetworkError), HIDDEN_FIELD(_ShowErrorIndex), HIDDEN_FIELD(_ErrorCode),
          HIDDEN_FIELD(_SocketError), HIDDEN_FIELD(m_recMsgs), HIDDEN_FIELD(m_msgCopy), HIDDEN_FIELD(m_listBufStream),
          HIDDEN_FIELD(m_luaCallBack), HIDDEN_FIELD(m_msgTypes), HIDDEN_FIELD(m_recMsgBuf),
          HIDDEN_FIELD(m_ReceivebufferAndroid), HIDDEN_FIELD(m_luaClass), HIDDEN_FIELD(m_luaConnectCallback),
          HIDDEN_FIELD(m_luaReceiveMsgCallback), HIDDEN_FIELD(m_luaOnDisconnect), HIDDEN_FIELD(m_luaSendPrePrc),
          HIDDEN_FIELD(m_luaConvertMsgType), HOST_CONSTRUCTOR};
}

}  // namespace dance
