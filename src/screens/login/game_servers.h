// The game servers, as scripts received them. Each has lines, one of which a player joins, and the login servers that let
// players in. Scripts make and fill these records.
#pragma once
#include "engine/binding/kept_values.h"

namespace dance {

#define LINE_VALUES(VALUE)                                 \
  VALUE(std::string, LineGsId, _szGsId, {}) /* a number */ \
  VALUE(std::string, LineName, _szLineName, {})            \
  VALUE(int, OnLinePlayerNum, _iOnlinePlayerNum, 0)        \
  VALUE(bool, IsNewLine, _bNew, false)                     \
  VALUE(bool, IsRecommend, _bRecommend, false)
class GameServerLine : public Object {
  CLASS(GameServerLine, Object)
 public:
  GameServerLine() { HOTFIX_NEW(); }
  LINE_VALUES(KEPT)
};

#define LOGIN_SERVER_VALUES(VALUE)             \
  VALUE(std::string, LoginSrvIp, _szIp, {})    \
  VALUE(std::string, LoginSrvPort, _sPort, {}) \
  VALUE(bool, LoginSrvIsOpen, _bIsOpen, false)
class LoginServerInfo : public Object {
  CLASS(LoginServerInfo, Object)
 public:
  LoginServerInfo() { HOTFIX_NEW(); }
  LOGIN_SERVER_VALUES(KEPT)
};

#define SERVER_VALUES(VALUE)                                                                           \
  VALUE(std::string, SrvName, _szServerName, {})                                                       \
  VALUE(std::string, Domain, _szDomain, {})                                                            \
  VALUE(int, ServerType, _ServerType, 0)                                                               \
  VALUE(int, GroupId, _GroupId, 0)                                                                     \
  VALUE(Shared<List<Shared<GameServerLine>>>, LineLst, _LineLst, make<List<Shared<GameServerLine>>>()) \
  VALUE(Shared<List<Shared<LoginServerInfo>>>, LoginSrvLst, _LoginSrvLst, make<List<Shared<LoginServerInfo>>>())
class GameServerInfo : public Object {
  CLASS(GameServerInfo, Object)
 public:
  GameServerInfo() { HOTFIX_NEW(); }
  SERVER_VALUES(KEPT)

  /// Returns the login servers that are open. When all are closed, it returns the whole list itself, not a copy.
  Shared<List<Shared<LoginServerInfo>>> GetCanLoginSrv();
  /// Returns the first line's id as a number: 0 when the id isn't a number, -1 when there are no lines.
  int GetGameServerId();
  std::optional<std::string> GetGameServerName();
  Shared<GameServerLine> GetGameServerLine(std::string szGsId);
  /// Always false, as lines don't say whether they are open.
  bool IsOpen() { HOTFIX(IsOpen); return false; }

 private:
  Shared<GameServerLine> firstLine();
};

/// A login that scripts remember. The client itself never stores it.
class SaveUserData : public Object {
  CLASS(SaveUserData, Object)
 public:
  SaveUserData() { HOTFIX_NEW(); }
  std::string _szServerName, _szLineName, _szLineGsId, _szAccount, _szPassword;
};

}  // namespace dance
