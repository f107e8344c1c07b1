// Which objects are told that a finger came down, and that it was lifted.
#include "touched_screen.h"

namespace dance {
namespace {

/// Notes the OnMouse messages that it gets.
class TestPressed : public Component {
  // The text keeps the order and number of messages, so a repeated or missing one shows in a
  // comparison.
  PLAIN_CLASS(TestPressed, Component)
 public:
  std::string told;
  bool receive(std::string_view message, const Any&) override {
    if (message.starts_with("OnMouse")) told += std::string(message) + " ";
    return true;
  }
};
MemberList TestPressed::members() { return {}; }

TestPressed& box(float x, float z, int layer = 0) {
  auto& object = SceneObject::create("Box");
  object.get_transform()->set_localPosition({x, 0, z});
  object.set_layer(layer);
  object.add<BoxCollider>().size = {10, 10, 1};
  return object.add<TestPressed>();
}

using Pointer = TouchedScreen;

TEST_F(Pointer, TellsTheNearestThatTheFrontMostCameraSees) {
  // The boxes aside and above share x = 50. The second is farther away, yet it gets the press,
  // because the camera with depth 5 sees its layer and comes first.
  auto &near = box(0, 0), &behind = box(0, 50), &aside = box(50, 0), &above = box(50, 90, 3);
  auto& eye = SceneObject::create("Above");
  eye.get_transform()->set_localPosition({0, 0, -100});
  auto& camera = eye.add<Camera>();
  camera.orthographic = true;
  camera.orthographicSize = 90;
  camera.depth = 5;
  camera.layers = 1 << 3;
  at(&Input::press, 1, 0, 0);
  Engine::runFrame(0.01);
  Engine::runFrame(0.01);  // the finger stays down
  at(&Input::press, 2, 50, 0);
  at(&Input::press, 3, -50, 0);
  // Finger 1 is lifted over other boxes, but the release belongs to the box where it went down.
  // Finger 2 is never lifted, so its box hears of no release.
  at(&Input::release, 1, 50, 0);
  Engine::runFrame(0.01);
  EXPECT_EQ(near.told, "OnMouseDown OnMouseUp ") << "wherever the finger went";
  EXPECT_EQ(above.told, "OnMouseDown ");
  EXPECT_EQ(behind.told + aside.told, "");
}

}  // namespace
}  // namespace dance
