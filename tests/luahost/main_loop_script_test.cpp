/*
 * Exercises the main loop's services as scripts call them: update handlers kept in lists by
 * priority, and calls put off to a later frame. The tests launch a service by hand and read which
 * handlers spoke, and in what order. The lists and check times belong to the class and outlast a
 * test, so a test takes its handlers out again. The last test adds the component itself and
 * follows its script from Awake to OnDestroy.
 */
#include "luahost/main_loop_script.h"

#include "engine/engine.h"
#include "luahost/lua_mgr.h"
#include "script.h"

namespace dance {
namespace {

class MainLoop : public testing::Test {
 protected:
  void SetUp() override {
    // The clock is reset before the handler launch, because that launch passes the frame number on
    // to the class.
    gameClock = {};
    MainLoopScript::LaunchNextFrameHandler();  // tells the class which frame it is
    lua(R"(seen = ''
      function say(s) seen = seen .. s .. ' ' end
      M = Host.MainLoopScript
      Host.replace(M, 'get_Instance'))");
  }
  void TearDown() override {
    MainLoopScript::LaunchNextFrameHandler();
    Engine::clear();
    vm::close();
  }
  std::string take() { return lua("local s = seen seen = '' return s"); }
  /// Scripts run these services, and can reach them once something in the class is replaced.
  void launch(const char* service) { lua(std::string("M.") + service); }
};

TEST_F(MainLoop, RunsUpdateHandlersByPriority) {
  // The undefined handler is ignored. High is list 1, so a is added to it twice but stored once,
  // and b removes itself during its first launch. Index 3 sets the check time for Low.
  lua(R"(a, b = function(d) say('a' .. d) end, function(d) say('b') M.DelUpdateHandler(b) end
    M.AddUpdateHandler(1, undefined) M.AddUpdateHandler(EUpdatePriority.High, a) M.AddUpdateHandler(1, a) M.AddUpdateHandler(EUpdatePriority.High, b)
    M.AddUpdateHandler(EUpdatePriority.Low, a) M.fCheckTime[3] = 0.5)");
  launch("LaunchUpdateHandler(EUpdatePriority.High)");
  launch("LaunchUpdateHandler(EUpdatePriority.High)");
  EXPECT_EQ(take(), "a0.0 b a0.0 ") << "once in a list, and without a check time at every launch";
  for (int i = 0; i < 4; ++i) {
    Engine::runFrame(0.25);
    launch("LaunchUpdateHandler(EUpdatePriority.Low)");
  }
  EXPECT_EQ(take(), "a0.5 ");
  // Both would stay in the class after the test: a in its lists, and the check time for list 3.
  lua("M.DelUpdateHandler(a) M.fCheckTime[3] = 0");
}

TEST_F(MainLoop, CallsEveryUpdateHandlerOnceWhoeverGoes) {
  // The handlers change the list while it is being run. The first two remove themselves, which
  // moves the rest up, and fourth must still get its turn. third is removed before it is reached
  // and stays silent; second puts itself back but is not called again, while added, which is new,
  // runs in the same launch.
  lua(R"(function handler(name, act) return function() say(name) if act then act() end end end
    first = handler('first', function() M.DelUpdateHandler(first) end)
    second = handler('second', function() M.DelUpdateHandler(second) M.DelUpdateHandler(third) M.AddUpdateHandler(1, second) end)
    third, fourth = handler('third'), handler('fourth', function() M.AddUpdateHandler(1, added) end)
    added = handler('added')
    for _, h in ipairs{first, second, third, fourth} do M.AddUpdateHandler(1, h) end)");
  launch("LaunchUpdateHandler(1)");
  EXPECT_EQ(take(), "first second fourth added ");
  // Now clearing removes two handlers that have already run and itself, so the positions before
  // third shift by three; third must be neither skipped nor called twice.
  lua(R"(for _, h in ipairs{second, fourth, added} do M.DelUpdateHandler(h) end
    again = handler('again', function() M.DelUpdateHandler(again) M.AddUpdateHandler(1, again) end)
    adding = handler('adding', function() M.AddUpdateHandler(1, added) end)
    clearing = handler('clearing', function() for _, h in ipairs{adding, first, clearing} do M.DelUpdateHandler(h) end end)
    first = handler('first')
    for _, h in ipairs{again, adding, first, clearing, third} do M.AddUpdateHandler(1, h) end)");
  launch("LaunchUpdateHandler(1)");
  EXPECT_EQ(take(), "again adding first clearing third added ");
  lua("for _, h in ipairs{again, third, added} do M.DelUpdateHandler(h) end");
}

TEST_F(MainLoop, LogsFailuresWithTheirStackAndGoesOn) {
  // The first call looks bad up when it runs, not when it is added, so redefining bad changes a
  // call that is already waiting. The log text is searched for the function's name, which shows
  // that it carries the script's stack.
  lua(R"(Host.replace(Host.ClientLog, 'LogError', function(_, text) say(text:match('an accident') .. ' in ' .. text:match("'bad'")) end)
    function bad() error('an accident') end
    function fine() say('fine') end
    M.AddNextFrameCallHandler(function() bad() end, nil, 0, false) M.AddNextFrameCallHandler(fine, nil, 0, false))");
  launch("LaunchNextFrameHandler()");
  EXPECT_EQ(take(), "an accident in 'bad' fine ");
  launch("LaunchNextFrameHandler()");
  EXPECT_EQ(take(), "an accident in 'bad' ") << "it is tried again";
  // The failing call is still waiting and would fail again in TearDown's launch, so bad is made
  // harmless first.
  lua("function bad() end");
}

TEST_F(MainLoop, RunsDelayedCallsWhenDue) {
  Engine::runFrame(0.01);
  launch("LaunchNextFrameHandler()");
  // The second add of later passes true and takes the place of the first, so later1 is not heard
  // even when its frame comes. The delay math.maxinteger would overflow when added to the frame
  // number, and a wrapped sum would look due at once.
  lua(R"(function later(x) say('later' .. tostring(x)) end
    M.AddNextFrameCallHandler(later, 1, 2, false) M.AddNextFrameCallHandler(later, 2, 1, true)
    M.AddNextFrameCallHandler(function() say('never') end, nil, math.maxinteger, false)
    M.AddNextFrameCallHandler(function() say('again') M.AddNextFrameCallHandler(again, nil, 0, false) end, nil, 1, false)
    function again() say('self') M.AddNextFrameCallHandler(again, nil, 0, false) end)");
  launch("LaunchNextFrameHandler()");
  // The smallest delay here is 1 frame, and no frame has passed since the calls were added.
  EXPECT_EQ(take(), "");
  Engine::runFrame(0.01);
  launch("LaunchNextFrameHandler()");
  EXPECT_EQ(take(), "later2 again self ") << "a call that appends itself waits for the next frame";
  Engine::runFrame(0.01);
  // The waiting call is still the old function; it adds whatever again names now. The new function
  // runs in the same launch, and so do the three calls it adds, in order. Just a function that
  // adds itself has to wait.
  lua(R"(function again() for _, name in ipairs{'a', 'b', 'c'} do M.AddNextFrameCallHandler(say, name, 0, false) end end)");
  launch("LaunchNextFrameHandler()");
  EXPECT_EQ(take(), "self a b c ");
}

TEST_F(MainLoop, StartsTheScriptsAndReleasesWaitingComponents) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = false;
  LuaHost::Instance();
  // Supplies the module that the component requires, so no script file is needed.
  lua(R"(package.preload['Lua.MainLoop.MainLoopScript'] = function()
      MainLoopScript = {Awake = function() say('awake') end, Start = function() say('start') end, Update = function() say('update') end,
        OnDestroy = function() say('destroy') end}
    end)");
  auto& object = SceneObject::create("Main");
  object.add<MainLoopScript>();
  EXPECT_EQ(take(), "awake ");
  EXPECT_TRUE(LuaBehaviourMgr::get_Instance()->m_IsInit);
  Engine::runFrame(0.01);
  SceneObject::destroyAtOnce(&object);
  EXPECT_EQ(take(), "start update destroy ");
}

}  // namespace
}  // namespace dance
