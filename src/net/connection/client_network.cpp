/*
 * Connects the scene's network component with its Lua script and with the host's reports.
 * InitLuaFunc binds four callbacks by name, and the host's texts go to Lua through them. HTTP
 * reports take another way, by number to HttpUtil.
 */
#include "net/connection/client_network.h"

#include "engine/binding/hook.h"
#include "foundation/text/parse.h"
#include "net/http/http_util.h"

namespace dance {

// Searches the scene at each call and keeps no pointer. Callers have to test for null, since the
// object or its component may be missing.
ClientNetwork* ClientNetwork::current() {
  auto* object = SceneObject::find("/CommonScript/ClientNetwork");
  return object ? object->component<ClientNetwork>() : nullptr;
}

void ClientNetwork::HttpCallback(std::string id) {
  HOTFIX(HttpCallback, id);
  // The host sends the number as text. Text that is no integer is logged and dropped, because it
  // names no request.
  if (const auto number = parseInteger<int>(id))
    HttpUtil::Instance->CallbackHttpInterface(*number);
  else
    engine_log::warning("The host reports an HTTP request without a number");
}

void ClientNetwork::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  bind(luaConnectCallback, "ConnectCallback");
  bind(luaSendCallback, "SendCallback");
  bind(luaRecvCallback, "RecvCallback");
  bind(luaDisConnectCallback, "DisConnectCallback");
}
void ClientNetwork::Dispose() {
  HOTFIX(Dispose);
  // An empty callback makes pass do nothing, so a report that arrives after this is ignored.
  luaConnectCallback = luaSendCallback = luaRecvCallback = luaDisConnectCallback = {};
  Super::Dispose();
}

// The HOOK entries have no C++ method in this class; scripts supply them.
MEMBERS(ClientNetwork) {
  return {FIELD(m_bLoad), FIELD(MyOutNetIP), FIELD(MyCity), FIELD(ClientSecurityKey), FIELD(IPAddr), FIELD(ServerPort),
          METHOD(ConnectCallback), METHOD(SendCallback), METHOD(RecvCallback), METHOD(DisConnectCallback), METHOD(HttpCallback),
          METHOD(IsConnected), METHOD(ConnectToServer), METHOD(CanAutoReconnect), METHOD(CloseConnect), METHOD(GetOutNetIp),
          HOOK(StartSendMsg, bool), HOOK(GetClientLogin, Any), HOOK(GetLocalNetIP, std::string), HOOK(Recv_SystemInfo),
          HOOK(ShowVersionErrorMsg), HOOK(ReBootOrQuitWithTime), HOOK(ClearReceivedMsg), HOOK(SetReconnectTimeoutEnable),
          HOOK(ShowWallowTip), HOOK(recvSC_SYSTEM_INFO), HOOK(CanTryConnect, bool), HOOK(IsConnectStateTimeout, bool),
          HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(GetLuaScript), BASE_CALL(InitLuaFunc),
          BASE_CALL(Dispose), HIDDEN_FIELD(luaConnectCallback), HIDDEN_FIELD(luaSendCallback),
          HIDDEN_FIELD(luaRecvCallback), HIDDEN_FIELD(luaDisConnectCallback), HOST_CONSTRUCTOR};
}

}  // namespace dance
