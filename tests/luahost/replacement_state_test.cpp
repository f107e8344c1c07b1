// Replacements can reach the non-public state that the replaced methods work on.
#include "engine/engine.h"
#include "foundation/calls/script_calls.h"
#include "foundation/events/event_mgr.h"
#include "luahost/log_consoles.h"
#include "luahost/time_mgr.h"
#include "script.h"

namespace dance {
namespace {

// Each script changes fields of a live object or type and then calls native methods, which have to
// go on from the changed state. A copy handed to the script would pass the reads but fail here.
TEST(ReplacementState, IsWithinReach) {
  struct Case {
    // result holds all the returned values as text with a space between them, nil included:
    // returning out and left.Count gives "bc 0".
    const char *type, *method, *script, *result;
  };
  // Some cases turn on order. In EventItem, b is added twice and removed once, so event 1 notes
  // a1b1, and after nil event 3 notes nothing. In EventMgr's Update only b and c are due; b
  // removes a from the list being walked, and c must still get its turn. MessageCode takes its
  // functions in turn and leaves the first four bytes alone: unchanged, each byte plus one,
  // unchanged again. In LuaMgr the second handler wraps the first, so "x" becomes "x!?", and its
  // second result replaces the path.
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
      {"EventMgr", "Update",
       "local out, left = '', bus.m_listTimeEvent "
       "local function f(v) out = out .. v if v == 'b' then left:RemoveAt(0) end end "
       "for _, v in ipairs{'a', 'b', 'c'} do bus:PushTimeEvent(f, v, 1000, false) end "
       "left[1].m_TimeMS = -1 left[2].m_TimeMS = -1 bus:Update() return out, left.Count",
       "bc 0"},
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
      {"TimeMgr", "start",
       "Host.TimeMgr.ID = 41 local t, out = timer, '' "
       "t:register(2, 1, function(v) out = out .. v end, false) "
       "t.mTickDataList[0].mPerTime = 0.5 t:update(0.6) t:update(0.6) t:update(0.6) "
       "return t:register(1, 1, nil, false), out, t.mTickDataList.Count",
       "43 10 1"},
      {"MessageCode", "Encrypt2",
       "local code = Host.MessageCode() local function send() return code:EncryptData('head12') end "
       "code:Recv_MessageKeyFromLua(0, {0, 3}) code.m_EncryptFunction:RemoveAt(1) "
       "code.m_EncryptFunction:Add(function(b) return b + 1 end) return send(), send(), send()",
       "head12 head23 head12"},
      {"TxtDataFormatter", "GetStringCRCKey",
       "local f = Host.TxtDataFormatter() local known = f:GetStringCRCKey('a') "
       "f.m_dicStringCRC:set_Item('a', 5) return known == 5, f:GetStringCRCKey('a'), f.m_GroupInfo.Count",
       "false 5 0"},
      {"SocketInterface", "set_Blocking",
       "local s = Host.SocketInterface(2, 1, 6) s.m_blocking = false return s.Blocking", "false"},
      {"ThriftReadWrite", "CheckStartNewDeserialize",
       "local t, jobs = ThriftReadWrite, ThriftReadWrite.m_listThriftThreadInfo "
       "for _, name in ipairs{'A', 'B'} do t.DeserializeThrift_Loader(name, nil, 1) end jobs:RemoveAt(0) "
       "local left = jobs[0].szClassName jobs:Clear() return left, t.GetFirstFinishDeserialize()",
       "B nil"},
      {"ThriftReadWrite", "StaticInit",
       "return select(2, pcall(Host.replace, ThriftReadWrite, 'ReadClass_Thread', print)):match('scripts can "
       "not replace')",
       "scripts can not replace"},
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
  // All cases share one Lua state. The three objects below are new for each, but static state
  // carries over, which is why the LuaMgr case puts the old CustomLoaderHandle back.
  for (auto& c : cases) {
    setGlobal("console", &SceneObject::create("Console").add<LogConsole>());
    setGlobal("bus", make<EventMgr>());
    setGlobal("timer", make<TimeMgr>());
    // Passing nil opens the type to the script but leaves the native method in force: the
    // PushEvent case still relies on the native one to fill m_lstEvent.
    const std::string open = "Host.replace(Host." + std::string(c.type) + ", '" + c.method + "', nil) ";
    EXPECT_EQ(lua(open + c.script), c.result) << c.type;
  }
  // The consoles of all rounds stay in the scene until here, and go before the Lua state does.
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
