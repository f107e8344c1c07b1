// A round of the sample game with its real screen, notes, judge and song, whatever the player does meanwhile.
#include <fstream>

#include "engine/scene_file.h"
#include "foundation/bytes/open_file.h"
#include "foundation/events/event_mgr.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "luahost/main_loop_script.h"
#include "media/sound/sound_tools.h"
#include "packed_game.h"
#include "random_steps.h"
#include "script.h"
#include "sound_files.h"
#include "temp_folder.h"
#include "touched_screen.h"

namespace dance {
namespace {

/// The rest of the game, as far as a round needs it.
constexpr char game[] = R"(
  package.path = sample .. '/?.lua'
  local function bring(names) for name in names:gmatch '%S+' do require('Lua.' .. name) end end
  bring 'Common.Class Common.Mono Loader.LuaClassMgr Loader.DataLoader Interface.MonoToScript Interface.PlatformControl'
  row = {Id = 1, Title = 'Short', Singer = 'One', Beats = 150, Music = 'short'}
  package.loaded['Lua.Loader.Tables'] = {Open = function(_, arrived) arrived(function() return row end) end}
  package.loaded['Lua.DanceStage.Chart'] = {Open = function(_, arrived) arrived(chart) end}
  Host.replace(Host.AssetPath, 'GetAssetInstallWWWPath', function() return music end)

  Screen = Class(Mono)
  function Screen:Awake() end
  function Screen:OnEnable() self.opens, self.leaves = true, false end
  function Screen:Update() self.opens = false end
  function Screen:Write() end
  function Screen:ChangeTo(name)
    self.leaves, opened = true, name
    self.object:SetActive(false)
  end
  Host.UIRoot.ScreenSize = Vector2(1136, 640)
  StageCamera, Balances, Result = {Show = function() end}, {BeginDance = function() end}, {}
  EffectPlayer = {instance = setmetatable({}, {__index = function() return function() return 0 end end})}
  Stage = Class(Mono)
  function Stage:Play()
    show = 'plays'
    return function() show = nil end
  end
  function Stage:Pause(paused) show = paused and 'waits' or 'plays' end

  DanceStage = {song = require 'Lua.DanceStage.Song'()}
  bring 'DanceStage.Touches DanceStage.Notes Screens.ScoreBoard Loader.SoundTools MainLoop.MainLoopScript'
  Judge, source = require 'Lua.DanceStage.Judge', Host.SoundTools.m_MusicPlay.SoundPlayer
  chart = {beatsPerMinute = 150, length = 10, sections = {{time = 0}}, moves = {}, notes = {}}
  DanceStage.song:Choose(row)
  DanceStage.song:Play()
)";

// Keeps a record beside the game's own and compares the two while explore drives the round. It
// wraps Judge.Finish, Judge.Press and the global frames, so grades, presses and frames pass
// through it. expect stores the first promise that breaks in wrong and later ones don't replace
// it; check returns that text, or false or nil when nothing broke. make writes 3 to 40 notes at
// times from 0.1 to 3.95, clears the record and switches the round on. A step of 0 between two
// notes gives them the same time.
constexpr char model[] = R"(
  local song, notes = DanceStage.song
  local wrong, judged, score, combo = nil, {}, 0, 0
  local function expect(so, what) wrong = wrong or not so and what end

  local finish = Judge.Finish
  function Judge:Finish(note, grade)
    expect(not opened, 'a note is judged after the round')
    expect(not judged[note], 'a note is judged twice')
    judged[note], score, combo = grade, score + grade.points, grade.points > 0 and combo + 1 or 0
    finish(self, note, grade)
  end
  local press, pressed = Judge.Press
  function Judge:Press(note, time)
    pressed = note
    return press(self, note, time)
  end

  local run, loading = frames, 0
  function frames(count, seconds)
    for _ = 1, count do
      local before = song.beat
      run(1, seconds)
      expect(song.beat - before < seconds * 2.5 + 0.2, 'the song leaps')
      loading = song.heard and not source.clip and loading + 1 or 0
      while loading > 3 and not source.clip do run(1, 0) end  -- however busy this machine is
      if opened then return end
      notes = round:GetComponent(Host.LuaBehaviourAll).luaClass.notes
      local rests = song.paused or song.unseen
      expect(not rests or not source.isPlaying, 'music in a pause')
      expect(show ~= (rests and 'plays' or 'waits'), 'the show ' .. tostring(show))
      local seen = {}
      notes:Each(function(_, note) seen[note] = true end)
      for _, note in ipairs(notes.judge.notes) do
        expect(seen[note] or note.grade or math.abs(note.time - song:Time()) > 0.15, 'a note is not shown')
      end
    end
  end

  local fingers = {}
  local function touch(what, finger, dx)
    local at = fingers[finger]
    at.x = at.x + dx
    touchScreen(what, finger, at.x, at.y)
  end

  model = {steps = {}}
  function model.make(pick)
    chart.notes = {}
    local time = 0.1
    for i = 1, math.random(3, 40) do
      time = math.min(time + pick{0, 0.1, 0.3, 0.3}, 3.95)
      chart.notes[i] = {time = time, kind = pick{'Tap', 'Hold', 'Slide'}, x = pick{-300, -40, 0, 300}, y = 0,
                        length = pick{0.2, 1}, direction = 270}
    end
    wrong, opened, judged, score, combo = nil, nil, {}, 0, 0
    song:Choose(row)
    round:SetActive(true)
    frames(math.random(3) > 1 and 160 or 1, 0.02)  -- with or without the countdown
    return pick
  end

  --- Most fingers come in time.
  function model.steps.press(_, a, b)
    local finger, note = a % 3 + 1
    if fingers[finger] or opened then return end
    notes:Each(function(_, each) if not each.grade and (not note or each.place < note.place) then note = each end end)
    if not note then return end
    for _ = 1, b % 4 * 30 do
      if opened or note.grade or note.time - song:Time() < 0.05 then break end
      frames(1, 0.02)
    end
    fingers[finger] = {x = note.x, y = note.y}
    touch('press', finger, 0)
    pressed = nil
    frames(1, 0.02)
    expect(not pressed or note.grade or pressed.place <= note.place, 'a later note lies on top')
  end
  --- Plays some notes as they are meant, but for holds that are too long.
  function model.steps.play(_, a, b)
    song:Leave(false)
    if song.paused and not opened then model.steps.pause() end
    for _ = 1, a % 8 do
      model.steps.lift(nil, b)
      model.steps.press(nil, b, 3)
      model.steps.slide(nil, b)
      frames(b % 3 * 20, 0.02)
    end
  end
  model.steps.playOn = model.steps.play
  function model.steps.slide(_, a) if fingers[a % 3 + 1] then touch('move', a % 3 + 1, 100) end end
  function model.steps.lift(_, a)
    if fingers[a % 3 + 1] then touch('release', a % 3 + 1, 0) end
    fingers[a % 3 + 1] = nil
  end
  function model.steps.pause() if not opened then MonoToScript.functions['Show.Pause']() end end
  function model.steps.leave(_, a) if not opened and a % 4 == 0 then MonoToScript.functions['Show.Home']() end end
  function model.steps.away(_, a) song:Leave(a % 2 == 0) end
  function model.steps.hitch() frames(1, 2) end
  function model.steps.pace(pick) Host.GameClock.timeScale = pick{0.5, 1, 2} end

  function model.check()
    Host.GameClock.timeScale = 1
    song:Leave(false)
    if song.paused and not opened then model.steps.pause() end
    frames(400, 0.02)
    expect(opened, 'the round has no end')
    if opened == 'Result' then
      local judge, all = Result.judge, 0
      for _, count in pairs(judge.counts) do all = all + count end
      for _, note in ipairs(judge.notes) do expect(judged[note], 'a note is not judged') end
      expect(all == #judge.notes and judge.score == score and judge.combo == combo, 'the judge counts wrong')
    end
    for finger = 0, 2 do model.steps.lift(nil, finger) end
    run(2, 0.02)
    notes:Each(function() expect(false, 'a note is left') end)
    expect(not show, 'the show goes on')
    return wrong
  end
)";

// Starts each test with a fresh script machine and the round's screen built but switched off. The
// order in SetUp matters: the globals and the music source have to exist before the game script
// runs, the scene names a class which that script defines, and the model wraps functions that were
// registered before it. A test that plays fills chart.notes, switches round on and moves time
// forward with frames.
struct Round : TouchedScreen {
  void SetUp() override {
    vm::close();
    gameClock = {};
    TouchedScreen::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    const std::filesystem::path sample = buildFolder().parent_path() / "sample";
    // The temporary stream is closed at the end of this statement, so the whole file is on disk
    // before the game script can ask for it.
    std::ofstream(folder / "music", std::ios::binary) << asText(mpegFile(8000, countedSamples(32'000)));
    // The game script builds package.path from this global in its first line, so it must be set
    // before that script runs.
    setGlobal("sample", sample.string());
    // The replaced GetAssetInstallWWWPath returns this address for whatever asset is asked, so any
    // song that is chosen plays this one file.
    setGlobal("music", "file://" + folder / "music");

    // Makes the interface as large as in the game.
    auto& eye = *SceneObject::find("/Camera");
    eye.set_name("UICamera");
    eye.setParent(&SceneObject::create("UI Root (2D)"));
    // The round is scaled by 0.003125, which is 2 / 640. The 640 units of the interface's height
    // thus span 2 units of the scene, twice this size of 1.
    eye.component<Camera>()->orthographicSize = 1;
    const auto read = [&](const std::string& file) -> std::optional<Bytes> {
      const auto path = sample / "scenes" / file;
      // A file that isn't there gives no value instead of a failed read; the scene below gets its
      // template screens/show.json through this function.
      return std::filesystem::exists(path) ? std::optional(readFile(path)) : std::nullopt;
    };
    auto& music = SceneObject::create("MusicPlayer", &SceneObject::create("SoundPlay", &SceneObject::create("CommonScript")));
    music.add<AudioSource>();
    // Comes after the AudioSource was added and before the game script, which reads
    // SoundTools.m_MusicPlay.SoundPlayer while it loads and keeps it as source.
    SoundTools::Init();
    EXPECT_EQ(lua(game), "");
    buildScene("stage", R"({"objects": [
      {"name": "Stage", "children": [{"name": "Show", "components": [{"class": "LuaBehaviour", "luaScript": "Stage"}]}]},
      {"name": "Round", "scale": [0.003125, 0.003125, 0.003125], "template": "screens/show.json"}]})", read);
    SceneObject* const round = SceneObject::find("/Round");
    setGlobal("round", round);
    // The tests switch it on when their notes are ready. The game's ChangeTo switches it off
    // again, so one object serves for many rounds.
    round->SetActive(false);
    // One frame is the engine's frame followed by the realtime handlers, the next-frame handlers
    // and the events, in this order. A count of 0 or less runs nothing. The model later puts its
    // checking version in front of this one.
    lua_register(vm::open(), "frames", [](lua_State* L) {
      for (auto left = lua_tointeger(L, 1); left > 0; --left) {
        Engine::runFrame(lua_tonumber(L, 2));
        MainLoopScript::LaunchUpdateHandler(EUpdatePriority::Realtime);
        MainLoopScript::LaunchNextFrameHandler();
        EventMgr::get_Instance()->Update();
      }
      return 0;
    });
    lua_register(vm::open(), "touchScreen", [](lua_State* L) {
      const std::string what = lua_tostring(L, 1);
      // Turns units of the interface into those of the touch helper, a factor of 0.28125: a note
      // at x = 300 is touched at 84.375, one at -40 at -11.25.
      const float size = 180 / 640.f;
      // Anything other than 'press' and 'move' counts as a release, so a misspelt word in a script
      // would lift the finger without an error.
      at(what == "press" ? &Input::press : what == "move" ? &Input::move : &Input::release, lua_tointeger(L, 2),
         float(lua_tonumber(L, 3)) * size, float(lua_tonumber(L, 4)) * size);
      return 0;
    });
    EXPECT_EQ(lua(randomSteps), "");
    // Comes last, because it stores the present frames, Judge.Finish and Judge.Press and then
    // replaces them. Its frames checks after each single frame: the song may advance by less than
    // 2.5 beats a second plus 0.2, so by less than 0.25 beats in 0.02 seconds. When the clip is
    // still missing after more than three frames, it runs frames of zero seconds until the clip is
    // there, so slow loading costs no game time.
    EXPECT_EQ(lua(model), "");
  }
  void TearDown() override {
    TouchedScreen::TearDown();
    // The event manager is shared by the whole program, so handlers left in it would outlast this
    // test. They go before the machine is closed.
    EventMgr::get_Instance()->GetEventItem(EEventType::AppPause)->m_Handle.clear();
    vm::close();
    gameClock = {};
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
  }
  // Made before SetUp and removed after TearDown, so the music file exists as long as the game may
  // read it.
  const TempFolder folder;
};

// The press step takes the ungraded note with the lowest place and waits at most b % 4 * 30 frames
// for it, so b = 3 allows 90 frames or 1.8 seconds. It stops waiting when less than 0.05 seconds
// are left. The touch must not reach a note with a higher place. At the end, check gives the round
// 400 frames of 0.02 seconds, 8 seconds, to finish.
TEST_F(Round, KeepsItsPromisesWhateverThePlayerDoes) {
  HeardLog log;
  // The three runs share one scene and one machine, so check has to lift the three fingers and let
  // the last notes go before the next run. It uses the unchecked run for its last two frames,
  // because the model's own frames returns after one frame once another screen was opened.
  for (auto* seed : {"1", "2", "3"}) EXPECT_EQ(lua(std::string("return explore(model, ") + seed + ", 8)"), "kept") << log.lines;
  // A script error that merely reaches the log breaks none of the model's promises, so the log is
  // searched as well.
  EXPECT_FALSE(log.has("LuaException")) << log.lines;
}

// Notes 1 to 40 share the time 0.1, note 49 comes at 1.0 and note 50 at 1.1, because (49 - 39) /
// 10 = 1. The first tap falls in the countdown, more than 0.1 seconds before the song's start, and
// must leave note 1 ungraded. The last two notes lie on the same spot, so the tap at 1.0 has to
// choose: note 49 gets its 100 points and note 50 stays open.
TEST_F(Round, TouchesMeanTheNextNote) {
  EXPECT_EQ(lua(R"(
    chart.notes = {}
    for i = 1, 50 do chart.notes[i] = {time = math.max(0.1, (i - 39) / 10), kind = 'Tap', x = i < 49 and -300 or 0, y = 0} end
    opened = nil
    round:SetActive(true)
    local function tap(x)
      touchScreen('press', 1, x, 0)
      touchScreen('release', 1, x, 0)
      frames(1, 0.02)
    end
    frames(140, 0.02)
    tap(-300)
    local early = DanceStage.song:Time() < -0.1
    local played = round:GetComponent(Host.LuaBehaviourAll).luaClass.notes.judge.notes
    early = early and not played[1].grade
    while DanceStage.song:Time() < 1 do frames(1, 0.02) end
    tap(0)
    return early, played[49].grade.points, played[50].grade)"), "true 100 nil");
}

TEST_F(Round, WaitsWhileTheGameIsPutAway) {
  EXPECT_EQ(lua("MainLoopScript.Awake()"), "");
  SceneObject::create("Device").add(*ClassRegistry::find("PlatformControl"));
  // Two reasons to rest overlap from here on: the application's pause and then the song's own
  // Leave(true). Coming back from the pause has to end both, though no Leave(false) is called.
  Engine::applicationPause(true);
  EXPECT_EQ(lua("return DanceStage.song:Rests()"), "true");
  lua("DanceStage.song:Leave(true)");  // as when the window loses the keyboard
  Engine::applicationPause(false);
  EXPECT_EQ(lua("return DanceStage.song:Rests()"), "false") << "though the keyboard is still elsewhere";
}

// The replaced Open stores the callbacks instead of answering, so the test decides the order of
// arrival. The chart of the newer choice comes first and that of the older one after it; the late
// answer must not bring back the song that was given up.
TEST_F(Round, HasTheSongThatWasChosenLast) {
  EXPECT_EQ(lua(R"(
    local song, arrived = DanceStage.song, {}
    package.loaded['Lua.DanceStage.Chart'].Open = function(name, call) arrived[name] = call end
    song:Choose {Music = 'other', Beats = 100}
    song:Choose(row)
    arrived.short(chart)
    arrived.other(chart)
    return song.row.Music)"), "short");
}

}  // namespace
}  // namespace dance
