// A script logs in to the game server as a game does.
#include "net/connection/game_peer.h"
#include "program.h"

namespace dance {
namespace {

struct GameServer : Program {
  explicit GameServer(const char* fault) : Program("server", {"/nowhere", "--fault", fault}) { says("\n"); }
  // The port follows the first colon after the first space: in "a b:4000 c" the space is at 1, the
  // colon at 3, and atoi reads 4000 and stops at the blank. Without a colon, npos + 1 wraps to 0
  // and parsing starts at the beginning.
  std::string port() const { return std::to_string(std::atoi(output().c_str() + output().find(':', output().find(' ')) + 1)); }
};

// The count moves on only for the number right after it, so a lost or swapped message leaves it
// short of 5000 and the greeting never gets into heard[1].
TEST_F(ConnectionTest, AScriptLogsInAndAsksForMore) {
  ASSERT_EQ(lua(R"(
    Game = {types = {'Login', 'Welcome', [5] = 'Flood', [6] = 'Numbered'}, count = 0}

    function Game:Login(address, port, name)
      self.address, self.port, self.name = address, port, name
      client:Init(self)
      self:Connect()
    end
    function Game:Connect()
      local ip, family = Host.SocketClient.getIPType(self.address, self.port)
      client.socketClient = Host.SocketInterface(family, 1, 6)
      client:TryConnect(Host.IPEndPoint(ip, tonumber(self.port)))
    end
    function Game:ConvertMsgType(type) return self.types[type] end
    function Game:ConnectCallback()
      if not client:IsConnected() then return self:Connect() end  -- the server may only be starting
      client:StartRecevieMsg()
      client:StartSendMsg(1, {Name = self.name})
    end
    function Game:ReceiveMsgCallbackNew(type, root)
      local message = GetThriftTable(root)
      if self.types[type] == 'Welcome' then
        self.welcome = message.Text
        client:StartSendMsg(5, {Count = 5000})
      elseif message.Number == self.count + 1 then
        self.count = message.Number
      end
      if self.count == 5000 then heard[1] = self.welcome end
    end)"), "");
  for (const char* fault : {"split:game:1", "delay:game:1"}) {
    const GameServer server(fault);
    // Game outlives a round of the loop. If its count stayed at 5000, the second greeting would be
    // heard before any number had come.
    EXPECT_EQ(lua("Game.count = 0 Game:Login('localhost', '" + server.port() + "', '小雨')"), "");
    until("欢迎, 小雨!");
  }
}

}  // namespace
}  // namespace dance
