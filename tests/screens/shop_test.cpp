// The sample game's shop, from the cart to the new balance.
#include "packed_game.h"
#include "temp_folder.h"

namespace dance {
namespace {

/// The player buys a heart for 50 coins, though he has typed 0 as its count, and leaves at once. Then he wants something that
/// somebody else has just bought, and something while the shop can't be reached.
constexpr char player[] = R"(
require 'Lua.Interface.Visitor'
local function say(text) Host.ClientLog.Instance:Log('player: ' .. text) end
local function text(path) return Screen.Find(path):GetComponent(Host.UILabel).text end
local tell = Tips.Tell
function Tips:Tell(message)
  say('told ' .. message .. ' in ' .. Screen.current.object.name .. ' with ' .. text 'Lobby/TopLeft/Coins/Amount')
  tell(self, message)
end
Lobby.waits = true

Visitor.Walk {
  {30, 'Login/Middle/Servers/Enter'},
  {45, 'Lobby/BottomRight/Shop'},
  {60, 'Shop/Middle/Goods/Rows/5'},
  {5, 'Shop/Middle/Cart/Lines/Rows/5/Tools/Add'},
  {5, 'Shop/Middle/Cart/Lines/Rows/5/Tools/Less'},
  {5, 'Shop/Middle/Cart/Lines/Rows/5/Tools/Field', '0'},
  {5, 'Shop/Middle/Cart/Buy'},
  {20, 'Question/Box/OK'},
  {5, 'Shop/Middle/Goods/Rows/5'},  -- the second of two quick taps
  {5, 'Shop', function(shop) shop:ChangeTo 'Lobby' end},
  {120, 'Lobby/BottomRight/Shop'},
  {60, 'Shop', function()
    say('cart has ' .. #Cart.lines)
    Cart.Set(1, 1)
    Cart.Set(2, 1)
  end},
  {5, 'Shop/Middle/Cart/Lines/Rows/2/Tools/Less'},
  {3, 'Shop/Middle/Cart/Lines/Rows/1/Tools/Less'},  -- which has come under the finger of a second quick tap
  {30, 'Shop', function()
    say('cart keeps ' .. #Cart.lines)
    Cart.Set(1, 0)
    Cart.Good(4).Left = 1
  end},
  {1, 'Shop/Middle/Goods/Rows/4'},
  {5, 'Shop/Middle/Cart/Buy'},
  {20, 'Question/Box/OK'},
  {30, 'Shop', function()
    Cart.Good(4).Left = 0
    Cart.Set(4, 3)
    say('cart has still ' .. Cart.Count(4))
    ClientNetwork.instance.component:CloseConnect()
  end},
  {5, 'Shop/Middle/Cart/Buy'},
  {20, 'Question/Box/OK'},
})";

TEST(Shop, CarriesOutAnOrderOnceAndTellsWhatCannotBeBought) {
  const TempFolder folder;
  packPlayed(folder.path, player);

  const Server server({folder / "served", "--fault", "refuse:game 18:1"});  // the first receipt gets lost
  Program client("client", {"--server", server.address(), "--package", folder / "package", "--data", folder / "data", "--phone",
                            buildFolder().parent_path() / "sample/phone.json", "--size", "426x240", "--frames", "99999"});
  for (auto* told : {"told 257 in Lobby with 4950", "cart has 0", "cart keeps 1", "told 252 in Shop with 4950", "cart has still 1",
                     "told 260"})
    ASSERT_TRUE(client.says(told)) << told << client.output();
}

}  // namespace
}  // namespace dance
