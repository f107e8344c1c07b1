// Replacements reach the non-public state that the replaced methods work on.
#include "engine/engine.h"
#include "foundation/calls/script_calls.h"
#include "foundation/events/event_mgr.h"
#include "foundation/log/log_consoles.h"
#include "script.h"

namespace dance {
namespace {

TEST(ReplacementState, IsWithinReach) {
  struct Case {
    const char *type, *method, *script, *result;
  };
  const Case cases[] = {
      {"EventItem", ".ctor",
       "local item, out = bus:GetEventItem(5), ''"
       "item.m_Handle = function(v) out = out .. 'a' .. v end "
       "local b = function(v) out = out .. 'b' .. v end "
       "item.m_Handle = item.m_Handle + b + b - b "
       "bus:FireEvent(5, 1) item.m_Handle(2) item.m_Handle = nil bus:FireEvent(5, 3) return out, "
       "item.m_Handle",
       "a1b1a2b2 nil"},
      {"EventMgr", "PushEvent",
       "bus:PushEvent(7, 'x') bus.m_lstEvent:RemoveAt(0) local out "
       "bus.m_lstEvent:Add(Host.EventPair(function(v) out = v end, 'y')) bus:Update() "
       "return out, bus.m_lstEvent.Count, bus.m_EventItemArray.Count, bus.m_iTimeEventId",
       "y 0 865 0"},
      {"CommonHeader", "Vibrate",
       "local first = CommonHeader.CheckSendMsg(77, 1000) local second = CommonHeader.CheckSendMsg(77, 1000) "
       "CommonHeader.gMap_SendMsgTick:Remove(77) return first, second, CommonHeader.CheckSendMsg(77, 1000)",
       "true false true"},
      {"GlobalFunction", "IsPlayingGuide",
       "package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {} end "
       "GlobalFunction.CSCallLua('Get', 'Ask', true) "
       "local found = GlobalFunction.m_dicCSCallLuaFunc:get_Item('GetAsk1') found.luaFunc = function(v) "
       "return v + 1 end "
       "return GlobalFunction.scriptEnv == LuaClassMgr, GlobalFunction.CSCallLua('Get', 'Ask', true, {4})[0]",
       "true 5"},
      {"TimeMgr", "start", "Host.TimeMgr.ID = 41 return Host.TimeMgr.Instance:register(1, 1, nil, false)",
       "42"},
      {"LogConsole", "OnGUI",
       "console:HandleLog('a', '', 3) "
       "local line = Host.LogConsole.Log() line.message = 'b' console.logs:Add(line) "
       "return console.logs[0].message, console.logs[1].message, console.logs.Count",
       "a b 2"},
      {"LuaMgr", "CustomLoader",
       "local m, p = Host.LuaMgr, 'x' local before = m.CustomLoaderHandle "
       "m.CustomLoaderHandle = function(path) return path .. '!' end local first = m.CustomLoaderHandle "
       "m.CustomLoaderHandle = function(path) return first(path) .. '?', 'moved' end "
       "local text, path = m.CustomLoader(p) m.CustomLoaderHandle = before return text, path",
       "x!? moved"},
  };
  for (auto& c : cases) {
    setGlobal("console", &SceneObject::create("Console").add<LogConsole>());
    setGlobal("bus", make<EventMgr>());
    const std::string open = "Host.replace(Host." + std::string(c.type) + ", '" + c.method + "', nil) ";
    EXPECT_EQ(lua(open + c.script), c.result) << c.type;
  }
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
