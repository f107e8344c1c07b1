// The game begins and ends many things again and again. After the last time it must hold no more than after the first few.
#include <fstream>

#include "engine/scene_file.h"
#include "foundation/events/event_mgr.h"
#include "luahost/boot/lua_track_configs.h"
#include "luahost/boot/timeline_bridge.h"
#include "luahost/lua_mgr.h"
#include "media/sound/sound_tools.h"
#include "media/voice/sound_record.h"
#include "net/connection/game_peer.h"
#include "net/http/http_util.h"
#include "packed_game.h"
#include "platform/android/fake_host.h"
#include "shows/timeline/play/brova_playable_director.h"
#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/timeline_global.h"
#include "sound_files.h"
#include "temp_folder.h"

// The sanitizer's runtime defines this function, so the test links only in a build that brings
// that allocator. It returns the heap bytes in use at the moment of the call, and held() takes it
// as its broadest measure.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();

namespace dance {
namespace {

// The root's luaScript names the class Panel that the scripts below define, so opening this scene
// runs Panel:OnEnable. That method looks up the child "Field" by name to set its callback, so the
// name must stay the same in both places.
constexpr auto panelScene = R"({"objects": [{"name": "Panel", "components": [{"class": "LuaBehaviourAll", "luaScript": "Panel"}], "children": [
  {"name": "Title", "components": [{"class": "UILabel"}]},
  {"name": "Field", "components": [{"class": "UIInput"}, {"class": "BoxCollider"}]},
  {"name": "List", "components": [{"class": "UIDraggablePanel"}], "children": [{"name": "Rows", "components": [{"class": "UIGrid"}]}]},
  {"name": "Close", "components": [{"class": "UIButtonMessage", "target": "@/Panel", "functionName": "OnClose"}]}]}]})";

// The order of the three children matters: play() takes the child at position i - 1 and asks it
// for the i-th class of its own list, which has the same order.
constexpr auto notesScene = R"({"objects": [{"name": "Notes", "children": [
  {"components": [{"class": "BoxCollider"}, {"class": "DynHitEvent"}]},
  {"components": [{"class": "BoxCollider"}, {"class": "DynHoldEvent"}]},
  {"components": [{"class": "BoxCollider"}, {"class": "DynSliderChildEvent"}]}]}]})";

constexpr auto timeline = R"({"class": "TimelineAsset", "name": "show", "tracks": [{"class": "CommonLuaTrack", "trackType": "ShowTrack",
  "clips": [{"class": "TimelineClip", "start": 0, "duration": 9, "asset": {"class": "CommonLuaClip"}}]}]})";

// SetUp() runs this once, after it has set the globals that are read while the text loads: sample,
// director, stored, folder and server. The callbacks of ask, download and say count up `ended`,
// which ends() waits for. Panel:OnDisable takes back only the event and the update handler; the
// timer, the endless coroutine, the next-frame call and the tween have to go without the script's
// help.
constexpr auto scripts = R"(
package.path = sample .. '/?.lua'
require 'Lua.Common.Class'
require 'Lua.Common.Mono'
require 'Lua.MainLoop.MainLoopScript'
require 'Lua.DanceStage.Touches'
require 'Lua.Show.BrovaTimelineMgr'
package.preload['Lua.Loader.LuaClassMgr'] = function()
  LuaClassMgr = {GetAssetDownloader = function() return {OnDownloadFileCompleted = function() ended = ended + 1 end} end}
end
local Judge = require 'Lua.DanceStage.Judge'
local events, loop = Host.EventMgr.Instance, Host.MainLoopScript

MainLoopScript.Awake()

-- A screen that hears events, runs in each frame, and has callbacks that know it.
Panel = Class(Mono)
function Panel:OnEnable()
  self.hear, self.step = function() self.heard = true end, function() self.frames = (self.frames or 0) + 1 end
  events:RegisterEvent(EEventType.UpdateMusicPos, self.hear)
  loop.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
  loop.AddNextFrameCallHandler(function() self.stands = true end, nil, 1, false)
  events:PushTimeEvent(self.hear, self, 20, false)
  self.component:RunOnce('later', function() self.late = true end, 60, true)
  self.component:startRoutine(function() while true do coroutine.yield() end end)
  self:Get('Field', Host.UIInput).onTxtChanged = function(text) self.text = text end
  Host.TweenPosition.Begin(self.object, 0.5, Vector3(9, 0, 0))
end
function Panel:OnDisable()
  events:UnRegisterEvent(EEventType.UpdateMusicPos, self.hear)
  loop.DelUpdateHandler(self.step)
end

for _, part in ipairs {'ShowTrack', 'ShowMixer', 'ShowClip', 'ShowBehaviour'} do _G[part] = Class() end
director.playableAsset = stored
local song = {tempo = 1, beat = 0, BeatTime = function() return 1 end}

function play()
  Host.SoundTools.m_MusicPlay.SoundPlayer:Play()
  judge = Judge({}, function() end)
  for i, class in ipairs {'DynHitEvent', 'DynHoldEvent', 'DynSliderChildEvent'} do
    local note = stage.transform:GetChild(i - 1).sceneObject:GetComponent(Host[class])
    note.luaClass:Show({kind = 'Tap', time = 0.1, length = 0.1, direction = 0}, judge)
  end
  stop = BrovaTimelineMgr.GetInstance():Play(director, song)
end
function leave()
  stop()
  Host.SoundTools.m_MusicPlay.SoundPlayer:Stop()
  judge, stop = nil, nil
end

function ask(path)
  local params = Host.URLParams()
  params.LuaCallback = function() ended = ended + 1 end
  Host.HttpUtil.Instance:RequestUrl(server .. path, params)
end
function download(name) Host.WebDownload():CallStartDownLoad(server .. name, folder .. '/new/' .. name, name) end

Host.replace(Host.SoundRecord, 'EndRecord', function() end)  -- opens the rest
Host.replace(Host.ConfigUpdate, 'GetUploadURLServer', function() return server .. 'upload.do' end)
SoundRecord = Class(Mono)
function say()
  voice:StartRecord(nil, nil, 1)
  voice:realStartRecord()
  Host.SoundRecord.platformStopRecord(folder .. '/said.wav')
  voice.m_bRecording, voice.isRealStartRecord = false, false
  voice.m_szRecordAudioName, voice.m_szRecordNameKey = 'me.bytes', 'key'
  voice:startRoutine(function()
    coroutine.yield(voice:UploadToServer('abc'))
    ended = ended + 1
  end)
end

function handlers()
  local updates = loop.mapUpdateHandler
  return #loop.listNextFrameCallInfo + #loop.handles + (updates:ContainsKey(0) and #updates:get_Item(0) or 0) .. ' handlers'
end)";

// Holds the world in which the cases are repeated: a file server, a fake phone, a scene with music
// and timeline, and the scripts. screen(), song(), requests(), connection() and voice() each begin
// and end one thing, and held() measures what remains.
struct LevelMemory : ConnectionTest {
  LevelMemory() {
    ::setenv("SDL_AUDIODRIVER", "disk", 1);  // the machine's own microphone stays off
    // This is the file that requests() downloads. No file called "nothing" is written, so the
    // second download of that method takes the failing path.
    write("song", Bytes(100'000, 'a'));
    write("voice.wav", wavFile(8000, countedSamples(800)));
    // The phone answers with the path of a file that exists already, so voice() has a recording to
    // upload although no microphone ran.
    phone.answer("com.brova.music.MainActivity", "getRecordedVoice", Any(folder / "voice.wav"));
    for (auto* question : {"hasUserAuthorization", "HasUserAuthorization"}) phone.answer("com.brova.music.GameReport", question, Any(true));
  }
  // The variable belongs to the whole process, so it is taken back for the tests that follow.
  ~LevelMemory() override { ::unsetenv("SDL_AUDIODRIVER"); }
  void write(const std::string& name, const Bytes& bytes) const {
    std::ofstream(folder / name, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  }

  void SetUp() override {
    ConnectionTest::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // The innermost call runs first, so CommonScript is made before SoundPlay, and MusicPlayer
    // last. The three stand, and the music has its clip, before SoundTools::Init() runs; play()
    // later starts the music through SoundTools.
    auto& music = SceneObject::create("MusicPlayer", &SceneObject::create("SoundPlay", &SceneObject::create("CommonScript")));
    music.add<AudioSource>().clip = make<AudioClip>(readWav(wavFile(1000, countedSamples(9000))));
    SoundTools::Init();
    auto row = make<LuaTrackInfo>();
    // These four names are those of the empty classes that the scripts make in their loop over the
    // parts. A changed name has to change there too, and for ShowTrack also in the timeline.
    row->LuaTrack = "ShowTrack", row->LuaMixer = "ShowMixer", row->LuaClip = "ShowClip", row->LuaBehaviour = "ShowBehaviour";
    auto rows = make<TimelineLuaTrackInfos>();
    rows->LuaTrackInfos = {row};
    BrovaTimelineBridge::CurLuaTrackInfos = rows;
    // The order is the rows first, then Init(). TearDown() does the same with no rows, so that the
    // next test does not inherit these.
    LuaTrackConfigs::get_Instance()->Init();

    auto& stage = SceneObject::create("Show");
    stage.add<BrovaPlayableDirector>();
    setGlobal("director", &stage.add<PlayableDirector>());
    setGlobal("stored", loadRecord("show.timeline", timeline));
    setGlobal("sample", (buildFolder().parent_path() / "sample").string());
    setGlobal("folder", folder.path);
    setGlobal("server", server.address());
    // The globals above have to be set by now: the first line of the scripts reads `sample`, and
    // later ones read `director` and `stored` as they load.
    ASSERT_EQ(lua(scripts), "");
    // This comes after the scripts, which by then have replaced EndRecord and defined the script
    // class SoundRecord.
    setGlobal("voice", &SceneObject::create("SoundRecord").add<SoundRecord>());
  }
  void TearDown() override {
    run("Host.SoundTools.ClearAllTweenVolume()");  // recording voice messages has left the music turned down
    ConnectionTest::TearDown();
    // The event manager, the HTTP settings and the timeline's statics outlive the test, so what
    // the cases have put into them is undone by hand. requests() leaves the two HTTP switches at
    // false and true, for example, and here they become true and false.
    EventMgr::get_Instance()->GetEventItem(EEventType::AppPause)->m_Handle.clear();
    HttpUtil::Instance->set_IsUseNativeHttp(true);
    HttpUtil::Instance->set_IsUseEngineHttp(false);
    BrovaTimelineBridge::CurLuaTrackInfos = nullptr;
    BrovaTimelineGlobal::Helper = nullptr;
    LuaTrackConfigs::get_Instance()->Init();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
  }

  static void run(const std::string& script) { ASSERT_EQ(lua(script), ""); }
  // One frame is 0.02 seconds of game time, first in the engine and then in the scripts' main
  // loop, so 50 frames make a second. The count must not be negative, since the loop stops only at
  // zero.
  static void frames(int count) {
    while (count--) {
      Engine::runFrame(0.02);
      run("MainLoopScript.Update()");
    }
  }
  /// Lets frames pass until the scripts have been told of `count` ends.
  static void ends(const char* count) {
    // The short sleep gives the server's side real time to answer, since game time alone would run
    // ahead of it. After 10'000 turns, at least one second of real time, the loop gives up, and
    // the check below then shows how many ends were counted.
    for (int i = 0; i < 10'000 && lua("return ended") != count; ++i) {
      frames(1);
      ::usleep(100);
    }
    EXPECT_EQ(lua("return ended"), count);
  }

  static SceneObject& open(const char* scene, const char* name) {
    buildScene("scene", scene, {});
    return present(SceneObject::find(name));
  }

  // Three frames are enough for the next-frame call and the update handler to run, but the tween
  // of half a second and the endless coroutine are still at work when the panel is destroyed. So
  // their release depends on the destruction and not on their running out.
  void screen() {
    auto& panel = open(panelScene, "/Panel");
    frames(3);
    SceneObject::destroyAtOnce(&panel);
    frames(1);
  }
  // `stage` must be set before play(), which takes the notes from its children. The scripts keep
  // this global after the notes are gone, but the next song overwrites it, so it does not add up
  // over the rounds.
  void song() {
    auto& notes = open(notesScene, "/Notes");
    setGlobal("stage", &notes);
    run("play()");
    frames(3);
    run("leave()");
    SceneObject::destroyAtOnce(&notes);
    frames(1);
  }
  // Both ways switch native HTTP off, and the second switches engine HTTP on. Each way starts one
  // request and two downloads, and the missing file reports its end as well, so `ended` must reach
  // 3.
  void requests() {
    for (auto* way : {"false, false", "false, true"}) {
      run("ended = 0 Host.HttpUtil.Instance.IsUseNativeHttp, Host.HttpUtil.Instance.IsUseEngineHttp = " + std::string(way));
      run("ask 'account/servers' download 'song' download 'nothing'");
      ends("3");
    }
  }
  // A message goes out and one comes in before the client closes, so both directions have been
  // used when the connection ends. The frames after Close let the game finish its side before the
  // peer hangs up.
  void connection() {
    connect();
    run("client:StartSendMsg(1, {Name = 'a', Password = 'b'})");
    peer.send(numbered(7));
    next();
    run("client:Close(false)");
    frames(2);
    heard();
    peer.hangUp();
  }
  // say() clears the recording flags itself and then uploads in a coroutine. `ended` grows only
  // when the upload has returned, so nothing of this round is still under way in the next.
  void voice() {
    run("ended = 0 say()");
    ends("1");
  }

  /// What the game holds when nothing is going on.
  struct Held {
    // The counts of objects, threads and handlers are joined into one text, because they must
    // match exactly. The numbers below are kept apart, because they are allowed some slack.
    std::string objects;
    long files, script, all;  // the last two in bytes
  };
  // The order counts here: what is still running gets time to finish, then the test's own records
  // are emptied, then garbage is collected, and only then is anything measured.
  Held held() {
    frames(30);
    // The log, the phone's calls and the script tables grow with each round through the test
    // itself, and would look like a leak. Assigning an empty text may keep its memory, so
    // shrink_to_fit gives that back too.
    log.lines = {};
    log.lines.shrink_to_fit();
    phone.calls = {};
    // One collection is not enough: an object with a finalizer is freed only in a later cycle than
    // the one that finds it dead, and its end may release further tables.
    run("heard, calls = {}, {} for _ = 1, 4 do collectgarbage() end");
    std::size_t objects = 0;
    for (auto* top : Engine::roots()) objects += top->tree().size();
    const auto entries = [](const char* folder) { return std::distance(std::filesystem::directory_iterator(folder), {}); };
    // The values in braces are worked out from left to right, so the heap is read last. The
    // division and `| 0` turn the script's byte count into a whole number without a fraction.
    return {std::to_string(objects) + " objects, " + std::to_string(entries("/proc/self/task")) + " threads, " + lua("return handlers()"),
            long(entries("/proc/self/fd")), std::stol(lua("return collectgarbage 'count' * 1024 // 1 | 0")),
            long(__sanitizer_get_current_allocated_bytes())};
  }

  // The folder is declared before the server, which needs its path. Members are destroyed in
  // reverse order, so the server ends before its files are deleted.
  const TempFolder folder;
  const Server server{{folder.path}};
  FakeHost phone;
};

// Each case runs 20 rounds to fill caches and pools, is measured, runs 20 more and is measured
// again. What a round leaves behind for good shows up twenty times over, while a thing that is
// made once shows up in neither difference.
TEST_F(LevelMemory, StaysWhereItWas) {
  const struct {
    const char* what;
    void (LevelMemory::*once)();
  } cases[] = {{"a song", &LevelMemory::song}, {"a screen", &LevelMemory::screen}, {"requests", &LevelMemory::requests},
               {"a connection", &LevelMemory::connection}, {"a voice", &LevelMemory::voice}};
  constexpr int rounds = 20;
  for (auto& each : cases) {
    const auto go = [&] { for (int i = 0; i < rounds; ++i) (this->*each.once)(); };
    go();
    Held before = held();
    go();
    Held after = held();
    // The limit is 32 * 20 = 640 bytes. If the scripts grew by that much, the later measurement
    // becomes the starting point and 20 more rounds follow: a table that doubled stays as it is,
    // but a leak grows again. All four values are then judged over these last rounds.
    if (after.script >= before.script + 32 * rounds) {  // a table may have doubled its size, but does so only once
      before = after;
      go();
      after = held();
    }
    EXPECT_EQ(after.objects, before.objects) << each.what;
    // One descriptor lost in each round would make 20 more, well above the limit of 10. In the
    // same way a loss of 500 bytes of heap in each round reaches the limit of 10'000 below.
    EXPECT_LT(after.files, before.files + rounds / 2) << each.what << ": some connections stay open for the next request";
    EXPECT_LT(after.script, before.script + 32 * rounds) << each.what;
    EXPECT_LT(after.all, before.all + 500 * rounds) << each.what << ": lists have room for more";
  }
}

}  // namespace
}  // namespace dance
