#include "screens/login/game_servers.h"

#include "engine/binding/constants.h"
#include "engine/binding/hook.h"
#include "engine/component.h"
#include "foundation/build_settings.h"
#include "foundation/text/tolerant_parsing.h"

namespace dance {

Shared<List<Shared<LoginServerInfo>>> GameServerInfo::GetCanLoginSrv() {
  HOTFIX(GetCanLoginSrv);
  auto open = make<List<Shared<LoginServerInfo>>>();
  const auto all = get_LoginSrvLst();
  if (!all) return open;
  for (auto& each : all->items)
    if (each && each->get_LoginSrvIsOpen()) open->Add(each);
  return open->items.empty() ? all : open;
}

Shared<GameServerLine> GameServerInfo::firstLine() {
  const auto lines = get_LineLst();
  return lines && !lines->items.empty() ? lines->items.front() : nullptr;
}

int GameServerInfo::GetGameServerId() {
  HOTFIX(GetGameServerId);
  const auto line = firstLine();
  return line ? TolerantParsing::ParseInt(line->get_LineGsId()) : -1;
}

std::optional<std::string> GameServerInfo::GetGameServerName() {
  HOTFIX(GetGameServerName);
  const auto line = firstLine();
  return line ? std::optional(line->get_LineName()) : std::nullopt;
}

Shared<GameServerLine> GameServerInfo::GetGameServerLine(std::string szGsId) {
  HOTFIX(GetGameServerLine, szGsId);
  if (const auto lines = get_LineLst())
    for (auto& line : lines->items)
      if (line && line->get_LineGsId() == szGsId) return line;
  return nullptr;
}

namespace {

const Constants testServer{{"SERVER_IP", build_settings::testGameServerIp},
                           {"SERVER_PORT", "8080"},
                           {"SERVER_DOMAIN", build_settings::testGameServerDomain},
                           {"SERVER_GSID", "10011"}};
const Constants gameServer{{"SERVER_IP", build_settings::gameServerIp},
                           {"SERVER_PORT", "8080"},
                           {"SERVER_DOMAIN", build_settings::gameServerDomain},
                           {"SERVER_GSID", "199640"}};
struct SERVER_HEADER { CLASS(SERVER_HEADER, void) };
struct VERSIONOFDEPARTMENT_HEAD { CLASS(VERSIONOFDEPARTMENT_HEAD, void) };

/// The domains that are built into the client.
struct VarroServerDomain {
  CLASS(VarroServerDomain, void)
 public:
  inline static std::string DOMAIN1{build_settings::testGameServerDomain}, DOMAIN2{build_settings::gameServerDomain};
  static bool CheckIn(std::string szDomain) {
    HOTFIX_STATIC(CheckIn, szDomain);
    return !szDomain.empty() && (szDomain == DOMAIN1 || szDomain == DOMAIN2);
  }
};

/// The phone calls BandSeverEvent when an account has been bound to a channel, or unbound. Scripts decide what follows.
class BandSeverEvent : public Component { CLASS(BandSeverEvent, Component) public: BandSeverEvent() { HOTFIX_NEW(); } };
class SeverBandEvent : public Component { CLASS(SeverBandEvent, Component) public: SeverBandEvent() { HOTFIX_NEW(); } };

MEMBERS(SERVER_HEADER) { return testServer.members(); }
MEMBERS(VERSIONOFDEPARTMENT_HEAD) { return gameServer.members(); }
MEMBERS(VarroServerDomain) { return {FIELD(DOMAIN1), FIELD(DOMAIN2), METHOD(CheckIn)}; }
MEMBERS(BandSeverEvent) { return {HOOK(CallBack_AllChannelBind), HOOK(CallBack_AllChannelBindLoginOut), HOST_CONSTRUCTOR}; }
MEMBERS(SeverBandEvent) { return {HOST_CONSTRUCTOR}; }

}  // namespace

MEMBERS(GameServerLine) { return {LINE_VALUES(KEPT_MEMBERS) CONSTRUCTOR()}; }
MEMBERS(LoginServerInfo) { return {LOGIN_SERVER_VALUES(KEPT_MEMBERS) CONSTRUCTOR()}; }
MEMBERS(GameServerInfo) {
  return {SERVER_VALUES(KEPT_MEMBERS) METHOD(GetCanLoginSrv), METHOD(GetGameServerId), METHOD(GetGameServerName),
          METHOD(GetGameServerLine), METHOD(IsOpen), CONSTRUCTOR()};
}
MEMBERS(SaveUserData) {
  return {FIELD(_szServerName), FIELD(_szLineName), FIELD(_szLineGsId), FIELD(_szAccount), FIELD(_szPassword), CONSTRUCTOR()};
}

}  // namespace dance
