// Scripts are loose with values: they pass a fraction for a whole number, an enumeration member for its number, or nil for a
// vector. Whatever fits is accepted. The rest is an error, unless a field or a method with one form expects a number or a bool.
#include "engine/binding/lua_host.h"
#include "engine/engine.h"
#include "script.h"
#include "time_zone.h"

namespace dance {
namespace {

struct TestForms {
  PLAIN_CLASS(TestForms, void)
 public:
  static std::string id(std::string text) { return text; }
  static std::string id(std::string text, int times) { return text + " " + std::to_string(times); }
  static std::string either(std::string text) { return "text " + text; }
  static std::string either(float) { return "number"; }
};
MEMBERS(TestForms) {
  return {OVERLOAD(id, std::string), OVERLOAD(id, std::string, int), OVERLOAD(either, std::string), OVERLOAD(either, float)};
}

TEST(ValuesFromScripts, GoInOrFail) {
  const TimeZone zone("UTC");
  vm::close();
  SceneObject& object = SceneObject::create("Values");
  setGlobal("object", &object);
  ASSERT_EQ(lua(R"(
    M, move, T = MathUtility, object.transform, Host.TestForms
    function failure(f, ...)
      local fine, text = pcall(f, ...)
      return fine and 'none' or text:match('[^:]*$'):match('^ ?(.*)')
    end
    function set(of, name, value) of[name] = value end)"), "");
  const struct {
    const char *code, *want;
  } cases[] = {
      // Methods with several forms take the same numbers as methods with a single one.
      {"M.Countdown(3661.9)", "0 1 1 1"},
      {"M.Countdown(3661.9, true, true, true, false)", "01:01:01"},
      {"M.TransSrvTimeStampToLocalTime(1700000000.5)", "11/14/2023 22:13:20"},
      {"M.TransSrvTimeStampToLocalTime(1700000000 * 1e3)", "11/14/2023 22:13:20"},
      {"M.TransSrvTimeStampToLocalTime(1700000000000.5)", "11/14/2023 22:13:20"},
      {"M.TransSrvTimeStampToLocalTime(GlobalValue.ServerSysTime_F) ~= nil", "true"},
      {"failure(GlobalFunction.SetLayerRecurrence, object, 10 / 2), object.layer", "none 5"},
      {"failure(M.Countdown, 'soon')", "no form of MathUtility.Countdown takes (string)"},

      // A number is accepted as a text if no form takes a number there, with all its digits. A number that is too large becomes
      // the nearest possible one.
      {"T.id(123456789012), T.id(123456789012.0), T.id(1e15), T.id(0.5)", "123456789012 123456789012 1000000000000000 0.5"},
      {"T.either(5), T.either('5')", "number text 5"},
      {"T.id('a', 3000000000), T.id('a', -3000000000), T.id('a', 1e300)", "a 2147483647 a -2147483648 a 2147483647"},

      // Vectors, dates and the like can't be nil.
      {"failure(set, move, 'position', nil), move.position.x", "Vector3 expected, got nil 4.0"},
      {"failure(set, move, 'rotation', nil)", "Quaternion expected, got nil"},
      {"select(2, pcall(set, move, 'position')):match(':(%d+): ')", "7"},
      {"select(2, pcall(set, GlobalFunction.FindAllObj(move, nil, ''), 5)):match(':(%d+): ')", "7"},
      {"failure(M.TransLocalTimeToSrvTimeStamp)", "DateTime expected, got no value"},
      {"failure(set, Ray(), 'origin', nil)", "Vector3 expected, got nil"},
      {"failure(object.GetComponent, object, 'UILabel')", "class expected, got string"},
      {"failure(set, move, 'position', {y = 2}), move.position.x, move.position.y", "none 0.0 2.0"},

      // Enumeration members keep their type and never equal a number, but otherwise compare and calculate like their numbers.
      {"SOUND_ID.MUSIC_ID_MIN == 3000, SOUND_ID.MUSIC_ID_MIN", "false MUSIC_ID_MIN"},
      {"3000 >= SOUND_ID.MUSIC_ID_MIN, 2999 >= SOUND_ID.MUSIC_ID_MIN, SOUND_ID.MUSIC_ID_MIN < 3000.5", "true false true"},
      {"SOUND_ID.MUSIC_ID_MIN < SOUND_ID.MUSIC_ID_LOGIN_MUSIC, SOUND_ID.MUSIC_ID_MIN > SOUND_ID.MUSIC_ID_LOGIN_MUSIC", "true false"},
      {"3003 - SOUND_ID.MUSIC_ID_MIN, SOUND_ID.MUSIC_ID_LOGIN_MUSIC - SOUND_ID.MUSIC_ID_MIN, SOUND_ID.MUSIC_ID_MIN + 1", "3 3 3001"},
      {"failure(function() return SOUND_ID.MUSIC_ID_MIN < 'a' end)", "attempt to compare number with string"},
      {"M.TimeToLong(SOUND_ID.MUSIC_ID_MIN), M.Countdown(SOUND_ID.MUSIC_ID_MIN)", "3000000 0 0 50 0"},
  };
  for (auto& c : cases) {
    object.get_transform()->set_position({4, 0, 0});
    EXPECT_EQ(lua("return " + std::string(c.code)), c.want) << c.code;
  }

  // The results of script functions are converted in the same way.
  const auto answer = [](const char* result) {
    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    luaL_loadstring(L, result);
    return get<Callback<int()>>(L, -1)();
  };
  EXPECT_EQ(answer("return 2.9"), 2);
  EXPECT_EQ(answer("return SOUND_ID.MUSIC_ID_MIN"), 3000);
  EXPECT_THROW(answer("return 'three'"), ScriptError);
  lua("t = {id = 5}");
  EXPECT_THROW(LuaHost::Instance().Globals().Get<LuaTableRef>("t").Get<std::string>("id"), ScriptError) << "typed reads are strict";
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
