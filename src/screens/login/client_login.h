// The state of the login, which the login scripts share with the network: its step, the server and the account. Scripts take it
// from step to step. This class limits login clicks to one in five seconds, and sends the requests to the account service. In a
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

  // Kept for as long as the program runs. FirstLogin and Firstlogin are two different flags.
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

  // For the current login, and for the form in which a player registers.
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

  /// Scripts add the servers to this list.
  static Shared<List<Shared<GameServerInfo>>> get_GameServerLst() { HOTFIX_STATIC(get_GameServerLst); return m_GameServerLst; }
  /// Null unless scripts supply it.
  static Shared<List<Shared<SaveUserData>>> get_SaveUserLst() { HOTFIX_STATIC(get_SaveUserLst); return m_SaveUserInfo; }
  static Shared<SaveUserData> get_LastLoginUserData();
  static Shared<GameServerInfo> GetGameServerInfo(std::string szServerName);
  /// Negative when `a` has fewer players than `b`.
  static int SortByOnlines(GameServerLine* a, GameServerLine* b);
  /// Does nothing: scripts decide where the choice is remembered.
  static void SaveLastServerInfo() { HOTFIX_STATIC(SaveLastServerInfo); }

  static Text GetDeviceUniqueId();
  static Text GetDeviceType();
  static Text GetMacAddr();
  static Text GetOSVersion();
  static Text GetDeciveDetailType();

  bool CanClickLogin();
  bool IsConnected();
  /// Hands the server's address to the network. Scripts then make the connection.
  void OnLogin(std::string szIp, std::string szPort, std::string szDomain);
  void TryAutoReconnect();
  void ResetConnectEvent() { HOTFIX(ResetConnectEvent); m_LoginState = LoginEventState::LOGIN_EVENT_NONE; }
  void ResetClientConnect();
  void SendMsgToGateway(std::string szUrl, Shared<URLParams> Params);
  void Quit(bool b);

  /// Asks the account service whether the name is still free.
  void checkAccount(const std::string& account);
  void CheckAccountCallback(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list, Any objParam);
  void RecvCheckAccount(bool bIsSucc) { HOTFIX(RecvCheckAccount, bIsSucc); set_AccountRight(bIsSucc); }
  void RegisterAccount(std::string szAccount, std::string szPassword, std::string szRePassword);
  void RegisterAccountCallback(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list, Any objParam);
  /// From now on, the login uses the account that was just registered.
  void SynchroAccAndPsw();

 private:
  using Answer = void (ClientLogin::*)(HttpStatusCode, Shared<Map>, Shared<List<Any>>, Any);
  /// Makes a callback that ignores its answer if a newer request of that kind has been sent: scripts couldn't tell the answers
  /// apart.
  URLCallback lastAnswer(int& questions, LoginEventState kind, Answer answer);
  void answered(const Shared<Map>& reply, const char* key, std::string_view good, LoginEventState state);

  inline static const Shared<List<Shared<GameServerInfo>>> m_GameServerLst = make<List<Shared<GameServerInfo>>>();
  inline static Shared<List<Shared<SaveUserData>>> m_SaveUserInfo;

  Handle<ClientNetwork> m_ClientNetwork;
  LoginEventState m_LoginState = LoginEventState::LOGIN_EVENT_NONE;
  bool m_bIsSucc = false;  // whether the account service's last answer was positive
  // In seconds of real time.
  float m_fLoginTime = -1, m_fReconnectTimeout = 0;  // only scripts read these
  float m_fConnectTickTime = 0;                      // login clicks are refused until this time
  int checks_ = 0, registrations_ = 0;
};

}  // namespace dance
