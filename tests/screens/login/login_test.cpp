/*
 * Drives the login component, the form for new accounts and the lists of game servers, and
 * compares what comes out as text. Tips, connecting and changes of selection are replaced by
 * functions that note themselves, so take() returns what the player would have met, while state()
 * reads where the login stands. Requests go to a small server inside the test, or in one test to
 * the game's own, and their replies are handled only while replies() lets frames pass. A test
 * therefore asks, waits for the number of replies it expects, and then looks at the state. The
 * clock, the host and several class fields are global, so they are set before a test and put back
 * after it.
 */
#include "engine/requests/fault_server.h"
#include "foundation/build_settings.h"
#include "foundation/state/global_value.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "packed_game.h"
#include "screens/login/client_login.h"
#include "temp_folder.h"
#include "ui/input/ui_input.h"
#include "ui/script_side.h"

namespace dance {
namespace {

/// The login state `login` beside the network component `network`, and an account service.
struct Login : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    HttpUtil::Instance->set_IsUseNativeHttp(false);
    build_settings::quenbyVersionHost = host;
    // Tips are noted as id and duration without a space, as in `ACCOUNT_EMPTY2.0`. The channel's
    // name contains a space so that the request shows whether it gets encoded. `online` is not set
    // yet, and being nil it counts as not connected.
    lua(R"(ClientNetwork = function() return {} end
      ClientLogin, RegisterAccEvent = ClientNetwork, ClientNetwork
      Host.replace(Host.MessageBox, 'CreateTipIdBox', function(_, id, time) say(tostring(id) .. time) end)
      Host.replace(Host.ClientNetwork, 'IsConnected', function() return online end)
      Host.replace(Host.ClientNetwork, 'ConnectToServer', function() say 'connects' end)
      Host.replace(GlobalValue, 'GetChannelName', function() return 'a b' end)
      Host.replace(Host.ClientLogin, 'OnSelect', function(_, on, place) say(tostring(on) .. place.x) end))");
    // The tests find the component by the path /CommonScript/ClientNetwork, and both components
    // sit on this one object.
    auto& object = SceneObject::create("ClientNetwork", &SceneObject::create("CommonScript"));
    setGlobal("network", &object.add<ClientNetwork>());
    setGlobal("login", object.add(*ClassRegistry::find("ClientLogin")));
    lua("login.m_ClientNetwork = network");
  }
  void TearDown() override {
    // The host is put back while the fixture's own `host` still exists, since the members go only
    // after TearDown.
    build_settings::quenbyVersionHost = usual;
    HttpUtil::Instance->set_IsUseNativeHttp(true);
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    ScriptSide::TearDown();
    gameClock = {};
  }
  /// Lets frames pass until `count` replies have come.
  bool replies(int count) {
    // Counts the replies written to the log since its lines were last cleared. A test that does
    // not clear them has to give the running total: after two replies, the next one is waited for
    // with replies(3).
    return framesUntil([&] {
      HttpUtil::Instance->Update();
      int come = 0;
      for (auto at = log.lines.find("Do Response"); at != log.lines.npos; at = log.lines.find("Do Response", at + 1)) ++come;
      return come >= count;
    });
  }
  static std::string state() { return lua("return login.m_LoginState, login.m_bIsSucc"); }

  HeardLog log;
  std::string reply = "{}";
  // A request with `=slow_name` is answered 100 milliseconds late and always with success, so its
  // reply can be overtaken by a later request's. The others get whatever `reply` holds when they
  // arrive. `reply` is declared before the server and so outlives it, and `host` comes after it
  // because it needs the address.
  FaultServer server{[this](const FaultServer::Request& asked) {
    const bool isSlow = asked.target.find("=slow_name") != asked.target.npos;
    if (isSlow) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    return FaultServer::Reply{.body = isSlow ? R"({"valid": "Y", "result": "true"})" : reply};
  }};
  const std::string host = server.address + "/";
  // Read while the fixture is being constructed, before SetUp puts the test's host in its place.
  const std::string_view usual = build_settings::quenbyVersionHost;
};

TEST_F(Login, TakesAClickOnceInFiveSeconds) {
  GlobalValue::set_Domain("before");
  // The time is also passed as the address, so the wanted text tells which click was taken. The
  // click at 2 is too soon after 1. The one at 6 is exactly five seconds after it and gets no tip,
  // but the attempt under way keeps address 1. It still counts as a click, so 7 is too soon, while
  // the refused 7 does not count: 11 is measured from 6. An empty domain leaves the earlier one in
  // place.
  const struct {
    double at;
    const char *before, *domain, *told, *want;
  } clicks[] = {
      {1, "", "", "", "LOGIN_EVENT_WAIT 1 before"},
      {2, "", "new", "OPERATION_TOO_FREQUENCY2.0", "LOGIN_EVENT_WAIT 1 before"},
      {6, "", "new", "", "LOGIN_EVENT_WAIT 1 before"},  // the last attempt is still going on
      {7, "login:ResetConnectEvent()", "new", "OPERATION_TOO_FREQUENCY2.0", "LOGIN_EVENT_NONE 1 before"},
      {11, "online = true", "new", "", "LOGIN_EVENT_TRY_CONNECT 11 new"},
      {16, "login:ResetClientConnect() login.m_ClientNetwork = nil", "", "", "LOGIN_EVENT_NONE 11 new"},
  };
  for (auto& click : clicks) {
    gameClock.realTime = click.at;
    const std::string at = std::to_string(int(click.at));
    lua(std::string(click.before) + " login:OnLogin('" + at + "', '80', '" + click.domain + "')");
    EXPECT_EQ(take(), click.told) << at;
    EXPECT_EQ(lua("return login.m_LoginState, network.IPAddr, GlobalValue.Domain"), click.want) << at;
  }
  EXPECT_TRUE(log.has("OnLogin  m_LoginStateLOGIN_EVENT_WAIT"));
  // Without a network component nothing happens, not even a call to connect. With one it connects
  // at once, and the timeout reads 36.0 while the clock stands at 16.
  lua("login:TryAutoReconnect()");
  EXPECT_EQ(take() + state(), "LOGIN_EVENT_NONE false") << "there is no network";
  lua("login.m_ClientNetwork = network login:TryAutoReconnect()");
  EXPECT_EQ(take() + lua("return login.m_fReconnectTimeout, Host.ClientLogin.AutoReconnect"), "connects36.0 true");
}

TEST_F(Login, RegistersWithAnyPassword) {
  // The account is checked first, so a form that is wholly empty gets one tip and not three. Then
  // either password may be the empty one, and last the two are compared with regard to case.
  const struct {
    const char *form, *told;
  } refused[] = {{"'', '', ''", "ACCOUNT_EMPTY2.0"},
                 {"'a', '', 'b'", "PASSWORD_EMPTY2.0"},
                 {"'a', 'b', ''", "PASSWORD_EMPTY2.0"},
                 {"'a', 'b', 'B'", "PASSWORD_DIFFER2.0"}};
  for (auto& form : refused) {
    lua(std::string("login:RegisterAccount(") + form.form + ")");
    EXPECT_EQ(take(), form.told) << form.form;
  }
  // A reply that is not a JSON object leaves the state at NONE. Any object ends the request, but
  // only the exact text `true` counts as success: `True` or a missing result is a failure.
  const struct {
    const char *reply, *want;
  } answers[] = {
      {"<html>", "LOGIN_EVENT_NONE false"},
      {"[1]", "LOGIN_EVENT_NONE false"},
      {R"({"result": "true"})", "LOGIN_EVENT_REGISTERACCOUNT true"},
      {R"({"result": "True"})", "LOGIN_EVENT_REGISTERACCOUNT false"},
      {"{}", "LOGIN_EVENT_REGISTERACCOUNT false"},
  };
  for (auto& answer : answers) {
    reply = answer.reply;
    // Cleared so that replies(1) waits for this row's reply, and so that the search for the
    // password sees this row's lines only.
    log.lines.clear();
    // The state and the success of the row before would otherwise pass for this row's result.
    lua("login:ResetConnectEvent() login.m_bIsSucc = false login:RegisterAccount('player_01', 'a&b#c', 'a&b#c')");
    ASSERT_TRUE(replies(1)) << reply;
    EXPECT_EQ(state(), answer.want) << reply;
    // Looks for the password both as typed and as it stands in the address of the request.
    EXPECT_FALSE(log.has("a&b") || log.has("a%26b")) << log.lines;
  }
  // One request for each answer means that the four refused forms above sent none.
  ASSERT_EQ(server.requests().size(), std::size(answers));
  // Unencoded, the & would end the password and begin another parameter, and the # would cut off
  // the rest of the address.
  EXPECT_EQ(server.requests()[0].target, "/account/register?name=player_01&password=a%26b%23c&repassword=a%26b%23c"
                                         "&user_agree=1&needCaptcha=N&f=a%20b");
  lua("login:SynchroAccAndPsw()");
  EXPECT_EQ(lua("return login.TemporaryAcc, Host.ClientLogin.Account, Host.ClientLogin.Password"), "player_01 player_01 a&b#c");

  build_settings::quenbyVersionHost = "";
  lua("login:RegisterAccount('player_01', 'a&b#c', 'a&b#c')");
  EXPECT_TRUE(log.has("no address"));
}

TEST_F(Login, KeepsTheAnswerAboutTheLastName) {
  auto& login = *SceneObject::find("/CommonScript/ClientNetwork")->component<ClientLogin>();
  reply = R"({"valid": "N"})";
  // Both are asked before either is answered, and the slow reply, a success, comes in last. The
  // state must still tell of `last_name`, whose reply says N.
  login.checkAccount("slow_name");
  login.checkAccount("last_name");
  ASSERT_TRUE(replies(2));
  EXPECT_EQ(state(), "LOGIN_EVENT_CHECKACCOUNT false");
  login.checkAccount("slow_name");
  // Asking again clears the earlier result right away, so that an old answer is not taken for one
  // about the new name.
  EXPECT_EQ(state(), "LOGIN_EVENT_NONE false") << "nothing is known of this one";
  ASSERT_TRUE(replies(3));
  EXPECT_EQ(state(), "LOGIN_EVENT_CHECKACCOUNT true");
  // The same race for registering: the slow reply is a success, while the one for `last_name` has
  // no `result` and so counts as a failure, which is what must remain.
  for (auto* name : {"slow_name", "last_name"}) login.RegisterAccount(name, "a", "a");
  ASSERT_TRUE(replies(5));
  EXPECT_EQ(state(), "LOGIN_EVENT_REGISTERACCOUNT false");
  login.checkAccount("slow_name");
  // The component goes while its request is under way. The reply still comes and is counted, but
  // must not touch what was destroyed.
  SceneObject::destroyAtOnce(&login);
  EXPECT_TRUE(replies(6)) << "nobody waits for it, and nothing breaks";
}

TEST_F(Login, ReachesTheAccountService) {
  const TempFolder folder;
  const Server game({folder / "served"});
  const std::string address = game.address();
  build_settings::quenbyVersionHost = address;
  auto& login = *SceneObject::find("/CommonScript/ClientNetwork")->component<ClientLogin>();
  // Clears the log first, so that replies(1) cannot be satisfied by the reply to an earlier
  // question. If none comes, the text says so instead of showing an old state.
  const auto outcome = [&](auto ask) {
    log.lines.clear();
    ask();
    return replies(1) ? state() : "no reply";
  };
  // The order matters, as the server remembers: the name is free, then it is registered, and then
  // the same question gets the opposite answer.
  EXPECT_EQ(outcome([&] { login.checkAccount("player_01"); }), "LOGIN_EVENT_CHECKACCOUNT true");
  EXPECT_EQ(outcome([&] { login.RegisterAccount("player_01", "secret_1", "secret_1"); }), "LOGIN_EVENT_REGISTERACCOUNT true");
  EXPECT_EQ(outcome([&] { login.checkAccount("player_01"); }), "LOGIN_EVENT_CHECKACCOUNT false");
}

TEST_F(Login, ChecksWhatIsTypedIntoTheForm) {
  auto& object = SceneObject::create("Field");
  auto& next = SceneObject::create("Next").add<UIInput>();
  auto& input = object.add<UIInput>();
  input.nextFocusInput = &next;
  input.label = &object.add<UILabel>();
  setGlobal("next", &next);
  setGlobal("field", object.add(*ClassRegistry::find("RegisterAccEvent")));
  lua("Host.replace(Host.RegisterAccEvent, 'GetLuaScript', function() return '' end) field.m_ClientLogin = login");
  // Gives the form's component a frame with the field before the test sets `onFocus`. The rows
  // that leave the field show that this assignment does not cut off the component's own checks.
  Engine::runFrame(0.01);
  input.onFocus = [](bool, const std::u16string&) {};  // a script listens, too
  const std::string twenty = "abcdefghij_123456789";
  // Type 0 is the name, 1 the password, 2 its repetition. Names of 6 and of 20 characters pass,
  // while 3 or 21 characters or a capital letter do not. A good name sends one request, and moves
  // the focus only if it was submitted, not if the field was merely left. A good password sets
  // both of its flags, moves the focus and sends nothing.
  const struct {
    int type;
    std::string event, text, want;  // tip, flags for the name and (twice) for the password, requests, whether the focus moved
  } cases[] = {
      {0, "OnSubmit", "", "ACCOUNT_EMPTY2.0 false false false 0 false"},
      {0, "OnSubmit", "abc", " false false false 0 false"},
      {0, "OnSubmit", "Player_01", " false false false 0 false"},
      {0, "OnSubmit", twenty + "a", " false false false 0 false"},
      {0, "OnSubmit", "player", " true false false 1 true"},
      {0, "onFocus", twenty, " true false false 1 false"},
      {1, "OnSubmit", "", "PASSWORD_EMPTY2.0 false false false 0 false"},
      {1, "onFocus", "舞舞舞舞舞舞", " false false false 0 false"},
      {1, "OnSubmit", "pass_1", " false true true 0 true"},
      {2, "OnSubmit", "any thing", " false false false 0 false"},
      {2, "OnPasswordConfirmSubmit", "", "PASSWORD_EMPTY2.0 false false false 0 false"},
      {3, "OnSubmit", "", " false false false 0 false"},
      {3, "OnPasswordConfirmSubmit", "", " false false false 0 false"},
  };
  for (auto& each : cases) {
    const auto asked = server.requests().size();
    log.lines.clear();
    // Sets back what an earlier row may have left true, so that the flags and the focus belong to
    // this row.
    lua("next.selected = false login.RegisterAccRight, login.RegisterPswRight, login.PasswordRight = false, false, false "
        "field.type = " + std::to_string(each.type));
    // For `onFocus` the text is put in and the field is selected and left again, so that the check
    // runs on leaving. The other rows send the event by name, with the text as its value.
    const auto tell = [&](const std::string& text) {
      if (each.event == "onFocus") {
        input.set_text(toUtf16(text));
        input.set_selected(true);
        input.set_selected(false);
      } else {
        object.send(std::string(each.event), text);
      }
    };
    tell(each.text);
    // The only lone 1 in a wanted text is the number of requests. Such a row waits for its reply,
    // so that it does not arrive during the next one.
    const bool asks = each.want.find(" 1 ") != std::string::npos;
    EXPECT_TRUE(!asks || replies(1)) << each.text;
    EXPECT_EQ(take() + " " + lua("return login.RegisterAccRight, login.RegisterPswRight, login.PasswordRight") + " " +
                  std::to_string(server.requests().size() - asked) + " " + lua("return next.selected"), each.want)
        << each.type << each.text;
  }
}

TEST_F(Login, FindsServersAndTheirLines) {
  lua(R"(function line(id, name) local l = Host.GameServerLine() l.LineGsId, l.LineName = id, name return l end
    function door(open) local d = Host.LoginServerInfo() d.LoginSrvIsOpen = open return d end
    function server(name, lines, doors)
      local s = Host.GameServerInfo()
      s.SrvName, s.LineLst, s.LoginSrvLst = name, lines, doors
      return s
    end)");
  // The id and name of a server come from its first line: -1 and nil without lines, and 0 if the
  // line's id is not a number. Of two lines or servers with the same key the first is found, and
  // case counts. GetCanLoginSrv returns a list of the open doors, but if none is open it returns
  // the server's own list, so adding to that changes the server: one door becomes two.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"local s = Host.GameServerInfo() return s:GetGameServerId(), s:GetGameServerName(), s:GetGameServerLine('1')",
       "-1 nil nil"},
      {"local s = server('a', nil, nil) return s:GetGameServerId(), s:GetGameServerLine('1'), #s:GetCanLoginSrv()", "-1 nil 0"},
      {"local s = server('a', {line('x', 'one')}) return s:GetGameServerId(), s:GetGameServerName(), s:IsOpen()",
       "0 one false"},
      {"return server('a', {line('7', 'one'), line('7', 'two')}):GetGameServerLine('7').LineName", "one"},
      {"local s = server('a', {}, {door(false), door(true), door(false)}) local all = s:GetCanLoginSrv() "
       "return #all, all[0] == s.LoginSrvLst[1]", "1 true"},
      {"local s = server('a', {}, {door(false)}) s:GetCanLoginSrv():Add(door(true)) return #s.LoginSrvLst", "2"},
      {"local all = Host.ClientLogin.GameServerLst all:Add(server('a')) all:Add(server('b')) all:Add(server('b')) "
       "return Host.ClientLogin.GetGameServerInfo('b') == all[1], Host.ClientLogin.GetGameServerInfo('B')", "true nil"},
      {"return Host.ClientLogin.LastLoginUserData", "nil"},
      {"local d = Host.VarroServerDomain d.DOMAIN2 = 'one.example' "
       "return d.CheckIn('one.example'), d.CheckIn('ONE.example'), d.CheckIn(''), d.CheckIn(nil)", "true false false false"},
      {"return Host.SERVER_HEADER.SERVER_GSID, Host.VERSIONOFDEPARTMENT_HEAD.SERVER_GSID", "10011 199640"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.want) << each.code;
  // Both belong to their classes and not to an object, so they would stay filled for later tests.
  lua("Host.ClientLogin.GameServerLst:Clear() Host.VarroServerDomain.DOMAIN2 = 'localhost'");
}

}  // namespace
}  // namespace dance
