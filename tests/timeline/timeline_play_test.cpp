// Timelines whose tracks are scripts, played as a game plays them.
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "luahost/boot/lua_track_configs.h"
#include "script.h"
#include "timeline/core/play/playable_director_ex.h"
#include "timeline/core/scripts/common_lua_clip.h"
#include "timeline/core/timeline_global.h"
#include "timeline/helpers/brova_playable_director.h"

namespace dance {
namespace {

// Plays a short timeline of two overlapping clips and checks which script functions are called, in
// which order and with which times and weights. The script classes add a word to the Lua list
// `heard` for each call, and said() returns the list as one line and empties it. The script
// function load() clones the stored timeline into a fresh play info, the helper starts it on the
// director, and frames of chosen length move it on. Unloading has to come before the next load on
// the same director, so that nothing of the last play is left.
constexpr auto timeline = R"({"class": "TimelineAsset", "name": "entrance", "tracks": [
  {"class": "CommonLuaTrack", "trackType": "ShowTrack",
   "m_TimelineTarget": {"class": "TimelineTarget", "m_ETargetInfoType": 10,
                        "m_TestTargetInfo": {"class": "TestTimelineTargetInfo", "m_FindName": "Lamp"}},
   "clips": [
     {"class": "TimelineClip", "displayName": "a", "start": 0, "duration": 1, "blendOutDuration": 0.5, "blendOutCurveMode": 2,
      "asset": {"class": "CommonLuaClip"}},
     {"class": "TimelineClip", "displayName": "b", "start": 0.5, "duration": 1, "blendInDuration": 0.5, "blendInCurveMode": 2,
      "asset": {"class": "CommonLuaClip"}}]}]})";

/// A track type whose script classes write down what they are called with.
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
    info = Helper.GeDefaultTimelineAssetPlayInfo()
    info.szName = 'entrance'
    info.tlAssetClone = stored:Clone()
    info.tlAssetClone:Ex_OnInit()
    info.StopAction = function() heard[#heard + 1] = 'stopped' end
    Helper.Director_SetPlayInfo(director, info)
  end)";

// Sets up one track type, an object named Lamp as the track's target, and a director that scripts
// reach as the global `director`. The row of script class names must be in place before the
// configs' Init, which reads it. The destructor clears the objects while the script machine is
// still open, and calls Init once more so that later tests don't find this row.
class Timelines : public testing::Test {
 protected:
  Timelines() {
    auto row = make<LuaTrackInfo>();
    row->LuaTrack = "ShowTrack", row->LuaMixer = "ShowMixer", row->LuaClip = "ShowClip", row->LuaBehaviour = "ShowBehaviour";
    auto rows = make<TimelineLuaTrackInfos>();
    rows->LuaTrackInfos = {row};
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
    Engine::clear();
    BrovaTimelineBridge::CurLuaTrackInfos = nullptr;
    BrovaTimelineGlobal::Helper = nullptr;
    LuaTrackConfigs::get_Instance()->Init();
    vm::close();
  }
  // Runs one frame and returns what was called since said() last emptied the list, so an
  // expectation covers a single step.
  static std::string frame(double seconds) {
    Engine::runFrame(seconds);
    return lua("return said()");
  }
};

TEST_F(Timelines, CallTheirScriptsInOneOrder) {
  for (int play = 0; play < 2; ++play) {  // the second play is like the first
    // Cloning and handing over the info calls no script yet. Those calls begin with PlayLua.
    EXPECT_EQ(lua("load() return said()"), "");
    // The two CreatePlayable are for the clips a and b. The clips come before the mixer in
    // creation and start, and again when the graph stops and is destroyed.
    EXPECT_EQ(lua("Helper.PlayLua(director, info, false) return said()"),
              "CreateTrackMixer OnInitMixer CreatePlayable CreatePlayable "
              "a.OnPlayableCreate b.OnPlayableCreate OnPlayableCreate a.OnGraphStart b.OnGraphStart OnGraphStart");
    // Mix lists index:weight@time for the clips that count, with the time measured from the clip's
    // own start. The first frame shows time 0 and doesn't move on yet.
    EXPECT_EQ(frame(0.25), "a.OnBehaviourPlay PrepareFrame a.ProcessFrame Mix(Lamp 0:1.00@0.00)");
    EXPECT_EQ(frame(0.25), "PrepareFrame a.ProcessFrame Mix(Lamp 0:1.00@0.25)");
    // At 0.5 clip b starts and is processed, but its blend in begins at weight 0, so the mixer
    // doesn't list it.
    EXPECT_EQ(frame(0.25), "b.OnBehaviourPlay PrepareFrame a.ProcessFrame b.ProcessFrame Mix(Lamp 0:1.00@0.50)");
    // At 0.75 the overlap from 0.5 to 1 is half over, so both weigh 0.50. Clip a is 0.75 into its
    // time and b, which started at 0.5, is 0.25 into its own.
    EXPECT_EQ(frame(0.25), "PrepareFrame a.ProcessFrame b.ProcessFrame Mix(Lamp 0:0.50@0.75 1:0.50@0.25)");
    EXPECT_EQ(frame(0.25), "a.OnBehaviourPause PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@0.50)");

    EXPECT_EQ(lua("director:Pause() return said()"), "b.OnBehaviourPause");
    EXPECT_EQ(frame(0.25), "");
    EXPECT_EQ(lua("director:Play() return said()"), "");
    // The pause took no time: b is shown again at 0.50, where it was before. Play itself calls
    // nothing, the scripts hear of it in the next frame.
    EXPECT_EQ(frame(0.25), "b.OnBehaviourPlay PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@0.50)");

    // Setting the time shows the new moment within the call, without waiting for a frame. The jump
    // back from 1.0 also calls OnResetIndex, which the jump forward to 1.4 below doesn't.
    EXPECT_EQ(lua("Helper.Director_SetTimeLua(director, 0.25) return said()"),
              "b.OnBehaviourPause a.OnBehaviourPlay PrepareFrame OnResetIndex a.ProcessFrame Mix(Lamp "
              "0:1.00@0.25)");
    EXPECT_EQ(frame(0.25), "");  // it was shown
    EXPECT_EQ(lua("Helper.Director_SetTimeLua(director, 1.4) return said()"),
              "a.OnBehaviourPause b.OnBehaviourPlay PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@0.90)");
    frame(0.1);
    // This frame goes past the end at 1.5. Clip b is still shown at its very end, 1.00, before
    // everything is paused, stopped and destroyed, and StopAction comes last.
    EXPECT_EQ(frame(0.2),
              "PrepareFrame b.ProcessFrame Mix(Lamp 1:1.00@1.00) b.OnBehaviourPause a.OnGraphStop "
              "b.OnGraphStop OnGraphStop "
              "a.OnPlayableDestroy b.OnPlayableDestroy OnPlayableDestroy stopped");
    EXPECT_EQ(lua("Helper.UnLoadTimeline(director, true) return said()"), "");
    EXPECT_EQ(lua("return Helper.Director_GetPlayInfoLua(director), director.playableAsset"), "nil nil");
    // The root that holds the bindings to targets stays in the scene for later plays, but
    // unloading has to empty it.
    const auto* bindings = SceneObject::find("/TimelineTargetBindingRoot");
    ASSERT_TRUE(bindings);
    EXPECT_TRUE(bindings->children().empty());
  }
}

TEST_F(Timelines, RunFasterBackwardsAndRound) {
  // The last three arguments are whether to go round, the speed and the start: a frame of 0.1 at
  // speed 2 goes from 0.5 to 0.70.
  lua("load() Helper.PlayLua1(director, info, true, 2, 0.5) said()");
  const auto time = [] { return lua("return string.format('%.2f', director.time)"); };
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.70") << "it begins where it was told to, at twice the speed";
  // Eight frames of 0.2 each are 1.6, which takes 0.70 past the end at 1.5 once.
  for (int i = 0; i < 8; ++i) Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.60") << "and goes round";
  EXPECT_EQ(lua("Helper.Director_SetSpeedLua(director, 1) return Helper.Director_GetSpeedLua(director)"), "1.0");
  const double before = std::stod(time());
  Engine::runFrame(0.1);
  // Both times were rounded to two decimals, which can put their difference off by 0.01.
  EXPECT_NEAR(std::stod(time()), before + 0.1, 0.011);

  // Backwards from 0.15 without going round: 0.05 after one frame, and then the beginning, which
  // ends the play as the end would.
  lua("Helper.UnLoadTimeline(director, true) load() Helper.PlayLua1(director, info, false, -1, 0.15) said()");
  Engine::runFrame(0.1);
  EXPECT_EQ(time(), "0.05");
  Engine::runFrame(0.1);
  Engine::runFrame(0.1);
  EXPECT_EQ(lua("return table.remove(heard)"), "stopped") << "at its beginning";
}

TEST_F(Timelines, TellOnceThatTheyEnd) {
  lua("load() Helper.PlayLua(director, info, true)");
  lua(R"(
    local watch = director.sceneObject:GetComponent(Host.BrovaPlayableDirector)
    watch.m_PlayableDirector = director
    watch:add_finished(function() heard = heard or {} ended = (ended or 0) + 1 end))");
  // Returns the count since the test began, not that of these frames alone.
  const auto after = [](std::initializer_list<double> frames) {
    for (const double seconds : frames) Engine::runFrame(seconds);
    return lua("return ended or 0");
  };
  // The first frame shows the beginning, so its 0.1 doesn't count: 4 × 0.3 + 0.05 = 1.25.
  EXPECT_EQ(after({0.1, 0.3, 0.3, 0.3, 0.3, 0.05}), "0") << "at 1.25 of 1.5 seconds";
  // The four frames reach 1.45, 1.47, 1.48 and 1.49. All lie in the last tenth, but the first
  // alone tells of the end.
  EXPECT_EQ(after({0.2, 0.02, 0.01, 0.01}), "1") << "in its last tenth of a second";
  // Goes round and up to 1.29 at most, short of the last tenth of the second round.
  EXPECT_EQ(after({0.1, 0.3, 0.3, 0.3, 0.3}), "1");
  EXPECT_EQ(after({0.3, 0.1}), "2") << "though a long frame went past that";
}

TEST_F(Timelines, GoOnWhenAPartFails) {
  struct Case {
    const char *what, *script, *log;
  };
  // `failing` names the function that is to raise an error. Where a case has a log text, the
  // failure must be reported with it. The last two give none, there it matters that the frames get
  // through.
  const Case cases[] = {
      {"a behaviour", "info.tlAssetClone.tracks[0].clips[0].asset.clipData.scriptEnv.failing = 'ProcessFrame'",
       "the timeline entrance, ShowTrack"},
      {"a class that is missing", "ShowMixer = nil", "there is no script class ShowMixer"},
      {"a clip that stops its timeline", R"(
          info.tlAssetClone.tracks[0].clips[0].asset.clipData.scriptEnv.PrepareData = function() end
          local env = info.tlAssetClone.tracks[0].clips[0].asset.clipData
          Host.replace('CommonLuaBehaviour', 'ProcessFrame', function() director:Stop() end))",
       ""},
      {"a target that is gone", "Host.SceneObject.find('/Lamp')", ""},
  };
  for (auto& each : cases) {
    const HeardLog log;
    // Defines the script classes anew, because one of the cases takes ShowMixer away.
    lua(scripts);
    lua("load()");
    const std::string failure = lua(each.script);
    lua("Helper.PlayLua(director, info, false)");
    Engine::runFrame(0.1);
    Engine::runFrame(0.1);
    EXPECT_TRUE(log.has(each.log)) << each.what << ": " << log.lines << failure;
    // The nil takes back a replaced ProcessFrame, which would otherwise stop the timelines of the
    // cases that follow.
    lua("Helper.UnLoadTimeline(director, true) Host.replace('CommonLuaBehaviour', 'ProcessFrame', nil)");
  }
}

}  // namespace
}  // namespace dance
