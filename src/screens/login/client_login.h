// How far the player is with logging in, where, and as whom: what the login scripts share with the network. The way from step
// to step is theirs. Here are the click that is taken once in five seconds, and the questions to the account service. In a
// scene file it stands beside the network component:
//
//   {"class": "ClientLogin", "m_ClientNetwork": "@/CommonScript/ClientNetwork:ClientNetwork"}
#pragma once
#include "net/connection/client_network.h"
#include "net/http/http_util.h"
#include "screens/login/game_servers.h"

namespace dance {

class ClientLogin : public LuaBehaviourAll {
  CLASS(ClientLogin, LuaBehaviourAll)
 public:
  NESTED_ENUM(ClientLogin, LoginEventState, LOGIN_EVENT_NONE, LOGIN_EVENT_CHECKACCOUNT, LOGIN_EVENT_REGISTERACCOUNT,
              LOGIN_EVENT_GETSERVERLST, LOGIN_EVENT_SELSRV, LOGIN_EVENT_SELSRV_LOGIN, LOGIN_EVENT_WAIT, LOGIN_EVENT_TRY_CONNECT,
              LOGIN_EVENT_WAIT_USERINFO, LOGIN_EVENT_CONNECTED_ALPHA, LOGIN_EVENT_CONNECTED);
  NESTED_ENUM(ClientLogin, LoginType, LOGIN_TYPE_NONE, LOGIN_TYPE_NORMAL, LOGIN_TYPE_CHANNEL);
  using Text = std::optional<std::string>;

  // For as long as the program runs. Two flags differ by a capital only.
#define LOGIN_VALUES(VALUE)                            \
  VALUE(std::string, Account, m_szAccount, {})         \
  VALUE(std::string, Password, m_szPassword, {})       \
  VALUE(bool, AutoReconnect, m_bAutoReconnect, false)  \
  VALUE(bool, FirstLogin, m_bFirstLogin, true)         \
  VALUE(bool, Firstlogin, m_firstlogin, true)          \
  VALUE(std::string, SelSrvName, m_szSelSrvName, {})   \
  VALUE(std::string, SelLineName, m_szSelLineName, {}) \
  VALUE(std::string, SelLineGsId, m_szSelLineGsId, {}) \
  VALUE(int, SelServerType, m_iSelServerType, 0)       \
  VALUE(int, SelGroupId, m_iSelGroupId, 0)
  LOGIN_VALUES(KEPT_BY_CLASS)

  // Of this login, and of the form in which a player registers.
#define FORM_VALUES(VALUE)                                              \
  VALUE(std::int64_t, SelectRoleId, m_lSelectRoleId, 0)                 \
  VALUE(LoginType, eLoginType, m_LoginType, LoginType::LOGIN_TYPE_NONE) \
  VALUE(bool, AccountRight, m_bIsAccountRight, false)                   \
  VALUE(bool, PasswordRight, m_bIsPasswordRight, false)                 \
  VALUE(bool, RegisterAccRight, m_bRegisterAccRight, false)             \
  VALUE(bool, RegisterPswRight, m_bRegisterPswRight, false)             \
  VALUE(bool, RegisterRePswRight, m_bRegisterRePswRight, false)         \
  VALUE(std::string, TemporaryAcc, m_szTemporaryAcc, {})                \
  VALUE(std::string, TemporaryPsw, m_SzTemporaryPsw, {})
  FORM_VALUES(KEPT)

  /// Scripts add the servers to it.
  static Shared<List<Shared<GameServerInfo>>> get_GameServerLst() { HOTFIX_STATIC(get_GameServerLst); return m_GameServerLst; }
  /// None unless scripts supply it.
  static Shared<List<Shared<SaveUserData>>> get_SaveUserLst() { HOTFIX_STATIC(get_SaveUserLst); return m_SaveUserInfo; }
  static Shared<SaveUserData> get_LastLoginUserData();
  static Shared<GameServerInfo> GetGameServerInfo(std::string szServerName);
  /// Below zero when the first line has fewer players.
  static int SortByOnlines(GameServerLine* a, GameServerLine* b);
  /// Where the choice is remembered is for the scripts to say.
  static void SaveLastServerInfo() { HOTFIX_STATIC(SaveLastServerInfo); }

  static Text GetDeviceUniqueId();
  static Text GetDeviceType();
  static Text GetMacAddr();
  static Text GetOSVersion();
  static Text GetDeciveDetailType();

  bool CanClickLogin();
  bool IsConnected();
  /// The scripts connect to the server that it hands to the network.
  void OnLogin(std::string szIp, std::string szPort, std::string szDomain);
  void TryAutoReconnect();
  void ResetConnectEvent() { HOTFIX(ResetConnectEvent); m_LoginState = LoginEventState::LOGIN_EVENT_NONE; }
  void ResetClientConnect();
  void SendMsgToGateway(std::string szUrl, Shared<URLParams> Params);
  void Quit(bool b);

  /// Asks whether the account is free.
  void checkAccount(const std::string& account);
  void CheckAccountCallback(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list, Any objParam);
  void RecvCheckAccount(bool bIsSucc) { HOTFIX(RecvCheckAccount, bIsSucc); set_AccountRight(bIsSucc); }
  void RegisterAccount(std::string szAccount, std::string szPassword, std::string szRePassword);
  void RegisterAccountCallback(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list, Any objParam);
  /// The registered player is the one who logs in.
  void SynchroAccAndPsw();

 private:
  using Answer = void (ClientLogin::*)(HttpStatusCode, Shared<Map>, Shared<List<Any>>, Any);
  /// Only the last question of a kind counts: scripts would take the answer to an earlier one for that to this one.
  URLCallback lastAnswer(int& questions, LoginEventState kind, Answer answer);
  void answered(const Shared<Map>& reply, const char* key, std::string_view good, LoginEventState state);

  inline static const Shared<List<Shared<GameServerInfo>>> m_GameServerLst = make<List<Shared<GameServerInfo>>>();
  inline static Shared<List<Shared<SaveUserData>>> m_SaveUserInfo;

  Handle<ClientNetwork> m_ClientNetwork;
  LoginEventState m_LoginState = LoginEventState::LOGIN_EVENT_NONE;
  bool m_bIsSucc = false;  // what the account service said last
  // In seconds of real time.
  float m_fLoginTime = -1, m_fReconnectTimeout = 0;  // for the scripts
  float m_fConnectTickTime = 0;                      // before it no click is taken
  int checks_ = 0, registrations_ = 0;
};

}  // namespace dance
