/*
 * Feeds the engine's log and input to two kinds of on-screen console and looks at what they hold
 * and whether they are visible. Both consoles hang on scene objects and hear the log while they
 * are enabled. Frames are run by hand, with the input set before each one.
 */
#include "luahost/log_consoles.h"

#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

// Input is a global that the frames read, so TearDown empties it; a key left pressed would toggle
// the console of the next test.
struct LogConsoles : testing::Test {
  static void SetUpTestSuite() { window::open(320, 180, false); }
  void TearDown() override {
    Engine::clear();
    input = {};
    vm::close();
  }
  static void frame() { Engine::runFrame(0.016); }
  static std::string all(const LogConsole& console) {
    std::string text;
    for (auto& line : console.logs->items) text += line->message + ";";
    return text;
  }
};

TEST_F(LogConsoles, CollectWhatTheyShow) {
  auto& object = SceneObject::create("Console");
  auto& every = object.add<LogConsole>();
  auto& scripts = object.add<LuaLogConsole>();
  every.restrictLogCount = true;
  every.maxLogs = 2;
  // Neither of these two counts: the first has the right prefix but is an ordinary error, the
  // second is an exception that no script raised.
  engine_log::error("LuaException: no exception");
  engine_log::exception(std::runtime_error("of the host"));
  EXPECT_FALSE(scripts.visible);
  engine_log::exception(ScriptError("a"));
  engine_log::exception(ScriptError("Sharing violation on path b"));
  EXPECT_EQ(all(every), "LuaException: a;LuaException: Sharing violation on path b;");
  EXPECT_EQ(all(scripts), "LuaException: a;");
  EXPECT_TRUE(scripts.visible);
  // With "a" this makes 101 messages, and the console keeps 100, so the oldest is dropped and "0"
  // moves to the front.
  for (int i = 0; i < 100; ++i) engine_log::exception(ScriptError(std::to_string(i)));
  EXPECT_EQ(scripts.logs->get_Count(), 100);
  EXPECT_EQ(scripts.logs->items.front()->message, "LuaException: 0");
  scripts.set_enabled(false);
  engine_log::exception(ScriptError("unheard"));
  EXPECT_EQ(scripts.logs->items.back()->message, "LuaException: 99");
}

TEST_F(LogConsoles, OpenAndCloseByKeyAndShake) {
  auto& console = SceneObject::create("Console").add<LuaLogConsole>();
  input.keysPressed = {Input::BackQuote};
  frame();
  EXPECT_TRUE(console.visible);
  input.acceleration = {2, 0, 0};
  frame();
  EXPECT_TRUE(console.visible) << "this one does not listen to shakes";
  console.shakeToOpen = true;
  // The acceleration is still set from the frame before, so shakeToOpen alone makes the
  // difference; a shake closes a console that is open.
  frame();
  EXPECT_FALSE(console.visible);
}

}  // namespace
}  // namespace dance
