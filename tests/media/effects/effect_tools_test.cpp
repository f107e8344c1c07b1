// Effects that play: when they end, and what becomes of them.
#include "media/effects/effect_tools.h"

#include "luahost/main_loop_script.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// The loader and the player on the script side are replaced by tables that only say what they were
// asked. The tests can then put effects straight into the lists of EffectTools, move gameClock by
// hand and read from take() what was heard, in order.
struct Effects : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    setGlobal("template", &SceneObject::create("template"));
    // loaded(id) enters an effect as if its asset had arrived. playing(id, name, seconds, again)
    // lists a copy of it that ends at the clock time seconds, and again sends the copy to the pool
    // instead of destroying it. The optional global after runs inside the finish call, and broken
    // makes the loader raise an error after it has noted a deletion.
    lua(R"(
      H, E = Host, Host.EffectTools.Instance
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        local assets = {LoadAsset = function(name, how) say(name .. how.iParam .. '/' .. how.iParam4 .. how.szParam) end,
                        DeleteAsset = function(name) say('-' .. name) if broken then error 'no' end end}
        local player = {AutoPlayAndDel_CS = function(_, id, how) say(tostring(id)) return 7 end}
        LuaClassMgr = {GetParticleAssetMgr = function() return assets end, GetEffectTools = function() return player end}
      end
      function loaded(id)
        local info = H.EffectTools.EffectBaseInfo()
        info.szAsset, info.EffectObj = 'spark', template
        E.mEffectList[id] = info
      end
      function playing(id, name, seconds, again)
        local e = H.EffectTools.DelEffInfo()
        e.iUniqueId, e.fEndTime, e.bRecycle, e.ObjInst = id, seconds, again, E:CreateEffectObject(id, true)
        e.finishCall = function() say(name) if after then after() end end
        E.DelEffLst:Add(e)
        return e
      end)");
  }
  void TearDown() override {
    // The tests share one EffectTools.Instance, so it is emptied while the script side is still
    // up.
    lua("E:Clear(true)");
    ScriptSide::TearDown();
  }
};

TEST_F(Effects, AreLoadedAndStartedByTheScripts) {
  // Ids count up by one per load. A pool size of 0, an effect id of 0 and a nil parameter each
  // return 0, and the scripts are not asked, which is why take() shows neither c nor a third
  // player call.
  EXPECT_EQ(lua(R"(
    local param = H.EffLoadParam(2, true, nil, H.Vector3(1, 1, 1), H.Vector3())
    local first = E:LoadAsset('a', 5, 'p', false)
    return E:LoadAssetForPool('b', 5, 'p', false, true, 4) - first, E:LoadAssetForPool('c', 5, 'p', false, true, 0),
      E:AutoPlayAndDel(3, param), E:AutoPlayAndDel('glow', param), E:AutoPlayAndDel(0, param), E:AutoPlayAndDel(3, nil),
      param:Is2DLayer(), param.useConfigRootBone)"),
            "1 0 7 7 0 0 true true");
  EXPECT_EQ(take(), "a5/0p b5/4p 3 glow");
}

TEST_F(Effects, GoBackToThePoolOrEndWithTheirTemplate) {
  lua("loaded(1) one, two = playing(1, 'one', 1, true), playing(1, 'two', 9, true) E:OnUpdate(0)");
  EXPECT_EQ(take(), "");
  gameClock.realTime = 2;
  lua("E:OnUpdate(0)");
  EXPECT_EQ(take(), "one");
  // The finished copy waits in the pool, switched off. Delete then ends the copy that still plays,
  // telling its listener before the asset goes, and destroys the pooled one as well.
  EXPECT_EQ(lua("return E.DelEffLst.Count, E.mEffectList[1].listEffectPool.Count, one.ObjInst.activeSelf"), "1 1 false");
  lua("E:Delete(1)");
  EXPECT_EQ(take(), "two -spark");
  EXPECT_EQ(lua("return E.DelEffLst.Count, one.ObjInst == nil, two.ObjInst == nil, E:CreateEffectObject(1, true) == nil"), "0 true true true");
}

// OnUpdate takes itself off the main loop once nothing plays, so an effect that is only added to
// the list is not ended until something enters the step again.
TEST_F(Effects, EndByTheStepThatTheScriptsEnterWhileTheyPlay) {
  const auto after = [](double seconds) {
    gameClock.advance(seconds);
    MainLoopScript::LaunchUpdateHandler(EUpdatePriority::Realtime);
    return take();
  };
  lua(R"(loaded(1)
    function play(name)
      playing(2, name, H.GameClock.realTime + 1)
      H.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, E.OnUpdate)
    end
    play 'one')");
  EXPECT_EQ(after(0.75), "");
  EXPECT_EQ(after(0.5), "one");
  EXPECT_EQ(after(0), "");
  lua("playing(3, 'unasked', 0)");
  EXPECT_EQ(after(1), "") << "the step has left";
  lua("play 'two'");
  // The clock stands at 2.25 by now. The effect due at 0 ends at last, while 'two' has until 3.25.
  EXPECT_EQ(after(0), "unasked");
}

TEST_F(Effects, AListenerMayEndTheOthers) {
  // The list holds x y x y x y, all due at once. The walk begins at its end, so a y is heard
  // first, and its listener then deletes both effects from within the walk. Each of the six must
  // be heard once and each asset deleted once, although every listener raises an error.
  lua("loaded(1) loaded(2) for i = 1, 3 do playing(1, 'x', 0) playing(2, 'y', 0) end");
  lua("after = function() E:Delete(1) E:Delete(2) error 'no' end E:OnUpdate(0)");
  EXPECT_EQ(take(), "y x x x -spark y y -spark");
  EXPECT_EQ(lua("return E.DelEffLst.Count"), "0");
}

TEST_F(Effects, OutlastAClearedDanceOnlyUntilTheirTime) {
  lua(R"(loaded(1)
    for id = 7, 9 do
      local e = playing(id, 'x', id == 7 and 1 or 9, id == 7)
      e.ObjInst, _G['e' .. id] = E:CreateEffectObject(1, true), e
    end
    E:Clear(false))");
  // Clear(false) empties the list but leaves the objects alive. Afterwards time ends 7, Delete
  // ends 8, and 9 remains.
  EXPECT_EQ(lua("return E.DelEffLst.Count, e7.ObjInst == nil"), "0 false");
  gameClock.realTime = 2;
  lua("E:OnUpdate(0) E:Delete(8)");
  EXPECT_EQ(lua("return e7.ObjInst == nil, e8.ObjInst == nil, e9.ObjInst == nil"), "true true false");
  EXPECT_EQ(take(), "") << "nobody hears of it";
}

TEST_F(Effects, EndWithTheDanceWhateverTheScriptsMakeOfIt) {
  // The loader raises an error on the first deletion, yet the second asset is deleted too and both
  // lists end up empty. The effect that was playing goes without its finish call, as no 'x' is
  // heard.
  lua("broken = true loaded(1) loaded(2) playing(3, 'x', 9) E:Clear(true)");
  EXPECT_EQ(take(), "-spark -spark");
  EXPECT_EQ(lua("return E.DelEffLst.Count, E.mEffectList.Count"), "0 0");
}

}  // namespace
}  // namespace dance
