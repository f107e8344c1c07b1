/*
 * Calls script functions from C++ by the name of a getter and that of a function in the table it
 * returns. Each test starts with a new virtual machine, where a preloaded module defines
 * LuaClassMgr. Functions and misses are remembered for each pair of names, so the order of calls
 * within a test matters. The last test runs script files and turns values into JSON.
 */
#include <fstream>

#include "engine/binding/lua_host.h"
#include "foundation/global_function.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

struct ScriptCallsTest : testing::Test {
  void SetUp() override {
    vm::close();
    LuaHost::Instance();
    lua(R"(
      asked = 0
      local sounds = {volume = 5}
      function sounds.Play(...) return select('#', ...), ... end
      function sounds:Volume(...) return self.volume + select('#', ...) end
      function sounds.Silent() end
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        LuaClassMgr = {GetSounds = function() asked = asked + 1 return sounds end, GetNothing = function() end,
                       GetNumber = function() return 7 end, GetNoviceGuideMgr = function() return {IsPlayingGuide = function() return 1 end} end}
      end)");
  }
  void TearDown() override { vm::close(); }
  // Writes each result followed by a space, or missing if there was no function to call. If plain
  // is false, the table itself goes first, as in a script call with a colon.
  static std::string call(const char* getter, const char* function, bool plain, const AnyList& arguments = {}) {
    const auto results = GlobalFunction::CSCallLua(getter, function, plain, arguments);
    if (!results) return "missing";
    std::string text;
    for (auto& each : *results) text += each.toText() + " ";
    return text;
  }
};

TEST_F(ScriptCallsTest, ReachWhatTheGetterAnswers) {
  EXPECT_EQ(call("GetSounds", "Play", true, {"a", 2}), "2 a 2 ");
  EXPECT_EQ(call("GetSounds", "Volume", false), "5 ");
  // The null counts as an argument too: 5 + 2 = 7.
  EXPECT_EQ(call("GetSounds", "Volume", false, {1, nullptr}), "7 ");
  EXPECT_EQ(call("GetSounds", "Volume", false), "5 ");
  // One request was for Play and one for the three calls of Volume.
  EXPECT_EQ(lua("return asked"), "2") << "a getter is asked once for each function";
  EXPECT_THROW(call("GetNumber", "x", true), ScriptError);

  EXPECT_EQ(call("GetSounds", "Stop", true), "missing");
  EXPECT_EQ(call("GetNothing", "Stop", true), "missing");
  EXPECT_EQ(call("GetNobody", "Stop", true), "missing");
  lua("LuaClassMgr.GetNobody = LuaClassMgr.GetSounds");
  EXPECT_EQ(call("GetNobody", "Stop", true), "missing") << "a miss is remembered";
  // Play was not looked up under this getter before, so no remembered miss stands in its way.
  EXPECT_EQ(call("GetNobody", "Play", true), "0 ");
}

TEST_F(ScriptCallsTest, ReadTypedResults) {
  std::string text = "kept";
  GlobalFunction::CSCallLuaAs<std::string>("GetSounds", "Silent", true, text);
  EXPECT_EQ(text, "kept");
  EXPECT_THROW(GlobalFunction::IsPlayingGuide(), ScriptError) << "a number is no truth value";
  // An int64 isn't converted to int, so the second argument is returned instead.
  EXPECT_EQ(GlobalFunction::ConvertObjectValue(Any(std::int64_t(4)), 1), 1);
  EXPECT_EQ(GlobalFunction::ConvertObjectValue(Any(4), 1), 4);
}

TEST_F(ScriptCallsTest, ForgetAnEarlierVm) {
  EXPECT_EQ(call("GetSounds", "Volume", false), "5 ");
  // This closes the machine, so functions remembered from it must be looked up again in the new
  // one.
  SetUp();
  lua("Host.replace(GlobalFunction, 'IsPlayingGuide', function() return true end)");
  EXPECT_EQ(call("GetSounds", "Volume", false), "5 ");
  EXPECT_TRUE(GlobalFunction::IsPlayingGuide());
}

TEST_F(ScriptCallsTest, RunFilesAndMakeJson) {
  const std::pair<const char*, const char*> cases[] = {
      {"return {a = 4}", "4"}, {"return 4", "nil"}, {"return {", "nil"}, {"", "nil"}, {"\x1bLuaS", "nil"}};
  const TempFolder folder;
  const std::string path = folder / "exec.lua";
  for (auto& [text, want] : cases) {
    std::ofstream(path) << text;
    EXPECT_EQ(lua("local t = GlobalFunction.ExecLuaFile('" + path + "') return t and t.a"), want) << text;
  }
  std::remove(path.c_str());
  EXPECT_EQ(lua("return GlobalFunction.ExecLuaFile('" + path + "')"), "nil");
  // 123456789012345678 is above 2^53 and would lose digits as a double, and 5e-324 is the smallest
  // positive double.
  constexpr auto numbers = "[7e62,0.1,123456789012345678,5e-324]";
  EXPECT_EQ(JsonData::write(JsonData::read(numbers)), numbers);
  EXPECT_EQ(lua("return GlobalFunction.LuaTableToJsonData({[7] = 'x\"'}):ToJson(), GlobalFunction.LuaTableToJsonData(nil):ToJson()"),
            R"({"7":"x\""} {})");
}

}  // namespace
}  // namespace dance
