/*
 * Checks component classes that are declared as data instead of written out in C++. Each constant
 * becomes a class that ClassRegistry finds by name; show puts one on a new object and leaves the
 * component in the Lua global screen. Messages sent to the object then go through the class's
 * handlers to a Lua class, which notes them in seen.
 */
#include "luahost/screen_class.h"

#include "engine/engine.h"
#include "luahost/lua_mgr.h"
#include "script.h"

namespace dance {
namespace {

ENUM(ETestTab, None, First, Second);

const ScreenClass settings{
    .name = "TestSettingsEvent",
    .fields = {{"eType", ETestTab::None}, {"target", Handle<SceneObject>()}, {"title", "none"}},
    .handlers = {"OnClose", on("OnSlider").passes(Arg::Float)},
    .hooks = {"OnClickOpenWall"},
};
// extends takes the row itself, so settings has to be declared above. OnTest reaches the script
// under another name, PlayTest.
const ScreenClass sound{
    .name = "TestSoundEvent",
    .base = extends(settings),
    .fields = {{"volume", 0.5f}},
    .handlers = {"OnMute", on("OnTest").calls("PlayTest")},
};
// The class and its Lua class have different names here, so the tick can only come from the script
// entry.
const ScreenClass clock{.name = "TestWatchEvent", .script = "TestClockEvent", .base = extends<LuaBehaviourUpdate>()};
// Has no script of its own until InitFromLua names one.
const ScreenClass any{.name = "TestAnyEvent", .script = nullptr};

class ScreenClasses : public testing::Test {
 protected:
  void SetUp() override {
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    lua(R"(seen = ''
      function say(...) seen = seen .. table.concat({...}, ' ') .. ';' end
      local function class(members) return setmetatable({}, {__call = function() return setmetatable({}, {__index = members}) end}) end
      TestSettingsEvent = class{OnClose = function() say('close') end}
      TestSoundEvent = class{OnClose = function() say('close sound') end, OnSlider = function(self, v) say('slider', v) end,
        OnMute = function() say('mute') end, PlayTest = function() say('test') end}
      TestClockEvent = class{Update = function() say('tick') end})");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  SceneObject& show(const char* name) {
    auto& object = SceneObject::create(name);
    setGlobal("screen", object.add(*ClassRegistry::find(name)));
    return object;
  }
};

TEST_F(ScreenClasses, ForwardToTheScriptOfTheirName) {
  auto& object = show("TestSoundEvent");
  // OnClose is declared in the base row but runs the function of TestSoundEvent. OnClickOpenWall
  // is only a hook and notes nothing.
  for (const char* message : {"OnClose", "OnMute", "OnTest", "OnClickOpenWall"}) object.send(message, 1);
  object.send("OnSlider", 0.25f);
  EXPECT_EQ(lua("return seen"), "close sound;mute;test;slider 0.25;");
  // The integer 1 reads back as 1.0 because the field is a float, and 2 reads back as the enum's
  // name.
  EXPECT_EQ(lua("screen.volume = 1 screen.eType = 2 return screen.volume, screen.eType, screen.title, screen.target"), "1.0 Second none nil");
  // The clone must bring the changed values along, not the defaults of the row.
  setGlobal("screen", object.clone().component<LuaBehaviour>());
  EXPECT_EQ(lua("return screen.volume, screen.eType, screen"), "1.0 Second TestSoundEvent");
  show("TestWatchEvent");
  Engine::runFrame(0.01);
  EXPECT_EQ(lua("return seen:sub(-5)"), "tick;");
  show("TestAnyEvent");
  EXPECT_EQ(lua("screen:InitFromLua('TestSoundEvent') return screen:GetLuaScriptTypeName()"), "TestSoundEvent");
}

TEST_F(ScreenClasses, AreReplacedEachByItself) {
  // Comes before show, because InitLuaFunc runs while the component is made. The replacement calls
  // only the base's version, which binds OnClose and OnSlider but not OnMute.
  lua(R"(Host.replace(Host.TestSettingsEvent, {OnClickOpenWall = function(self, n) say('wall', n) end, OnClose = function(self) self.luaOnClose(self.luaClass) say('mine') end})
    Host.replace(Host.TestSoundEvent, 'InitLuaFunc', function(self) Host.base(Host.TestSoundEvent, 'InitLuaFunc')(self) say('init') end))");
  auto& object = show("TestSoundEvent");
  object.send("OnClickOpenWall", 5);
  object.send("OnClose");
  object.send("OnMute");  // its binding was replaced away
  object.send("OnSlider", 1.f);
  EXPECT_EQ(lua("return seen"), "init;wall 5;close sound;mine;slider 1.0;");
}

}  // namespace
}  // namespace dance
