// The first part of the battle chart editor: a dance move's grid of beats, the notes that one group has on them, and the rows
// that list them. ChartEditor goes on from here, and GUIDynamicEditor is the class that scripts know: they replace its methods
// and see its members wherever these stand.
//
// All members are open to the other parts. Of the script-supplied methods each part has those that it calls.
#pragma once
#include "tools/battle/model/grid_item.h"

namespace dance {

class BeatEditor : public Object {
  CLASS(BeatEditor, Object)
 public:
  inline static int SubBeatMax = 4;  // points of the grid for each main beat
  inline static float NoteDurationTime = 1;
  inline static int ListItemVisibleMax = 12;
  inline static int RotatePerAngles = 45;

  // The dance move.
  int m_curAnimID = 0;        // none for 0 and less
  float m_animTotalTime = 0;  // in seconds; scripts set it
  bool m_isAnimPlaying = false, m_isAnimPause = false;
  int bpm = 120;

  // Its grid, and the beat that is worked on. Numbers of beats are places on the grid, -1 is none.
  int m_beatCountTotal = 0;
  std::vector<int> m_beatIntTimeList;  // in ms
  int m_curBeatID = -1;
  int m_selectedBeatID = -1;  // becomes the current one with SetCurBeatInfo
  float m_animRunTime = 0;
  int m_animCurIntTime = 0;

  Shared<Map> m_curEditBeatsDataDic = make<Map>();  // the group's edit map
  Shared<Map> m_beatItemDic = make<Map>();          // rows by the numbers of their beats; scripts fill it
  int m_clickNoteNum = 0, m_holdNoteNum = 0, m_slideNoteNum = 0;

  int get_animCurIntTime() { HOTFIX(get_animCurIntTime); return m_animCurIntTime; }
  int get_beatCountTotal() { HOTFIX(get_beatCountTotal); return m_beatCountTotal; }
  /// Takes main beats.
  void set_beatCountTotal(int value);
  void SetBeatCountText(int beatCount);
  void ResetBeatIntTimeList();
  void SetCurBeatInfo();

  /// At the current beat.
  void AddNewEditNote(ActiveNoteInputData* inputData);
  /// Notes carry the number of their beat in its input sequence. Only up to the current beat unless all are to be renumbered.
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
  /// The times of a grid that divides the move into so many parts; none for a number that makes no grid.
  std::vector<int> gridOf(int count) const;
  /// Of the current beat; nothing while none on the grid is current.
  std::optional<int> currentTime() const;
  /// Other beats take the place of the group's. The objects of its notes go with them.
  void editBeats(Shared<Map> beats);
};

}  // namespace dance
