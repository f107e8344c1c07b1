// What the editor of battle charts works on: the beats of one group of a chart, and their notes.
//
// Its maps are shared with scripts and hold objects by numbers: the beats of a group by their times in ms ("edit map"), the
// times of a group's input sequences by 0, 1, 2 ("segment map").
#pragma once
#include "engine/binding/map.h"
#include "engine/scene_object.h"
#include "tools/battle/model/battle_chart.h"

namespace dance {

class UILabel;

class EditNote : public Object {
  CLASS(EditNote, Object)
 public:
  using HandlerFunc = Callback<void()>;

  EditNote() { HOTFIX_NEW(); }

  Shared<ActiveNoteInputData> inputData;  // the chart may hold the same object
  int beatIntTime = 0;
  HandlerFunc callFunc;  // called once, when the settings of a hold note are closed
  bool isShow = false;   // it is highlighted
  float durTime = 0;     // how many seconds it has been highlighted

  // What the scene shows of the note. The first two take a template, and the note's own object.
  void CreateSelectRect(SceneObject* rectObj, SceneObject* noteObj);
  void CreateHoldTimeLabel(SceneObject* labelObj, SceneObject* noteObj);
  void SetSelected(bool selected);
  void SetHoldTime();
  /// Called once per frame. Returns whether the highlight has just ended.
  bool Update();
  /// Scripts replace this to remove the note's objects.
  void Dispose() { HOTFIX(Dispose); }

  Handle<Transform> get_dragObjTrans() { HOTFIX(get_dragObjTrans); return m_dragObjTrans; }
  Handle<SceneObject> get_selectRectObj() { HOTFIX(get_selectRectObj); return m_selectRectObj; }
  bool get_isSelected() { HOTFIX(get_isSelected); return m_isSelected; }

 private:
  Handle<Transform> m_dragObjTrans;
  Handle<SceneObject> m_selectRectObj;
  bool m_isSelected = false;
  Handle<UILabel> m_holeTimeLabel;
};

class EditBeat : public Object {
  CLASS(EditBeat, Object)
 public:
  EditBeat() { HOTFIX_NEW(); }

  int id = 0;  // its place on the beat grid
  int intTime = 0;
  bool isSequenceEnd = false;
  Shared<List<Shared<EditNote>>> noteList = make<List<Shared<EditNote>>>();

  bool hasInputNotes() { HOTFIX(hasInputNotes); return noteList && noteList->get_Count() > 0; }
  std::vector<Shared<EditNote>> notes() const { return itemsOf(noteList); }
};

/// Everything there is for a battle mode and difficulty.
class DanceBattleModeData : public Object {
  CLASS(DanceBattleModeData, Object)
 public:
  DanceBattleModeData() { HOTFIX_NEW(); }

  Shared<Map> inputDataGroupDic = make<Map>();  // edit maps by the numbers of the groups
  Shared<Map> beatListGroupDic = make<Map>();   // segment maps, for scripts
  Shared<DanceBattleInputData> srcInputData;
};

/// Null when the map doesn't have the key, or has something else there.
template <class T>
Shared<T> at(const Shared<Map>& map, const Any& key) {
  return map->find(key).object<T>();
}
/// Copies the map's objects and their numbers, because scripts may change the map meanwhile.
template <class T>
std::vector<std::pair<int, Shared<T>>> entries(const Shared<Map>& map) {
  std::vector<std::pair<int, Shared<T>>> all;
  for (auto& [key, value] : map->items)
    if (auto* number = std::get_if<std::int64_t>(&key))
      if (T* object = value.template object<T>()) all.emplace_back(int(*number), object);
  return all;
}

}  // namespace dance
