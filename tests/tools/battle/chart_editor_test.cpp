// The battle chart editor without its screen: beats and notes, the charts of a dance move, and their files.
#include "tools/battle/screen/gui_dynamic_editor.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

using Mode = ChartEditor::DanceBattleMode;
using Level = ChartEditor::AnimInputLevel;
// Drives the chart editor through its fields and methods, as its screen would, and compares what
// it keeps in memory and writes to disk. A test loads the charts of a move, chooses a mode and a
// difficulty, opens a new or stored group, adds notes on beats and saves or commits. Notes are
// kept by their time in milliseconds while they are edited, and by beat number in the stored
// chart, so the current grid joins the two. Most numbers follow from a move of 8 seconds with 16
// beats: four steps to a beat make 64 steps of 125 ms.
constexpr auto click = EActiveInputType::EAIT_Click;

// Gives every test its own folder, pointed to by the persistent path, and an editor for move 1500.
// The message box is replaced by a function that keeps its text in the Lua global `tips`, where
// save() looks for it. `folder` is declared before `path`, which is made from it.
struct ChartEditorTest : testing::Test {
  const TempFolder folder;
  const std::string path = folder / "DynDanceBattleInputData/BD_Dyn_1500_E_TxtPKG.txt";
  Shared<GUIDynamicEditor> editor = opened();

  ChartEditorTest() {
    systemFacts.persistentPath = folder.path;
    lua("tips = '' Host.replace(Host.MessageBox, 'CreateTipBox', function(_, text) tips = text end)");
  }
  ~ChartEditorTest() override {
    Engine::clear();
    vm::close();
  }

  static Shared<GUIDynamicEditor> opened(int move = 1500) {
    const auto editor = make<GUIDynamicEditor>();
    editor->m_curAnimID = move;
    editor->m_animTotalTime = 8;
    return editor;
  }
  // Leaves the group being edited before it shows the other chart's list of groups.
  void choose(Mode mode, Level level = Level::Easy) {
    editor->m_battleMode = mode;
    editor->m_animLevel = level;
    editor->set_dataGroupId(-1);
    editor->ChangeInputDataDownListState(false, true);
  }
  // The beats given here count only where the loaded chart brought no grid of its own.
  void loadAndChoose(Mode mode = Mode::V_1, int beats = 16) {
    editor->LoadSelectedAnimAllDanceBattleInputData();
    choose(mode);
    if (editor->m_beatIntTimeList.empty()) editor->SetBeatCountText(beats);
  }
  // The 0 isn't the number it will be stored under. That is given when the group is committed:
  // after groups 0, 1 and 3 it is 4.
  void newGroup() {
    editor->m_dataGroupId = 0;
    editor->m_isNewInputGroupData = true;
    editor->ChangeInputDataDownListState(true, true);
  }
  /// Goes on editing a stored group.
  void editGroup(int number) {
    editor->set_dataGroupId(-1);  // leaves a new group, if there is one
    editor->ChangeInputDataDownListState(true, true);
    editor->set_dataGroupId(number);
    Shared<Map> segments;
    editor->editBeats(editor->CopyCurEditBeatsData(at<Map>(editor->chosenData()->inputDataGroupDic, number), segments));
  }
  // Puts a note on a step of the grid. SetCurBeatInfo turns the chosen beat into its time, so it
  // has to come before the note takes its offset: beat 8 of the usual grid gives 1000. A beat can
  // take several notes.
  Shared<ActiveNoteInputData> addNote(int beat, EActiveInputType style = click) {
    editor->m_selectedBeatID = beat;
    editor->SetCurBeatInfo();
    const auto note = make<ActiveNoteInputData>();
    const auto point = make<ActiveInputPoint>();
    note->nOffset = editor->m_animCurIntTime;
    note->eStyle = style;
    note->nPointNumber = 1;
    point->x = 5, point->y = -7, point->nTime = style == EActiveInputType::EAIT_Press ? 2 : 1;
    note->vInputPoint = make<List<Shared<ActiveInputPoint>>>(std::vector{point});
    editor->AddNewEditNote(note.get());
    return note;
  }
  // The beat gets a line item first, as there is no screen here that would have made one. Such a
  // beat needs no note.
  void endSequence(int beat) {
    editor->m_beatItemDic->set_Item(beat, make<DynEditorBeatLineItem>());
    editor->m_selectedBeatID = beat;
    editor->SetCurBeatInfo();
    editor->SetCurBeatEndTagVisible();
  }
  void save(const char* tip = "舞步数据保存成功！！！") {
    editor->SaveToDisk();
    EXPECT_EQ(lua("return tips"), tip);
  }
  // A missing file reads as "nothing", so tests can compare without asking first.
  std::string stored() const { return isFile(path) ? std::string(asText(readFile(path))) : "nothing"; }
  void store(std::string_view content, char level = 'E') const {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    replaceFile(folder / "DynDanceBattleInputData/BD_Dyn_1500_" + level + "_TxtPKG.txt", asBytes(content));
  }
  /// Lists the beats of the chosen chart's groups: "0: 8 9, 1: 3".
  std::string groups() const {
    std::string text;
    for (auto& group : editor->chosenData()->srcInputData->dataGroup->items) {
      text += (text.empty() ? "" : ", ") + std::to_string(group->GroupID) + ":";
      for (auto& beat : group->beatsData->items) text += " " + std::to_string(beat->BeatID);
    }
    return text;
  }
};

// What the editor writes for a single note on beat 8 that ends its sequence. The offset is 8 × 125
// = 1000 ms. Other tests make their files from this text by replacing parts of it.
constexpr char chartOf16Beats[] =
    "\xEF\xBB\xBF<DanceBattleInputData>\r\n    <Mode>1</Mode>\r\n    <Level>0</Level>\r\n    <BeatCount>16</BeatCount>\r\n"
    "    <InputGroup>\r\n        <GroupId>0</GroupId>\r\n        <Beat>\r\n            <BeatId>8</BeatId>\r\n"
    "            <SequenceEnd>1</SequenceEnd>\r\n            <Note>\r\n                <O>1000</O>\r\n                <I>1</I>\r\n"
    "                <S>EAIT_Click</S>\r\n                <N>1</N>\r\n                <index>0</index>\r\n                <TN>0</TN>\r\n"
    "                <PN>0</PN>\r\n                <P>\r\n                    <x>5</x>\r\n                    <y>-7</y>\r\n"
    "                    <T>1</T>\r\n                    <D>0</D>\r\n                </P>\r\n            </Note>\r\n"
    "        </Beat>\r\n    </InputGroup>\r\n</DanceBattleInputData>";

TEST_F(ChartEditorTest, WritesItsChartsToTheLetter) {
  loadAndChoose();
  newGroup();
  addNote(8);
  endSequence(8);
  save();
  EXPECT_EQ(stored(), chartOf16Beats);

  // A chart whose note has all fields goes through the editor unchanged.
  std::string full = chartOf16Beats;
  // Skips the element's name and its two brackets to reach the single digit behind it, and makes
  // it 3. The editor's own notes have 0 there, so a lost value would show.
  for (const char* element : {"index", "TN", "PN"}) full.replace(full.find(std::string("<") + element) + 2 + strlen(element), 1, "3");
  store(full);
  // A new editor knows nothing but the file, so the values can't come from memory.
  editor = opened();
  loadAndChoose();
  editGroup(0);
  save();
  EXPECT_EQ(stored(), full);
}

TEST_F(ChartEditorTest, FindsBeatsByTheTimesOfTheirGrid) {
  editor->SetBeatCountText(16);
  EXPECT_EQ(editor->m_beatIntTimeList.size(), 65u);
  // 9 × 125. The list has 4 × 16 + 1 = 65 times, as both ends count.
  EXPECT_EQ(editor->m_beatIntTimeList[9], 1125);
  EXPECT_EQ(editor->m_beatIntTimeList.back(), 8000);
  // Here the steps are no whole milliseconds, for example 7300 / 28 = 260.7. The time of a chosen
  // beat must still be exactly the one in the list, since edited beats are looked up by it.
  for (const float length : {7.3f, 9.87f, 33.333f})
    for (const int beats : {7, 24, 31}) {
      editor->m_animTotalTime = length;
      editor->SetBeatCountText(beats);
      for (int i = 0; i <= 4 * beats; ++i) {
        editor->m_selectedBeatID = i;
        editor->SetCurBeatInfo();
        ASSERT_EQ(editor->m_animCurIntTime, editor->m_beatIntTimeList[std::size_t(i)]) << length << " s, beat " << i << " of " << beats;
      }
    }
  // Counts that make no grid leave an empty list, and choosing a beat must get through that too.
  for (const int none : {0, -3, 1 << 30}) {
    editor->SetBeatCountText(none);
    EXPECT_TRUE(editor->m_beatIntTimeList.empty()) << none;
    editor->SetCurBeatInfo();
  }
}

TEST_F(ChartEditorTest, NumbersTheBeatsOfEachSequence) {
  editor->SetBeatCountText(16);
  const auto fourth = addNote(4), eighth = addNote(8), last = addNote(20);
  EXPECT_EQ(std::vector({fourth->nID, eighth->nID, last->nID}), std::vector({1, 2, 3}));
  endSequence(8);
  // Beat 8 ends the first sequence, so counting starts again and the note on beat 20 goes from 3
  // to 1.
  EXPECT_EQ(last->nID, 1);
  endSequence(8);
  endSequence(12);  // a beat without notes can end a sequence, too
  EXPECT_EQ(last->nID, 1);
  // A number that no counting would give, to show which notes are counted again.
  last->nID = 9;
  const auto second = addNote(8);
  EXPECT_EQ(second->nID, 2);
  EXPECT_EQ(last->nID, 9) << "a further note renumbers up to its own beat";
  // Beat 0 is new to the group, so all are counted again: 1 for it, then 2 and 3, and after the
  // end at beat 12 the last note goes from 9 back to 1.
  addNote(0);
  EXPECT_EQ(std::vector({fourth->nID, second->nID, last->nID}), std::vector({2, 3, 1}));
}

TEST_F(ChartEditorTest, SplitsAGroupIntoItsSequences) {
  // Sequences are numbered from 1, and 0 repeats the first. In the first case beat 4 is a sequence
  // of its own at 500, beats 8 and 12 make 1000 to 1500, and the open rest from beat 16 runs to
  // the end of the move at 8000. After a closed last sequence the end alone remains, unless the
  // sequence already reaches it. Without beats there are no segments.
  const struct {
    std::vector<int> beats, ends;
    const char* segments;
  } cases[] = {{{4, 8, 12, 16}, {4, 12}, "0: 500, 1: 500, 2: 1000 1500, 3: 2000 8000"},
               {{4}, {}, "0: 500 8000, 1: 500 8000"},
               {{4, 64}, {64}, "0: 500 8000, 1: 500 8000"},
               {{4}, {4}, "0: 500, 1: 500, 2: 8000"},
               {{}, {}, ""}};
  for (auto& each : cases) {
    editor = opened();
    editor->SetBeatCountText(16);
    for (const int beat : each.beats) addNote(beat);
    for (const int beat : each.ends) endSequence(beat);
    Shared<Map> segments;
    editor->CopyCurEditBeatsData(editor->m_curEditBeatsDataDic, segments);
    std::string text;
    for (auto& [number, times] : entries<List<int>>(segments)) {
      text += (text.empty() ? "" : ", ") + std::to_string(number) + ":";
      for (const int time : times->items) text += " " + std::to_string(time);
    }
    EXPECT_EQ(text, each.segments);
  }
}

// All modes of a difficulty share one file.
TEST_F(ChartEditorTest, KeepsTheChartOfAnotherMode) {
  loadAndChoose();
  newGroup();
  addNote(8);
  save();
  const auto first = stored();
  choose(Mode::V_2);
  newGroup();
  addNote(4);
  save();
  EXPECT_NE(stored().find("<Mode>2</Mode>"), std::string::npos);
  // The chart of the other mode is put aside under a numbered name, BD_Dyn_1500_E_TxtPKG.1.txt,
  // before the file is written over.
  const auto copy = std::filesystem::path(path).replace_extension("1.txt");
  ASSERT_TRUE(isFile(copy));
  EXPECT_EQ(asText(readFile(copy)), first);
  editGroup(0);
  addNote(12);
  save();
  EXPECT_FALSE(isFile(std::filesystem::path(path).replace_extension("2.txt"))) << "its own chart needs no copy";
}

// A game's scripts may load the move again after a save, though the sample's don't. Files are always loaded for the first mode.
TEST_F(ChartEditorTest, GoesOnWithWhatWasSaved) {
  // The file claims mode 3, yet its group shows up in the first mode, next to the new one. The
  // second mode starts without groups.
  std::string marked = chartOf16Beats;
  marked.replace(marked.find("<Mode>") + 6, 1, "3");
  store(marked);
  auto& button = SceneObject::create("Button").add<MonoToScriptBase>();
  for (const auto mode : {Mode::V_1, Mode::V_2}) {
    editor = opened();
    // The refresh after a save needs these three to be there. One button does for all of them.
    editor->m_CurrentSelectAnimItem = editor->m_CurrentMode = editor->m_CurrentLevel = &button;
    loadAndChoose(mode);
    newGroup();
    addNote(4);
    save();
    const auto all = groups();
    EXPECT_EQ(all, mode == Mode::V_1 ? "0: 8, 1: 4" : "0: 4");
    EXPECT_TRUE(editor->m_isAnimLoading);
    // Does what scripts would do to load the move again: forget the edits, drop the grid, load,
    // and let the refresh bring back the mode and the group with its one beat.
    editor->ResetAnimEditData();
    editor->SetBeatCountText(0);
    editor->LoadSelectedAnimAllDanceBattleInputData();
    editor->RefreshSaveDate_Update();
    EXPECT_EQ(editor->m_battleMode, mode);
    EXPECT_EQ(editor->m_curEditBeatsDataDic->get_Count(), 1);
    save();
    // The group is still known by its number after loading, so a second save replaces it and adds
    // none.
    EXPECT_EQ(groups(), all);
  }
}

TEST_F(ChartEditorTest, TakesNoChartToAnotherMove) {
  for (const auto mode : {Mode::V_1, Mode::V_2}) {
    editor = opened();
    loadAndChoose(mode);
    newGroup();
    addNote(8);
    save();
    editor->m_curAnimID = 1501;
    editor->ResetAnimEditData();
    // Without dropping the grid, loadAndChoose would keep the 16 beats and not take the 8 meant
    // for this move.
    editor->SetBeatCountText(0);
    loadAndChoose(mode, 8);
    newGroup();
    addNote(2);
    editor->ConvertToNoteInputData();
    EXPECT_EQ(groups(), "0: 2");
  }
}

TEST_F(ChartEditorTest, CommitsEachGroupUnderItsNumber) {
  loadAndChoose();
  newGroup();
  addNote(8);
  save();
  newGroup();
  addNote(9);
  save();
  editGroup(0);
  addNote(6);
  editor->ConvertToNoteInputData();
  EXPECT_EQ(groups(), "0: 6 8, 1: 9");
  // The beats being edited are still 6 and 8, and now go under the number 3 as well. Group 0 keeps
  // its own.
  editor->set_dataGroupId(3);  // a group that the chart doesn't have
  editor->ConvertToNoteInputData();
  newGroup();
  editor->ConvertToNoteInputData();
  EXPECT_EQ(groups(), "0: 6 8, 1: 9, 3: 6 8, 4:");

  // On a finer grid, all beats keep their times.
  editGroup(1);
  // Twice as many beats double the numbers in all groups, not just in the one being edited: beat 9
  // of 16 is beat 18 of 32, both at 1125 ms.
  editor->SetBeatCountText(32);
  editor->ConvertToNoteInputData();
  EXPECT_EQ(groups(), "0: 12 16, 1: 18, 3: 12 16, 4:");
  const HeardLog log;
  // With no grid the notes can't be given beats. Converting then fails as a whole and leaves the
  // chart as it was.
  editor->SetBeatCountText(0);
  EXPECT_FALSE(editor->ConvertToNoteInputData());
  EXPECT_TRUE(log.has("have no place"));
  EXPECT_EQ(groups(), "0: 12 16, 1: 18, 3: 12 16, 4:");
}

TEST_F(ChartEditorTest, TellsWhyItCannotSave) {
  save("请先选择斗舞模式！！！");
  editor->m_battleMode = Mode::V_1;
  save("请先选择斗舞难度！！！");
  editor->m_animLevel = Level::Easy;
  save("没有数据保存！！！");
  // There are still no data either, so this tip shows that the move is asked for before the data.
  editor->m_curAnimID = 0;
  save("请先选择舞步！！！");
  editor->m_curAnimID = 1500;

  loadAndChoose();
  newGroup();
  // Refers into the note that the editor keeps, so setting it below changes what the next save
  // would write.
  float& time = addNote(8)->vInputPoint->items[0]->nTime;
  const std::string place = folder / "DynDanceBattleInputData";
  replaceFile(place, {});  // a file stands where the folder should
  const HeardLog log;
  save("文件可能被占用请稍后再尝试保存！！！");
  EXPECT_TRUE(log.has(place)) << log.lines;
  // A failed save must not lose the edits, or there would be nothing to try again with.
  EXPECT_EQ(editor->m_curEditBeatsDataDic->get_Count(), 1);
  std::filesystem::remove(place);
  time = INFINITY;  // no reader would take the file
  save("文件可能被占用请稍后再尝试保存！！！");
  EXPECT_EQ(stored(), "nothing");
  time = 1;
  save();
  EXPECT_EQ(groups(), "0: 8") << "the second try adds no second group";
}

// Whenever the client is killed, the file holds a complete chart: the last one or the one before.
TEST_F(ChartEditorTest, IsKilledWhileItSaves) {
  loadAndChoose();
  newGroup();
  // Many notes make a large file, which gives the kills below more time to fall into the middle of
  // a save.
  for (int i = 0; i < 500; ++i) addNote(i % 64);
  save();
  editGroup(0);
  const auto point = addNote(8)->vInputPoint->items[0];
  // Two charts that differ in one coordinate, so whatever is left on disk can be told to be the
  // one or the other.
  std::string charts[2];
  for (const int i : {0, 1}) {
    point->x = i;
    save();
    charts[i] = stored();
  }
  ASSERT_NE(charts[0], charts[1]);
  // The kills come from 10 ms to 10 + 19 × 1.7 = 42.3 ms after the fork, to hit different steps of
  // a save.
  for (int moment = 0; moment < 20; ++moment) {
    const pid_t client = ::fork();
    // Runs in the child alone, where fork returned 0. It saves the two charts in turn without end,
    // until the signal comes.
    for (int i = 0; !client; ++i) {
      point->x = i % 2;
      editor->SaveToDisk();
    }
    ::usleep(useconds_t(10'000 + 1700 * moment));
    ::kill(client, SIGKILL);
    ::waitpid(client, nullptr, 0);
    const auto left = stored();
    ASSERT_TRUE(left == charts[0] || left == charts[1]) << left.size();
  }
  // The child changed its own copy of the point, so here x is still 1. What a killed save left
  // behind must not hinder this one.
  save();
  EXPECT_EQ(stored(), charts[1]);
}

TEST_F(ChartEditorTest, ShowsEachChartOnItsOwnGrid) {
  store(chartOf16Beats);
  std::string other = chartOf16Beats;
  other.replace(other.find(">16<"), 4, ">4<");
  // The text still says level 0. The letter in the file's name is what makes it the chart of the
  // normal difficulty.
  store(other, 'N');
  loadAndChoose();
  EXPECT_EQ(editor->m_beatIntTimeList.size(), 65u);
  choose(Mode::V_1, Level::Normal);
  EXPECT_EQ(editor->m_beatIntTimeList.size(), 17u);
  editGroup(0);
  // Four beats over 8 seconds make steps of 500 ms, so beat 8 lies at 4000 here. The beat number
  // decides, not the note's stored offset of 1000.
  EXPECT_TRUE(at<EditBeat>(editor->m_curEditBeatsDataDic, 4000));
}

TEST_F(ChartEditorTest, TakesAllNotesToAnotherGrid) {
  loadAndChoose();
  for (const int beat : {2, 9}) {
    newGroup();
    addNote(beat);
    save();
  }
  editGroup(1);
  // Seven beats make 28 steps of 285.7 ms. The note at 250 goes to step 1 and the one at 1125 to
  // step 4, with their times cut to 285 and 1142. Group 0 moves too, though group 1 is being
  // edited.
  editor->SetBeatCountText(7);
  save();
  for (const auto& [group, time] : {std::pair(0, 285), std::pair(1, 1142)}) {
    editGroup(group);
    const auto beat = at<EditBeat>(editor->m_curEditBeatsDataDic, time);
    ASSERT_TRUE(beat) << "group " << group << " is not to be seen";
    EXPECT_EQ(beat->notes().front()->inputData->nOffset, time);
  }

  // On a coarser grid, two beats of a group can become one.
  editor->SetBeatCountText(16);
  newGroup();
  // On half as many beats, 8 and 9 both become 4, and 24 and 25 both become 12. The ends at 16, 20
  // and 24 become 8, 10 and 12, so the counting starts again at 10, 12 and 14. Notes that now
  // share a beat share its number.
  for (const int beat : {8, 9, 12, 20, 24, 25, 28}) addNote(beat);
  for (const int beat : {16, 20, 24}) endSequence(beat);
  save();
  editGroup(0);
  editor->SetBeatCountText(8);
  save();
  std::string numbers;
  for (auto& beat : itemsOf(editor->chosenData()->srcInputData->dataGroup->items.back()->beatsData))
    for (auto& note : itemsOf(beat->notesData)) numbers += std::to_string(beat->BeatID) + ":" + std::to_string(note->nID) + " ";
  EXPECT_EQ(numbers, "4:1 4:1 6:2 10:1 12:1 12:1 14:1 ");
}

TEST_F(ChartEditorTest, ScriptsMayDropWhatIsBeingRead) {
  store(chartOf16Beats);
  setGlobal("editor", Any(editor.get()));
  // The replaced constructor runs while the editor is making notes from a stored chart. It drops
  // that chart's data and collects garbage, so the editor has to hold on to what it is still
  // reading. The key 1_0 stands for mode 1 and level 0.
  EXPECT_EQ(lua(R"(
    Host.replace(Host.GUIDynamicEditor, {})
    Host.replace(Host.GUIDynamicEditor.EditNote, '.ctor', function()
      Host.replace(Host.GUIDynamicEditor.EditNote, '.ctor', nil)  -- once
      local data = editor.m_danceModeDataDic:get_Item('1_0')
      data.srcInputData.dataGroup[0].beatsData[0].notesData = nil
      data.srcInputData = nil
      collectgarbage()
    end))"), "");
  editor->LoadSelectedAnimAllDanceBattleInputData();
  choose(Mode::V_1);
  editGroup(0);
  EXPECT_EQ(at<EditBeat>(editor->m_curEditBeatsDataDic, 1000)->notes().size(), 1u);
}

TEST_F(ChartEditorTest, ReadsWhatItCanOfDamagedFiles) {
  const auto with = [](std::string_view from, std::string_view to) {
    // Replaces the first place where the text occurs, so >8< is the beat's number and >16< the
    // count of beats.
    std::string chart = chartOf16Beats;
    return chart.replace(chart.find(from), from.size(), to);
  };
  // The cases are a file cut short, a word for a number, an unknown style, two counts that make no
  // grid, and beats outside it. With 16 beats the last one is 64, so 65 is the first that has no
  // place.
  const struct {
    std::string chart;
    const char* said;
  } cases[] = {{std::string(chartOf16Beats).substr(0, 300), "BD_Dyn_1500_E_TxtPKG.txt"},
               {with("<O>1000", "<O>x"), "\"x\" is no"},
               {with("EAIT_Click", "EAIT_Clock"), "EAIT_Clock"},
               {with(">16<", ">0<"), "no grid of 0 beats"},
               {with(">16<", ">2000000000<"), "no grid of 2000000000 beats"},
               {with(">8<", ">65<"), "has a beat 65"},
               {with(">8<", ">-1<"), "has a beat -1"}};
  // An intact chart for the highest difficulty, which has to load whatever is wrong with the easy
  // one.
  store(chartOf16Beats, 'H');
  for (auto& each : cases) {
    store(each.chart);
    editor = opened();
    HeardLog log;
    // A damaged file may be reported in the log or by an exception. Both texts are searched.
    try {
      editor->LoadSelectedAnimAllDanceBattleInputData();
    } catch (const std::exception& failure) {
      log.lines += failure.what();
    }
    EXPECT_TRUE(log.has(each.said)) << log.lines;
    choose(Mode::V_1, Level::Difficult);
    EXPECT_EQ(groups(), "0: 8") << "the others are loaded";
  }
  // A sequence ends where the value is 1. Another number is read without complaint and means no
  // end.
  store(with("SequenceEnd>1", "SequenceEnd>2"));
  editor = opened();
  loadAndChoose();
  editGroup(0);
  EXPECT_FALSE(at<EditBeat>(editor->m_curEditBeatsDataDic, 1000)->isSequenceEnd);
}

}  // namespace
}  // namespace dance
