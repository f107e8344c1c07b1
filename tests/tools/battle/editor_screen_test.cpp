// The battle chart editor's screen: what its buttons ask for and do, where notes go, and which of them are shown.
#include <fstream>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "packed_game.h"
#include "script.h"
#include "stage/chart/xml_obj_deserializer.h"
#include "temp_folder.h"
#include "tools/battle/screen/gui_dynamic_editor.h"
#include "ui/text/label/ui_label.h"

namespace dance {
namespace {

// The editor on a screen of 320 by 180, with recorders in place of the scripts' side. Handlers are
// kept in functions by their names, message boxes add to tips, and heard logs the other calls in
// their order: + or - with a note's time in milliseconds when a note is added or disposed of, else
// a word and the argument.
struct EditorScreen : testing::Test {
  EditorScreen() {
    systemFacts.screenWidth = 320;
    systemFacts.screenHeight = 180;
    // The recorders must stand before the editor is made, because making it registers the handlers
    // that click looks up by name.
    lua(R"(
      functions, tips, heard = {}, '', ''
      Host.replace(Host.MonoToScript, 'RegisterFunction', function(_, name, handler) functions[name] = handler return true end)
      Host.replace(Host.MessageBox, 'CreateTipBox', function(_, text) tips = tips .. text end)
      local function hear(name) return function(_, what) heard = heard .. name .. tostring(what) .. ' ' end end
      Host.replace(Host.GUIDynamicEditor, {
        AddNewEditNoteToList = function(_, note) heard = heard .. '+' .. note.beatIntTime .. ' ' end,
        SetAnimDownListVisible = hear 'dances ', SetInputDataDownListVisible = hear 'groups ', ChangeModeBySex = hear 'sex ',
        SetNoteInputSettingPanelVisible = hear 'settings '})
      Host.replace(Host.GUIDynamicEditor.EditNote, 'Dispose', function(note) heard = heard .. '-' .. note.beatIntTime .. ' ' end)
    )");
    editor = make<GUIDynamicEditor>();
    setGlobal("button", &button);
    setGlobal("editor", editor.get());
  }
  // The editor is released while the scene and the scripts still exist, and the scripts are closed
  // last.
  ~EditorScreen() override {
    editor = nullptr;
    Engine::clear();
    vm::close();
  }
  /// Clicks, and returns what the author is told.
  std::string click(const std::string& name) { return lua("tips = '' functions['" + name + "'](button) return tips"); }
  // The row travels in the button's first parameter, where the handler looks for it:
  // click("ProgressBeatPoint", 4) calls GUIDynamicEditor.ClickProgressBeatPoint with 4.
  std::string click(const std::string& name, int row) {
    button.SetProgramParam1(row);
    return click("GUIDynamicEditor.Click" + name);
  }
  // Empties the log as well, so that the next look at it sees only what was called since.
  static std::string take() { return lua("local all = heard heard = '' return all"); }

  /// Opens a move of 8 seconds with 16 beats, and begins a new group.
  void open() {
    // Each beat has four steps, so 16 beats make 64 steps in 8000 ms and one beat ID is worth 125
    // ms: ID 4 lies at 500, ID 20 at 2500.
    editor->m_curAnimID = 1500;
    editor->m_animTotalTime = 8;
    editor->ResetAllModeDataDic();
    editor->SetBeatCountText(16);
    // The one button stands in for the mode's and the level's button, so both get number 1.
    button.Param1 = "1";
    EXPECT_EQ(click("GUIDynamicEditor.ClickModeBtn") + click("GUIDynamicEditor.ClickLevelBtn"), "");
    EXPECT_EQ(click("GUIDynamicEditor.ClickInputDataCreateNew"), "");
  }
  // SetCurBeatInfo turns the selected beat into a time, which serves both as the note's offset and
  // as the key of its beat: beat 8 is found under 1000. The end can be marked only after
  // AddNewEditNote, since the entry doesn't exist before.
  void addNote(int beat, bool isEnd = false) {
    editor->m_selectedBeatID = beat;
    editor->SetCurBeatInfo();
    const auto note = make<ActiveNoteInputData>();
    note->nOffset = editor->m_animCurIntTime;
    note->eStyle = EActiveInputType::EAIT_Press;
    note->vInputPoint = make<List<Shared<ActiveInputPoint>>>(std::vector{make<ActiveInputPoint>()});
    editor->AddNewEditNote(note.get());
    at<EditBeat>(editor->m_curEditBeatsDataDic, note->nOffset)->isSequenceEnd = isEnd;
  }

  // The initializer runs before the constructor's body, which hands the button to the scripts.
  // Handlers get it as their only argument.
  MonoToScriptNoParamEvent& button = SceneObject::create("Button").add<MonoToScriptNoParamEvent>();
  Shared<GUIDynamicEditor> editor;
};

TEST_F(EditorScreen, AsksForWhatIsMissing) {
  // The order counts: each state up to Chosen has all that the states before it have, which the
  // comparisons below rely on, and its number is the index into a case's tips.
  enum { Nothing, Dance, Charts, Chosen, Playing };
  constexpr const char *noDance = "没有舞步动作", *noDance2 = "没有舞步动作！！！", *noCharts = "没有舞步数据！！！", *plays = "舞步播放中！！！",
                       *noBeat = "没有选择节拍点！！！", *noMode = "请先选择 斗舞模式 和 难度！！！", *noGroup = "选择舞步输入数据";
  // A case needs five tips, one for each state. They are compared whole, so the variants with and
  // without exclamation marks are different answers.
  const struct {
    const char* button;
    std::vector<const char*> tips;  // for each state from Nothing to Playing
  } cases[] = {{"GUIDynamicEditor.ClickAnimDropDownList", {"", "", "", "", plays}},
               {"GUIDynamicEditor.ClickInputDataDownList", {noDance2, noMode, noMode, "", plays}},
               {"GUIDynamicEditor.ClickInputDataCreateNew", {noCharts, noCharts, "", "", ""}},
               {"GUIDynamicEditor.ClickSexBtn", {"", "", "", "", plays}},
               {"DynamicEditor.SlideNode", {noDance, noCharts, "", "", ""}},
               {"DynamicEditor.ClickNotePanel", {"", "", "", "", ""}},  // no finger touches the panel
               {"GUIDynamicEditor.ClickAnimPlayBtn", {noDance, noCharts, "", "", ""}},
               {"GUIDynamicEditor.ClickProgressBeatPoint", {noDance, noGroup, noGroup, noGroup, noGroup}},
               {"GUIDynamicEditor.ClickBeatCountBtn", {noDance2, noCharts, "", "", plays}},
               {"GUIDynamicEditor.ClickBeatListCheckBox", {noDance2, noBeat, noBeat, noBeat, noBeat}},
               {"GUIDynamicEditor.ClickNoteInputSettingOKBtn", {"输入错误！！！", "输入错误！！！", "输入错误！！！", "输入错误！！！", "输入错误！！！"}},
               {"GUIDynamicEditor.ClickSaveBtn", {noCharts, noCharts, "请先选择斗舞模式！！！", "没有数据保存！！！", plays}}};
  for (auto& each : cases)
    for (int there = Nothing; there <= Playing; ++there) {
      // A new editor for each state keeps a click from changing what the next one finds.
      editor = make<GUIDynamicEditor>();
      if (there >= Dance) editor->m_curAnimID = 1500;
      if (there >= Charts) editor->ResetAllModeDataDic();
      if (there >= Chosen) editor->m_battleMode = ChartEditor::DanceBattleMode::V_1, editor->m_animLevel = ChartEditor::AnimInputLevel::Easy;
      editor->m_isAnimPlaying = there == Playing;
      if (there == Chosen && std::string(each.button).ends_with("SaveBtn")) continue;  // would really save
      EXPECT_EQ(click(each.button), each.tips[std::size_t(there)]) << each.button << " " << there;
    }
}

TEST_F(EditorScreen, OffersTheDancesOfItsRange) {
  // A preloaded module is what require returns as long as the real one hasn't been loaded, so this
  // must come before the list is built. The table has gaps, being keyed by dance ID.
  lua(R"(
    package.preload['Lua.Loader.LuaClassMgr'] = function()
      LuaClassMgr = {GetDataLoader = function() return {GetAnimDataTable = function()
        local all = {}
        for _, id in ipairs {1398, 1399, 2000, 2001} do all[id] = Host.CommonAnimList() all[id].M_wId = id all[id].M_szMale = 'm' .. id end
        return all
      end} end}
      return LuaClassMgr
    end)");
  editor->InitDanceAnimDataList();
  // Two of the four IDs stay and 2000 is the second of them. A bound that let in one more would
  // change the size.
  ASSERT_EQ(editor->m_danceAnimDataList.size(), 2u);
  // The row's text is written to a child that is found by the name InfoLabel. It joins the ID and
  // the name with a comma.
  auto& label = SceneObject::create("InfoLabel", &button.owner()).add<UILabel>();
  editor->SetAnimListItemData(&button.owner(), editor->m_danceAnimDataList[1].get());
  EXPECT_EQ(toUtf8(label.get_text()), "2000,m2000");
  click("GUIDynamicEditor.ClickAnimDropDownList");
  // The handler is given nothing but the button, so the choice of 2000 shows that filling the row
  // has also left its dance there. Choosing closes the list again.
  click("GUIDynamicEditor.ClickAnimDropDownListItem");
  EXPECT_EQ(editor->m_curAnimID, 2000);
  EXPECT_EQ(take(), "dances true dances false ");
}

TEST_F(EditorScreen, PutsNotesOnTheNextPlaceOfTheirQuarter) {
  // Without a grid there is no place to find, and the answer is the zero vector.
  EXPECT_EQ(editor->GetBestGridVertices({50, 50, 0}), Vector3());
  // Building the grid a second time must not change the places.
  editor->InitAlignGrid();
  editor->InitAlignGrid();
  // Places are 10 apart. The middle, 160 and 90, still belongs to the left and lower quarters, so
  // a touch at 161 goes to 170 although 160 is nearer. Beyond the edge the last place is taken for
  // a while: 400 is 90 away from 310 and still gets it, 411 is 101 away and gets the zero vector.
  const Vector3 cases[][2] = {{{52, 49}, {50, 50}}, {{55, 45}, {50, 40}},     // of several equally near places, the first
                              {{160, 90}, {160, 90}}, {{161, 90}, {170, 90}},  // right and upper quarters begin a step further
                              {{160, 91}, {160, 100}}, {{161, 91}, {170, 100}}, {{400, 20}, {310, 20}}, {{411, 20}, {0, 0}}};
  for (auto& [touch, place] : cases) EXPECT_EQ(editor->GetBestGridVertices(touch), place) << touch.x << " " << touch.y;
}

TEST_F(EditorScreen, ShowsTheNotesOfTheChosenBeat) {
  open();
  addNote(4);
  addNote(8);
  take();
  EXPECT_EQ(click("ProgressBeatPoint", 4), "");
  // Adding left beat 8 chosen, so this click is a change: both notes are disposed of, then the one
  // of beat 4 at 500 is made again.
  EXPECT_EQ(take(), "-1000 -500 +500 ");
  // The beat is already chosen now, so nothing is disposed of or made.
  click("ProgressBeatPoint", 4);
  EXPECT_EQ(take(), "");
}

TEST_F(EditorScreen, ShowsAllNotesOfTheChosenSequence) {
  open();
  // The ends at 8 and 16 cut the beats into three sequences: 4 and 8, 12 and 16, and 20, which has
  // no end. A chosen beat without notes counts to the sequence that follows, as 9 does, or to the
  // last one, as 40 does.
  for (const int beat : {4, 8, 12, 16, 20}) addNote(beat, beat == 8 || beat == 16);
  const struct {
    int chosen;
    std::vector<int> beats;
  } cases[] = {{4, {4, 8}}, {8, {4, 8}}, {9, {12, 16}}, {16, {12, 16}}, {17, {20}}, {40, {20}}};
  for (auto& each : cases) {
    // The list counts as hidden again before each click, so that each round shows it anew.
    editor->m_isShowNoteList = false;
    editor->m_selectedBeatID = each.chosen;
    editor->SetCurBeatInfo();
    take();
    EXPECT_EQ(click("GUIDynamicEditor.ClickBeatListCheckBox"), "");
    // The notes of all five beats are disposed of first, whichever sequence is chosen. Only then
    // are those of the sequence added, beat 12 as +1500.
    std::string expected = "-500 -1000 -1500 -2000 -2500 ";
    std::vector<int> shown;
    for (const int beat : each.beats) expected += "+" + std::to_string(125 * beat) + " ";
    for (auto& beat : editor->m_GroupEditorData) shown.push_back(beat->BeatID);
    EXPECT_EQ(take(), expected) << each.chosen;
    EXPECT_EQ(shown, each.beats) << each.chosen;
  }
  EXPECT_FALSE(editor->chosenData()->srcInputData) << "a look changes no chart";
  // The last round has shown only beat 20. 500 is beat 4, so the choice stays at 40.
  editor->ShowGroupSelect(500);
  EXPECT_EQ(editor->m_curBeatID, 40) << "it isn't shown";
  // The replacement empties the group's beats in the middle of ShowGroupSelect, which must still
  // arrive at 2500 / 125 = 20.
  lua("Host.replace(Host.GUIDynamicEditor, 'RefreshBeatSelect', function(e) e.m_editorData.dataGroup[0].beatsData:Clear() end)");
  editor->ShowGroupSelect(2500);
  EXPECT_EQ(editor->m_curBeatID, 20) << "scripts may drop the beats meanwhile";
}

TEST_F(EditorScreen, ShowsAllNotesAlsoBetweenThePointsOfANewGrid) {
  open();
  for (const int beat : {2, 5}) addNote(beat);
  // Seven beats make 28 steps of about 286 ms. The notes at 250 and 625 lie on none of them and
  // must be shown all the same.
  editor->SetBeatCountText(7);
  take();
  EXPECT_EQ(click("GUIDynamicEditor.ClickBeatListCheckBox"), "");
  EXPECT_EQ(take(), "-250 -625 +250 +625 ");
}

TEST_F(EditorScreen, CountsTheNotesOfAGroupOnce) {
  // Adds one for each call, so the sum tells how often notes were counted since the number was
  // last reset.
  lua("Host.replace(Host.GUIDynamicEditor, 'SetNoteTypeCount', function(e) e.m_holdNoteNum = e.m_holdNoteNum + 1 end)");
  open();
  addNote(8);
  editor->ConvertToNoteInputData();
  // Choosing the same group twice would give 2 if the count went on from the first time.
  for (int again = 0; again < 2; ++again) EXPECT_EQ(click("InputDataDownListItem", 0), "");
  EXPECT_EQ(editor->m_holdNoteNum, 1);
}

TEST_F(EditorScreen, ClosesTheSettingsOfANoteOnce) {
  open();
  addNote(4);
  // For a hold time the editor looks for the chosen note first, hence the different message while
  // there is none. With a note chosen, the missing input is what it complains about.
  editor->set_settingType(GUIDynamicEditor::SettingPanelType::HoldTime);
  EXPECT_EQ(click("GUIDynamicEditor.ClickNoteInputSettingOKBtn"), "选中的编辑音符数据错误！！！");
  editor->set_selectedEditNote(at<EditBeat>(editor->m_curEditBeatsDataDic, 500)->noteList->get_Item(0));
  EXPECT_EQ(click("GUIDynamicEditor.ClickNoteInputSettingOKBtn"), "输入错误！！！");
  int closed = 0;
  editor->m_selectedEditNote->callFunc = [&] { ++closed; };
  take();
  EXPECT_EQ(click("GUIDynamicEditor.ClickNoteInputSettingCloseBtn"), "");
  // The second click still hides the panel, but the note's callback has had its one call.
  EXPECT_EQ(click("GUIDynamicEditor.ClickNoteInputSettingCloseBtn"), "");
  EXPECT_EQ(take(), "settings false settings false ");
  EXPECT_EQ(closed, 1);
}

// Scripts have no names for the editor's base classes, but these lose their replacements as well when the scripts end.
TEST_F(EditorScreen, LosesItsReplacementsWithTheScripts) {
  // The replacement is Lua's error function, so a call of either method would fail loudly.
  lua("Host.replace(Host.GUIDynamicEditor, {InitBeatsBar = error, ShowInputBeatList = error})");
  vm::close();
  // InitBeatsBar was replaced through GUIDynamicEditor but lives in a slot of BeatEditor, so
  // closing the scripts has to empty the slots of both classes.
  EXPECT_EQ((slot<BeatEditor, "InitBeatsBar">.function), Slot::empty);
  EXPECT_EQ((slot<GUIDynamicEditor, "ShowInputBeatList">.function), Slot::empty);
}

/// Taps on the sample's tool, one after the other: on objects by their paths, or on points where notes are to go.
constexpr char maker[] = R"(
require 'Lua.Interface.Visitor'
local frames = 0
Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, function()
  if frames == 0 then
    if not Host.GlobalScriptInstanceMgr.Instance.UISetting then print 'Exception: the texts have no style sheet' end
    local step, say = BattleEditor.Step, BattleEditor.Say
    function BattleEditor:Say(line) print('told ' .. line) say(self, line) end
    function BattleEditor:Step(delta)
      step(self, delta)
      local target = frames % 12 == 0 and taps[frames // 12]  -- a button takes no second tap at once
      if type(target) == 'table' then Visitor.Touch(self.eye:GetComponent(Host.Camera), Vector3(target[1], target[2], 0)) end
      if target == 'Close' then return print('closes ' .. tostring(Unsaved.MayClose())) end
      if type(target) ~= 'string' then return end
      Visitor.Touch(self.transform.parent:Find 'UICamera'.sceneObject:GetComponent(Host.Camera), self.transform:Find(target).position)
    end
  end
  frames = frames + 1
end)
)";

// Runs the tool twice on the same data folder: the first run makes and saves a chart, the second
// loads it and saves it untouched, which must give the same text.
TEST(BattleWorkshop, LoadsTheChartThatItsMakerHasSaved) {
  const TempFolder folder;
  // Packs the sample with a script that does the taps, runs the tool until it reports the save,
  // and returns the saved file. The taps become a local table in front of the maker script, which
  // takes number n at frame 12 * n.
  const auto run = [&](const std::string& taps, const char* size, const char* closes) {
    std::filesystem::create_directories(folder / "own/Lua/Tools");
    // It replaces another tool's script, which isn't used here.
    std::ofstream(folder / "own/Lua/Tools/NotePaths.lua") << "local taps = {" << taps << "}\n" << maker;
    pack({"--package", folder / "package", buildFolder().parent_path() / "sample", folder / "own"});
    Program tool("client", {"--platform", "linux", "--package", folder / "package", "--data", folder / "data", "--scene",
                            "BattleEditor", "--size", size, "--frames", "99999"});
    // Close is tapped before Save in both runs, so its answer is already in the output when the
    // save is reported.
    EXPECT_TRUE(tool.says("told 舞步数据保存成功！！！")) << tool.output();
    EXPECT_NE(tool.output().find(closes), std::string::npos) << tool.output();
    EXPECT_EQ(tool.output().find("Exception"), std::string::npos) << tool.output();
    return std::string(asText(readFile(folder / "data/DynDanceBattleInputData/BD_Dyn_1402_N_TxtPKG.txt")));
  };
  const std::string choose = "'Dance', 'Dances/Window/Rows/1', 'Modes/1', 'Levels/1', 'Group', ";
  const auto saved = run(choose + R"('Groups/Window/Rows/0', 'Beats/Rows/beat4', 'Styles/EAIT_Click', {-100, 100},
    'Styles/EAIT_Press', {100, -50}, 'End', 'Beats/Rows/subBeat6', 'Styles/EAIT_Slide', {0, 0}, {0, 0}, 'Close', 'Change',
    'Modes/2', 'Save')", "640x360", "closes false");  // the mode stays, as the notes aren't saved yet
  const auto file = make<MemoryStream>(Bytes(saved.begin(), saved.end()));
  const auto chart = XmlObjDeserializer::DeserialObj<DanceBattleInputData>(file.get());
  std::string notes;
  // Writes a line for each beat with its notes' styles and the direction of their first points, so
  // that a slide made with two taps shows up as one note.
  for (auto& beat : chart->dataGroup->get_Item(0)->beatsData->items) {
    notes += std::to_string(beat->BeatID) + (beat->isSequenceEnd ? " ends:" : ":");
    for (auto& note : beat->notesData->items)
      notes += " " + nameOf(note->eStyle) + " " + std::to_string(note->vInputPoint->get_Item(0)->nDirection);
    notes += "\n";
  }
  EXPECT_EQ(notes, "4 ends: EAIT_Click 0 EAIT_Press 0\n6: EAIT_Slide 45\n");
  // The saved group is now in row 1 of the list. Looking at its beat changes nothing, so closing
  // is allowed, and the other window size must leave no trace in the chart.
  EXPECT_EQ(run(choose + "'Groups/Window/Rows/1', 'Beats/Rows/beat4', 'Close', 'Save'", "512x384", "closes true"), saved);
}

}  // namespace
}  // namespace dance
