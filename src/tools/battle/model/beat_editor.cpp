/*
 * Keeps the beat grid of a dance move and the notes placed on it. A number of main beats becomes
 * grid points, those become times in ms, and the times are the keys under which the edit map holds
 * its beats. Rows go by beat number instead, so the grid's time list links the two. After a change
 * of the count or the move's length the times have to be rebuilt, and SetCurBeatInfo called,
 * before beats are looked up again.
 */
#include "tools/battle/model/beat_editor.h"

namespace dance {

// ---- the grid

static constexpr int largestGrid = 100'000;

// Both ends are included, so `count` parts give count + 1 times: 4 parts of a 2 second move are 0,
// 500, 1000, 1500 and 2000.
std::vector<int> BeatEditor::gridOf(int count) const {
  std::vector<int> times;
  if (count > 0 && count <= largestGrid)
    for (int i = 0; i <= count; ++i)  // beats are looked up by these times: computed differently, some would be off by 1 ms
      times.push_back(saturate<int>(float(i) / float(count) * m_animTotalTime * 1000));
  return times;
}
void BeatEditor::set_beatCountTotal(int value) {
  HOTFIX(set_beatCountTotal, value);
  // Setter and getter use different units: with 4 points per main beat, setting 8 stores 32, and
  // the getter returns 32.
  m_beatCountTotal = subBeats(value);
}
void BeatEditor::SetBeatCountText(int beatCount) {
  HOTFIX(SetBeatCountText, beatCount);
  // The times are computed from the count, so the count is set first; the script's bar comes last
  // and finds both up to date.
  set_beatCountTotal(beatCount);
  ResetBeatIntTimeList();
  InitBeatsBar();
}
void BeatEditor::ResetBeatIntTimeList() {
  HOTFIX(ResetBeatIntTimeList);
  m_beatIntTimeList = gridOf(m_beatCountTotal);
}
void BeatEditor::SetCurBeatInfo() {
  HOTFIX(SetCurBeatInfo);
  m_curBeatID = m_selectedBeatID;
  // Multiplies the same ratio by the same length as gridOf, so that the time in ms equals the
  // grid's entry and finds the beat. Without a grid the time is 0 instead of a division by zero.
  m_animRunTime = m_beatCountTotal ? m_animTotalTime * (float(m_selectedBeatID) / float(m_beatCountTotal)) : 0;
  m_animCurIntTime = saturate<int>(m_animRunTime * 1000);
}
std::optional<int> BeatEditor::currentTime() const {
  const auto place = std::size_t(m_curBeatID);  // -1, for none, becomes a place beyond the grid
  return place < m_beatIntTimeList.size() ? std::optional(m_beatIntTimeList[place]) : std::nullopt;
}

// ---- notes

void BeatEditor::AddNewEditNote(ActiveNoteInputData* inputData) {
  HOTFIX(AddNewEditNote, inputData);
  if (!inputData) return engine_log::error("It is note data,but inputdata is null");
  // The key is the time that SetCurBeatInfo stored, so that has to run after a beat is selected
  // and before notes are added.
  auto beat = at<EditBeat>(m_curEditBeatsDataDic, m_animCurIntTime);
  const bool isNew = !beat;
  if (isNew) beat = make<EditBeat>();
  beat->intTime = m_animCurIntTime;
  if (!beat->noteList) beat->noteList = make<List<Shared<EditNote>>>();
  const auto note = make<EditNote>();
  note->inputData = inputData;
  note->beatIntTime = m_animCurIntTime;
  beat->noteList->Add(note);
  m_curEditBeatsDataDic->set_Item(m_animCurIntTime, beat);
  // The beat must be in the map by now, as the numbering goes through the map. A new beat shifts
  // the numbers of those after it, so then all are renumbered.
  ResortNotesId(isNew);
  AddNewEditNoteToList(note.get(), 0);
}
// Beats without input notes aren't counted, and notes on one beat share a number. If three beats
// have notes and the second ends a sequence, they get 1, 2 and 1. The number is written to the
// input data, which a chart may share.
void BeatEditor::ResortNotesId(bool isResortAll) {
  HOTFIX(ResortNotesId, isResortAll);
  int number = 0;
  for (auto& [time, beat] : entries<EditBeat>(m_curEditBeatsDataDic)) {
    if (!beat->noteList) continue;
    if (beat->hasInputNotes()) ++number;
    for (auto& note : beat->notes())
      if (note->inputData) note->inputData->nID = number;
    if (!isResortAll && beat->intTime == m_animCurIntTime) return;
    if (beat->isSequenceEnd) number = 0;
  }
}
// Switches the end mark of the current beat. A beat is made if there is none, as a sequence may
// also end where no note is; the mark itself only changes if the beat has a row to show it.
void BeatEditor::SetCurBeatEndTagVisible() {
  HOTFIX(SetCurBeatEndTagVisible);
  if (m_curBeatID < 0) return;
  const int time = currentTime().value_or(0);
  auto beat = at<EditBeat>(m_curEditBeatsDataDic, time);
  if (!beat) {
    beat = make<EditBeat>();
    beat->id = m_curBeatID;
    beat->intTime = time;
    m_curEditBeatsDataDic->set_Item(time, beat);
  }
  if (const auto row = at<DynEditorBeatLineItem>(m_beatItemDic, m_curBeatID)) {
    beat->isSequenceEnd = !beat->isSequenceEnd;
    row->SetEndTagVisible(beat->isSequenceEnd);
  }
  // The mark decides where counting starts again, so the beats after it need new numbers too.
  ResortNotesId(true);
}

// Spares the callers a check for a beat that isn't there.
static std::vector<Shared<EditNote>> notesOf(const Shared<EditBeat>& beat) {
  return beat ? beat->notes() : std::vector<Shared<EditNote>>();
}

// Removes the notes' objects only; the beats and notes stay in the map until the caller replaces
// or changes it.
void BeatEditor::DestroyAllNotes() {
  HOTFIX(DestroyAllNotes);
  for (auto& [time, beat] : entries<EditBeat>(m_curEditBeatsDataDic))
    for (auto& note : beat->notes()) note->Dispose();
}
void BeatEditor::DestroyCurBeatNotes() {
  HOTFIX(DestroyCurBeatNotes);
  if (const auto time = currentTime())
    for (auto& note : notesOf(at<EditBeat>(m_curEditBeatsDataDic, *time))) note->Dispose();
}
void BeatEditor::ClearCurBeatAllSelectState() {
  HOTFIX(ClearCurBeatAllSelectState);
  if (const auto time = currentTime())
    for (auto& note : notesOf(at<EditBeat>(m_curEditBeatsDataDic, *time))) note->SetSelected(false);
}
// Reports each note as an added one and resets nothing; ResetNoteTypeCount is a separate step.
void BeatEditor::InitBeatAllNoteTypeCount() {
  HOTFIX(InitBeatAllNoteTypeCount);
  for (auto& [time, beat] : entries<EditBeat>(m_curEditBeatsDataDic))
    for (auto& note : beat->notes())
      if (note->inputData) SetNoteTypeCount(note->inputData->eStyle, true);
}
// The old notes are disposed of first, while the map still leads to them. Rows and note counts
// aren't touched, so callers refresh those themselves.
void BeatEditor::editBeats(Shared<Map> beats) {
  DestroyAllNotes();
  m_curEditBeatsDataDic = std::move(beats);
}

// ---- rows

void BeatEditor::RefreshCurAnimBeatsState(bool needUpdateData) {
  HOTFIX(RefreshCurAnimBeatsState, needUpdateData);
  for (auto& [index, row] : entries<DynEditorBeatLineItem>(m_beatItemDic)) {
    row->ClearData();
    // Rows beyond the grid, which can remain from a longer one, stay cleared. A negative index
    // also counts as beyond, through the cast.
    if (!needUpdateData || std::size_t(index) >= m_beatIntTimeList.size()) continue;
    if (const auto beat = at<EditBeat>(m_curEditBeatsDataDic, m_beatIntTimeList[std::size_t(index)])) row->Update(beat.get());
  }
}
// Unlike RefreshCurAnimBeatsState, this doesn't clear the row first: if the current beat has no
// entry in the map, its row stays as it is.
void BeatEditor::UpdateCurBeatData() {
  HOTFIX(UpdateCurBeatData);
  const auto time = currentTime();
  const auto row = time ? at<DynEditorBeatLineItem>(m_beatItemDic, m_curBeatID) : nullptr;
  if (!row) return;
  if (const auto beat = at<EditBeat>(m_curEditBeatsDataDic, *time)) row->Update(beat.get());
}
void BeatEditor::ClearBeatLineItemList() {
  HOTFIX(ClearBeatLineItemList);
  for (auto& [index, row] : entries<DynEditorBeatLineItem>(m_beatItemDic)) row->Destroy();
  m_beatItemDic->Clear();
}

std::string BeatEditor::GetNoteIconName(EditBeat* editBeat) {
  HOTFIX_STATIC(GetNoteIconName, editBeat);
  bool clicks = false, holds = false, slides = false;
  for (auto& note : notesOf(editBeat)) {
    if (!note->inputData) continue;
    const auto style = note->inputData->eStyle;
    clicks |= style == EActiveInputType::EAIT_Click;
    holds |= style == EActiveInputType::EAIT_Press;
    slides |= style == EActiveInputType::EAIT_Slide;
  }
  // A click with a hold decides before slides are looked at, so a beat with all three styles gets
  // Node104. A beat that is null or has no notes gets Node102, like one with clicks alone.
  if (clicks) return holds ? "Node104" : slides ? "Node105" : "Node102";
  if (holds) return slides ? "Node103" : "Node100";
  return slides ? "Node101" : "Node102";
}

/// Scripts find these members in GUIDynamicEditor.
MemberList BeatEditor::members() {
  // The helpers subBeats, gridOf, currentTime and editBeats aren't listed and have no HOTFIX line.
  return {FIELD(SubBeatMax), FIELD(NoteDurationTime), HIDDEN_FIELD(ListItemVisibleMax), HIDDEN_FIELD(RotatePerAngles),
          HIDDEN_FIELD(m_curAnimID), HIDDEN_FIELD(m_animTotalTime), HIDDEN_FIELD(m_isAnimPlaying), HIDDEN_FIELD(m_isAnimPause),
          HIDDEN_FIELD(bpm), HIDDEN_FIELD(m_beatCountTotal), HIDDEN_FIELD(m_beatIntTimeList), HIDDEN_FIELD(m_curBeatID),
          HIDDEN_FIELD(m_selectedBeatID), HIDDEN_FIELD(m_animRunTime), HIDDEN_FIELD(m_animCurIntTime),
          HIDDEN_FIELD(m_curEditBeatsDataDic), HIDDEN_FIELD(m_beatItemDic), HIDDEN_FIELD(m_clickNoteNum),
          HIDDEN_FIELD(m_holdNoteNum), HIDDEN_FIELD(m_slideNoteNum), READONLY(animCurIntTime), PROPERTY(beatCountTotal),
          METHOD(SetCurBeatEndTagVisible), METHOD(ClearCurBeatAllSelectState), METHOD(GetNoteIconName),
          HIDDEN(SetBeatCountText), HIDDEN(ResetBeatIntTimeList), HIDDEN(SetCurBeatInfo), HIDDEN(AddNewEditNote),
          HIDDEN(ResortNotesId), HIDDEN(RefreshCurAnimBeatsState), HIDDEN(UpdateCurBeatData), HIDDEN(ClearBeatLineItemList),
          HIDDEN(InitBeatAllNoteTypeCount), HIDDEN(ResetNoteTypeCount), HIDDEN(DestroyAllNotes), HIDDEN(DestroyCurBeatNotes),
          HIDDEN(InitBeatsBar), HIDDEN(AddNewEditNoteToList), HIDDEN(SetNoteTypeCount)};
}

}  // namespace dance
