// The scripts' network manager, on the scene object "/CommonScript/ClientNetwork". Scripts take care of logging in,
// reconnecting, notices and time-outs. The component passes on what the Android host's clients report, and keeps a few texts.
#pragma once
#include "luahost/lua_behaviour_update.h"

namespace dance {

class ClientNetwork : public LuaBehaviourAll {
  CLASS(ClientNetwork, LuaBehaviourAll)
 public:
  ClientNetwork() { HOTFIX_NEW(); }
  /// Returns the component in the scene; null when there is none.
  static ClientNetwork* current();

  bool m_bLoad = false;                // used by scripts only
  inline static std::string MyOutNetIP;  // the device's address as others see it
  std::string MyCity;
  std::string ClientSecurityKey;
  std::string IPAddr, ServerPort;  // of the game server

  // Messages from the network clients on the Android side.
  void ConnectCallback(std::string error) { HOTFIX(ConnectCallback, error); pass(luaConnectCallback, error); }
  void SendCallback(std::string error) { HOTFIX(SendCallback, error); pass(luaSendCallback, error); }
  void RecvCallback(std::string error) { HOTFIX(RecvCallback, error); pass(luaRecvCallback, error); }
  void DisConnectCallback(std::string error) { HOTFIX(DisConnectCallback, error); pass(luaDisConnectCallback, error); }
  void HttpCallback(std::string id);

  // Scripts replace these, and the hooks in the member list.
  bool IsConnected() { HOTFIX(IsConnected); return false; }
  void ConnectToServer() { HOTFIX(ConnectToServer); }
  bool CanAutoReconnect() { HOTFIX(CanAutoReconnect); return false; }
  void CloseConnect(bool bFromEditorDestroy) { HOTFIX(CloseConnect, bFromEditorDestroy); }
  static std::string GetOutNetIp() { HOTFIX_STATIC(GetOutNetIp); return {}; }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "ClientNetwork"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  void pass(const LuaFuncParamLuaTable2& function, const std::string& text) {
    if (function) function(scriptEnv, text);
  }
  LuaFuncParamLuaTable2 luaConnectCallback, luaSendCallback, luaRecvCallback, luaDisConnectCallback;
};

}  // namespace dance
