// The dance preview: two dancers who follow a line in a file.
#include "data/messages/client_thrift_serialize.h"
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "packed_game.h"
#include "script.h"
#include "temp_folder.h"
#include "tools/preview/player/dance_editor_script.h"
#include "zipped.h"

namespace dance {
namespace {

constexpr int never = DanceEditorScript::never;

/// A preview whose folder has two dances of a second each, which begin at 100 and at 1100 milliseconds. Their clips last two
/// seconds, and move the dancer's arm from 0 to 10 and from 10 to 20.
struct DancePreview : testing::Test {
  void SetUp() override {
    // The clock and the system facts are global, so what an earlier test left in them has to go.
    gameClock = {};
    // The package folder and EditerData lie side by side in the temporary folder.
    systemFacts.dataPath = folder / "package";
    for (const char* each : {"DanceData", "AnimationBundle"}) std::filesystem::create_directories(data + each);
    const auto rows = make<List<Any>>();
    for (const int id : {1, 2}) {
      const auto row = make<CommonAnimList>();
      row->set<"M_wId">(id);
      row->set<"M_szMale">("dance" + std::to_string(id));
      rows->Add(row);
      // Clip 1 moves from 0 to 10 and clip 2 from 10 to 20, so the arm's place tells which dance
      // is playing and how far it is.
      storeClip("dance" + std::to_string(id), 10 * (id - 1), 10 * id);
      // The clips that lead over hold the arm at -1 or -2. No dance goes below zero, so a negative
      // place can come from these alone.
      storeClip("dance" + std::to_string(id) + "_ff", -id, -id);
    }
    const auto table = make<CommonAnimListArray>();
    table->set<"VCommonAnimList">(rows);
    store("DanceData/ActionList_TxtPKG.bytes", asText(*MusicCodec::ClientThriftSerialize::Serialize(table)));
    // The first dance ends at 100 + 1000 = 1100, just where the second begins.
    storeChart("<DD><O>100</O><T>1000</T><I>1</I></DD><DD><O>1100</O><T>1000</T><I>2</I></DD>");
    boy.add<Animation>();
    player = &SceneObject::create("Preview").add<DanceEditorScript>();
  }
  // The dancer, its arm and the player are gone after the clear, so the references to them mustn't
  // be used any more.
  void TearDown() override {
    Engine::clear();
    systemFacts.dataPath.clear();
  }

  void store(const std::string& file, std::string_view text) { replaceFile(data + file, asBytes(text)); }
  void storeChart(const std::string& dances) {
    store("DanceData/DynamicMusicData_TxtPKG.txt",
          "<DanceEditorInputDataArray><Mu><In><Id>1</Id></In>" + dances + "</Mu></DanceEditorInputDataArray>");
  }
  void storeClip(const std::string& name, int from, int to) {
    // A key is a time in seconds followed by a place. The second key at 2 makes the clip twice as
    // long as its dance in the chart.
    const std::string keys = "[[0, " + std::to_string(from) + ", 0, 0], [2, " + std::to_string(to) + ", 0, 0]]";
    const Bytes bundle = zipped({{name + ".record", R"({"class": "AnimationClip", "name": "x", "tracks": [
      {"class": "AnimationTrack", "path": "Arm", "moves": "Position", "keys": )" + keys + "}]}"}});
    store("AnimationBundle/" + name + ".bytes", asText(bundle));
  }
  /// Writes the tool's line, and runs some frames.
  void follow(int time, bool paused = false, int frames = 1) {
    // The first number counts up, so no two lines are the same, even if time, song and pause are.
    store("DanceData/DanceEditor.ini", std::to_string(++version) + "\t" + std::to_string(time) + "\t" + std::to_string(song) + "\t" +
                                           std::to_string(paused) + "\r\n");
    // A frame lasts 10 milliseconds, the same as the steps of time in the tests' loops, so the
    // tool's time and the engine's clock advance together.
    for (int i = 0; i < frames; ++i) Engine::runFrame(0.01);
  }
  /// Waits until all clips are loaded, and then once more, because the first line makes the player read the chart again.
  void load() {
    for (int lines = 0; lines < 2; ++lines) {
      follow(0);
      // Goes on while clips are outstanding or the chart's dances aren't known yet. The limit lets
      // a load that never ends fail the test instead of hanging it.
      for (int i = 0; i < 1000 && (player->m_bundleCount > 0 || player->m_danceIdArr.empty()); ++i) {
        Engine::runFrame(0.001);
        // Frames alone take hardly any real time, so the loading is given some here.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
    }
  }
  /// Returns how far the arm has moved after that fraction of its clip, which starts and ends slowly.
  static float way(float part) { return 10 * part * part * (3 - 2 * part); }
  float x() const { return arm.get_transform()->get_localPosition().x; }

  TempFolder folder;
  // Ends with a slash, because file names are appended to it directly.
  const std::string data = folder / "EditerData/";
  SceneObject& boy = SceneObject::create("Nude_Boy_AllBone");
  SceneObject& arm = SceneObject::create("Arm", &boy);
  DanceEditorScript* player;
  int version = 0, song = 5;
};

TEST_F(DancePreview, DancesLastAsLongAsTheChartSays) {
  load();
  // The last line says 800, which is 700 of the dance's 1000 milliseconds. At part 0.7 the arm is
  // at 10 * 0.49 * 1.6 = 7.84.
  for (int time = 110; time < 810; time += 10) follow(time);
  EXPECT_NEAR(x(), way(0.7f), 0.3) << "the clip plays at twice its speed";
  for (int time = 850; time < 1100; time += 10) follow(time);
  EXPECT_LT(x(), 0) << "leads over to the next dance";
  // Ends at 1800, again 0.7 into the dance, so the arm should be at 17.84.
  for (int time = 1110; time < 1810; time += 10) follow(time);
  EXPECT_NEAR(x(), 10 + way(0.7f), 0.3);
}

TEST_F(DancePreview, TheFirstDanceMayBeginWithTheSong) {
  // Takes the place of the chart from SetUp before the first frame runs.
  storeChart("<DD><O>0</O><T>1000</T><I>1</I></DD>");
  load();
  for (int time = 10; time < 710; time += 10) follow(time);
  EXPECT_NEAR(x(), way(0.7f), 0.3);
}

TEST_F(DancePreview, ADanceThatComesAgainBeginsAnew) {
  storeChart("<DD><O>100</O><T>1000</T><I>1</I></DD><DD><O>1100</O><T>1000</T><I>1</I></DD>");
  // Without this clip nothing leads over, so the dance is followed directly by itself.
  std::filesystem::remove(data + "AnimationBundle/dance1_ff.bytes");
  load();
  for (int time = 150; time < 1810; time += 10) follow(time);  // the dance starts late, and isn't over when it comes again
  // Had the first round simply gone on, the arm would be at the clip's end, 10. Begun anew at 1100
  // it is 0.7 on its way, at 7.84.
  EXPECT_NEAR(x(), way(0.7f), 0.3);
}

TEST_F(DancePreview, PausesShowTheMomentAndDancesStartAtTheirBeginningOnly) {
  load();
  // 1600 is halfway through the second dance: 10 + 5. 350 is a quarter into the first: 10 * 0.0625
  // * 2.5 = 1.56. The second step goes back in time, and during the five frames the arm must stay
  // where it is.
  for (auto [time, place] : {std::pair(1600, 15.f), {350, way(0.25f)}}) {
    follow(time, true, 5);
    EXPECT_NEAR(x(), place, 0.3) << time;
  }
  // 1500 lies 400 milliseconds into the second dance. The player takes it as the current dance but
  // doesn't start its clip, so the arm stays where the pause had put it.
  follow(1500, false, 30);
  EXPECT_NEAR(x(), way(0.25f), 0.3) << "in the midst of a dance";
  EXPECT_EQ(player->m_curDance, 1);
}

TEST_F(DancePreview, AnotherSongBringsItsChart) {
  load();
  // A length of 0 gives no speed to fit the clip to. The id 3 is in no row of the table of clips.
  storeChart("<DD><O>50</O><T>0</T><I>2</I></DD><DD><O>3000</O><T>1000</T><I>3</I></DD>");
  // The other song number in the line makes the player read the chart file again.
  song = 6;
  load();
  // A hundred frames are one second, half of the two-second clip, which puts the arm at 10 + 5.
  follow(60, false, 100);
  EXPECT_NEAR(x(), 15, 0.5) << "no length: the clip's own speed";
}

TEST_F(DancePreview, MissingClipsAreNamedAndTheRestGoesOn) {
  std::filesystem::remove(data + "AnimationBundle/dance1.bytes");
  // One clip is absent and another is there but unreadable, and neither may stop the rest.
  store("AnimationBundle/dance2_ff.bytes", "no bundle");
  const HeardLog log;
  load();
  EXPECT_TRUE(log.has("AnimationBundle/dance1.bytes")) << log.lines;
  // Failed clips are counted off like loaded ones, otherwise a wait for this count would not end.
  EXPECT_EQ(player->m_bundleCount, 0);
  // Half a second at twice the speed is the middle of clip 2, well above its start at 10.
  follow(1110, false, 50);
  EXPECT_GT(x(), 10);
}

TEST_F(DancePreview, TwoEndingsFollowTheDances) {
  lua("Host.replace(Host.DanceEditorScript, 'refreshUI')");
  storeChart("<DD><O>100</O><T>200</T><I>4</I></DD><DD><O>300</O><T>400</T><I>5</I></DD>"
             "<ED><T>60</T><I>8</I></ED><ED><T>50</T><I>7</I></ED>");
  Engine::runFrame(0.01);
  // Positions 0 and 1 are the chart's dances. The endings begin where the last dance stops, 300 +
  // 400 = 700, and then its length later, 1100. Both take time and id from the first ED. Positions
  // before and after these have no dance.
  const struct { int position, offset, time, id; } cases[] = {
      {-1, never, never, -1}, {0, 100, 200, 4}, {1, 300, 400, 5}, {2, 700, 60, 8}, {3, 1100, 60, 8}, {4, never, never, -1}};
  for (auto& [position, offset, time, id] : cases) {
    EXPECT_EQ(player->getDanceOffsetByIndex(position), offset) << position;
    EXPECT_EQ(player->getDanceTimeByIndex(position), time) << position;
    EXPECT_EQ(player->getDanceIdByIndex(position), id) << position;
  }
  EXPECT_EQ(player->getDanceOffsetByIndex(0, 1), never) << "there is no second list";
  // The replacement drops the chart in the middle of the question for the time, so the chart must
  // be looked at again afterwards. With it, position 2 would give 60.
  lua("Host.replace(Host.DanceEditorScript, 'getDanceByIndex', function(player) player.m_dynInputArr = nil end)");
  EXPECT_EQ(player->getDanceTimeByIndex(2), never) << "a script has dropped the chart meanwhile";
  // Takes the replacement away again, so that later tests get the real method.
  lua("Host.replace(Host.DanceEditorScript, 'getDanceByIndex')");
}

TEST_F(DancePreview, LinesOfTheToolMayBeOdd) {
  lua("Host.replace(Host.DanceEditorScript, 'refreshUI')");
  setGlobal("player", player);
  Engine::runFrame(0.01);
  // The same player reads all lines in turn. Blanks, a plus sign and a surplus field do no harm. A
  // time that is no number counts as 0 and the song is still taken, but with a field too few the
  // time is -1 and the song 0.
  const struct { const char *line, *time, *song; } cases[] = {
      {"", "-1", "-1"}, {"7\t250\t3\t0", "250", "3"}, {" 8 \t+250\t4\t1\t9\r\n", "250", "4"},
      {"9\tsoon\t5\t0", "0", "5"}, {"9\t250\t6", "-1", "0"}};
  for (auto& [line, time, song] : cases) {
    store("DanceData/DanceEditor.ini", line);
    EXPECT_EQ(lua("return player:readDanceIni(), player.m_nCurMusicNumber"), time + std::string(" ") + song) << line;
  }
}

TEST(SamplePreview, DancesWithEveryClipThatItsChartNames) {
  // This folder is in memory on Linux, so the packed sample never goes to a disk.
  const TempFolder folder("/dev/shm");
  const auto sample = buildFolder().parent_path() / "sample";
  pack({"--package", folder / "package", "--preview", folder / "EditerData", sample});
  ::unsetenv("DISPLAY");
  ::unsetenv("WAYLAND_DISPLAY");
  // The client inherits an environment without either display variable, so the test doesn't depend
  // on a desktop.
  Program client("client", {"--platform", "linux", "--package", folder / "package/", "--data", folder / "data",
                            "--scene", "DancePreview"});
  EXPECT_TRUE(client.says("Cur Index : 2")) << client.output();
  // Taken after the wait, so it holds all that was logged until index 2 was reached.
  const std::string log = client.output();
  // A clip that fails to load is logged with its path, so the mere name of a bundle folder is a
  // sign of trouble.
  for (const char* fault : {"Exception", "AnimationBundle", "CameraBundle"}) EXPECT_EQ(log.find(fault), log.npos) << log;
}

}  // namespace
}  // namespace dance
