// The rows of the battle editor's beat list, what the scene shows of notes, and the editor as scripts see it.
#include "engine/clock.h"
#include "engine/engine.h"
#include "engine/physics/collider.h"
#include "script.h"
#include "tools/battle/model/editor_components.h"
#include "tools/battle/screen/gui_dynamic_editor.h"
#include "ui/text/label/ui_label.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

// A list for the rows and a template that they are copied from. The template is inactive, so a row
// that is seen has been switched on by itself.
struct BeatRows : testing::Test {
  SceneObject& list = SceneObject::create("List");
  SceneObject& model = SceneObject::create("Template");
  BeatRows() {
    setGlobal("list", &list);
    setGlobal("template", &model);
    model.SetActive(false);
  }
  ~BeatRows() override {
    Engine::clear();
    vm::close();
  }
};

TEST_F(BeatRows, ShowTheirBeat) {
  model.add<BoxCollider>();
  auto& clicks = model.add<MonoToScriptNoParamEvent>();
  // A row finds its tags by these names among the copied children.
  SceneObject::create("NoteTag", &model).add<Sprite>();
  SceneObject::create("EndTag", &model);
  SceneObject::create("SelectedBack", &model).SetActive(false);
  // 9 isn't a multiple of four, so the row is a subBeat. Its index goes to the copy's click
  // parameter, and the template's stays 0.
  EXPECT_EQ(lua("row = Host.DynEditorBeatLineItem() row:InitUI(template, list, true) row:SetItemIndex(9)"), "");
  auto* const row = list.child("subBeat9");
  ASSERT_TRUE(row);
  EXPECT_TRUE(row->get_activeSelf());
  EXPECT_EQ(row->component<MonoToScriptNoParamEvent>()->GetProgramParam1Int(0), 9);
  EXPECT_EQ(clicks.GetProgramParam1Int(0), 0);
  // Lists the tags that are switched on, followed by the note tag's sprite name, which is there
  // even while the tag is hidden.
  const auto shown = [&] {
    std::string names;
    for (const char* each : {"NoteTag", "EndTag", "SelectedBack"})
      if (row->child(each)->get_activeSelf()) names += each + std::string(" ");
    return names + row->child("NoteTag")->component<Sprite>()->get_spriteName();
  };
  EXPECT_EQ(shown(), "");
  lua(R"(beat = Host.GUIDynamicEditor.EditBeat() beat.isSequenceEnd = true
         note = Host.GUIDynamicEditor.EditNote() note.inputData = Host.ActiveNoteInputData()
         note.inputData.eStyle = Host.EActiveInputType.EAIT_Press
         beat.noteList:Add(note) row:Update(beat) row.Selected = true)");
  EXPECT_EQ(shown(), "NoteTag EndTag SelectedBack Node100");
  // ClearData hides the tags but leaves the sprite's name, and SetEnabled turns off the collider
  // that takes the clicks.
  lua("row:SetEnabled(false) row:ClearData()");
  EXPECT_EQ(shown(), "Node100");
  EXPECT_FALSE(row->component<BoxCollider>()->get_enabled());
  // Only the note tag returns, without a new Update, so the row must still know its beat after
  // ClearData.
  EXPECT_EQ(lua("row:RefreshInputTagVisible() return row.itemIndex"), "9");
  EXPECT_EQ(shown(), "NoteTag Node100") << "the row keeps its beat";
  lua("row:Destroy()");
  EXPECT_TRUE(list.children().empty());
  // After Destroy the row's object is gone, and each of these calls must do nothing.
  EXPECT_EQ(lua("row:Update(beat) row:SetVisible(true) row:SetItemIndex(1) row:ClearData() row:Destroy()"), "");
}

TEST_F(BeatRows, DoWithoutTags) {
  // Multiples of four are named beat, those between them subBeat. A negative index is a beat too,
  // even -3. A missing parent, a missing beat and a template without tags are all accepted.
  EXPECT_EQ(lua(R"(
    local names = {}
    for _, index in ipairs{-3, 0, 1, 8} do
      local row = Host.DynEditorBeatLineItem()
      row:InitUI(template, nil, false)
      row:SetItemIndex(index) row:Update(nil) row:ClearData()
      names[#names + 1] = row.itemGO.name
    end
    return table.concat(names, ' '))"), "beat-3 beat0 subBeat1 beat8");
}

TEST_F(BeatRows, HaveAnIconForEachMixOfNotes) {
  // Each beat also gets a note without input data, which must not count. Neither the order of the
  // styles nor style 5 matters, and beside 1 and 2 together a 3 changes nothing: {1, 2} and {3, 2,
  // 1} both give 104. No beat, no styles and style 1 alone share 102.
  EXPECT_EQ(lua(R"(
    local editor = Host.GUIDynamicEditor
    local icons = {editor.GetNoteIconName(nil)}
    for _, styles in ipairs{{}, {3}, {2}, {2, 3}, {1}, {1, 3, 5}, {1, 2}, {3, 2, 1}} do
      local beat = editor.EditBeat()
      beat.noteList:Add(editor.EditNote())
      for _, style in ipairs(styles) do
        local note = editor.EditNote()
        note.inputData = Host.ActiveNoteInputData()
        note.inputData.eStyle = style
        beat.noteList:Add(note)
      end
      icons[#icons + 1] = editor.GetNoteIconName(beat):sub(5)
    end
    return table.concat(icons, ' '))"), "Node102 102 101 100 103 102 105 104 104");
}

TEST_F(BeatRows, NotesShowThatTheyAreChosenAndHeld) {
  auto& object = SceneObject::create("Note", &list);
  SceneObject::create("Label", &model).add<UILabel>();
  const auto note = make<EditNote>();
  note->inputData = make<ActiveNoteInputData>();
  note->inputData->eStyle = EActiveInputType::EAIT_Slide;
  const auto point = make<ActiveInputPoint>();
  point->nTime = 2.5f;
  note->inputData->vInputPoint = make<List<Shared<ActiveInputPoint>>>(std::vector{point});
  // Without an object to hang it on no frame is made, and a second call for the same object adds
  // no second one.
  note->CreateSelectRect(&model, nullptr);
  EXPECT_FALSE(note->get_selectRectObj());
  note->CreateSelectRect(&model, &object);
  note->CreateSelectRect(&model, &object);
  ASSERT_EQ(object.children().size(), 1u);
  EXPECT_EQ(note->get_dragObjTrans(), list.get_transform()) << "all of a slide moves";
  EXPECT_FALSE(object.children()[0]->get_activeSelf());
  note->SetSelected(true);
  EXPECT_TRUE(object.children()[0]->get_activeSelf());
  // The text is the time of the note's first point.
  note->CreateHoldTimeLabel(model.child("Label"), &object);
  EXPECT_EQ(toUtf8(object.child("Label")->component<UILabel>()->get_text()), "2.5");

  note->isShow = true;
  // One frame of 0.6 seconds is too short, two make 1.2 and Update reports once. The third must
  // not report again.
  gameClock.delta = 0.6f;
  EXPECT_FALSE(note->Update());
  EXPECT_TRUE(note->Update());
  EXPECT_FALSE(note->Update());
}

TEST_F(BeatRows, NoteObjectsTurnWithinOneTurn) {
  auto& event = list.add<DynDanceBattleEditorNoteEvent>();
  // One turn at most is added or taken away, then the result is limited to 360 either way: 405
  // becomes 45, but 1000 becomes 640 and so 360.
  const int cases[][2] = {{405, 45}, {-405, -45}, {-1000, -360}, {1000, 360}, {360, 360}, {0, 0}};
  for (auto& [angle, clamped] : cases) EXPECT_EQ(event.ClampAngle(angle), clamped);
}

// To scripts, the editor's parts are one class.
TEST_F(BeatRows, ScriptsSupplyWhatTheEditorLacks) {
  // Each recorder notes its name and the number of arguments after self. Two beats of four steps
  // make 8 steps and, with both ends, 9 times. The group is -1 until one is chosen, and the 0 in
  // the path is the dance, as none is set.
  EXPECT_EQ(lua(R"(
    local all = {}
    local function say(name) return function(_, ...) all[#all + 1] = name .. select('#', ...) end end
    Host.replace(Host.GUIDynamicEditor, {InitBeatsBar = say 'bar', AddNewEditNoteToList = say 'note', RefreshNote = say 'show'})
    local editor = Host.GUIDynamicEditor()
    editor.m_animTotalTime = 8
    editor:SetBeatCountText(2)
    editor:AddNewEditNote(Host.ActiveNoteInputData())
    editor:RefreshNote(0)
    return table.concat(all, ' '), editor.beatCountTotal, editor.m_beatIntTimeList.Count, editor.dataGroupId,
           editor:GetFileFloderPath() .. editor:GetFilePath(Host.GUIDynamicEditor.DanceBattleMode.V_2, Host.GUIDynamicEditor.AnimInputLevel.Normal),
           Host.GUIDynamicEditor.SubBeatMax)"),
            "bar0 note2 show1 8 9 -1 d:/DynDanceBattleInputData/BD_Dyn_0_N_TxtPKG.txt 4");
}

}  // namespace
}  // namespace dance
