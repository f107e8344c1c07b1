#include "screens/login/client_login.h"

#include "engine/binding/hook.h"
#include "engine/clock.h"
#include "engine/engine.h"
#include "engine/requests/url.h"
#include "engine/system_facts.h"
#include "foundation/build_settings.h"
#include "foundation/log/client_log.h"
#include "luahost/message_box.h"
#include "luahost/script_class.h"
#include "platform/device/game_report.h"
#include "platform/sdk/editions/vietnam_channel_logic.h"
#include "platform/sdk/publisher/game_channel.h"

namespace dance {

namespace {

ClientLogin::Text deviceFact(std::string_view question) { return callPhone<GameReport>(question).to<ClientLogin::Text>(); }

/// The query holds what players have typed, so it stays out of the log.
void askAccountService(std::string_view page, const std::string& query, URLCallback reply) {
  std::string address(page);
  if (page.find("://") == page.npos) address.insert(0, build_settings::quenbyVersionHost);
  if (!wellFormed(address)) return ClientLog::Instance->LogError("the account service has no address");
  auto request = make<URLParams>();
  request->Callback = std::move(reply);
  HttpUtil::Instance->RequestUrl(address + query, request, false);
}

}  // namespace

// ---- servers and the device

Shared<SaveUserData> ClientLogin::get_LastLoginUserData() {
  HOTFIX_STATIC(get_LastLoginUserData);
  const auto remembered = get_SaveUserLst();
  return remembered && !remembered->items.empty() ? remembered->items.front() : nullptr;
}

Shared<GameServerInfo> ClientLogin::GetGameServerInfo(std::string szServerName) {
  HOTFIX_STATIC(GetGameServerInfo, szServerName);
  const auto servers = get_GameServerLst();
  for (auto& server : servers->items)
    if (server && server->get_SrvName() == szServerName) return server;
  return nullptr;
}

int ClientLogin::SortByOnlines(GameServerLine* a, GameServerLine* b) {
  HOTFIX_STATIC(SortByOnlines, a, b);
  return saturate<int>(double(present(a).get_OnLinePlayerNum()) - present(b).get_OnLinePlayerNum());
}

ClientLogin::Text ClientLogin::GetDeviceUniqueId() { HOTFIX_STATIC(GetDeviceUniqueId); return deviceFact("GetOpenUDID"); }
[[maybe_unused]] static const bool namesDevice =
    (VietnamChannelLogic::loginDevice = [] { return ClientLogin::GetDeviceUniqueId().value_or(""); }, true);
ClientLogin::Text ClientLogin::GetDeviceType() { HOTFIX_STATIC(GetDeviceType); return deviceFact("GetDeviceType"); }
ClientLogin::Text ClientLogin::GetMacAddr() { HOTFIX_STATIC(GetMacAddr); return deviceFact("GetMacAddr"); }
ClientLogin::Text ClientLogin::GetOSVersion() { HOTFIX_STATIC(GetOSVersion); return deviceFact("GetDeviceVersion"); }
ClientLogin::Text ClientLogin::GetDeciveDetailType() {
  HOTFIX_STATIC(GetDeciveDetailType);
  if (systemFacts.platform == RunningPlatform::Android) return deviceFact("GetDetailDeviceType");
  return systemFacts.platform == RunningPlatform::IPhone ? "-1" : "windows";
}

// ---- logging in

bool ClientLogin::CanClickLogin() {
  HOTFIX(CanClickLogin);
  return m_ClientNetwork && m_LoginState == LoginEventState::LOGIN_EVENT_NONE;
}
bool ClientLogin::IsConnected() {
  HOTFIX(IsConnected);
  return m_ClientNetwork && m_LoginState == LoginEventState::LOGIN_EVENT_CONNECTED;
}

void ClientLogin::OnLogin(std::string szIp, std::string szPort, std::string szDomain) {
  HOTFIX(OnLogin, szIp, szPort, szDomain);
  const auto now = float(gameClock.realTime);
  if (now < m_fConnectTickTime) return MessageBox::Instance->CreateTipIdBox(MESSAGE_ID::OPERATION_TOO_FREQUENCY, 2);
  m_fConnectTickTime = now + 5;  // even when this click is refused below
  if (!CanClickLogin()) return ClientLog::Instance->LogError("tembrel ---> OnLogin  m_LoginState Error");
  m_LoginState = m_ClientNetwork->IsConnected() ? LoginEventState::LOGIN_EVENT_TRY_CONNECT : LoginEventState::LOGIN_EVENT_WAIT;
  ClientLog::Instance->LogError("tembrel ---> OnLogin  m_LoginState" + nameOf(m_LoginState));
  m_fLoginTime = 0.001f;
  m_ClientNetwork->IPAddr = std::move(szIp);
  m_ClientNetwork->ServerPort = std::move(szPort);
  GlobalValue::set_Domain(std::move(szDomain));
}

void ClientLogin::TryAutoReconnect() {
  HOTFIX(TryAutoReconnect);
  if (!m_ClientNetwork) return;
  set_AutoReconnect(true);
  m_fReconnectTimeout = float(gameClock.realTime) + 20;
  m_LoginState = LoginEventState::LOGIN_EVENT_TRY_CONNECT;
  m_ClientNetwork->ConnectToServer();
}

void ClientLogin::ResetClientConnect() {
  HOTFIX(ResetClientConnect);
  m_LoginState = LoginEventState::LOGIN_EVENT_NONE;
  if (m_ClientNetwork) m_ClientNetwork->CloseConnect(false);
}

void ClientLogin::SendMsgToGateway(std::string szUrl, Shared<URLParams> Params) {
  HOTFIX(SendMsgToGateway, szUrl, Params);
  if (!Params || szUrl.empty()) return;
  ClientLog::Instance->LogErrorEx("tembrel --->HttpUtil.Instance.RequestUrl...");
  HttpUtil::Instance->RequestUrl(std::move(szUrl), Params, true);
}

void ClientLogin::Quit(bool b) {
  HOTFIX(Quit, b);
  Engine::quit();
}

// ---- accounts

/// A time-out has no reply, and changes nothing.
void ClientLogin::answered(const Shared<Map>& reply, const char* key, std::string_view good, LoginEventState state) {
  if (!reply) return;
  m_bIsSucc = reply->ContainsKey(key) && reply->get_Item(key).toText() == good;
  m_LoginState = state;
}

URLCallback ClientLogin::lastAnswer(int& questions, LoginEventState kind, Answer answer) {
  m_bIsSucc = false;
  if (m_LoginState == kind) ResetConnectEvent();
  return URLCallback([login = Handle(this), &questions, question = ++questions, answer](auto... parts) {
    if (login && questions == question) (login.get()->*answer)(parts...);
  });
}

void ClientLogin::checkAccount(const std::string& account) {
  const auto reply = lastAnswer(checks_, LoginEventState::LOGIN_EVENT_CHECKACCOUNT, &ClientLogin::CheckAccountCallback);
  askAccountService(build_settings::accountCheckUrl, formValue(account), reply);
}

void ClientLogin::CheckAccountCallback(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list,
                                       Any objParam) {
  HOTFIX(CheckAccountCallback, statusCode, tabel, list, objParam);
  answered(tabel, "valid", "Y", LoginEventState::LOGIN_EVENT_CHECKACCOUNT);
}

void ClientLogin::RegisterAccount(std::string szAccount, std::string szPassword, std::string szRePassword) {
  HOTFIX(RegisterAccount, szAccount, szPassword, szRePassword);
  const auto refuse = [](MESSAGE_ID why) { MessageBox::Instance->CreateTipIdBox(why, 2); };
  if (szAccount.empty()) return refuse(MESSAGE_ID::ACCOUNT_EMPTY);
  if (szPassword.empty() || szRePassword.empty()) return refuse(MESSAGE_ID::PASSWORD_EMPTY);
  if (szPassword != szRePassword) return refuse(MESSAGE_ID::PASSWORD_DIFFER);
  set_TemporaryAcc(szAccount);
  set_TemporaryPsw(szPassword);
  ++checks_;  // drops a pending check: the registration shows whether the name is free
  const auto reply = lastAnswer(registrations_, LoginEventState::LOGIN_EVENT_REGISTERACCOUNT,
                                &ClientLogin::RegisterAccountCallback);
  const std::string password = formValue(szPassword);
  askAccountService(build_settings::registrationUrl,
                    formValue(szAccount) + "&password=" + password + "&repassword=" + password +
                        "&user_agree=1&needCaptcha=N&f=" + formValue(GameChannel::GetChannelName()), reply);
}

void ClientLogin::RegisterAccountCallback(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list,
                                          Any objParam) {
  HOTFIX(RegisterAccountCallback, statusCode, tabel, list, objParam);
  answered(tabel, "result", "true", LoginEventState::LOGIN_EVENT_REGISTERACCOUNT);
}

void ClientLogin::SynchroAccAndPsw() {
  HOTFIX(SynchroAccAndPsw);
  set_Account(get_TemporaryAcc());
  set_Password(get_TemporaryPsw());
}

MemberList ClientLogin::members() {
  return {LOGIN_VALUES(KEPT_MEMBERS) FORM_VALUES(KEPT_MEMBERS)
          READONLY(GameServerLst), READONLY(SaveUserLst), READONLY(LastLoginUserData), METHOD(GetGameServerInfo),
          METHOD(SortByOnlines), METHOD(SaveLastServerInfo), METHOD(GetDeviceUniqueId), METHOD(GetDeviceType),
          METHOD(GetMacAddr), METHOD(GetOSVersion), METHOD(GetDeciveDetailType), METHOD(CanClickLogin), METHOD(IsConnected),
          METHOD(OnLogin), METHOD(TryAutoReconnect), METHOD(ResetConnectEvent), METHOD(ResetClientConnect),
          METHOD(SendMsgToGateway), METHOD(Quit), METHOD(CheckAccountCallback), METHOD(RecvCheckAccount),
          METHOD(RegisterAccount), METHOD(RegisterAccountCallback), METHOD(SynchroAccAndPsw), HOOK(GetServerLstCallback),
          HOOK(OnSelect), HOOK(OnSelectRole), DESIGNED_FIELD(m_ClientNetwork), HIDDEN_FIELD(m_GameServerLst),
          HIDDEN_FIELD(m_SaveUserInfo), HIDDEN_FIELD(m_LoginState), HIDDEN_FIELD(m_bIsSucc), HIDDEN_FIELD(m_fLoginTime),
          HIDDEN_FIELD(m_fReconnectTimeout), HIDDEN_FIELD(m_fConnectTickTime)};
}
static const ScriptClass loginState{.name = "ClientLogin", .base = extends<ClientLogin>()};

}  // namespace dance
