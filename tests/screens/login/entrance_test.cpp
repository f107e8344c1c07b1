// The sample game's way in, from the first form to the lobby.
#include <regex>

#include "server/game_client.h"

namespace dance {
namespace {

/// A player who mistypes everything before he registers, tries to register the same name again, and logs in with it. Each line
/// of the table waits for the one before it.
constexpr char player[] = R"(
require 'Lua.Interface.Visitor'
local function say(text) Host.ClientLog.Instance:Log('player: ' .. text) end
local function typed(field) return Screen.Find('Login/Middle/Account/' .. field):GetComponent(Host.UIInput).text end
local tell, welcomes, reads, refused = Tips.Tell, 0, 0, false
function Tips:Tell(message)
  say('told ' .. message)
  refused = message == 124
  ClientLogin.patience = 6  -- all but the first question are answered, late on a busy machine
  tell(self, message)
end
local showMarks = LoginEvent.ShowMarks
function LoginEvent:ShowMarks()
  showMarks(self)
  if refused then say('marked ' .. self:Get('Register/Name/Mark', Host.UILabel).text) end
  refused = false
end
ClientNetwork.Hear('Welcome', function(welcome)
  welcomes = welcomes + 1
  if welcome.Refusal == 0 then return say('in ' .. welcomes .. ' as ' .. welcome.You.Name) end
  Screen.current:ChangeTo 'Settings'  -- as he answers, another screen is on its way
  Host.MessageBox.Instance:OK()
end)
function Modes:Awake()
  Screen.Awake(self)
  error 'an accident'
end
ClientLogin.patience = 0.5

Visitor.Walk {
  {30, 'Login/Middle/Account/Name', '[ff0000]<b>&x=1'},
  {1, 'Login/Middle/Account/Password', 'a&b#c'},
  {1, 'Login/Middle/Account/Enter'},  -- gets a page in place of an answer
  {60, 'Login/Middle/Account/Enter'},
  {60, 'Login', function() say('typed ' .. typed 'Name' .. ' ' .. typed 'Password') end},
  {1, 'Login/Middle/Account/Register'},
  {20, 'Login/Middle/Register/Name', 'player_01'},
  {1, 'Login/Middle/Register/Password', 'a&b#c_1'},
  {1, 'Login/Middle/Register/Again', 'a&b#c_1'},
  {1, 'Login/Middle/Register/Register'},
  {20, 'Login/Middle/Register/Password', 'secret_1'},
  {1, 'Login/Middle/Register/Again', 'secret_1'},
  {1, 'Login/Middle/Register/Register'},
  {60, 'Login/Middle/Servers/Zones/2'},
  {20, 'Login/Middle/Servers/Enter'},  -- has no lines
  {20, 'Login/Middle/Servers/Other'},
  {40, 'Question/Box/OK'},
  {20, 'Login', function() say('finds "' .. typed 'Name' .. typed 'Password' .. '"') end},
  {1, 'Login/Middle/Account/Register'},
  {20, 'Login/Middle/Register/Name', 'player_01'},
  {1, 'Login/Middle/Register/Password', 'another_1'},
  {1, 'Login/Middle/Register/Again', 'another_1'},
  {1, 'Login/Middle/Register/Register'},
  {60, 'Login/Middle/Register/Back'},
  {20, 'Login/Middle/Account/Name', 'player_01'},
  {1, 'Login/Middle/Account/Password', 'secret_1'},
  {1, 'Login/Middle/Account/Enter'},
  {60, 'Login/Middle/Servers/Zones/0'},
  {20, 'Login/Middle/Servers/Enter'},
  {60, 'Lobby/BottomRight/Dance'},  -- has an accident
  {90, 'Lobby/BottomRight/Shop'},  -- has no script
  {90, 'Lobby/BottomRight/Settings'},
  {60, 'Settings/TopLeft/Back'},
  {60, 'Lobby', function() say 'is back' end},
  {1, 'Lobby', function()
    say(select(2, pcall(ClientNetwork.Send, 'Hallo', {})))
    require 'Lua.Loader.Tables'.Read('starlight.xml', function()
      reads = reads + 1
      error 'a mistake'
    end)
  end},
  {20, 'Lobby', function() return reads > 0 and say('read ' .. reads) end},
  {1, 'Login', function() return MessageBoxEvent.IsOpen() and Host.MessageBox.Instance:OK() end},  -- to ask for the servers again
  {60, 'Login/Middle/Servers/Enter'},
  {1, 'Lobby', function() end},
  {1, 'Login', function() say 'begins anew' end},
})";

// Runs the server and the client as programs of their own. The script does the playing and writes
// what it sees to the client's log, and the test only waits for those lines and takes the server
// away in between. `welcomes` counts refused welcomes too, which write no `in` line, so the number
// in `in 4` is not the number of successful logins.
TEST(Entrance, LeadsARegisteredPlayerIntoTheLobbyAndBackInAfterTheServerWasAway) {
  const TempFolder folder;
  std::filesystem::create_directories(folder / "own/Lua/Screens");
  // A screen whose source does not load. The script taps Shop in the lobby and then Settings in
  // the same lobby, so the failed screen must leave the lobby usable.
  std::ofstream(folder / "own/Lua/Screens/Shop.lua") << "Shop = Class(Screen";  // only the closing bracket is missing
  packPlayed(folder.path, player);

  // Kept in an optional so that the server can be ended and started again halfway. What it has to
  // remember lies in the `players` folder. The fault answers the first login with a page, which is
  // why the script presses Enter twice.
  std::optional<Server> server(std::in_place, Arguments{folder / "served", "--keep", folder / "players", "--fault", "page:account/login:1"});
  const std::string address = server->address(), said = server->output();
  Program client("client", {"--server", address, "--package", folder / "package", "--data", folder / "data", "--size", "426x240", "--frames", "99999"});
  // The name with its colour marks and the password with & and # must still stand in the fields as
  // typed. `marked` is written only if the marks are drawn after message 124, the refusal of a
  // name already taken. `read 1` shows that a reader that fails is not called a second time.
  for (auto* told : {"told 121", "told 122", "typed [ff0000]<b>&x=1 a&b#c", "told 125", "told 123", "finds \"\"", "told 124",
                     "marked [ff6b81]有人用了[-]", "in 1 as player_01", "told 144", "is back", "there is no message Hallo", "read 1"})
    ASSERT_TRUE(client.says(told)) << told << client.output();

  std::smatch ports;
  // The first number is the port in the web address, the one before a slash, and the second is the
  // last port on the same line. The match points into `said`, so that copy has to live as long as
  // `ports` is used.
  ASSERT_TRUE(std::regex_search(said, ports, std::regex(":(\\d+)/ .*:(\\d+)")));
  // The client was told its address at the start, so the new server must take the same two ports,
  // and the old one has to be gone before it can. The folder decides whether the new server knows
  // the accounts of the old one. The first list of servers it sends is cut off.
  const auto comeBack = [&](const std::string& players) {
    server.reset();
    server.emplace(Arguments{folder / "served", "--keep", folder / players, "--port", ports[1], "--game-port", ports[2], "--fault", "cut:account/servers:1"});
  };
  // With the same folder the account is still known, and the client comes back in without a step
  // of the script that types a password.
  comeBack("players");
  EXPECT_TRUE(client.says("in 2 as player_01")) << client.output();
  GameClient(*server).login("", registered(*server, "player_01"));  // on another phone
  EXPECT_TRUE(client.says("in 4 as player_01")) << "the list of servers was cut off, and he needs no password" << client.output();
  // A new folder holds no accounts, so the client cannot return as player_01 and has to end up at
  // the login screen.
  comeBack("nobody");
  EXPECT_TRUE(client.says("begins anew")) << client.output();
  // Only this password can be looked for: the script itself logs the mistyped one.
  EXPECT_EQ(client.output().find("secret_1"), std::string::npos) << "no password is logged";
}

}  // namespace
}  // namespace dance
