// The sample game's lobby on displays of several shapes.
#include <fstream>

#include "engine/drawing/picture_files.h"
#include "foundation/bytes/open_file.h"
#include "packed_game.h"
#include "temp_folder.h"

namespace dance {
namespace {

/// Once all parts have slid in, this prints which of them leave the display or lie under its notch, and ends the game.
constexpr char check[] = R"(
function ClientLogin.FirstScreen()
  texts:SetPlayerName '小雨'
  return 'Lobby'
end
local update = Lobby.Update
function Lobby:Update()
  update(self)
  for _, part in ipairs(self.parts) do
    local at = part.object.transform.localPosition
    if math.abs(at.x - part.place.x) + math.abs(at.y - part.place.y) > 0.01 then return end
  end
  local size, notch = Host.UIRoot.ScreenSize, GlobalFunction.ReadForceNotchScreenSize()
  if size.x < 1024 then print(('the display is at %d, and the list of songs is wider'):format(size.x)) end
  if not Host.UIAutoAlignRoot.PerfectMatchAlign then print 'a mask is at each side' end
  for _, part in ipairs(self.parts) do
    for i = 0, part.object.transform.childCount - 1 do
      local child = part.object.transform:GetChild(i)
      local box = Host.WidgetTools.AddWidgetCollider(child.sceneObject)
      for _, side in ipairs {-0.5, 0.5} do
        local corner = Vector3(box.center.x + side * box.size.x, box.center.y + side * box.size.y, 0)
        local at = self.transform:InverseTransformPoint(child:TransformPoint(corner))
        local decoration = child.sceneObject.name == 'Glow'
        if not decoration and (math.abs(at.x) > size.x / 2 - notch or math.abs(at.y) > size.y / 2) then
          print(('%s/%s is at %.0f, %.0f'):format(part.object.name, child.sceneObject.name, at.x, at.y))
        end
      end
    end
  end
  print 'the lobby stands'
  Host.PlatformControl.ReBootApplication()
end)";

// Runs the packed sample game on displays of several shapes and checks that its lobby fits. The
// lobby's script gets a check appended that wraps Lobby.Update, waits until each part is in place,
// prints what sticks out and ends the game. A server offers the packed files, and for each display
// a client of its own runs with a fresh data folder. The test then reads the client's output and
// looks at one spot of its last picture.
TEST(Lobby, StandsWithinDisplaysOfAllShapes) {
  const TempFolder folder;
  const auto sample = buildFolder().parent_path() / "sample", script = std::filesystem::path("Lua/Screens/Lobby.lua");
  // An output stream does not create folders, so they have to exist first.
  std::filesystem::create_directories((std::filesystem::path(folder.path) / script).parent_path());
  // The check must follow the script, since it keeps the Lobby.Update defined there and calls it
  // from its own.
  std::ofstream(std::filesystem::path(folder.path) / script) << std::ifstream(sample / script).rdbuf() << check;
  pack({"--package", folder / "package", sample, folder.path});
  pack({"--server", folder / "served", sample, folder.path});
  const Server server({folder / "served"});

  const struct {
    // 1024 units of the design have to fit the width: 960 x 640 shows 1024 x 683, and 1280 x 800
    // shows 1024 x 640.
    int width, height, design;  // the display's size, and the height of the design on it
    int notch;
  } displays[] = {{1024, 768, 768, 0}, {1280, 800, 640, 0}, {960, 640, 683, 0}, {1400, 900, 768, 0}, {1920, 1080, 640, 0},
                  {2340, 1080, 640, 60}};
  for (auto& d : displays) {
    const std::string size = std::to_string(d.width) + "x" + std::to_string(d.height), data = folder / size, picture = data + ".png";
    std::filesystem::create_directory(data);
    // Written before the client starts, so that the notch is known when the lobby is laid out.
    if (d.notch)
      std::ofstream(data + "/preferences.txt") << "TOLV_Force_Notch_Screen_Switch=1\nTOLV_Force_Notch_Screen_Size=" << d.notch << '\n';
    // The check normally ends the game; the number of frames only bounds a run in which the parts
    // never arrive.
    Program client("client", {"--server", server.address(), "--package", folder / "package", "--data", data, "--size", size, "--frames", "9999",
                              "--picture", picture});
    ASSERT_EQ(client.end(), 0) << client.output();
    const std::string said = client.output();
    // Finding no complaint means nothing unless the check has run to its end, so its last line is
    // required first.
    EXPECT_NE(said.find("the lobby stands"), said.npos) << said;
    // These words occur in each complaint of the check: a narrow display, masks at the sides and a
    // part outside.
    EXPECT_EQ(said.find(" is at "), said.npos) << size << said;

    const auto seen = make<Picture>();
    decodePicture(readFile(picture), *seen);
    const float pixels = float(d.height) / float(d.design);
    // The button is measured from the right edge in units of the design. At 2340 x 1080 one unit
    // is 1080 / 640 = 1.6875 pixels, so 105 + 60 for the notch are 278 pixels, and the spot is at
    // x 2062, y 205.
    const Color play = seen->GetPixel(d.width - int(float(105 + d.notch) * pixels), int(122 * pixels));
    EXPECT_GT(std::min({play.r, play.g, play.b}), 0.95f) << size << ": the white sign on the button in the corner";
  }
}

}  // namespace
}  // namespace dance
