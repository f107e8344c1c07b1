// The first part of the battle chart editor: a dance move's grid of beats, the notes that one group has on them, and the rows
// that list them. ChartEditor builds on it, and GUIDynamicEditor on that. Scripts only know GUIDynamicEditor, where they find
// the methods and members of all parts.
//
// All members are public for the other parts. A method that scripts supply is declared in the part that calls it.
#pragma once
#include "tools/battle/model/grid_item.h"

namespace dance {

class BeatEditor : public Object {
  CLASS(BeatEditor, Object)
 public:
  inline static int SubBeatMax = 4;  // grid points per main beat
  inline static float NoteDurationTime = 1;
  inline static int ListItemVisibleMax = 12;
  inline static int RotatePerAngles = 45;

  // The dance move.
  int m_curAnimID = 0;        // 0 or less: none
  float m_animTotalTime = 0;  // in seconds; scripts set it
  bool m_isAnimPlaying = false, m_isAnimPause = false;
  int bpm = 120;

  // Its grid, and the beat that is being edited. A beat's number is its place on the grid; -1 is none.
  int m_beatCountTotal = 0;
  std::vector<int> m_beatIntTimeList;  // in ms
  int m_curBeatID = -1;
  int m_selectedBeatID = -1;  // SetCurBeatInfo makes it the current beat
  float m_animRunTime = 0;
  int m_animCurIntTime = 0;

  Shared<Map> m_curEditBeatsDataDic = make<Map>();  // the group's edit map
  Shared<Map> m_beatItemDic = make<Map>();          // rows by beat number; scripts fill it
  int m_clickNoteNum = 0, m_holdNoteNum = 0, m_slideNoteNum = 0;

  int get_animCurIntTime() { HOTFIX(get_animCurIntTime); return m_animCurIntTime; }
  int get_beatCountTotal() { HOTFIX(get_beatCountTotal); return m_beatCountTotal; }
  /// `value` is the number of main beats.
  void set_beatCountTotal(int value);
  void SetBeatCountText(int beatCount);
  void ResetBeatIntTimeList();
  void SetCurBeatInfo();

  /// Adds a note at the current beat.
  void AddNewEditNote(ActiveNoteInputData* inputData);
  /// Gives each note the number of its beat within the input sequence. Without `isResortAll`, it stops after the current beat.
  void ResortNotesId(bool isResortAll);
  void SetCurBeatEndTagVisible();

  void RefreshCurAnimBeatsState(bool needUpdateData);
  void UpdateCurBeatData();
  void ClearBeatLineItemList();
  void InitBeatAllNoteTypeCount();
  void ResetNoteTypeCount() { HOTFIX(ResetNoteTypeCount); m_clickNoteNum = m_holdNoteNum = m_slideNoteNum = 0; }
  void DestroyAllNotes();
  void DestroyCurBeatNotes();
  void ClearCurBeatAllSelectState();
  static std::string GetNoteIconName(EditBeat* editBeat);

  // Scripts supply these.
  void InitBeatsBar() { HOTFIX(InitBeatsBar); }
  void AddNewEditNoteToList(EditNote* note, float offsetZ) { HOTFIX(AddNewEditNoteToList, note, offsetZ); }
  void SetNoteTypeCount(EActiveInputType style, bool isAdd) { HOTFIX(SetNoteTypeCount, style, isAdd); }

  static int subBeats(int mainBeats) { return saturate<int>(double(mainBeats) * SubBeatMax); }
  /// Returns the times of a grid that divides the move into `count` parts; none when the count is too small or too large.
  std::vector<int> gridOf(int count) const;
  /// Returns the time of the current beat, or nothing when no beat on the grid is current.
  std::optional<int> currentTime() const;
  /// Replaces the beats that are being edited. The objects of the old notes are removed.
  void editBeats(Shared<Map> beats);
};

}  // namespace dance
