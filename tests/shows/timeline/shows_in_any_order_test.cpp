// Timelines that start, stop, seek and replace each other in any order, even from inside the calls to their scripts.
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "random_steps.h"
#include "script.h"
#include "shows/timeline/timeline_global.h"

namespace dance {
namespace {

/// Each clip moves the lamp to the number that is its name. The last track's target is created for each play.
constexpr char timelines[] = R"({"objects": [
  {"name": "Forms", "children": [{"name": "Hidden", "active": false, "children": [
    {"name": "Made"}, {"name": "Lamp"},
    {"name": "Show", "components": [{"class": "PlayableDirector", "playableAsset": {"class": "TimelineAsset", "name": "first",
      "tracks": [
        {"class": "CommonLuaTrack", "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": "PlayDynamicParam"},
         "clips": [
           {"class": "TimelineClip", "displayName": "1", "duration": 0.5, "asset": {"class": "CommonLuaClip"}},
           {"class": "TimelineClip", "displayName": "2", "start": 0.5, "duration": 1, "asset": {"class": "CommonLuaClip"}}]}]}}
    ]},
    {"name": "Other", "components": [{"class": "PlayableDirector", "playableAsset": {"class": "TimelineAsset", "name": "second",
      "tracks": [
        {"class": "CommonLuaTrack", "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": "PlayDynamicParam"},
         "clips": [{"class": "TimelineClip", "displayName": "3", "duration": 1.2, "asset": {"class": "CommonLuaClip"}}]},
        {"class": "CommonLuaTrack", "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": "ResLoad",
          "m_ResLoadTargetInfo": {"class": "ResLoadTimelineTargetInfo",
                                  "m_AssetInfo": {"class": "TlAssetInfo", "resType": "Prefab"}}},
         "clips": [{"class": "TimelineClip", "displayName": "4", "duration": 1, "asset": {"class": "CommonLuaClip"}}]}]}}]}]}]},
  {"name": "Stage"}]})";

// The table parts holds the state of each script object, and calls gives the state that a callback
// needs and the one it leaves: OnBehaviourPlay is right in ready and leads to playing. The first
// breach stays in wrong, which check returns. A trap runs another step from inside a named
// callback and is cleared before it acts, so it cannot set itself off again. The keys of parts are
// weak, so a script that is still there after collection has been kept by something. At 0.7 s of
// "first" the lamp must be at 2, since the second clip starts at 0.5.
constexpr char model[] = R"(
  local T, forms, stage = Host.TimelineLuaHelper, forms.transform:Find 'Hidden', stage
  for name, class in pairs{GetLuaTrack = 'Track', GetLusMixer = 'Mixer', GetLuaClip = 'Clip', GetLuaBehaviour = 'Behaviour'} do
    Host.replace(Host.LuaTrackConfigs, name, function() return class end)
  end
  local shows, lamps, plays, now, parts, wrong, trap = {}, {}, {}, {}
  local function expect(so, what) wrong = wrong or not so and what end
  local function spring(call)
    if not trap or trap.call ~= call then return end
    local act = trap.act
    trap = nil
    act()
  end

  -- What a script hears, and how it stood before and stands after that.
  local calls = {
    OnPlayableCreate = {'new', 'made'}, OnGraphStart = {'made', 'ready'}, OnBehaviourPlay = {'ready', 'playing'},
    PrepareFrame = {'playing', 'playing'}, ProcessFrame = {'playing', 'playing'}, OnBehaviourPause = {'playing', 'ready'},
    OnGraphStop = {'ready', 'over'}, OnPlayableDestroy = {'over', 'gone'}}
  local names = {'played', 'paused', 'stopped', 'OnInitMixer'}
  for name in pairs(calls) do names[#names + 1] = name end
  table.sort(names)
  for _, class in ipairs{'Track', 'Clip', 'Behaviour', 'Mixer'} do
    _G[class] = function()
      local part = {}
      parts[part] = 'new'
      for name, way in pairs(calls) do
        part[name] = function(_, _, _, _, target, clips)
          expect(parts[part] == way[1], ('a %s hears %s when it is %s'):format(class, name, parts[part]))
          parts[part] = way[2]
          if class == 'Mixer' and name == 'ProcessFrame' and target and clips:GetListCount() > 0 then
            target.localPosition = Vector3(clips:GetLuaClipData(0).x, 0, 0)
          end
          spring(name)
        end
      end
      function part.OnInitMixer() spring 'OnInitMixer' end
      function part.GetClipDataClassName() return 'Nothing' end
      if class == 'Behaviour' then
        function part.DeserializeData() return {x = tonumber(part.CS:GetTimelineClip().displayName)} end
      end
      return part
    end
  end

  local function put(form) return Host.WidgetTools.AddChild(stage, forms:Find(form).sceneObject) end
  local function remove(object) Host.GlobalFunction.DestroyObject(object, true, false) end
  local function show(a)
    local i = a % 2 + 1
    shows[i] = shows[i] or put 'Show':GetComponent(Host.PlayableDirector)
    return shows[i], i
  end
  local function begin(a, b)
    local director, i = show(a)
    T.PlayLua1(director, now[i].info, a % 5 == 0, ({1, 1, 2, 0.5, -1})[a % 5 + 1], a % 3 == 0 and b % 10 / 10 or 0)
  end

  model = {steps = {}}
  local steps = model.steps
  function model.make()
    shows, now, plays, wrong, trap = {}, {}, {}, nil, nil
    parts = setmetatable({}, {__mode = 'k'})
    lamps = {put 'Lamp', put 'Lamp'}
  end
  function steps.play(_, a, b)
    local director, i = show(a)
    local info, other = T.GeDefaultTimelineAssetPlayInfo(), b % 2 == 1
    local play, form = {info = info}, forms:Find(other and 'Other' or 'Show').sceneObject
    local timeline = form:GetComponent(Host.PlayableDirector).playableAsset:Clone()
    if other then timeline.tracks[1].m_TimelineTarget.targetInfo.m_AssetInfo.ResObject = forms:Find 'Made'.sceneObject end
    timeline:Ex_OnInit()
    info.tlAssetClone, info.PlayDynamicParam = timeline, {lamps[i].transform}
    function info.PlayAction() play.on = true spring 'played' end
    function info.PauseAction() spring 'paused' end
    function info.StopAction() expect(play.on or play.turned, 'told twice of an end') play.on = false spring 'stopped' end
    plays[#plays + 1], now[i] = play, play
    T.Director_SetPlayInfo(director, info)
    begin(a, b)
  end
  function steps.again(_, a, b) if now[a % 2 + 1] then begin(a, b) end end
  function steps.stop(_, a) T.StopLua(show(a)) end
  function steps.pause(_, a) show(a):Pause() end
  function steps.go(_, a) if now[a % 2 + 1] then show(a):Play() end end
  function steps.seek(_, a, b) T.Director_SetTimeLua(show(a), b % 17 / 10 - 0.1) end
  function steps.speed(_, a, b) T.Director_SetSpeedLua(show(a), ({1, 2, 0.5, -1, 0})[b % 5 + 1]) end
  function steps.unload(_, a)
    local director, i = show(a)
    T.UnLoadTimeline(director, true)
    now[i] = nil
  end
  function steps.hide(_, a) show(a).sceneObject:SetActive(false) end
  function steps.appear(_, a) show(a).sceneObject:SetActive(true) end
  function steps.destroy(_, a)
    local director, i = show(a)
    shows[i], now[i] = nil, nil
    remove(director.sceneObject)
  end
  function steps.hitch() frames(1, 2) end
  function steps.pace(_, a) Host.GameClock.timeScale = ({0, 0.5, 1, 2})[a % 4 + 1] end
  --- Something in the midst of a call.
  local acts = {'stop', 'pause', 'seek', 'speed', 'unload', 'destroy', 'hide', 'play'}
  function steps.trap(_, a, b)
    local act = acts[b % #acts + 1]
    trap = {call = names[a % #names + 1], act = function()
      for _, play in ipairs(plays) do play.turned = act end
      steps[act](nil, b // 8, a // 3)
    end}
  end

  function model.check()
    trap, Host.GameClock.timeScale = nil, 1
    for i = 0, 1 do steps.appear(nil, i) end
    frames(2, 0.02)
    for i, play in pairs(now) do
      local director, x = show(i - 1), lamps[i].transform.localPosition.x
      if director.state == Host.PlayState.Playing and director.time >= 0 then
        local wanted = director.playableAsset.name == 'second' and 3 or director.time < 0.5 and 1 or 2
        expect(x == wanted, ('a lamp is at %g after %g s of the %s'):format(x, director.time, director.playableAsset.name))
      end
    end
    for i = 0, 1 do
      steps.unload(nil, i)
      expect(not show(i).sceneObject:GetComponent(Host.PlayableDirectorManualUpdate), 'a clock is left')
    end
    frames(1, 0.02)
    expect(not made(), 'what a show made is left')
    for _, play in ipairs(plays) do
      expect(not play.on or play.turned == 'play', 'not told of an end')
      play.info.tlAssetClone:Ex_OnDestroy()
    end
    plays, now = {}, {}
    for i = 0, 1 do steps.destroy(nil, i) end
    for _, lamp in ipairs(lamps) do remove(lamp) end
    for _ = 1, 2 do collectgarbage() frames(1, 0.02) end
    expect(not next(parts), 'a script is left')
    return wrong
  end
)";

// Gives the model a fresh VM, clock and scene, and the two functions that it cannot write in Lua
// itself. The order in SetUp matters: the scene comes before the globals that point into it, and
// the globals and functions come before the model that uses them.
struct ShowsInAnyOrder : testing::Test {
  void SetUp() override {
    vm::close();
    // The steps change the time scale, and the clock is global, so a run that broke off halfway
    // would otherwise slow down or stop the next test.
    gameClock = {};
    // The forms lie under an object that is not active, so they do not play themselves. The steps
    // put copies of them under Stage, and those do play.
    buildScene("shows", timelines, {});
    // The model copies forms and stage into locals when its chunk runs, so both must be set before
    // that. Setting them later would leave the model with nil.
    setGlobal("forms", SceneObject::find("/Forms"));
    setGlobal("stage", SceneObject::find("/Stage"));
    // Takes a count and the length of a frame in seconds. The step hitch calls frames(1, 2), a
    // single frame of two seconds, which is longer than either timeline (1.5 s and 1.2 s), so a
    // play can go from its beginning past its end at once.
    lua_register(vm::open(), "frames", [](lua_State* L) {
      for (auto left = lua_tointeger(L, 1); left > 0; --left) Engine::runFrame(lua_tonumber(L, 2));
      return 0;
    });
    // Tells whether anything is left that a play has created: a copy of the form Made at the top
    // of the scene, or a child of the binding root. The form itself lies below Forms and does not
    // count. The root may not exist yet, hence the test for null before its children are asked
    // for.
    lua_register(vm::open(), "made", [](lua_State* L) {
      const auto* bindings = SceneObject::find("/TimelineTargetBindingRoot");
      lua_pushboolean(L, SceneObject::find("/Made") || (bindings && !bindings->children().empty()));
      return 1;
    });
    EXPECT_EQ(lua(randomSteps), "");
    EXPECT_EQ(lua(model), "");
  }
  // The scene goes first, while the VM is still open, because its directors can hold play infos
  // whose actions are Lua functions.
  void TearDown() override {
    Engine::clear();
    // The helper is static and would outlive the VM that the test has used, so it is reset here.
    BrovaTimelineGlobal::Helper = nullptr;
    vm::close();
  }
};

// Beyond the order of the callbacks, check wants the lamps where the current clip puts them, no
// clock component after an unload, nothing left that a play made, and an end told to each play
// that began, unless a trapped step began another play meanwhile.
TEST_F(ShowsInAnyOrder, ShowWhatPlaysAndLeaveNothing) {
  // Listens through all seeds, so a step that is odd but allowed, such as a seek before the
  // beginning or a stop of what does not play, must not write to the log either.
  const HeardLog log;
  // All five seeds share one scene and one VM. That works because make resets the tables of the
  // model and check destroys the shows and lamps; whatever one seed left behind would be counted
  // against the next.
  for (int seed = 1; seed <= 5; ++seed) EXPECT_EQ(lua("return explore(model, " + std::to_string(seed) + ", 60)"), "kept");
  EXPECT_EQ(log.lines, "");
}

}  // namespace
}  // namespace dance
