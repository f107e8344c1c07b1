// What developers' scenes show, and what their buttons do when they are touched.
#include "engine/drawing/input.h"
#include "engine/drawing/picture_files.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "script.h"
#include "tools/checks/cube_faces.h"
#include "tools/checks/hierarchy_gui_test.h"

namespace dance {
namespace {

// Touches are given in pixels of the 640 by 600 window, so the system facts must state the same
// size as the window, or the buttons would lie elsewhere.
class DeveloperButtons : public testing::Test {
 protected:
  // One window serves the whole suite, while the facts are set again for each test because
  // TearDown resets them.
  static void SetUpTestSuite() { window::open(640, 600, false); }
  void SetUp() override { systemFacts.screenWidth = 640, systemFacts.screenHeight = 600; }
  void TearDown() override {
    Engine::clear();
    input = {};
    systemFacts = {};
  }
  /// Touches the screen; `x` and `y` are in pixels from the upper left corner.
  static void touch(float x, float y) {
    // Pointer positions count from the lower edge, so y is turned over with the window height: a
    // touch at 190 from the top becomes 410.
    const Vector2 there{x, 600 - y};
    // The pointer rests on the spot for a frame before it is pressed, and press and release fall
    // in different frames, so each state is seen by a frame of its own.
    input.pointer = there;
    Engine::runFrame(0.02);
    input.press(1, there);
    Engine::runFrame(0.02);
    input.release(1, there);
    Engine::runFrame(0.02);
    Engine::runFrame(0.02);
  }
};

TEST_F(DeveloperButtons, CallScriptsAndSwitchTheirObject) {
  // The class must exist in Lua before the component of that name is used. `__call` makes the
  // table callable like a constructor, and AddFunc2 leaves its sum in the global `heard`, where
  // the test can read it.
  lua(R"(MyLuaTestCode = {AddFunc2 = function(self) heard = code.NumA + code.NumB end}
         MyLuaTestCode.__index = MyLuaTestCode
         setmetatable(MyLuaTestCode, {__call = function(class) return setmetatable({}, class) end}))");
  auto& tool = SceneObject::create("Tool");
  auto& tried = SceneObject::create("Tried");
  setGlobal("tool", tool.add(*ClassRegistry::find("TestCtrl")));
  setGlobal("code", tool.add(*ClassRegistry::find("MyLuaTestCode")));
  setGlobal("tried", &tried);
  // An empty result means that the chunk raised no error. Without the two fields and Init the
  // buttons would have nothing to work on.
  ASSERT_EQ(lua("tool.m_TestObj, tool.m_TestMono = tried, code code:Init()"), "");
  touch(120, 190);
  EXPECT_EQ(lua("return heard"), "300");
  touch(120, 390);
  EXPECT_FALSE(tried.get_activeSelf());
  touch(120, 390);
  EXPECT_TRUE(tried.get_activeSelf());
  // This button empties m_TestObj, so the switch touched next has no object left.
  touch(270, 90);
  EXPECT_EQ(lua("return tool.m_TestObj"), "nil");
  touch(120, 390);  // nothing is there any more
}

TEST_F(DeveloperButtons, LendScriptsAQueue) {
  // Values leave in the order they came: of 3 and 1, Dequeue gives 3, Peek shows 1 without taking
  // it, and the next Dequeue gives 1. The fifth call finds nothing and must raise an error that
  // pcall can catch.
  EXPECT_EQ(lua("local queue = Host.CommDataTest().NumQueue queue:Enqueue(3) queue:Enqueue(1)"
                " return queue.Count, queue:Dequeue(), queue:Peek(), queue:Dequeue(), pcall(queue.Dequeue, queue)"),
            "2 3 1 1 false the queue is empty");
}

TEST_F(DeveloperButtons, LeaveTheirRoutinesToOtherObjects) {
  auto& tool = SceneObject::create("Tool");
  setGlobal("tool", tool.add(*ClassRegistry::find("LoadShaderTest")));
  setGlobal("other", SceneObject::create("Other").add(*ClassRegistry::find("TestCtrl")));
  // The routines are made by `tool` but run on `other`, so they outlive the component they came
  // from. Destroying `tool` before the frames run makes them go on without it; the test passes if
  // that does no harm.
  EXPECT_EQ(lua("other:startRoutine(tool:Load('file:///nowhere')) other:startRoutine(tool:LoadTest('file:///nowhere', ''))"), "");
  SceneObject::destroyAtOnce(&tool);
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.02);
}

TEST_F(DeveloperButtons, ShowTheTreeOfTheScene) {
  // Stands in for the asset files: it answers for this one name and leaves others to other
  // sources. The canvas is stored inactive, so the first touch must both load it and switch it on.
  addAssetSource([](const std::string& name) -> std::optional<Bytes> {
    const std::string_view canvas = R"({"objects": [{"name": "Canvas", "active": false}]})";
    return name == "RuntimeInspector/Canvas.json" ? std::optional(Bytes(canvas.begin(), canvas.end())) : std::nullopt;
  });
  SceneObject::create("A").add<HierarchyGUITest>();
  Engine::runFrame(0.02);  // a new window needs a frame to get its size
  touch(50, 25);
  // The canvas was loaded last and is therefore the last root. The reference is kept, so the
  // second touch is checked on the same object.
  const auto& canvas = *Engine::roots().back();
  EXPECT_EQ(canvas.get_name(), "Canvas");
  EXPECT_TRUE(canvas.get_activeSelf());
  touch(50, 25);
  EXPECT_FALSE(canvas.get_activeSelf());
}

TEST_F(DeveloperButtons, PicturesOfACubeLookAllWaysAndStandUpright) {
  auto& camera = SceneObject::create("Camera").add<Camera>();
  // The camera is turned on purpose: the pictures must follow the axes of the world, not the
  // camera's own direction.
  camera.get_transform()->set_localEulerAngles({0, 37, 0});
  // A wall on each side, with a brighter upper half. That is the half towards +Z on the floor, and towards -Z on the ceiling.
  const std::pair<Vector3, Vector3> walls[] = {{{-5, 0, 0}, {0, 1, 0}}, {{0, -5, 0}, {0, 0, 1}}, {{0, 0, -5}, {0, 1, 0}},
                                               {{5, 0, 0}, {0, 1, 0}},  {{0, 5, 0}, {0, 0, -1}}, {{0, 0, 5}, {0, 1, 0}}};
  int number = 0;
  for (auto& [place, up] : walls) {
    ++number;
    for (const float side : {1.f, -1.f}) {
      auto& wall = SceneObject::create("Wall");
      setGlobal("wall", &wall);
      setGlobal("image", wall.add(*ClassRegistry::find("Image")));
      const glm::vec3 ahead = glm::normalize(glm::vec3(place));
      // Each half is 4 high and moved by 2, so the two meet in the middle of the wall. For the
      // first wall they lie at (-5, 2, 0) and (-5, -2, 0).
      wall.get_transform()->set_localPosition(glm::vec3(place) + glm::vec3(up) * side * 2.f);
      wall.get_transform()->set_rotation(glm::quatLookAtLH(ahead, glm::vec3(up)));
      // Red tells the walls apart (0.1 for the first, 0.6 for the sixth) and green tells the upper
      // half from the lower, so one pixel shows both which way a face looks and whether it stands
      // upright.
      lua("image.width, image.height = 4, 4 image.color = Color(" + std::to_string(0.1 * number) + ", " + (side > 0 ? "1" : "0") + ", 0, 1)");
    }
  }
  Engine::runFrame(0.02);
  const auto faces = cubeFaces(camera, 32);
  ASSERT_EQ(faces.size(), 6u);
  for (int i = 0; i < 6; ++i) {
    const auto face = make<Picture>();
    decodePicture(faces[std::size_t(i)], *face);
    EXPECT_EQ(face->get_width(), 32);
    for (const bool above : {true, false}) {
      // Rows count from the bottom. Rows 20 and 12 lie four to each side of the middle of 32,
      // clear of the seam between the halves.
      const Color seen = face->GetPixel(16, above ? 20 : 12);
      EXPECT_NEAR(seen.r, 0.1 * (i + 1), 0.02) << i;
      EXPECT_NEAR(seen.g, above, 0.02) << i;
    }
  }
  // Taking the pictures must leave the camera as it was, with its turn of 37 degrees and no target
  // to draw into.
  EXPECT_NEAR(camera.get_transform()->get_localEulerAngles().y, 37, 0.01);
  EXPECT_FALSE(camera.target);
}

}  // namespace
}  // namespace dance
