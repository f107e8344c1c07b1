// The game servers as the scripts received them: each with its lines, of which a player joins one, and the addresses that let
// players in. The scripts make and fill these records.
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

  /// The open ones. When all are closed it is the server's own list.
  Shared<List<Shared<LoginServerInfo>>> GetCanLoginSrv();
  /// Of the first line: 0 when that has no number, -1 without lines.
  int GetGameServerId();
  std::optional<std::string> GetGameServerName();
  Shared<GameServerLine> GetGameServerLine(std::string szGsId);
  /// Lines don't say whether they are open.
  bool IsOpen() { HOTFIX(IsOpen); return false; }

 private:
  Shared<GameServerLine> firstLine();
};

/// A login that scripts remember; it is never stored from here.
class SaveUserData : public Object {
  CLASS(SaveUserData, Object)
 public:
  SaveUserData() { HOTFIX_NEW(); }
  std::string _szServerName, _szLineName, _szLineGsId, _szAccount, _szPassword;
};

}  // namespace dance
