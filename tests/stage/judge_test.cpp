// How the sample game judges: touches reach its notes through the input, and are graded by the music's time in their frame.
#include "luahost/lua_mgr.h"
#include "media/sound/sound_tools.h"
#include "packed_game.h"
#include "script.h"
#include "shows/timeline/play/playable_director.h"
#include "sound_files.h"
#include "touched_screen.h"

namespace dance {
namespace {

// Plays notes against running music and compares the grades. `note` puts an object on the screen
// and adds its chart fields to the table that the Lua judge works on; `play` sends timed touches,
// runs frames and advances the judge to the music's time. The judge's callback gathers names and
// points in `said`, which is read at the end. `SetUp` prepares camera, music player and scripts in
// that order and starts the music last, so a test adds its notes before it runs the first frame.
struct Judging : TouchedScreen {
  void SetUp() override {
    // `require` runs a module once in a Lua state. Closing the state keeps modules and globals of
    // earlier tests away, such as the `Lua.Loader.Tables` that a test below replaces.
    vm::close();
    TouchedScreen::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // Slides are measured through a camera named UICamera under "UI Root (2D)", so the camera that
    // is already there gets this name and place.
    auto& eye = *SceneObject::find("/Camera");
    eye.set_name("UICamera");
    eye.setParent(&SceneObject::create("UI Root (2D)"));
    // The player, its parents and its clip have to be complete before `SoundTools::Init`, as the
    // judge's time comes from `SoundTools`.
    auto& music = SceneObject::create("MusicPlayer", &SceneObject::create("SoundPlay", &SceneObject::create("CommonScript")));
    music.add<AudioSource>().clip = make<AudioClip>(readWav(wavFile(1000, countedSamples(9000))));
    SoundTools::Init();
    setGlobal("sample", (buildFolder().parent_path() / "sample").string());
    // The judge is given the table `notes` itself, which is why notes that `add` appends later
    // still reach it.
    const std::string failure = lua(R"(
      package.path = sample .. '/?.lua'
      require 'Lua.Common.Class'
      require 'Lua.Common.Mono'
      require 'Lua.DanceStage.Touches'
      require 'Lua.Show.BrovaTimelineMgr'
      local Judge = require 'Lua.DanceStage.Judge'
      DanceStage = {song = {Time = Host.SoundTools.GetMusicPlayTime}}
      said, notes = '', {}
      judge = Judge(notes, function(note, grade) said = said .. note.name .. grade.points end)
      function add(note, component)
        notes[#notes + 1] = note
        component.luaClass:Show(note, judge)
      end)");
    EXPECT_EQ(failure, "");
    music.component<AudioSource>()->Play();
  }

  /// Puts a note at `x` on the screen, with the fields that its chart gives it.
  static void note(const char* kind, float x, const char* chart) {
    auto& object = SceneObject::create(kind);
    object.get_transform()->set_localPosition({x, 0, 0});
    object.add<BoxCollider>().size = {20, 20, 0};
    // The global stays on the newest note's component, so a test can set the limits of a slide
    // right after this call.
    setGlobal("component", object.add(*ClassRegistry::find(kind)));
    EXPECT_EQ(lua(std::string("add({") + chart + "}, component)"), "");
  }

  struct Move {
    double time;
    void (Input::*what)(std::int64_t, Vector2);
    float x, y = 0;
    int finger = 1;
  };
  /// Plays for five seconds. Each move reaches the first frame that comes after it.
  static std::string play(int framesPerSecond, const std::vector<Move>& moves) {
    std::size_t next = 0;
    for (int frame = 1; frame < 5 * framesPerSecond; ++frame) {
      const double now = double(frame) / framesPerSecond;
      // The moves have to be sorted by time, as the loop stops at the first that is still to come.
      // Several can share a frame: at 30 frames per second the press at 4.21, the move at 4.215
      // and the release at 4.22 all reach the frame at 4.233, while at 120 they are spread over
      // those at 4.217 and 4.225.
      for (; next < moves.size() && moves[next].time <= now; ++next) {
        auto& [time, what, x, y, finger] = moves[next];
        at(what, finger, x, y);
      }
      Engine::runFrame(1. / framesPerSecond);
      // Comes after the frame, so that a touch in it reaches its note before the judge moves on to
      // that time.
      lua("judge:Advance(Host.SoundTools.GetMusicPlayTime())");
    }
    return lua("return said, judge.longest, judge:IsOver()");
  }
};

class JudgingAt : public Judging, public testing::WithParamInterface<int> {};

TEST_P(JudgingAt, GradesAreTheSameHoweverFastTheFramesAre) {
  note("DynHitEvent", -100, "name = 'exact', kind = 'Tap', time = 0.5");
  note("DynHitEvent", -60, "name = 'late', kind = 'Tap', time = 1");
  note("DynHitEvent", -20, "name = 'missed', kind = 'Tap', time = 1.3");
  note("DynHoldEvent", 20, "name = 'held', kind = 'Hold', time = 1.5, length = 0.5");
  note("DynHoldEvent", 60, "name = 'dropped', kind = 'Hold', time = 2.5, length = 0.5");
  note("DynSliderChildEvent", 100, "name = 'slid', kind = 'Slide', time = 3.5, direction = 270");
  lua("component.m_MaxDisplacement, component.m_MaxOffsetAngle = 30, 50");
  note("DynSliderChildEvent", -140, "name = 'flicked', kind = 'Slide', time = 4.2, direction = 270");
  lua("component.m_MaxDisplacement, component.m_MaxOffsetAngle = 30, 50");
  constexpr auto down = &Input::press, up = &Input::release, move = &Input::move;
  // The tap at 0.2 is 0.3 seconds early and must leave its note open. The one at 1.07 falls into
  // the frame at 1.1 or 1.075, and both have to give 70. One hold is released after its end at
  // 2.0, the other at 2.7, before 3.0. The quick slide's move covers 20 of the 30 needed, and the
  // place of its release makes it 40. The longest run is 2, as the missed and the dropped note
  // break it.
  EXPECT_EQ(play(GetParam(), {{0.2, down, -100}, {0.25, up, -100},  // too early to count
                              {0.5, down, -100}, {0.55, up, -100},
                              {1.07, down, -60}, {1.1, up, -60},
                              {1.5, down, 20},   {2.1, up, 20},
                              {2.5, down, 60},   {2.7, up, 60},
                              {3.5, down, 100},  {3.6, move, 120}, {3.7, move, 140}, {3.8, up, 140},
                              {4.21, down, -140}, {4.215, move, -120}, {4.22, up, -100}}),
            "exact100late70missed0held100dropped0slid100flicked100 2 true");
}

TEST_F(Judging, OneFingerPlaysANoteWhateverOthersDoThere) {
  note("DynHoldEvent", 0, "name = 'held', kind = 'Hold', time = 0.5, length = 1");
  note("DynSliderChildEvent", 60, "name = 'slid', kind = 'Slide', time = 2, direction = 270");
  lua("component.m_MaxDisplacement, component.m_MaxOffsetAngle = 30, 50");
  constexpr auto down = &Input::press, up = &Input::release, move = &Input::move;
  // Finger 2 presses 0.2 seconds before the hold and must not get it, or its release at 0.7 would
  // drop the note. Nor may its later touches end what finger 1 holds from 0.5 until after 1.5.
  // During the slide it comes and goes at 65, while finger 1 covers 40.
  EXPECT_EQ(play(60, {{0.3, down, 5, 0, 2}, {0.5, down, 0}, {0.7, up, 5, 0, 2},
                      {0.8, down, 5, 0, 2}, {0.9, up, 5, 0, 2}, {1.6, up, 0},
                      {2, down, 60}, {2.1, down, 65, 0, 2}, {2.2, up, 65, 0, 2}, {2.3, move, 100}, {2.4, up, 100}}),
            "held100slid100 2 true");
}

TEST_F(Judging, APauseTakesNoNoteThatIsHeld) {
  note("DynHoldEvent", 0, "name = 'held', kind = 'Hold', time = 0.5, length = 1");
  // The note lasts from 0.5 to 1.5. The release at 0.7 comes while the judge rests and doesn't
  // drop it, so at 1.4 nothing has been said and its grade is open.
  EXPECT_EQ(lua(R"(
    local note = notes[1]
    judge:Press(note, 0.5)
    judge.rests = true
    judge:Release(note, 0.7)
    judge.rests = false
    judge:Advance(1.4)
    return said, judge:Press(note, 1.4), note.grade)"), " nil nil") << "it goes on, and a finger that comes back is nothing";
  EXPECT_EQ(lua("judge:Advance(1.5) return said"), "held100");
}

TEST_F(Judging, ACallThatLiftsTheFingerTakesNoNoteThatIsHeld) {
  note("DynHoldEvent", 0, "name = 'held', kind = 'Hold', time = 0, length = 1");
  at(&Input::press, 1, 0, 0);
  Engine::runFrame(0.125);
  // The next frame adds 0.125 to the clock, so `left` is the time of the very frame that brings
  // the release.
  lua("DanceStage.song.left = Host.GameClock.realTime + 0.125");  // the game is interrupted in the next frame
  at(&Input::release, 1, 0, 0);
  Engine::runFrame(0.125);
  // The press has its grade in `touched` already, but `grade` stays nil as long as the note isn't
  // finished.
  EXPECT_EQ(lua("return notes[1].touched.points, notes[1].grade"), "100 nil");
}

// The game's clock leaves out most of a very long frame, but the music doesn't.
TEST_F(Judging, ALongFrameLeavesTheShowWithItsSong) {
  note("DynHitEvent", 0, "name = 'touched', kind = 'Tap', time = 1");
  setGlobal("director", &SceneObject::create("Director").add<PlayableDirector>());
  EXPECT_EQ(lua(R"(
    local clip, track, show = Host.TimelineClip(), Host.TimelineTrack(), Host.TimelineAsset()
    clip.duration, track.clips, show.tracks = 9, {clip}, {track}
    director.playableAsset = show
    song = {tempo = 1, beat = 0, BeatTime = function() return 1 end}
    shows = BrovaTimelineMgr.GetInstance()
    stop = shows:Play(director, song))"), "");
  constexpr double usual = 1. / 60;
  const auto frame = [](double seconds) {
    Engine::runFrame(seconds);
    // The music's time is read once and used for both, so that the judge and the show follow the
    // same moment.
    lua(R"(
      song.beat = Host.SoundTools.GetMusicPlayTime()
      judge:Advance(song.beat)
      shows:Follow(director, song))");
  };
  for (int i = 0; i < 60; ++i) frame(usual);
  at(&Input::press, 1, 0, 0);
  // Sixty usual frames bring the music to 1, when the note is due. The press arrives with a frame
  // of a whole second and is judged at 2, too late for any points. By then the note is overdue as
  // well, yet it may be graded just once.
  for (const double seconds : {1., usual, usual}) frame(seconds);
  EXPECT_EQ(lua("return said, judge:IsOver()"), "touched0 true") << "once, by the time of the frame that brought the touch";
  EXPECT_EQ(lua("return math.abs(director.time - song.beat) < 1 / 60"), "true");
  lua("stop()");
}

// A frame lasts about 33 milliseconds at 30 and about 8 at 120, so the same moves are grouped
// differently.
INSTANTIATE_TEST_SUITE_P(Frames, JudgingAt, testing::Values(30, 120));

TEST_F(Judging, ChartsMayHaveTheirNotesInAnyOrder) {
  // The replacement for the loader has to be in place before Chart is required, and it hands over
  // its text at once, so `order` is complete on return. Notes of equal time keep their order:
  // 1000, 1000 and 3000 give 2, 3, 1. The moves at 0 and 2000 then give 2, 1.
  EXPECT_EQ(lua(R"(
    local function note(time, x) return ('<I><O>%d</O><S>EAIT_Click</S><P><x>%d</x></P></I>'):format(time, x) end
    local text = '<DynInputDataArray><Mu><In><TL>9000</TL></In><Sc><T>ESectionType_Input</T><E>9000</E><B>60</B>' .. note(3000, 1) .. note(1000, 2) ..
      note(1000, 3) .. '</Sc><DD><O>2000</O><I>1</I></DD><DD><O>0</O><I>2</I></DD></Mu></DynInputDataArray>'
    package.loaded['Lua.Loader.Tables'] = {Read = function(_, arrived) arrived(text) end}
    local order = ''
    require 'Lua.DanceStage.Chart'.Open('odd', function(chart)
      for _, each in ipairs(chart.notes) do order = order .. each.x end
      for _, each in ipairs(chart.moves) do order = order .. each.id end
    end)
    return order)"), "23121");
}

}  // namespace
}  // namespace dance
