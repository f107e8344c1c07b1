// The editor for note paths as its author uses it: with toggles and buttons, and the file as the result.
#include "tools/paths/music_note_editor.h"

#include <fstream>

#include "engine/system_facts.h"
#include "foundation/text/text_file.h"
#include "heard_log.h"
#include "temp_folder.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// The three beats differ on purpose: One has two types, the second with two paths, Two has none,
// and Three has a single path. Here x is the area, 1 or 2, and y the height.
constexpr char paths[] = R"(<DynInputDataArray><Root>
  <One>
    <Type><Path><Point><x>1</x><y>50</y></Point></Path></Type>
    <Type>
      <Path><Point><x>2</x><y>100</y></Point></Path>
      <Path><Point><x>1</x><y>20</y></Point><Point><x>2</x><y>0</y></Point></Path>
    </Type>
  </One>
  <Two/>
  <Three><Type><Path><Point><x>2</x><y>10</y></Point></Path></Type></Three>
</Root></DynInputDataArray>)";

// Builds the editor with its toggles, field and drawing parts, and a file of its own to work on.
// Tests click and press as a user would and compare the text from `state`.
struct NotePathEditor : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    systemFacts.dataPath = folder.path;
    std::filesystem::create_directories(std::filesystem::path(MusicNoteEditor::file()).parent_path());
    // The file must be there before the editor is switched on, as the first state already shows
    // its content.
    std::ofstream(MusicNoteEditor::file()) << paths;
    auto& object = SceneObject::create("Editor");
    // The object stays off while the fields are filled, so the editor does not start with half of
    // them empty.
    object.SetActive(false);
    editor = &object.add<MusicNoteEditor>();
    for (int i = 0; i < 3; ++i) editor->beatToggles.emplace_back(&toggle("Beats"));
    editor->area1 = &toggle("Areas");
    editor->area2 = &toggle("Areas");
    // The copies are patterns for the toggles of types and paths. They are off, so `shown` passes
    // over them.
    editor->typeToggleCopy = &toggle("Types", false);
    editor->pathToggleCopy = &toggle("Paths", false);
    auto& field = SceneObject::create("Field");
    SceneObject::create("Text", &field).add<UILabel>();
    editor->inputField = &field.add<UIInput>();
    editor->drawParent = SceneObject::create("Drawing").get_transform();
    editor->drawDotCopy = &SceneObject::create("Dot");
    editor->drawLineCopy = &SceneObject::create("Line");
    // An unusual thickness, so a test can tell that drawn lines keep it.
    editor->drawLineCopy->get_transform()->set_localScale({1, 7, 1});
    object.SetActive(true);
    wait(1);
  }
  void TearDown() override {
    systemFacts.dataPath = before;
    ScriptSide::TearDown();
  }

  // Adds a toggle to the named list and creates the list with its first toggle. The label is
  // needed because the editor's toggles are read by their text.
  static CheckBox& toggle(const std::string& list, bool active = true) {
    auto* parent = SceneObject::find("/" + list);
    auto& object = SceneObject::create("Toggle", parent ? parent : &SceneObject::create(list));
    SceneObject::create("Text", &object).add<UILabel>();
    object.SetActive(active);
    return object.add<CheckBox>();
  }
  // Returns the toggles that are switched on as objects, whether checked or not. Positions given
  // to `click` count these only, and a position beyond them throws.
  static std::vector<SceneObject*> shown(const std::string& list) {
    std::vector<SceneObject*> all;
    for (auto* each : SceneObject::find("/" + list)->children())
      if (each->get_activeSelf()) all.push_back(each);
    return all;
  }
  static void click(const std::string& list, std::size_t which) { shown(list).at(which)->send("OnClick"); }
  void press(const char* button) const { editor->owner().send(button, {}, true); }
  // Areas count from 1, as in the file, while the toggles count from 0.
  void addPoint(std::size_t area, const char16_t* height) const {
    click("Areas", area - 1);
    editor->inputField->set_text(height);
    press("AddPoint");
  }

  /// Lists the toggles, with a star behind those that are on, and the points of the drawn path.
  static std::string state() {
    std::string all;
    for (const char* list : {"Types", "Paths"}) {
      for (auto* each : shown(list)) {
        all += toUtf8(each->child("Text")->component<UILabel>()->get_text());
        all += each->component<CheckBox>()->get_isChecked() ? "* " : " ";
      }
      all += "| ";
    }
    if (auto* path = SceneObject::find("/Drawing/Path"))
      for (auto* line : path->children()) {
        // Drawn places are worked out from the point: area 1 lies at x 0 and area 2 at 100, and
        // the height is multiplied by 5. The point (2, 100) therefore appears as 100,500.
        const auto at = line->child("dot1")->get_transform()->get_localPosition();
        all += std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + " ";
      }
    return all;
  }

  const std::string before = systemFacts.dataPath;
  const TempFolder folder;
  Handle<MusicNoteEditor> editor;
};

TEST_F(NotePathEditor, ShowsWhatIsChosen) {
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0* | 0,250 ");
  click("Types", 1);
  EXPECT_EQ(state(), "类型0 类型1* | 路径0* 路径1 | 100,500 ");
  click("Paths", 1);
  click("Paths", 1);  // it stays on
  EXPECT_EQ(state(), "类型0 类型1* | 路径0 路径1* | 0,100 100,0 ");
  click("Beats", 2);
  EXPECT_EQ(state(), "类型0* | 路径0* | 100,50 ");
  click("Beats", 1);  // has no types: the drawing stays
  EXPECT_EQ(state(), "| | 100,50 ");
  // Coming back to a beat starts again at its first type and path; the earlier choice is not
  // remembered.
  click("Beats", 0);
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0* | 0,250 ");
}

TEST_F(NotePathEditor, StretchesReachFromPointToPoint) {
  click("Types", 1);
  click("Paths", 1);
  // The path runs from (0, 100) to (100, 0). The stretch starts at the first point, is as long as
  // the distance, the root of 20000 or about 141.42, and slopes down by 45 degrees, which reads as
  // 315.
  const auto& stretch = *SceneObject::find("/Drawing/Path/line1/connect")->get_transform();
  EXPECT_EQ(stretch.get_localPosition(), Vector3(0, 100, 5));
  EXPECT_NEAR(stretch.get_localScale().x, 141.42136, 1e-4);
  EXPECT_EQ(stretch.get_localScale().y, 7);
  EXPECT_NEAR(stretch.get_localEulerAngles().z, 315, 1e-3);
}

TEST_F(NotePathEditor, PathsAreMadePointByPoint) {
  addPoint(2, u"40");
  addPoint(1, u"80");
  // "4x" is no number: no point is added, and the text stays in the field to be corrected.
  addPoint(1, u"4x");
  EXPECT_EQ(editor->inputField->get_text(), u"4x");
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0* | 100,200 0,400 ");
  press("DeletePoint");
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0* | 100,200 ");
  // The new path is added behind the others and chosen at once.
  press("SavePath");
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0 路径1* | 100,200 ");
  press("SavePath");  // there is no new path to save
  press("DeletePath");
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0* | 0,250 ");
  // With the last path gone the list is empty, but the drawing stays, just as for a beat without
  // types.
  press("DeletePath");
  EXPECT_EQ(state(), "类型0* 类型1 | | 0,250 ");
  // Nothing is left to delete, and the press must do no harm. The type itself remains, so the next
  // path can be saved in it.
  press("DeletePath");
  addPoint(2, u"-20");
  press("SavePath");
  EXPECT_EQ(state(), "类型0* 类型1 | 路径0* | 100,-100 ");
}

TEST_F(NotePathEditor, TypesComeAndGoWithTheirPaths) {
  click("Beats", 1);
  // A new type is chosen as soon as it is added, so the path below goes into the second one and
  // the first stays empty.
  press("AddType");
  press("AddType");
  addPoint(1, u"30");
  press("SavePath");
  EXPECT_EQ(state(), "类型0 类型1* | 路径0* | 0,150 ");
  const HeardLog log;
  press("Save");
  EXPECT_TRUE(log.has("Type 0 of Two has no paths"));
  // Reading the file again shows that the type without paths was not kept: what was type 1 is now
  // type 0.
  press("Reset");
  click("Beats", 1);
  EXPECT_EQ(state(), "类型0* | 路径0* | 0,150 ");
  press("DeleteType");
  // The second press finds no type to delete.
  press("DeleteType");
  addPoint(1, u"70");
  press("SavePath");  // there is no type to save it in: the path stays under construction
  EXPECT_EQ(state(), "| | 0,350 ");
  press("AddType");
  press("SavePath");
  EXPECT_EQ(state(), "类型0* | 路径0* | 0,350 ");
}

TEST_F(NotePathEditor, ScriptsMayDropWhatIsBeingDeleted) {
  setGlobal("editor", Any(editor.get()));
  EXPECT_EQ(lua(R"(
    local Editor = Host.MusicNoteEditorSpace.MusicNoteEditor
    local function drops(choice, field)
      Host.replace(Editor, choice, function()
        editor.dynInputDataArrayNode, editor[field] = nil, nil
        collectgarbage()
        return 0
      end)
    end
    drops('GetPathSelectedIndex', 'currentTypeNode')
    drops('GetTypeSelectedIndex', 'currentBeatNode'))"), "");
  press("DeletePath");
  // Loads the tree again, since the first deletion left the editor without one.
  press("Reset");
  press("DeleteType");
  // Type 0 of One is gone, and the former type 1 with its two paths has moved up to its place.
  EXPECT_EQ(state(), "类型0* | 路径0* 路径1 | 100,500 ");
}

TEST_F(NotePathEditor, ExportsWithThePathsAsTheyAre) {
  const std::filesystem::path chart = folder / "ResData/ResTxtData/VosMusicData/VosMusicData_2048_TxtPKG.txt";
  std::filesystem::create_directories(chart.parent_path());
  // The count CN starts at 0, so the 1 found afterwards can only come from the export, which keeps
  // the single slide.
  std::ofstream(chart) << "<DynInputDataArray><Mu><In><Id>1</Id><Lv>1</Lv><Lv2>0</Lv2><Rd>0</Rd><Go>0</Go><EI>0</EI><SO>0</SO>"
                          "<TL>1</TL><CN>0</CN><PS>0</PS></In><Sc><E>9999</E><I><O>7000</O><S>EAIT_Slide</S>"
                          "<P><x>1</x><y>1</y><T>0</T><D>0</D></P></I></Sc></Mu></DynInputDataArray>";
  const HeardLog log;
  press("TestExport2048");
  EXPECT_NE(readText(chart).find("<CN>1</CN>"), std::string::npos) << log.lines;
  // The path is deleted in the editor but not saved. The second export fails for want of it, which
  // shows that exports use the paths in memory and not those in the file.
  press("DeletePath");
  press("TestExport2048");
  EXPECT_TRUE(log.has("path 0 is not among the note paths")) << log.lines;
}

TEST_F(NotePathEditor, KeepsWhatThereIsWhenAFileFails) {
  click("Types", 1);
  const auto file = MusicNoteEditor::file();
  const std::string expected = state();
  // One text is not closed and the other has no Root. In both cases Reset must name the file in
  // the log and leave the tree, the choice and the drawing alone.
  for (const char* broken : {"<DynInputDataArray>", "<DynInputDataArray/>"}) {
    std::ofstream(file) << broken;
    const HeardLog log;
    press("Reset");
    EXPECT_TRUE(log.has(file));
    EXPECT_EQ(state(), expected);
  }
  std::filesystem::remove(file);
  // A folder under the name of the file makes writing impossible.
  std::filesystem::create_directory(file);
  const HeardLog log;
  press("Save");
  EXPECT_TRUE(log.has(file)) << log.lines;
  EXPECT_FALSE(log.has("is saved"));
  std::filesystem::remove(file);
  press("Save");
  // Both sides are parsed and written again, so differences in layout do not count. The equality
  // shows that the failed steps lost nothing.
  EXPECT_EQ(pathDocument(*readPaths(readText(file))), pathDocument(*readPaths(paths)));
}

}  // namespace
}  // namespace dance
