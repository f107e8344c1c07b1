#include "screens/record_button.h"

#include "heard_log.h"
#include "script.h"
#include "touched_screen.h"

namespace dance {
namespace {

/// A button of 20 by 20, on a screen with a margin of 40 pixels.
struct RecordButton : TouchedScreen {
  void SetUp() override {
    TouchedScreen::SetUp();
    vm::close();
    lua(R"(package.preload['Lua.Loader.LuaClassMgr'] = function()
             local loader = {GetDefaultIniFloat = function(_, section, key, otherwise)
               return section == 'ReplayKit' and key == 'BoundaryValue' and otherwise == 80 and 40 or otherwise
             end}
             LuaClassMgr = {GetDataLoader = function() return loader end}
           end)");
    auto& root = SceneObject::create("Root");
    root.add<Panel>();
    button = &SceneObject::create("Button", &root);
    button->add<BoxCollider>().size = {20, 20, 0};
    button->add<MDrag>().target = root.get_transform();
    Engine::runFrame(0.016);
  }
  void TearDown() override {
    TouchedScreen::TearDown();
    vm::close();
  }
  void finger(void (Input::*does)(std::int64_t, Vector2), float x, float y) {
    at(does, 1, x, y);
    Engine::runFrame(0.016);
  }
  float x() const { return button->get_transform()->get_localPosition().x; }

  Handle<SceneObject> button;
};

TEST_F(RecordButton, FollowsTheFingerUpToTheMargin) {
  finger(&Input::press, 0, 0);
  button->component<MDrag>()->target = button->get_transform()->get_parent();  // the button moves itself all the same
  for (float way = 10; way <= 150; way += 10) finger(&Input::move, -way, 0);
  EXPECT_NEAR(x(), -130, 1e-3) << "the step that begins inside the margin is refused";
  finger(&Input::move, -120, 0);
  EXPECT_NEAR(x(), -100, 1e-3) << "back it may go";
  finger(&Input::move, -320, 0);
  EXPECT_NEAR(x(), -100, 1e-3) << "nobody could bring it back";
  finger(&Input::release, -320, 0);
}

TEST_F(RecordButton, GlidesOnAndStopsAtTheMargin) {
  finger(&Input::press, 0, 0);
  for (const float way : {10.f, 30.f, 50.f}) finger(&Input::move, way, 0);
  finger(&Input::release, 50, 0);
  const float released = x();
  for (int i = 0; i < 100; ++i) Engine::runFrame(0.016);
  EXPECT_GT(x(), released + 10);

  const float rests = x();
  finger(&Input::press, rests, 0);
  for (const float way : {20.f, 60.f}) finger(&Input::move, rests + way, 0);
  finger(&Input::release, rests + 60, 0);
  for (int i = 0; i < 100; ++i) Engine::runFrame(0.016);
  EXPECT_GT(x(), 110);
  EXPECT_LT(x(), 150) << "it stays on the screen";
}

TEST_F(RecordButton, StaysWhereItIsHidden) {
  finger(&Input::press, 0, 0);
  for (const float way : {30.f, 60.f}) finger(&Input::move, way, 0);
  const auto rests = [&](float at) {
    for (int i = 0; i < 30; ++i) Engine::runFrame(0.016);
    EXPECT_NEAR(x(), at, 1e-3);
  };
  button->SetActive(false);
  button->SetActive(true);
  rests(60);
  finger(&Input::move, 100, 0);
  rests(100);
  button->SetActive(false);
  finger(&Input::release, 100, 0);
  button->SetActive(true);
  rests(100);
}

TEST_F(RecordButton, TellsTheLogWhetherItIsSeen) {
  HeardLog log;
  const auto place = [&](float to) { button->get_transform()->set_localPosition({to, 0, 0}), Engine::runFrame(0.016); };
  place(-400);
  EXPECT_EQ(log.lines, "OnBecameInvisible:Button\n");
  place(0);
  button->SetActive(false);
  EXPECT_EQ(log.lines, "OnBecameInvisible:Button\nOnBecameVisible:Button\nOnBecameInvisible:Button\n");
}

}  // namespace
}  // namespace dance
