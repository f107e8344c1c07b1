// Films: what designers fill in, how their actions play, and the sample game's own film.
#include "engine/scene_file.h"
#include "foundation/events/event_mgr.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "luahost/main_loop_script.h"
#include "shows/sample_piece.h"
#include "ui/script_side.h"

namespace dance {
namespace {

struct Films : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    // The flag belongs to a shared instance, so TearDown has to clear it for the tests that
    // follow.
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    for (auto* name : {"ann", "bob", "cat", "from", "to"}) setGlobal(name, &SceneObject::create(name));
    // class makes a table that can be called like a constructor; the object it returns finds its
    // functions through __index. So a MoveToTargetPosByTime says mover when its Awake is called,
    // which shows a test that the ball's script has started.
    lua(R"(
      H = Host
      function class(functions) return setmetatable({}, {__call = function() return setmetatable({}, {__index = functions}) end}) end
      DancePlayer, MovieController, MoveToTargetPosByTime = class{}, class{}, class{Awake = function() say 'mover' end}
      function each(list) local all = {} for i = 0, list.Count - 1 do all[i + 1] = tostring(list[i]) end return table.concat(all, ',') end
      function data(fields)
        local made = H.ActionData()
        for name, value in pairs(fields) do made[name] = value end
        return made
      end
      function play(kind, fields)
        action = H['Action_' .. kind]()
        return action:Play(data(fields))
      end
      function near(x) return ('%.2f'):format(x) end
      function film()
        local object = H.WidgetTools.AddChild(from, to)
        object.name = 'Film'
        H.MovieController.instance = H.WidgetTools.EnsureComponent(object, H.MovieController)
        return H.MovieController.instance
      end)");
  }
  void TearDown() override {
    ScriptSide::TearDown();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
  }
  // Keeps the order in which SamplePiece plays its frames: the engine, then the realtime handlers,
  // then the events.
  static void frame(double seconds) {
    Engine::runFrame(seconds);
    MainLoopScript::LaunchUpdateHandler(EUpdatePriority::Realtime);
    EventMgr::get_Instance()->Update();
  }
};

// The first node is removed before the list grows to 4, so names numbered by position alone would
// repeat; four different ones are expected, and the selection is gone. Twenty events of 9999
// actions would be 199980, which has to fail. The event hands its target to its actions, and the
// start time 2 plus its happenTime 0.5 gives 2.5. The ID list takes both the 7 from
// moveEndActionID and the 8 from actionID.
TEST_F(Films, GrowAndShrink) {
  EXPECT_EQ(lua(R"(
    local movie, names, different = H.MovieData(), {}, 0
    movie.AllMovieNodeCount = 3
    movie.AllMovieNodeCount = -1
    movie.movieNodeData:RemoveAt(0)
    movie.curSelectMovieNode = movie.movieNodeData[0]
    movie.AllMovieNodeCount = 4
    for i = 0, 3 do names[movie.movieNodeData[i].nodeName] = true end
    for name in pairs(names) do different = different + (name:find '^Movie_%d+$' and 1 or 0) end
    local event = H.ActionEventData()
    event.ActionCount = 3
    event.ActionCount = 2
    local long = {}
    for i = 1, 20 do long[i] = H.ActionEventData() end
    local function fill(count) for _, event in ipairs(long) do event.ActionCount = count end end
    assert(not pcall(fill, 9999), "no film is so long")
    fill(0)
    event.targetObj, event.happenTime = ann, 0.5
    event.actionDatas[0].moveEndActionID, event.actionDatas[1].actionID = 7, 8
    event:SetActionStartTime(2)
    return different, movie.curSelectMovieNode, event.actionDatas.Count, event.actionDatas[1].target.name,
      event.actionDatas[1].actionStartTime, each(event:GetActionIDList()), H.ActionNodeDataComparer():Compare(event, H.ActionEventData()))"),
            "4 nil 2 ann 2.5 7,8 1");
}

TEST_F(Films, BelongToTheirObject) {
  // Only the event names ann here; the action below it has to get her as its target from there.
  buildScene("films.json", R"({"objects": [{"name": "Film", "children": [{"name": "Mark"}], "components": [
    {"class": "MovieController", "movieData": {"class": "MovieData", "movieNodeData": [{"class": "MovieNodeData", "eventDataList": [
      {"class": "ActionEventData", "actionDatas": [{"class": "ActionData", "actionType": "InitTran", "initTran": "@/Film/Mark:Transform"}],
       "targetObj": "@/ann"}]}]}}]}]})", {});
  setGlobal("one", SceneObject::find("/Film")->component(*ClassRegistry::find("MovieController")));
  // The clone needs data of its own: a start time of 3 set there must leave the original at 0.0. A
  // reference to the film's own child has to point to the clone's child, while ann, who is outside
  // the film, stays the target of both.
  setGlobal("other", SceneObject::find("/Film")->clone().component(*ClassRegistry::find("MovieController")));
  EXPECT_EQ(lua(R"(
    local function action(film) return film.movieData.movieNodeData[0].eventDataList[0].actionDatas[0] end
    action(other).actionStartTime = 3
    return action(one).actionStartTime, action(one).target.name, action(other).target.name,
      action(one).initTran.parent == one.transform, action(other).initTran.parent == other.transform)"),
            "0.0 ann ann true true");
}

// Stopping a film that stands leaves its time at 1, and pausing it does nothing. Starting doesn't
// reset the time, nor does a second start end a pause. Stopping a running film sets the time to 0
// and empties the list of running actions, but the pause stays. Afterwards, with movieNodeIndex at
// 1, the first photo node is node 1 and not node 0.
TEST_F(Films, RunAndPause) {
  EXPECT_EQ(lua(R"(
    local f, states = film(), {}
    H.replace(H.MovieController, {})
    local function state() states[#states + 1] = (f.isRuning and 'runs' or 'stands') .. (f.isPause and '+paused' or '') .. f.curAllTime end
    f.curAllTime = 1
    f:StopMovie() state()
    f:PauseMovie() f:StartMovie() state()
    f:PauseMovie() f:StartMovie() state()
    f.updateActionList:Add(function() return true end)
    f:StopMovie() state()
    f:GetMovieData().AllMovieNodeCount, f.movieNodeIndex = 3, 1
    f:GetAllPhotoMovieNode()
    return table.concat(states, ' '), f.updateActionList.Count, f.photoNodes[0] == f.movieData.movieNodeData[1], each(f.unusedIndex))"),
            "stands1.0 runs1.0 runs+paused1.0 stands+paused0.0 0 true 0,1");
}

TEST_F(Films, MoveTheirPlayers) {
  // The way is 4 long and turns by 80 degrees, so at speed 1 it takes from second 1 to second 5.
  // at prints x and the angle, with a dot once Update says that the action is over.
  lua("film() to.transform.position = Vector3(4, 0, 0) to.transform.eulerAngles = Vector3(0, 80, 0)"
      "way = {target = ann, startPoint = from.transform, endPoint = to.transform, actionStartTime = 1, moveSpeed = 1, isUseRotation = true}"
      "function at(time) local over = action:Update(time)"
      "  return near(ann.transform.position.x) .. '/' .. near(ann.transform.localEulerAngles.y) .. (over and '.' or '') end");
  // The rows share ann and have to run in this order. After a turn to 90, the value 20 gives 20
  // and not 110, so it is the angle to reach. At 1.3 she has walked 0.3 of 4 and turned by the
  // same share of 80, which is 6; at 5.1 she stands at the end and not beyond it. A speed of 0
  // ends the way at once instead of dividing by it. Init does its work within Play and returns
  // false.
  const std::pair<const char*, const char*> cases[] = {
      {"play('Rotation', {target = ann, rotationValue = 90, rotationTime = 1}) return at(0.5), at(0.99), at(1)", "0.00/45.00 0.00/89.19 0.00/90.00."},
      {"play('Rotation', {target = ann, rotationValue = 20}) return at(0)", "0.00/20.00."},
      {"play('MoveToTarget', way) return at(1.3), at(3), at(5.1)", "0.30/6.00 2.00/40.00 4.00/80.00."},
      {"way.moveSpeed = 0 play('MoveToTarget', way) return at(1)", "4.00/80.00."},
      {"return play('Init', {target = ann, initTran = from.transform}), near(ann.transform.position.x)", "false 0.00"},
      {"return play('MoveToTarget', {startPoint = from.transform}), play('Rotation', {}), action:Update(1)", "false false true"},
  };
  for (auto& [code, result] : cases) EXPECT_EQ(lua(code), result) << code;

  // Starts to listen only now, so that messages from the rows above can't satisfy the checks
  // below.
  HeardLog log;
  // The end of the way vanishes after Play, so Update has to finish the action and leave ann where
  // she is.
  EXPECT_EQ(lua("way.moveSpeed = 1 play('MoveToTarget', way) H.GlobalFunction.DestroyObject(to, true, false) return at(2)"), "0.00/0.00.");
  EXPECT_EQ(lua("return play('MoveToTarget', way), play('Init', {target = ann})"), "false false");
  for (auto* line : {"Film, Action_MoveToTarget of ann: an end of its way is gone\n", "严重错误，Action_MoveToTarget没有开始点或结束点",
                     "Film, Action_Init of ann: it has no marker\n"})
    EXPECT_TRUE(log.has(line)) << log.lines;
}

TEST_F(Films, CallForWhatTheScriptsHave) {
  // Without the scripts' BaseActionEx the answer is 0; the first row below asks the same again
  // once it exists and gets 5 * 2 = 10.
  EXPECT_EQ(lua("return H.BaseAction.GetWeddingVoiceId(1, 5, 0)"), "0");
  // The effect player says the last part of the path and, after an @, the object the effect hangs
  // on. Its 7 has to turn up as the action's id.
  lua(R"(
    require 'Lua.Loader.LuaClassMgr'
    function LuaClassMgr.GetEffectTools()
      return {AutoPlayAndDel_CS = function(_, name, how)
        say(name:match '[^/]+$' .. (how.RootTrans and '@' .. how.RootTrans.sceneObject.name or ''))
        if name:find 'bad' then error 'no such effect' end
        return 7
      end}
    end
    function LuaClassMgr.GetLuaMgrInstance() return {GetLuaAction = function(kind) return {kind = kind} end} end
    function LuaClassMgr.Action_Camera() return {Play = function(_, shot) say(shot.name) return true end} end
    function LuaClassMgr.GetWeddingProcessLogic() return {QueryStartWeddingConditions = function(_, step) say('step' .. step) end} end
    BaseActionEx = {GetWeddingVoiceId = function(kind, id, who) return id * 2 end}
    LuaTransformUtility.SetParent(bob.transform, ann.transform))");
  // bob hangs below ann, so the bone name bob finds him. An effect of 2 seconds isn't over at 1
  // but is at 2. One that fails in the script still counts as played and only leaves a line in the
  // log.
  const std::pair<const char*, const char*> cases[] = {
      {"return data{actionType = 12}:GetAction().kind, H.BaseAction.GetWeddingVoiceId(1, 5, 0)", "ThrowBall 10"},
      {"return play('Camera', {name = 'shot'}), action:Update(1)", "true true"},
      {"return play('ChangeStep', {nextStepId = 1}), play('ChangeStep', {nextStepId = 3})", "false false"},
      {"return play('BindEffectAndPlay', {target = ann, boneName = 'bob', effectID = 'a', effectDurTime = 2}), action.id, action:Update(1), action:Update(2)",
       "true 7 false true"},
      {"return play('BindEffectAndPlay', {target = ann, effectID = 'b', effectDurTime = -1})", "false"},
      {"return play('BindEffectAndPlay', {target = ann, effectID = 'bad'}), play('PlayEffect', {}), play('BindEffectAndPlay', {effectID = 'c'})",
       "true false false"},
      {"return play('PlayEffect', {effectID = 'd', effectRootTran = ann.transform, effectDurTime = -1}), action:Update(0)", "true true"},
  };
  HeardLog log;
  for (auto& [code, result] : cases) EXPECT_EQ(lua(code), result) << code;
  EXPECT_TRUE(log.has("no such effect")) << log.lines;
  // What is missing matters too: nothing was asked for step 1, and the effect c, which has no
  // target, was never started.
  EXPECT_EQ(take(), "shot step3 a.prefab@bob b.prefab bad.prefab d.prefab@ann");
}

/// Ann throws a ball to bob, and cat watches.
struct Throws : Films {
  void SetUp() override {
    Films::SetUp();
    // Slot 2 of the players stays empty, so the throw has to cope with a gap. PlayAction is
    // replaced by a function that says name and number, as in bob1 for his jump. The table behind
    // Items outlives an action, so it is emptied before the first hold.
    lua(R"(
      players = film().allPlayer
      players[0], players[1], players[3] = ann, cat, bob
      for _, player in ipairs{ann, bob, cat} do
        H.WidgetTools.EnsureComponent(player, H.DancePlayer)
        H.WidgetTools.AddChild(player, from).name = 'Hand'
      end
      bob.transform.position = Vector3(4, 0, 0)
      ball = H.WidgetTools.AddChild(ann.transform:Find 'Hand'.sceneObject, to)
      ball.transform.localPosition = Vector3(0, 0.1, 0)
      H.replace(H.BaseAction, 'PlayAction', function(_, player, move) say(player.name .. move) end)
      Items = H.Action_BindingItemToBone
      Items.DeletAllObj()
      function hold(who, key)
        play('BindingItemToBone', {target = who, avataID = 5, loadItem_ItemOwnerKey = key})
        return Items.GetGameObjectByID(key)
      end
      throw = {ballOwnerKey = 1, waitTimeForThrowBall = 0.2, throw_FromThrowWaitTimeForToJump = 0.5, waitTimeForTakeBall = 0.3,
               waitTimeForIdle = 0.6, jumpActionID = 1, idleActionID = 2, piapiaActionID = 3, rotationTime = 0.22, rotateSpeed = 20})");
  }
};

TEST_F(Throws, GoFromHandToHand) {
  EXPECT_EQ(lua("hold(ann, 1).ball = ball return hold(bob, 1).dance.sceneObject.name, play('ThrowBall', throw)"), "ann true")
      << "a number that is taken stays with its owner";
  // Writes down, with the number of the frame, what is said and when the ball changes hands.
  std::string seen, holder = "ann";
  for (int i = 1; i <= 40; ++i) {
    frame(0.05);
    const std::string acts = take(), before = holder, number = ' ' + std::to_string(i) + ' ';
    // A flying ball has no parent. In a hand, the parent's parent is the player.
    holder = lua("local hand = ball.transform.parent return hand and hand.parent.sceneObject.name or 'air'");
    if (!acts.empty()) seen += number + acts;
    if (holder != before) seen += number + "ball:" + holder;
    // Tells the action the same time that the frames have taken so far.
    if (lua("return action:Update(" + std::to_string(i * 0.05) + ")") == "true") {
      seen += number + "over";
      break;
    }
  }
  // The ball leaves on frame 4, after 0.2 seconds. The jump waits 0.5 seconds or 10 frames, but
  // comes on frame 13, as the frame that ends one wait already counts for the next. The catch and
  // the idle move are both counted from the jump: 6 and 12 frames give 18 and 24.
  EXPECT_EQ(seen, " 4 mover 4 ball:air 13 bob1 18 ball:bob 24 bob2 ann3 cat3 28 over");
  // The ball keeps its place of 0.1 above the hand. At 270 degrees the -z side of ann points along
  // +x, towards bob at 4.
  EXPECT_EQ(lua("return near(ball.transform.localPosition.y), near(ann.transform.eulerAngles.y)"), "0.10 270.00");
}

TEST_F(Throws, EndWithWhatTheyNeed) {
  // No ball has the number 1 yet. The object from has no DancePlayer, so binding fails and must
  // not take the number either.
  EXPECT_EQ(lua("return play('ThrowBall', throw), play('BindingItemToBone', {target = from, loadItem_ItemOwnerKey = 1}), Items.GetGameObjectByID(1)"),
            "false false nil");
  HeardLog log;
  EXPECT_EQ(lua("hold(ann, 1) return play('ThrowBall', throw)"), "true") << "a new ball, which nobody holds";
  for (int i = 0; i < 30; ++i) frame(0.05);
  EXPECT_EQ(take(), "mover bob1 bob2 ann3 cat3");
  lua("hold(ann, 2).ball = ball throw.ballOwnerKey = 2 play('ThrowBall', throw)");
  for (int i = 0; i < 30; ++i) {
    // By now the ball is in the air and bob hasn't jumped, so his jump and the catch have to do
    // without him. The real PlayAction is back as well.
    if (i == 8) lua("H.GlobalFunction.DestroyObject(bob, true, false) H.replace(H.BaseAction, 'PlayAction', nil)");
    frame(0.05);
  }
  // Of the two numbers only 1 is deleted; 9 is unknown and changes nothing. The ball that nobody
  // could catch stays without a parent.
  EXPECT_EQ(lua("play('DeletItem', {deletItem_ItemOwnerKey = 1}) play('DeletItem', {deletItem_ItemOwnerKey = 9})"
                "return Items.dic.Count, ball.transform.parent"), "1 nil");
  EXPECT_EQ(log.lines, "");
}

TEST_F(Throws, AreCaughtAlsoWhenTheBallsScriptFails) {
  // Without the class there is no mover, yet bob has to get the ball at the usual step.
  lua("MoveToTargetPosByTime = nil hold(ann, 1).ball = ball play('ThrowBall', throw)");
  for (int i = 0; i < 30; ++i) frame(0.05);
  EXPECT_EQ(lua("return ball.transform.parent.parent.sceneObject.name"), "bob");
  EXPECT_EQ(take(), "bob1 bob2 ann3 cat3");
}

TEST(SampleFilm, GoesAsFastWithFewFrames) {
  // The last three globals stand in for camera, effects and song. The piece is over when the
  // script has called back and the ball hangs on the catcher's arm, so a film that ends without a
  // catch runs into the time limit and fails.
  const SamplePiece film{
      .scripts = R"(
        for _, script in ipairs {'Loader.LuaClassMgr', 'DanceStage.Dancer', 'Show.MovieController', 'Show.FilmActions',
                                 'Show.MoveToTargetPosByTime'} do require('Lua.' .. script) end
        StageCamera = {Show = function() end}
        EffectPlayer = {instance = {AutoPlayAndDel_CS = function() return 1 end}}
        DanceStage = {song = {Move = function() end, pace = 1}})",
      .name = "Film",
      .file = "film.json",
      .begin = "piece:GetComponent(Host.MovieController).luaClass:Begin(function() ended = true end)",
      .over = "ended and piece.transform:Find 'Catcher/Hips/Chest/LeftArm/Forearm/Ball' ~= nil",
      .dancers = {"Thrower", "Catcher"}};
  film.expectSameWays();
}

}  // namespace
}  // namespace dance
