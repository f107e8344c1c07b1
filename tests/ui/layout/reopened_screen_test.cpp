// Hides a screen halfway through its opening animations, then shows it again.
#include "engine/clock.h"
#include "engine/scene_file.h"
#include "ui/layout/place/children.h"
#include "widgets/widget.h"

namespace dance {
namespace {

// Checks that a screen comes to rest in exactly the same pose however often its opening animations
// are interrupted. The scene combines animations that start one another, aligned objects, a
// delayed one and a grid, each of which changes transforms or colours as it opens. The test lets
// the screen settle, takes its pose as text, hides and shows it at different moments, and compares
// the pose after it has settled again.
constexpr std::string_view screen = R"({"objects": [{"name": "Screen", "rotation": [0, 0, 15], "children": [
  {"name": "Panel", "components": [{"class": "Sprite"},
    {"class": "UIAnimation", "Style": "MoveAndAlpha", "fromParam": [-300, 20, 0], "toParam": [5, 20, 0], "Duration": 0.75,
     "fromColor": [1, 1, 1, 0], "toColor": [1, 1, 1, 0.7], "BornAnim": "@/Screen/Badge:UIAnimation"}]},
  {"name": "Badge", "components": [{"class": "Sprite"},
    {"class": "UIAnimation", "Style": "ScaleAndAlpha", "Delay": 0.25, "Duration": 0.5, "fromParam": [0, 0, 1], "toParam": [30, 40, 1],
     "fromColor": [1, 0, 0, 0], "toColor": [1, 0, 0, 1], "DeathAnim": "@/Screen/Hand:UIAnimation"}]},
  {"name": "Hand", "components": [
    {"class": "UIAnimation", "Style": "Rotation", "fromParam": [0, 0, 170], "toParam": [0, 0, 20], "Duration": 0.5}]},
  {"name": "Side", "components": [
    {"class": "UISelfAlign", "side": "Right", "Offset": [-20, 7]},
    {"class": "UIAnimation", "Style": "Move", "fromParam": [200, 0, 0], "toParam": [0, 0, 0], "Duration": 0.5}]},
  {"name": "Layout", "components": [
    {"class": "UIAutoAlign", "m_Align_4P3": {"class": "UIAutoAlign.AutoAlign", "IsValid": 1, "TranPos": [7, 8, 9], "TranScale": [2, 2, 1],
     "AnimFromParam": [0, 0, 1], "AnimToParam": [2, 2, 1]}},
    {"class": "UIAnimation", "Duration": 0.5}]},
  {"name": "Late", "components": [
    {"class": "UIDelayActive", "delayObj": "@/Screen/Late", "delyStyle": "Scale", "delayTime": 0.25, "playOnEnable": true}]},
  {"name": "Rows", "components": [{"class": "UIGrid"}], "children": [
    {"name": "1", "components": [{"class": "UIListObjectAnimation", "Type": "MoveAndScaleAndRotation", "PlayAwake": true,
      "MoveOffet": [90, 0, 0], "Time": 0.5, "RotationSpeed": 0.25}]}]}]}]})";

struct ReopenedScreen : Children {
  void SetUp() override {
    // The clock is global; starting it anew gives the animations the same times in every run.
    gameClock = {};
    Children::SetUp();
  }
  /// Returns the place, rotation, scale and colour of everything, to the last bit.
  static std::string pose() {
    // One line per object of the tree, so that a failed comparison names the object that moved.
    std::string all;
    for (auto* object : SceneObject::find("/Screen")->tree()) {
      const auto& at = *object->get_transform();
      const Vector3 place = at.get_localPosition(), scale = at.get_localScale();
      const Quaternion turn = at.get_localRotation();
      const auto* widget = object->component<Widget>();
      // Objects without a widget print the default colour, which is the same each time.
      const Color color = widget ? widget->get_color() : Color();
      char line[300];
      // Nine significant digits tell any two different floats apart, so even the smallest drift
      // changes the text.
      std::snprintf(line, sizeof line, "%s: %.9g %.9g %.9g, %.9g %.9g %.9g %.9g, %.9g %.9g %.9g, %.9g %.9g%s\n", object->get_name().c_str(),
                    place.x, place.y, place.z, turn.x, turn.y, turn.z, turn.w, scale.x, scale.y, scale.z, color.r, color.a,
                    object->get_activeSelf() ? "" : " hidden");
      all += line;
    }
    return all;
  }
};

TEST_F(ReopenedScreen, StandsWhereItStoodAtFirst) {
  // Without the scene, the search for /Screen below would give nothing to work with, so the test
  // ends here.
  ASSERT_TRUE(buildScene("screen", std::string(screen), nullptr));
  // Lets the opening run out, so that the first pose is the one at rest.
  wait(20);
  const std::string first = pose();
  auto& object = *SceneObject::find("/Screen");
  // In the first round both waits are zero, so the screen is hidden and shown with no time
  // between. Later rounds stay hidden for up to 2 and shown for up to 9, cutting the animations
  // off at a new point each time. An error that each round adds to would build up over the ten.
  for (int i = 0; i < 10; ++i) {
    object.SetActive(false);
    wait(i % 3);
    object.SetActive(true);
    wait(i);  // from before the first step to after the last
  }
  wait(20);
  EXPECT_EQ(pose(), first);
}

}  // namespace
}  // namespace dance
