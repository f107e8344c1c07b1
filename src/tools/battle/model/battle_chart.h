// The chart of a dance battle: for one dance move and difficulty, the beats at which the player has to act.
//
// Charts are XML documents, see typed_xml.h. To scripts the records are classes within GUIDynamicEditor, the editor.
#pragma once
#include "stage/chart/chart_parts.h"
#include "stage/chart/document_row.h"

namespace dance {

/// Copies the items that aren't null. Scripts may change the list, or drop it, while the caller goes through the copy.
template <class T>
std::vector<Shared<T>> itemsOf(const Shared<List<Shared<T>>>& list) {
  std::vector<Shared<T>> all;
  if (list) std::ranges::copy_if(list->items, std::back_inserter(all), [](auto& each) { return bool(each); });
  return all;
}

/// Registers a class that scripts find inside the editor's, and begins its member list.
#define EDITOR_CLASS(c) MEMBERS_AS(c, "GUIDynamicEditor." #c)

class BeatInputData : public Object {
  CLASS(BeatInputData, Object)
 public:
  BeatInputData() { HOTFIX_NEW(); }
  int BeatID = 0;         // its place on the beat grid
  int isSequenceEnd = 0;  // 1 where it ends an input sequence
  Shared<List<Shared<ActiveNoteInputData>>> notesData = make<List<Shared<ActiveNoteInputData>>>();
  static ChartRows rows() {
    return {DOCUMENT_ROW("BeatId", BeatID), DOCUMENT_ROW("SequenceEnd", isSequenceEnd), DOCUMENT_ROW("Note", notesData)};
  }
};

class BeatInputGroupData : public Object {
  CLASS(BeatInputGroupData, Object)
 public:
  BeatInputGroupData() { HOTFIX_NEW(); }
  int GroupID = 0;
  Shared<List<Shared<BeatInputData>>> beatsData = make<List<Shared<BeatInputData>>>();
  static ChartRows rows() { return {DOCUMENT_ROW("GroupId", GroupID), DOCUMENT_ROW("Beat", beatsData)}; }
};

class DanceBattleInputData : public Object {
  CLASS(DanceBattleInputData, Object)
 public:
  DanceBattleInputData() { HOTFIX_NEW(); }
  int battleMode = 0, AnimLevel = 0;
  int beatCount = 0;  // main beats, between which the grid has more points
  Shared<List<Shared<BeatInputGroupData>>> dataGroup = make<List<Shared<BeatInputGroupData>>>();
  Bytes stored;  // its file, as it was last read or written
  static ChartRows rows() {
    return {DOCUMENT_ROW("Mode", battleMode), DOCUMENT_ROW("Level", AnimLevel), DOCUMENT_ROW("BeatCount", beatCount),
            DOCUMENT_ROW("InputGroup", dataGroup)};
  }
};

}  // namespace dance
