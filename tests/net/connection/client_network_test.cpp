/*
 * Tests the component that links the network scripts with the socket client. The first test drives
 * a real local connection, once through callbacks sent to a scene object and once by asking in
 * every frame. The others check that scripts can replace the component's functions, and that a
 * lost connection raises the event for the reconnect overlay.
 */
#include "net/connection/client_network.h"

#include "foundation/events/event_mgr.h"
#include "luahost/lua_mgr.h"
#include "luahost/main_loop_script.h"
#include "net/connection/game_peer.h"
#include "net/connection/offline_play.h"

namespace dance {
namespace {

class NetworkTest : public ConnectionTest {
 protected:
  void SetUp() override {
    ConnectionTest::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // Calling the class makes an object that looks its functions up in the class, so functions a
    // test adds later are found too.
    lua(R"(ClientNetwork = setmetatable({}, {__call = function(class) return setmetatable({}, {__index = class}) end}))");
  }
  void TearDown() override {
    ConnectionTest::TearDown();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
  }
  // The names and nesting matter: the callbacks are addressed to the path
  // /CommonScript/ClientNetwork.
  static ClientNetwork& addNetwork() {
    return SceneObject::create("ClientNetwork", &SceneObject::create("CommonScript")).add<ClientNetwork>();
  }
};

TEST_F(NetworkTest, CarriesMessagesThroughTheHostsClient) {
  lua(R"(
    function ClientNetwork:ConnectCallback(error) heard[#heard + 1] = 'connect ' .. error client:StartRecevieMsg() end
    function ClientNetwork:SendCallback(error) heard[#heard + 1] = 'send ' .. error end
    function ClientNetwork:RecvCallback(error) client:ReceiveMsgOfAsyncSocketAndroid() client:StartRecevieMsg() end
    function ClientNetwork:DisConnectCallback(error) client:Close(false) end)");
  addNetwork();
  const auto listen = [&](int port) {
    EXPECT_EQ(lua("client.m_bUseAsyncSocketAndroid = true client.socketClient = Host.SocketInterface('game')"
                  "client.socketClient:SetCallback('/CommonScript/ClientNetwork', 'ConnectCallback', 'SendCallback',"
                  " 'RecvCallback', 'DisConnectCallback')"
                  "client:TryConnect(Host.IPEndPoint('127.0.0.1', " + std::to_string(port) + "))"), "");
  };
  // The temporary peer closes its port at the end of this statement, so the attempt finds nobody
  // listening.
  listen(GamePeer().port);
  until("connect Connection refused");
  listen(peer.port);
  // The error text is empty on success, hence the space at the end.
  until("connect ");
  peer.accept();
  EXPECT_TRUE(client->IsConnected());
  lua("client:StartSendMsg(5, {Count = 2})");
  // The payload holds a zero byte, so its length is given. The count 2 is sent as 4, since the
  // encoding doubles positive numbers.
  EXPECT_EQ(peer.receive(), frame(5, std::string("\x15\x04\0", 3)));
  until("send ");
  // A message has seven bytes here. The three of the second do not even complete its header, so
  // the script must hear only of the first until the rest arrives.
  peer.send(numbered(1) + numbered(2).substr(0, 3));
  until("6 {Number=1}");
  peer.send(numbered(2).substr(3));
  until("6 {Number=2}");
  peer.hangUp();
  until("disconnected false");

  // The same without callbacks: the script asks in every frame.
  lua("client.socketClient:SetCallback('', '', '', '', '')");
  lua("client:TryConnect(Host.IPEndPoint('127.0.0.1', " + std::to_string(peer.port) + ")) client:StartRecevieMsg()");
  for (int i = 0; i < 1000 && !client->IsConnected(); ++i) Engine::runFrame(0.01);
  peer.accept();
  EXPECT_EQ(lua("return client.socketClient.isReceiveDone"), "false");
  peer.send(numbered(3));
  // Looks at the length of heard without emptying it, which heard() would do.
  for (int i = 0; i < 1000 && lua("return #heard") == "0"; ++i) {
    Engine::runFrame(0.01);
    lua("client:ReceiveMsgUpdateOfAsyncSocketIOS(false)");
  }
  EXPECT_EQ(heard(), "6 {Number=3}");
  lua("client.socketClient:Close()");
}

TEST_F(NetworkTest, ScriptsSupplyWhatItDoes) {
  setGlobal("network", &addNetwork());
  // Without script replacements each function gives a plain default: false, nil or an empty text.
  EXPECT_EQ(lua("return network:StartSendMsg(nil, 1.5, true), network:GetClientLogin(), network:GetLocalNetIP(), "
                "network:CanTryConnect(), network:ShowWallowTip(), Host.ClientNetwork.GetOutNetIp()"),
            "false nil  false nil ");
  lua("Host.replace(Host.ClientNetwork, 'StartSendMsg', function(self, message, time) return time == 1.5 end)");
  // The second call leaves the time out, so the replacement does not see 1.5.
  EXPECT_EQ(lua("return network:StartSendMsg(nil, 1.5, true), network:StartSendMsg(nil)"), "true false");
  lua("network:HttpCallback('seventeen') network:HttpCallback('1700000')");
  EXPECT_TRUE(log.has("without a number"));
  EXPECT_TRUE(log.has("CallbackHttpInterface error"));
}

TEST_F(NetworkTest, ABrokenConnectionShowsTheOverlay) {
  std::string shown;
  const HandleEvent show([&](const Any& type) { shown += type.toText(); });
  EventMgr::get_Instance()->RegisterEvent(EEventType::PublicUI_ShowReconnect, show);
  addNetwork();
  // Two losses in a row must show the overlay only once. The frames let postponed handlers run,
  // and the exchange empties the text for the next round.
  const auto disconnectTwice = [&] {
    OfflinePlay::GetInstance()->OnLoginSuccess();
    for (int i = 0; i < 2; ++i) OfflinePlay::GetInstance()->OnDisconnect();
    for (int i = 0; i < 10; ++i) {
      Engine::runFrame(0.01);
      MainLoopScript::LaunchNextFrameHandler();
    }
    return std::exchange(shown, {});
  };
  EXPECT_EQ(disconnectTwice(), "") << "the scripts would not reconnect";
  lua("Host.replace(Host.ClientNetwork, 'CanAutoReconnect', function() return true end)");
  EXPECT_EQ(disconnectTwice(), "0");
  OfflinePlay::GetInstance()->OnRecv_ServerPingMsg();
  EXPECT_EQ(shown, "1");
  // The handler refers to a local variable, so it has to leave the shared event manager before the
  // test ends.
  EventMgr::get_Instance()->UnRegisterEvent(EEventType::PublicUI_ShowReconnect, show);
}

}  // namespace
}  // namespace dance
