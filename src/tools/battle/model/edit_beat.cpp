/*
 * Gives a note in the scene its selection frame and its hold time label, and ends its highlight
 * after a while. The two Create methods clone a template below the note's object once and keep the
 * clone; SetSelected and SetHoldTime then work on these clones, and change nothing in the scene
 * while they are missing. The lists at the end name the members of the three classes for scripts.
 */
#include "tools/battle/model/edit_beat.h"

#include "engine/clock.h"
#include "foundation/scene/tree_tools.h"
#include "tools/battle/model/beat_editor.h"
#include "ui/text/label/ui_label.h"

namespace dance {

// A second call makes no second frame, but still deselects the note. A note without inputData is
// dragged like a click note, by its own object.
void EditNote::CreateSelectRect(SceneObject* rectObj, SceneObject* noteObj) {
  HOTFIX(CreateSelectRect, rectObj, noteObj);
  if (!m_selectRectObj && noteObj) {
    m_selectRectObj = TreeTools::AddCloneChild(noteObj, rectObj, true);
    if (m_selectRectObj) m_selectRectObj->SetActive(true);
    // When a note is more than a point, its parent is dragged, so that the whole note moves.
    auto* const own = noteObj->get_transform();
    const bool isPart = inputData && inputData->eStyle != EActiveInputType::EAIT_Click;
    m_dragObjTrans = isPart ? own->get_parent() : own;
  }
  // The new frame was switched on above; this hides it again, so that the note starts unselected.
  SetSelected(false);
}
void EditNote::CreateHoldTimeLabel(SceneObject* labelObj, SceneObject* noteObj) {
  HOTFIX(CreateHoldTimeLabel, labelObj, noteObj);
  if (m_holeTimeLabel || !noteObj) return;
  auto* const label = TreeTools::AddCloneChild(noteObj, labelObj, false);
  if (!label) return;
  label->SetActive(true);
  // Must be set before SetHoldTime, which returns early without a label.
  m_holeTimeLabel = label->component<UILabel>();
  SetHoldTime();
}
void EditNote::SetSelected(bool selected) {
  HOTFIX(SetSelected, selected);
  m_isSelected = selected;
  if (m_selectRectObj) m_selectRectObj->SetActive(selected);
}
void EditNote::SetHoldTime() {
  HOTFIX(SetHoldTime);
  if (!m_holeTimeLabel || !inputData) return;
  for (auto& point : itemsOf(inputData->vInputPoint)) m_holeTimeLabel->set_text(toUtf16(chart::numberText(point->nTime)));
}
bool EditNote::Update() {
  HOTFIX(Update);
  if (!isShow) return false;
  durTime += float(gameClock.delta);
  if (durTime < BeatEditor::NoteDurationTime) return false;
  // Clearing both fields makes the end of a highlight reported once, and lets the next one count
  // from zero.
  isShow = false;
  durTime = 0;
  return true;
}

EDITOR_CLASS(EditNote) {
  return {FIELD(inputData), FIELD(beatIntTime), FIELD(callFunc), FIELD(isShow), FIELD(durTime), READONLY(dragObjTrans),
          READONLY(selectRectObj), READONLY(isSelected), HIDDEN_FIELD(m_dragObjTrans), HIDDEN_FIELD(m_selectRectObj),
          HIDDEN_FIELD(m_isSelected), HIDDEN_FIELD(m_holeTimeLabel), METHOD(CreateSelectRect), METHOD(CreateHoldTimeLabel),
          METHOD(SetSelected), METHOD(SetHoldTime), METHOD(Update), METHOD(Dispose), CONSTRUCTOR()};
}
EDITOR_CLASS(EditBeat) {
  return {FIELD(id), FIELD(intTime), FIELD(isSequenceEnd), FIELD(noteList), METHOD(hasInputNotes), CONSTRUCTOR()};
}
EDITOR_CLASS(DanceBattleModeData) {
  return {FIELD(inputDataGroupDic), FIELD(beatListGroupDic), FIELD(srcInputData), CONSTRUCTOR()};
}

}  // namespace dance
