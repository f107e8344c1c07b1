// The sample game without a player: its tour goes through all screens.
#include "sample_phone.h"
#include "temp_folder.h"

namespace dance {
namespace {

/// The client runs 8 times as fast, and each step waits for an eighth of its frames.
constexpr char hurry[] = R"(
require 'Lua.Interface.Visitor'
local speed, walk = 8, Visitor.Walk
ClientLogin.patience = 60  -- the server goes no faster
function Visitor.Walk(steps)
  for _, step in ipairs(steps) do step[1] = math.min(step[1], math.max(step[1] // speed, 7)) end  -- 7 for a tap
  table.insert(steps, {1, 'Lobby', function()
    print('the tour is over, chosen language: ' .. Host.Preferences.Get('TOLV_Language', 'none'))
    Host.PlatformControl.ReBootApplication()
  end})
  walk(steps)
end
)";

// Programs started from here inherit the environment, so they find neither an X11 nor a Wayland
// display.
TEST(Tour, GoesThroughAllScreens) {
  ::unsetenv("DISPLAY");
  ::unsetenv("WAYLAND_DISPLAY");
  const TempFolder folder;
  const auto sample = buildFolder().parent_path() / "sample";
  Program sounds("song", {sample, folder / "own"});
  // The program must have ended without error before packPlayed is given the folder that it was
  // pointed to.
  ASSERT_EQ(sounds.end(), 0) << sounds.output();
  std::ifstream tour(sample / "Lua/Tour.lua");
  // The hurry text comes first so that its Visitor.Walk is in place when the tour calls it. A step
  // of 120 then waits 15 frames, one of 30 waits 7, and one of 5 stays at 5.
  packPlayed(folder.path, hurry + std::string(std::istreambuf_iterator<char>(tour), {}));

  const Server server({folder / "served"});
  Program client("client", {"--server", server.address(), "--package", folder / "package", "--data", folder / "data", "--phone",
                            samplePhone(folder.path, "小雨"), "--size", "192x108", "--speed", "8", "--frames", "99999"});
  // "none" is the default given to Preferences.Get, so the tour must leave no language stored.
  EXPECT_TRUE(client.says("the tour is over, chosen language: none\n")) << client.output();
  EXPECT_EQ(client.end(), 0);
  // The output is taken after the end, so the search also covers what was logged while closing.
  const std::string log = client.output();
  for (auto* fault : {"Exception", "Nothing answers a tap", "there is no "}) EXPECT_EQ(log.find(fault), log.npos) << fault << " in\n" << log;
}

}  // namespace
}  // namespace dance
