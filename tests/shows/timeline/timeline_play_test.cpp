// Timelines whose tracks are scripts, played as a game plays them.
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "luahost/boot/lua_track_configs.h"
#include "script.h"
#include "shows/timeline/play/brova_playable_director.h"
#include "shows/timeline/play/playable_director_ex.h"
#include "shows/timeline/scripts/common_lua_clip.h"
#include "shows/timeline/timeline_global.h"

namespace dance {
namespace {

// Clip a lasts from 0 to 1 and b from 0.5 to 1.5, so they overlap for half a second, and the whole
// ends at 1.5. The blends fill exactly that overlap: at 0.75 each clip has a weight of 0.50. Many
// of the expected times and weights below follow from these numbers, so changing one here changes
// them all.
constexpr auto timeline = R"({"class": "TimelineAsset", "name": "entrance", "tracks": [
  {"class": "CommonLuaTrack", "trackType": "ShowTrack",
   "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": 10,
                        "m_TestTargetInfo": {"class": "TestTimelineTargetInfo", "m_FindName": "Lamp"}},
   "clips": [
     {"class": "TimelineClip", "displayName": "a", "start": 0, "duration": 1, "blendOutDuration": 0.5, "blendOutCurveMode": 2,
      "asset": {"class": "CommonLuaClip"}},
     {"class": "TimelineClip", "displayName": "b", "start": 0.5, "duration": 1, "blendInDuration": 0.5, "blendInCurveMode": 2,
      "asset": {"class": "CommonLuaClip"}}]}]})";

/// A track type whose script classes record how they are called.
constexpr auto scripts = R"(
  heard = {}
  function said() local all = table.concat(heard, ' ') heard = {} return all end
  local function part(name, functions)
    _G[name] = function()
      local self = {}
      for _, each in ipairs(functions) do
        self[each] = function(self, ...)
          local clip = self.CS.GetTimelineClip and self.CS:GetTimelineClip()
          heard[#heard + 1] = (clip and clip.displayName .. '.' or '') .. each
          if self.failing == each then error('the script fails') end
        end
      end
      return self
    end
  end
  part('ShowTrack', {'CreateTrackMixer', 'CreatePlayable'})
  part('ShowClip', {})
  part('ShowBehaviour', {'OnPlayableCreate', 'OnGraphStart', 'OnBehaviourPlay', 'OnBehaviourPause', 'ProcessFrame', 'OnReset',
                         'OnGraphStop', 'OnPlayableDestroy'})
  part('ShowMixer', {'OnInitMixer', 'OnPlayableCreate', 'OnGraphStart', 'PrepareFrame', 'OnResetIndex', 'OnGraphStop', 'OnPlayableDestroy'})
  local newMixer = ShowMixer
  function ShowMixer()
    local mixer = newMixer()
    function mixer:ProcessFrame(playable, frame, binding, target, clips)
      local line = 'Mix(' .. (target and target.sceneObject.name or 'nothing')
      for i = 0, clips:GetListCount() - 1 do
        line = line .. string.format(' %d:%.2f@%.2f', clips:GetClipIndex(i), clips:GetInputWeight(i), clips:GetTimeLua(i))
      end
      heard[#heard + 1] = line .. ')'
    end
    return mixer
  end

  function load()
    info = nil
    collectgarbage()  -- only the director has the one before
    info = Helper.GeDefaultTimelineAssetPlayInfo()
    info.szName = 'entrance'
    info.tlAssetClone = stored:Clone()
    info.tlAssetClone:Ex_OnInit()
    info.StopAction = function() heard[#heard + 1] = 'stopped' end
    Helper.Director_SetPlayInfo(director, info)
  end)";

// Puts a show with both kinds of director and a Lamp into an empty scene. The global stored is
// loaded once and is meant to stay as it is: load() clones it for each new info, and tests change
// the clone.
class Timelines : public testing::Test {
 protected:
  Timelines() {
    auto row = make<LuaTrackInfo>();
    row->LuaTrack = "ShowTrack", row->LuaMixer = "ShowMixer", row->LuaClip = "ShowClip", row->LuaBehaviour = "ShowBehaviour";
    auto rows = make<TimelineLuaTrackInfos>();
    auto odd = make<LuaTrackInfo>();
    odd->LuaTrack = "OddTrack", odd->LuaMixer = "OddMixer", odd->LuaClip = "OddClip", odd->LuaBehaviour = "OddBehaviour";
    // The second row is there for every test, but its script classes exist only once oddScripts
    // has run. The tests without that chunk have no track of this type.
    rows->LuaTrackInfos = {row, odd};
    BrovaTimelineBridge::CurLuaTrackInfos = rows;
    LuaTrackConfigs::get_Instance()->Init();
    gameClock = {};
    SceneObject::create("Lamp");
    auto& show = SceneObject::create("Show");
    show.add<BrovaPlayableDirector>();
    setGlobal("director", &show.add<PlayableDirector>());
    setGlobal("stored", loadRecord("entrance.timeline", timeline));
    EXPECT_EQ(lua("Helper = Host.TimelineLuaHelper"), "");
    EXPECT_EQ(lua(scripts), "");
  }
  ~Timelines() override {
    // The scene is cleared while the VM is open, since ending a show still calls its scripts. The
    // statics after it would otherwise carry over into the next test.
    Engine::clear();
    BrovaTimelineBridge::CurLuaTrackInfos = nullptr;
    BrovaTimelineGlobal::Helper = nullptr;
    LuaTrackConfigs::get_Instance()->Init();
    ETimelineTrackType::OverrideTrack({});
    vm::close();
  }
  // Runs one frame and gives back the calls that the scripts recorded since the last time. Reading
  // the record empties it, so each expectation sees its own frame and not the ones before.
  static std::string frame(double seconds) {
    Engine::runFrame(seconds);
    return lua("return said()");
  }
  // Destroys the show within the call itself and not later in the frame, so a script that calls
  // this goes on running after its own director is gone.
  static int destroyShow(lua_State*) {
    SceneObject::destroyAtOnce(SceneObject::find("Show"));
    return 0;
  }
};

TEST_F(Timelines, CallTheirScriptsInOneOrder) {
  for (int play = 0; play < 2; ++play) {  // the second play is like the first
    EXPECT_EQ(lua("load() return said()"), "");
    // The mixer is made and told of it before the clips are. From then on the order is the other
    // way round: the clips hear each call first, in the order of the track, and the mixer last.
    EXPECT_EQ(lua("Helper.PlayLua(director, info, false) return said()"),
              "CreateTrackMixer OnInitMixer CreatePlayable CreatePlayable "
              "a.OnPlayableCreate b.OnPlayableCreate OnPlayableCreate a.OnGraphStart b.OnGraphStart OnGraphStart");
    // The first frame shows time 0 whatever its length; the 0.25 s that pass in it are not
    // counted. Each of the next frames then adds its own length.
    EXPECT_EQ(frame(0.25), "a.OnBehaviourPlay PrepareFrame a.ProcessFrame Mix(Lamp 0:1.00@0.00)");
    EXPECT_EQ(frame(0.25), "PrepareFrame a.ProcessFrame Mix(Lamp 0:1.00@0.25)");
    // At 0.5 clip b begins with a weight of 0. It already gets ProcessFrame, but the mixer's list
    // leaves it out until it weighs something.
    EXPECT_EQ(frame(0.25), "b.OnBehaviourPlay PrepareFrame a.ProcessFrame b.ProcessFrame Mix(Lamp 0:1.00@0.50)");
    EXPECT_EQ(frame(0.25), "PrepareFrame a.ProcessFrame b.ProcessFrame Mix(Lamp 0:0.50@0.75 1:0.50@0.25)");
    // A clip's end does not belong to it: at exactly 1.0 clip a is paused, before the mixer
    // prepares the frame, and b alone has the full weight.
    EXPECT_EQ(frame(0.25), "a.OnBehaviourPause PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@0.50)");

    EXPECT_EQ(lua("director:Pause() return said()"), "b.OnBehaviourPause");
    EXPECT_EQ(frame(0.25), "");
    // Play by itself calls no script. The next frame resumes the clip, and like a first frame it
    // does not advance: b is still at 0.50.
    EXPECT_EQ(lua("director:Play() return said()"), "");
    EXPECT_EQ(frame(0.25), "b.OnBehaviourPlay PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@0.50)");

    // A seek shows the new time at once, without waiting for a frame. Going back also calls
    // OnResetIndex on the mixer, which the seek forwards to 1.4 below does not.
    EXPECT_EQ(lua("Helper.Director_SetTimeLua(director, 0.25) return said()"),
              "b.OnBehaviourPause a.OnBehaviourPlay PrepareFrame OnResetIndex a.ProcessFrame Mix(Lamp "
              "0:1.00@0.25)");
    EXPECT_EQ(frame(0.125), "PrepareFrame a.ProcessFrame Mix(Lamp 0:1.00@0.38)") << "it goes on from there";
    EXPECT_EQ(lua("Helper.Director_SetTimeLua(director, 1.4) return said()"),
              "a.OnBehaviourPause b.OnBehaviourPlay PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@0.90)");
    frame(0.1);
    // A frame that goes past the end is shown at the end itself: 1.5 less the start of b gives
    // 1.00. Only then do the parts stop and get destroyed, and StopAction comes last, when no
    // script of the play is left to hear anything.
    EXPECT_EQ(frame(0.2),
              "PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@1.00) b.OnBehaviourPause a.OnGraphStop "
              "b.OnGraphStop OnGraphStop "
              "a.OnPlayableDestroy b.OnPlayableDestroy OnPlayableDestroy stopped");
    // The play is already over, so unloading adds no calls. It does clear the play info and the
    // asset, and empties the binding root, which itself stays in the scene.
    EXPECT_EQ(lua("Helper.UnLoadTimeline(director, true) return said()"), "");
    EXPECT_EQ(lua("return Helper.Director_GetPlayInfoLua(director), director.playableAsset"), "nil nil");
    const auto* bindings = SceneObject::find("/TimelineTargetBindingRoot");
    ASSERT_TRUE(bindings);
    EXPECT_TRUE(bindings->children().empty());
  }
}

TEST_F(Timelines, HaveALoopWhereThereIsNoGame) {
  // The preloaded module stands in for the game's loop script, so the component finds its class
  // without any game files. All four calls must come within the very first frame.
  lua(R"(package.preload['Lua.TimelineFramework.TimelineLoop'] = function()
      TimelineLoop = {}
      for _, each in ipairs{'Awake', 'Start', 'Update', 'LateUpdate'} do
        TimelineLoop[each] = function() heard[#heard + 1] = each end
      end
    end)");
  SceneObject::create("Loop").add(*ClassRegistry::find("TimelineLoop"));
  EXPECT_EQ(frame(0.1), "Awake Start Update LateUpdate");
}

TEST_F(Timelines, PlayClipsAsScriptsHaveSetThemSince) {
  // The changes come after PlayLua, so they count only if the clip is read anew in each frame. The
  // fourth frame is at 0.75: clip a is then at 10 + 0.75 * 2 = 11.50, and the new blend of half a
  // second gives it a weight of 0.50.
  lua(R"(
    load()
    local clip = info.tlAssetClone.tracks[0].clips[0]
    clip.blendOutDuration = 0
    Helper.PlayLua(director, info, false)
    clip.clipIn, clip.timeScale, clip.blendOutDuration = 10, 2, 0.5)");
  for (int i = 0; i < 3; ++i) frame(0.25);
  EXPECT_EQ(frame(0.25), "PrepareFrame a.ProcessFrame b.ProcessFrame Mix(Lamp 0:0.50@11.50 1:0.50@0.25)");
}

TEST_F(Timelines, RunFasterBackwardsAndRound) {
  // The arguments after the info are whether it loops, the speed and the time to begin at. One
  // frame of 0.1 s at speed 2 leads from 0.5 to 0.70.
  lua("load() Helper.PlayLua1(director, info, true, 2, 0.5) said()");
  const auto time = [] { return lua("return string.format('%.2f', director.time)"); };
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.70") << "it begins where it was told to, at twice the speed";
  // Four frames of 0.2 lead from 0.70 to the end at 1.50, the fifth begins the round at 0.00, and
  // three more make 0.60. The turn takes a frame of its own, so this is not simply the time modulo
  // 1.5.
  for (int i = 0; i < 8; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.60") << "and goes round";
  EXPECT_EQ(lua("Helper.Director_SetSpeedLua(director, 1) return Helper.Director_GetSpeedLua(director)"), "1.0");
  const double before = std::stod(time());
  Engine::runFrame(0.1);
  // Both times are read as text with two decimals, so each can be off by 0.005. The tolerance
  // covers the two together.
  EXPECT_NEAR(std::stod(time()), before + 0.1, 0.011);

  lua("Helper.Director_SetSpeedLua(director, 2)");
  Engine::runFrame(0.1);
  lua("Helper.Director_SetTimeLua(director, 0.2)");
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.40") << "on from where it was sent to";
  // Here the seek happens inside the frame, from a component's Update. That frame must not add its
  // own 0.2 to the new time, or 0.50 would come out. The replacement is taken away again at once,
  // since it would send every later frame back to 0.3.
  lua("Host.replace(Host.BrovaPlayableDirector, 'Update', function() Helper.Director_SetTimeLua(director, 0.3) end)");
  Engine::runFrame(0.1);
  lua("Host.replace(Host.BrovaPlayableDirector, 'Update')");
  EXPECT_EQ(time(), "0.30") << "in the frame that sends it there";
  lua("Helper.Director_SetTimeLua(director, -0.3)");
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "-0.10") << "from before its beginning";
  lua("Helper.Director_SetTimeLua(director, 0.3) director.enabled = false");
  Engine::runFrame(0.1);
  lua("director.enabled = true");
  EXPECT_EQ(time(), "0.30") << "not while it is switched off";
  // The clip is made longer while the timeline plays, but the end stays at the 1.5 s that the play
  // began with. The first frame therefore goes round to 0.00 and the second reaches 0.20.
  lua("info.tlAssetClone.tracks[0].clips[1].duration = 9 Helper.Director_SetTimeLua(director, 1.5)");
  for (int i = 0; i < 2; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.20") << "round from the end that it began with, where it was sent to";
  lua("Helper.StopLua(director) Helper.PlayLua1(director, info, true, 2, 0)");
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.20") << "from its beginning again";

  lua("Helper.StopLua(director) Helper.PlayLua1(director, info, true, -1, 0)");
  Engine::runFrame(0.1);
  lua("Helper.Director_SetSpeedLua(director, 2)");
  // Two frames of 0.2 make 0.40; the third of these frames goes into beginning the round, as in
  // the turn above.
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.40") << "turned forwards as a round begins";

  lua("load() Helper.PlayLua(director, info, false)");
  EXPECT_EQ(time(), "0.00") << "another in its place, from the beginning";
  // PlayAction runs inside PlayLua1, when the time is already set to 0.5. It removes itself before
  // it pauses, so the Play that follows does not pause again. The frame after that resumes the
  // play without advancing it.
  lua("load() info.PlayAction = function() begun, info.PlayAction = director.time director:Pause() end "
      "Helper.PlayLua1(director, info, false, 1, 0.5) director:Play()");
  Engine::runFrame(0.1);
  EXPECT_EQ(lua("return begun") + " " + time(), "0.5 0.50") << "though its caller had it wait";

  // Played backwards without a loop, the end is the beginning: 0.15 goes to 0.05 and then below 0,
  // where StopAction must be the last thing recorded.
  lua("Helper.UnLoadTimeline(director, true) load() Helper.PlayLua1(director, info, false, -1, 0.15) said()");
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.05");
  Engine::runFrame(0.1);
  Engine::runFrame(0.1);
  EXPECT_EQ(lua("return table.remove(heard)"), "stopped") << "at its beginning";

  // At 0.3 a frame, five frames reach 1.5 and the sixth ends the play, whose StopAction begins it
  // anew. The two that remain make 0.60, so the ending play must not stop the one begun from
  // within it.
  lua("function again() Helper.PlayLua1(director, info, false, 3, 0) end load() info.StopAction = again again()");
  for (int i = 0; i < 8; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.60") << "played anew by who heard of the end";
}

TEST_F(Timelines, TellOnceThatTheyEnd) {
  lua("load() Helper.PlayLua(director, info, true)");
  lua(R"(
    local watch = director.sceneObject:GetComponent(Host.BrovaPlayableDirector)
    watch.m_PlayableDirector = director
    watch:add_finished(function() heard = heard or {} ended = (ended or 0) + 1 end))");
  const auto after = [](std::initializer_list<double> frames) {
    for (const double seconds : frames) Engine::runFrame(seconds);
    return lua("return ended or 0");
  };
  // The first 0.1 is not counted, as in any first frame of PlayLua, so the rest adds up to 1.25.
  // The end is told when less than a tenth of a second is left, which is not yet so.
  EXPECT_EQ(after({0.1, 0.3, 0.3, 0.3, 0.3, 0.05}), "0") << "at 1.25 of 1.5 seconds";
  // This leads to 1.45 and then on to 1.49 in small steps. Several frames fall into the last
  // tenth, but the listener hears of the end once.
  EXPECT_EQ(after({0.2, 0.02, 0.01, 0.01}), "1") << "in its last tenth of a second";
  EXPECT_EQ(after({0.1, 0.3, 0.3, 0.3, 0.3}), "1");
  // The round stands at 1.2, and a frame of 0.3 jumps over the whole last tenth. The end must be
  // told all the same, and once more only.
  EXPECT_EQ(after({0.3, 0.1}), "2") << "though a long frame went past that";

  // This play unloads itself from its own StopAction. What the watching component knew of its end
  // must not be taken for the end of the next play, so the count has to stay the same.
  lua("load() info.StopAction = function() Helper.UnLoadTimeline(director, true) end Helper.PlayLua1(director, info, false, 1, 1.3)");
  after({0.1, 0.3, 0.1});
  const std::string before = lua("return ended");
  lua("load() Helper.PlayLua(director, info, false)");
  EXPECT_EQ(after({0.1, 0.1}), before) << "the next one has just begun";
}

TEST_F(Timelines, LeaveNothingBehind) {
  lua_register(vm::open(), "destroyShow", destroyShow);
  // These are ways for a play to end: unloaded, stopped and cleared, begun again by its own
  // StopAction, replaced by another, played by the director alone, or destroyed with its show. The
  // last one has to stay last, because the global director is gone after it.
  for (const char* end :
       {"Helper.UnLoadTimeline(director, true)", "Helper.StopLua(director) info:Clear()",
        "info.StopAction = function() Helper.PlayLua(director, info, false) end Helper.UnLoadTimeline(director, true)",
        "load() Helper.PlayLua(director, info, false) Helper.UnLoadTimeline(director, true)",
        "load() director:Play(info.tlAssetClone) load() Helper.UnLoadTimeline(director, true)", "destroyShow()"}) {
    lua("load() Helper.PlayLua(director, info, false)");
    frame(0.1);
    EXPECT_EQ(lua(end), "");
    EXPECT_TRUE(SceneObject::find("/TimelineTargetBindingRoot")->children().empty()) << end;
    // Drops what the scripts heard during the end itself. What counts is that the frame after it
    // calls nothing.
    lua("said()");
    EXPECT_EQ(frame(0.1), "") << end;
  }
  auto& hidden = SceneObject::create("Hidden");
  hidden.SetActive(false);
  // The parent is inactive, so this director holds a play info without ever having been active.
  // Destroying it must release the targets nevertheless.
  setGlobal("director", &SceneObject::create("Show", &hidden).add<PlayableDirector>());
  lua("load()");
  SceneObject::destroyAtOnce(&hidden);
  EXPECT_TRUE(SceneObject::find("/TimelineTargetBindingRoot")->children().empty()) << "a show that was never active";
  if (!SceneObject::find("Show")) setGlobal("director", &SceneObject::create("Show").add<PlayableDirector>());
  // The second load replaces the first info while that one still plays. Its StopAction is not
  // called then but at the next stop, together with that of the new one, which makes two. Stopping
  // once more gives one, so the replaced info is forgotten after that.
  lua("for i = 1, 2 do load() Helper.PlayLua(director, info, false) end said() Helper.StopLua(director)");
  const char* const stops = "return select(2, said():gsub('stopped', ''))";
  EXPECT_EQ(lua(stops), "2") << "a play info that was replaced hears the next end";
  lua("Helper.PlayLua(director, info, false) Helper.StopLua(director)");
  EXPECT_EQ(lua(stops), "1") << "and no more";
}

TEST_F(Timelines, HaveTheirDataInEachPlay) {
  // Two kinds of state are told apart. What DeserializeData puts on the script, kept, must be
  // there in every play, so it has to run for each new script object. What was changed in the
  // clip's own data before the play, "yes", must not be overwritten by that.
  lua(R"(
    local usual = ShowBehaviour
    function ShowBehaviour()
      local behaviour = usual()
      made = (made or 0) + 1
      function behaviour:GetClipDataClassName() return 'Nothing' end
      function behaviour:DeserializeData() self.kept = 'stored' return {changed = 'no'} end
      function behaviour:ProcessFrame(_, _, _, host) heard[#heard + 1] = self.kept .. host.LuaClipData.changed end
      return behaviour
    end
    load()
    info.tlAssetClone.tracks[0].clips[0].asset.clipData.LuaClipData.changed = 'yes')");
  for (int play = 0; play < 2; ++play) {
    lua("Helper.PlayLua(director, info, false) said()");
    EXPECT_NE(frame(0.1).find("storedyes"), std::string::npos) << play;
    lua("Helper.StopLua(director)");
  }
  // The flag is static, so it is set back right after use. The counter is zeroed after load(), so
  // it shows only whether the three plays make further scripts.
  BrovaTimelineGlobal::IsTimelineEditor = true;
  lua("load() made = 0 for i = 1, 3 do Helper.PlayLua(director, info, false) Helper.StopLua(director) end");
  BrovaTimelineGlobal::IsTimelineEditor = false;
  EXPECT_EQ(lua("return made"), "0") << "while it is edited, one script has all plays";
}

TEST_F(Timelines, HaveTheirScriptsUntilTheLastCallEnds) {
  // Each part notes during its last call whether its host still has it as scriptEnv. Afterwards no
  // host may have one. The count of three is the two clips and the mixer; the mixer is not passed
  // a host, so it takes its own CS.
  lua(R"(
    local ended = {}
    for _, class in ipairs {'ShowBehaviour', 'ShowMixer'} do
      local usual = _G[class]
      _G[class] = function()
        local part = usual()
        function part:OnPlayableDestroy(_, host)
          host = host or self.CS
          ended[host] = host.scriptEnv == self and self.CS.scriptEnv == self
        end
        return part
      end
    end
    load() Helper.PlayLua(director, info, false) Helper.StopLua(director)
    count, had, have = 0, true, false
    for host, found in pairs(ended) do count, had, have = count + 1, had and found, have or host.scriptEnv ~= nil end)");
  EXPECT_EQ(lua("return count, had, have"), "3 true false");

  // One script object now serves both clips and all plays, so ending one play must not take it
  // from another that has begun meanwhile, here from within OnPlayableDestroy itself. The variable
  // had is still true from the part above and turns false if any call comes with another object.
  lua(R"(
    local one, again = {}, true
    function one.OnPlayableCreate(self) had = had and self == one end
    function one.OnPlayableDestroy() if again then again = Helper.PlayLua(director, info, false) end end
    function ShowBehaviour() return one end
    load() for i = 1, 3 do Helper.PlayLua(director, info, false) Helper.StopLua(director) end)");
  EXPECT_EQ(lua("return had"), "true") << "one object for all plays, and its last call begins the next";
}

TEST_F(Timelines, LetGoOfTheirScriptsWhenTheyAreDestroyed) {
  // The table has weak keys, so it does not keep the scripts alive itself. OnPlayableDestroy is
  // removed from them because letting go must not depend on a script that has that function.
  lua(R"(
    made = setmetatable({}, {__mode = 'k'})
    for _, class in ipairs {'ShowTrack', 'ShowClip', 'ShowBehaviour', 'ShowMixer'} do
      local usual = _G[class]
      _G[class] = function()
        local part = usual()
        part.OnPlayableDestroy, made[part] = nil, class
        return part
      end
    end
    load() Helper.PlayLua(director, info, false))");
  frame(0.1);
  lua("Helper.UnLoadTimeline(director, true) info.tlAssetClone:Ex_OnDestroy() info = nil");
  // Lua frees an object with a finalizer only in a cycle after the one that ran the finalizer, so
  // a single collection could still find scripts that nothing holds any more.
  for (int i = 0; i < 2; ++i) lua("collectgarbage()"), frame(0.1);
  EXPECT_EQ(lua("collectgarbage() return next(made) == nil"), "true");
}

TEST_F(Timelines, OneThatBeginsWhileAnotherEndsIsNotToldOfThat) {
  // Pausing the first clip begins another play in the midst of StopLua. The stop was not meant for
  // the new play, so nobody is told of an end yet; the next stop tells both infos, the replaced
  // one and the new one.
  lua(R"(
    local usual = ShowBehaviour
    function ShowBehaviour()
      local behaviour = usual()
      function behaviour:OnBehaviourPause() if another then another = another() end end
      return behaviour
    end
    function another() load() Helper.PlayLua(director, info, false) end
    load() Helper.PlayLua(director, info, false))");
  frame(0.1);
  EXPECT_EQ(lua("Helper.StopLua(director) return select(2, said():gsub('stopped', ''))"), "0");
  EXPECT_EQ(lua("Helper.StopLua(director) return select(2, said():gsub('stopped', ''))"), "2");
}

TEST_F(Timelines, OneThatItsMixerBeginsAnewHasThatMixer) {
  // The variable anew is cleared by the result of StopLua before PlayLua runs, so the inner play's
  // mixer does not start a third. When the outer call returns, it must not put its own mixer in
  // place of the inner one, or the frame would show no mix.
  lua(R"(
    local usual = ShowMixer
    function ShowMixer()
      local mixer = usual()
      function mixer:OnInitMixer()
        if anew then anew = Helper.StopLua(director) Helper.PlayLua(director, info, false) end
      end
      return mixer
    end
    anew = true
    load() Helper.PlayLua(director, info, false))");
  EXPECT_NE(frame(0.1).find("Mix(Lamp"), std::string::npos);
}

TEST_F(Timelines, OneThatTheDirectorPlaysAloneKeepsItsTargetsUntilTheNextOnePlays) {
  // The director plays the first clone without the helper, and the second load() only sets a new
  // info. The targets of the first must survive that, and go when PlayLua begins the second, which
  // leaves a single binding.
  lua("load() director:Play(info.tlAssetClone) load()");
  EXPECT_NE(frame(0.1).find("Mix(Lamp"), std::string::npos);
  lua("Helper.PlayLua(director, info, false)");
  EXPECT_EQ(SceneObject::find("/TimelineTargetBindingRoot")->children().size(), 1u) << "and no longer";
}

TEST_F(Timelines, FindTheirTargetsWhenTheyCan) {
  const auto found = [] {
    const std::string heard = frame(0.1);
    const auto name = heard.find("Mix(") + 4;
    return heard.substr(name, heard.find_first_of(" )", name) - name);
  };
  // The text is Lua that is pasted in before Ex_OnInit and the play, where target is the first
  // track's target and clone the whole timeline. A change made there is thus in place before
  // anything is bound.
  const auto play = [&](const std::string& change) {
    EXPECT_EQ(lua(R"(
      Helper.UnLoadTimeline(director, true)
      local clone = stored:Clone()
      local target = clone.tracks[0].m_TimelineTarget )" +
                  change + R"(
      info = Helper.GeDefaultTimelineAssetPlayInfo()
      info.tlAssetClone = clone
      clone:Ex_OnInit()
      Helper.Director_SetPlayInfo(director, info)
      Helper.PlayLua(director, info, false))"),
              "");
    return found();
  };
  const HeardLog log;
  setGlobal("lamp", SceneObject::find("Lamp"));
  lua("Host.SceneTimelineTargetInfo.BindingHandle = function() return lamp:early() end");
  EXPECT_EQ(play("target.eTargetInfoType = 0"), "nothing");
  EXPECT_TRUE(log.has("a target of the timeline entrance: ")) << log.lines;
  // The same play goes on. A target that could not be found is looked for again in a later frame,
  // so a failure at the beginning is not final.
  lua("Host.SceneTimelineTargetInfo.BindingHandle = function() return lamp.transform end");
  EXPECT_EQ(found(), "Lamp");

  // The target refers to its own id. It must end up as nothing, with a message, and not be
  // followed round for ever.
  EXPECT_EQ(play("target.eTargetInfoType = 6 target.targetInfo.strParam = target.uniqueID"), "nothing");
  EXPECT_TRUE(log.has("the timeline entrance has targets that stand for each other")) << log.lines;

  EXPECT_EQ(play("target.eTargetInfoType = 5 local form = target.targetInfo.m_AssetInfo form.resType = 6 form.ResObject = lamp"),
            "Lamp");
  // The same info is played a second time. The copy of the lamp that the first play had created
  // went with that play, so a new one has to be made.
  lua("Helper.UnLoadTimeline(director, true) Helper.Director_SetPlayInfo(director, info) Helper.PlayLua(director, info, false)");
  found();
  EXPECT_EQ(found(), "Lamp") << "a new one, since the first ended with its play";

  // The first track's target refers to one that belongs to a track added after it, and that track
  // has no clips. Targets must therefore be known for all tracks before references are followed.
  EXPECT_EQ(play("local keeper, other = Host.TimelineTrack(), Host.TimelineTarget() "
                 "keeper.m_TimelineTarget, clone.tracks[0].m_TimelineTarget = target, other clone.tracks:Add(keeper) "
                 "other.eTargetInfoType = 6 other.targetInfo.strParam = target.uniqueID"),
            "Lamp") << "the target of a track without clips";

  EXPECT_EQ(play(""), "Lamp");
  EXPECT_EQ(lua("local target = info.tlAssetClone.tracks[0].m_TimelineTarget target.eTargetInfoType = 6 "
                "return Helper.GetBindingLua(info, target)"), "nil") << "a target that is of another kind now";
  // The lamp goes while the timeline plays. The mixer must then be given no target, not the object
  // that was destroyed.
  SceneObject::destroyAtOnce(SceneObject::find("Lamp"));
  EXPECT_EQ(found(), "nothing");
  lua("Helper.UnLoadTimeline(director, true) Host.SceneTimelineTargetInfo.BindingHandle = nil");
}

/// Adds another track before the first. Its scripts have all functions that a timeline calls, and one of them acts oddly.
constexpr auto oddScripts = R"(
  local partsOf = {
    OddTrack = {'CreateTrackMixer', 'CreatePlayable', 'DeserializeData'}, OddClip = {'CreatePlayable'},
    OddBehaviour = {'GetClipDataClassName', 'DeserializeData', 'OnCacheLoad', 'OnPlayableCreate', 'OnGraphStart',
                    'OnBehaviourPlay', 'PrepareData', 'PrepareFrame', 'ProcessFrame', 'OnBehaviourPause', 'OnGraphStop',
                    'OnPlayableDestroy', 'OnReset'},
    OddMixer = {'OnInitMixer', 'OnPlayableCreate', 'OnGraphStart', 'OnBehaviourPlay', 'PrepareData', 'PrepareFrame',
                'ProcessFrame', 'OnResetIndex', 'OnBehaviourPause', 'OnGraphStop', 'OnPlayableDestroy'}}
  function odd(class, name, act)
    for each, functions in pairs(partsOf) do
      _G[each] = function()
        local self = {}
        for _, f in ipairs(functions) do
          self[f] = function()
            if each == class and f == name then done = done + 1 act() end
            return f == 'GetClipDataClassName' and 'Nothing' or f == 'DeserializeData' and {} or f == 'OnCacheLoad'
          end
        end
        if name == 'OnReset' then self.OnPlayableDestroy = nil end  -- so the object is there for another play
        return self
      end
    end
  end
  names = {}
  for class, all in pairs(partsOf) do for _, name in ipairs(all) do names[#names + 1] = {class, name} end end
  function oddIn(i, act) done = 0 odd(names[i][1], names[i][2], act) return table.unpack(names[i]) end

  function loadOdd(change)
    local clone = stored:Clone()
    clone.tracks:Insert(0, stored:Clone().tracks[0])
    clone.tracks[0].trackType = 'OddTrack'
    if change then change(clone.tracks[0]) end
    info = Helper.GeDefaultTimelineAssetPlayInfo()
    info.szName, info.tlAssetClone = 'entrance', clone
    clone:Ex_OnInit()
    Helper.Director_SetPlayInfo(director, info)
    said()
  end)";

TEST_F(Timelines, GoOnWhenAPartFails) {
  ASSERT_EQ(lua(oddScripts), "");
  constexpr auto othersGoOn = "Mix(Lamp 0:1.00@0.10)";
  // Plays two frames, so the good track is heard at 0.00 and then at 0.10, which is the text
  // looked for. The seek back, the stop, the second play and the unload follow so that the
  // functions called late, such as OnResetIndex and OnReset, get their turn to fail too.
  const auto play = [](const std::string& change) {
    std::string heard = lua("loadOdd(" + change + ") Helper.PlayLua(director, info, false)");
    heard += frame(0.1) + frame(0.1);
    lua("Helper.Director_SetTimeLua(director, 0.05) Helper.StopLua(director) Helper.PlayLua(director, info, false)");
    return heard + lua("Helper.UnLoadTimeline(director, true)");
  };
  // In each case something is wrong with the odd track, which comes before the good one. The case
  // with the timeline as a mixer removes its replacement in the first call, so it affects only the
  // odd track.
  const struct {
    const char *what, *script, *change, *log;
  } cases[] = {
      {"a kind of track without a row", "", "function(track) track.trackType = 'Unknown' end",
       "there is no script class for the track type \"Unknown\" (the timeline entrance, "},
      {"no track class", "OddTrack = nil", "", "the timeline entrance, OddTrack: there is no script class OddTrack"},
      {"no clip class", "OddClip = nil", "", "there is no script class OddClip"},
      {"no behaviour class", "OddBehaviour = nil", "", "there is no script class OddBehaviour"},
      {"no mixer class", "OddMixer = nil", "", "the timeline entrance, OddTrack: there is no script class OddMixer"},
      {"the whole timeline as a mixer",
       "Host.replace(Host.CommonLuaTrack, 'CreateTrackMixer', function(_, graph)"
       "  Host.replace(Host.CommonLuaTrack, 'CreateTrackMixer', nil) return graph end)",
       "", "the timeline entrance, OddTrack: its mixer has another place"},
      {"a track inside itself", "", "function(track) track.children:Add(track) end", ""},
      {"a clip without anything to play", "", "function(track) track.clips[0].asset = nil end", ""},
      {"clips of no length and less", "",
       "function(track) track.clips[0].duration = 0 track.clips[1].duration = -3 end", ""},
      {"no weight", "Host.replace(Host.TimelineClip, 'EvaluateMixIn', function() error('no weight') end)", "", "no weight"},
  };
  for (auto& each : cases) {
    const HeardLog log;
    // Without arguments, odd() builds all the odd classes anew with nothing failing, which undoes
    // the damage of the case before. The host class that a case may have patched is restored at
    // the end of the loop.
    lua("odd() " + std::string(each.script));
    EXPECT_NE(play(each.change).find(othersGoOn), std::string::npos) << each.what << log.lines;
    EXPECT_TRUE(log.has(each.log)) << each.what << ": " << log.lines;
    lua("Host.replace(Host.TimelineClip, 'EvaluateMixIn', nil)");
  }
  // Lets each function of each odd class fail in turn. The message must reach the log, and the
  // other track must still be mixed.
  for (int i = 1, count = std::stoi(lua("return #names")); i <= count; ++i) {
    const HeardLog log;
    const std::string name = lua("return oddIn(" + std::to_string(i) + ", function() error('it fails') end)");
    EXPECT_NE(play("").find(othersGoOn), std::string::npos) << name << log.lines;
    EXPECT_TRUE(log.has("it fails")) << name << log.lines;
  }
}

TEST_F(Timelines, EndWhatTheyHaveBegunAndNoMore) {
  ASSERT_EQ(lua(oddScripts), "");
  const auto play = [](const std::string& function, const std::string& act) {
    lua("done = 0 odd('OddBehaviour', '" + function + "', function() " + act + " end) director:Stop() loadOdd()");
    lua("Helper.PlayLua(director, info, false)");
  };
  // The odd track comes first, so its clip pauses the director before the good track has processed
  // the frame. Clip a was already told to play and is told of the pause, but gets no ProcessFrame,
  // and the mixer mixes nothing.
  play("ProcessFrame", "director:Pause()");
  lua("said()");
  EXPECT_EQ(frame(0.1), "a.OnBehaviourPlay PrepareFrame a.OnBehaviourPause") << "nothing moves after the pause";
  play("OnPlayableCreate", "director:Stop()");
  lua("local all = said() function count(name) return select(2, all:gsub(name, '')) end");
  // The stop comes while the parts are still being created. The three that record their calls, two
  // clips and a mixer, must hear of their end exactly as often as of their creation.
  EXPECT_EQ(lua("return count 'OnPlayableCreate', count 'OnPlayableDestroy'"), "3 3");
}

TEST_F(Timelines, CanBeTurnedByTheirOwnScripts) {
  ASSERT_EQ(lua(oddScripts), "");
  lua("other = stored:Clone() other:Ex_OnInit()");
  lua_register(vm::open(), "destroyShow", destroyShow);
  for (const std::string act :
       {"director:Stop()", "director:Play()", "director:Pause()", "director:Play(other)", "destroyShow()",
        "Helper.Director_SetTimeLua(director, 0.7)", "Helper.UnLoadTimeline(director, true)"})
    for (int i = 1, count = std::stoi(lua("return #names")); i <= count; ++i) {
      // The limit on done is needed because some acts, such as a play or a seek, can lead back
      // into the same function, which would then call itself without end.
      const std::string name = lua("return oddIn(" + std::to_string(i) + ", function() if done < 3 then " + act + " end end)");
      lua("loadOdd() Helper.PlayLua(director, info, false)");
      // These frames, the seek back, the stop, the second play and the unload together reach every
      // function in the list, which the check of done confirms. With destroyShow the director may
      // be gone from any point on, and the calls must bear that.
      for (int frames = 0; frames < 3; ++frames) Engine::runFrame(0.3);
      lua("Helper.Director_SetTimeLua(director, 0.1)");
      Engine::runFrame(0.3);
      lua("Helper.StopLua(director) Helper.PlayLua(director, info, false)");
      Engine::runFrame(0.3);
      lua("Helper.UnLoadTimeline(director, true)");
      EXPECT_NE(lua("return done"), "0") << name;

      // Only a destroyed show leaves no object of that name; a new one takes its place, so the
      // same check serves all acts. A plain play must then start at 0.00 as if nothing had
      // happened.
      if (!SceneObject::find("Show")) setGlobal("director", &SceneObject::create("Show").add<PlayableDirector>());
      lua("odd() director:Stop() loadOdd() Helper.PlayLua(director, info, false)");
      EXPECT_NE(frame(0.1).find("Mix(Lamp 0:1.00@0.00)"), std::string::npos) << "after " << act << " in " << name;
      lua("Helper.UnLoadTimeline(director, true)");
    }
}

}  // namespace
}  // namespace dance
