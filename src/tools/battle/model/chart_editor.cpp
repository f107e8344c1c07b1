/*
 * Loads the charts of a dance move, lets one group be edited at a time, and writes the result
 * back. A loaded chart is turned into edit maps by takeGroups, keyed by time; choosing a group
 * copies its map into m_curEditBeatsDataDic. Saving goes the other way: ConvertToNoteInputData
 * puts the edited beats into the chart by grid place, and `store` writes the file. Mode and level
 * form the key to a chart's data. The shown grid has to be that of the chosen chart before times
 * are turned into places, which is what followChart sees to.
 */
#include "tools/battle/model/chart_editor.h"

#include <filesystem>

#include "luahost/message_box.h"
#include "stage/chart/xml_obj_deserializer.h"
#include "tools/authored_file.h"

namespace dance {

namespace {

/// Collects a group's times, with a list for each input sequence. Sequences get the numbers 1, 2 ... as they end. The first
/// one is also under 0, from the start.
class Segments {
 public:
  // Puts the first list under 0 while it is still empty. It is the same list that later gets
  // number 1, so both keys show its times.
  Segments() { enter(); }
  void add(const EditBeat& beat) {
    open_->Add(beat.intTime);
    if (!beat.isSequenceEnd) return;
    // The list is entered under the next number before a new one is opened. Beats at 0, 500 (an
    // end) and 1000 on a grid up to 2000 give 0 and 1: [0, 500], and 2: [1000, 2000].
    enter();
    open_ = make<List<int>>();
  }
  /// Adds the end of the move to the last sequence, or as a sequence of its own.
  Shared<Map> end(const std::vector<int>& grid) {
    if (grid.empty()) return map_;
    const int last = grid.back();
    if (!open_->get_Count()) {
      // Nothing is open, so the last entered sequence is checked: if it already ends with the
      // move, no further one is needed.
      if (at<List<int>>(map_, map_->get_Count() - 1)->Contains(last)) return map_;
      open_ = make<List<int>>();
    }
    if (!open_->Contains(last)) open_->Add(last);
    enter();
    return map_;
  }

 private:
  void enter() { map_->set_Item(map_->get_Count(), open_); }
  const Shared<Map> map_ = make<Map>();
  Shared<List<int>> open_ = make<List<int>>();
};

// Copies the points too, so that changes to the copy don't reach the original. `vInputPoint` must
// not be null. Null points stay null, which keeps the others at their places.
Shared<ActiveNoteInputData> copyOf(const Shared<ActiveNoteInputData> from) {
  auto points = from->vInputPoint->items;
  for (auto& point : points) {
    if (!point) continue;
    const auto to = make<ActiveInputPoint>();
    to->x = point->x, to->y = point->y, to->nTime = point->nTime, to->nDirection = point->nDirection;
    point = to;
  }
  const auto copy = make<ActiveNoteInputData>();
  copy->nOffset = from->nOffset, copy->nID = from->nID, copy->eStyle = from->eStyle, copy->nPointNumber = from->nPointNumber;
  copy->areaIndex = from->areaIndex, copy->type = from->type, copy->path = from->path;
  copy->vInputPoint = make<List<Shared<ActiveInputPoint>>>(std::move(points));
  return copy;
}

// The chart's group list must not be null; callers check or create it first.
bool hasBeats(const DanceBattleInputData& chart) {
  return std::ranges::any_of(chart.dataGroup->items,
                             [](auto& group) { return group && group->beatsData && group->beatsData->get_Count(); });
}

// RefreshSaveDate_Update reads mode and level back from the first and last character, so both have
// to stay single digits, as in "1_2".
std::string keyOf(int mode, int level) { return std::to_string(mode) + "_" + std::to_string(level); }
std::vector<std::string> allKeys() {
  std::vector<std::string> all;
  for (int mode = 1; mode <= 3; ++mode)
    for (int level = 0; level < 3; ++level) all.push_back(keyOf(mode, level));
  return all;
}

}  // namespace

void ChartEditor::tip(const char* text) { MessageBox::Instance->CreateTipBox(text, {}, false); }

// ---- the chosen group

void ChartEditor::set_dataGroupId(int value) {
  HOTFIX(set_dataGroupId, value);
  m_dataGroupId = value;
  // Without a chosen group there is no new one either. Code that starts a new group therefore has
  // to set the flag after a negative id.
  if (value < 0) m_isNewInputGroupData = false;
}
std::string ChartEditor::GetCurMode_LvKey() {
  HOTFIX(GetCurMode_LvKey);
  return keyOf(int(m_battleMode), int(m_animLevel));
}
// Clears the edited group when mode or level has changed, or on request. The grid follows the
// chart only after a change. The list is filled again if it is shown and either the key is new or
// no group, old or new, is being edited.
void ChartEditor::ChangeInputDataDownListState(bool setVisible, bool needReset) {
  HOTFIX(ChangeInputDataDownListState, setVisible, needReset);
  if (setVisible) SetInputDataDownListVisible(m_isInputDataDownListShow);
  const auto key = GetCurMode_LvKey();
  const bool other = key != m_lastModeLv;
  if (other || needReset) {
    m_lastModeLv = key;
    ResetInputGroupEditData();
    editBeats(make<Map>());
    if (other) followChart();
  }
  if (m_isInputDataDownListShow && (other || (m_dataGroupId < 0 && !m_isNewInputGroupData))) InitInputDataDownList();
}
void ChartEditor::ResetAnimEditData() {
  HOTFIX(ResetAnimEditData);
  ResetInputGroupEditData();
  ResetLevelBtnTabCtrl();
  ResetModeBtnTabCtrl();
  m_battleMode = DanceBattleMode::None;
  m_animLevel = AnimInputLevel::Max;
  set_dataGroupId(-1);
  // No key is empty, so the next ChangeInputDataDownListState sees a change and sets everything up
  // afresh.
  m_lastModeLv.clear();
  m_curAnimName.clear();
  editBeats(make<Map>());
  ClearBeatLineItemList();
}
// Clears rows, playback and counts, but neither the edit map nor the chosen group. Callers that
// leave the group replace the map as well.
void ChartEditor::ResetInputGroupEditData() {
  HOTFIX(ResetInputGroupEditData);
  RefreshCurAnimBeatsState(false);
  OnClickAnimStopBtn(nullptr);
  ResetNoteTypeCount();
}
/// The charts of a move can have different grids. Beats are shown on the grid of the chosen chart.
void ChartEditor::followChart() {
  const auto data = chosenData();
  const auto chart = data ? data->srcInputData : nullptr;
  // Compares grid points, not main beats: a chart of 8 beats matches a total of 32 with 4 points
  // each. A chart without a beat count leaves the grid alone.
  if (!chart || chart->beatCount <= 0 || subBeats(chart->beatCount) == m_beatCountTotal) return;
  SetBeatCountText(chart->beatCount);
  // A shorter grid may no longer have the selected beat: 40 is dropped when 32 parts leave the
  // places 0 to 32. SetCurBeatInfo then recomputes the current time, which belonged to the old
  // grid.
  if (m_selectedBeatID >= int(m_beatIntTimeList.size())) m_selectedBeatID = -1;
  SetCurBeatInfo();
}

// Makes independent copies, so that editing them leaves the kept map unchanged. Beats without
// input notes and notes without points are left out. `segments` receives the times by sequence,
// closed with the end of the grid that is shown now.
Shared<Map> ChartEditor::CopyCurEditBeatsData(Shared<Map> beats, Out<Shared<Map>> segments) {
  HOTFIX(CopyCurEditBeatsData, beats, segments);
  const auto copies = make<Map>();
  Segments sequences;
  bool any = false;
  for (auto& [time, beat] : entries<EditBeat>(beats)) {
    if (!beat->hasInputNotes()) continue;
    const auto copy = make<EditBeat>();
    copy->id = beat->id, copy->intTime = beat->intTime, copy->isSequenceEnd = beat->isSequenceEnd;
    for (auto& note : beat->notes()) {
      if (!note->inputData || !note->inputData->vInputPoint || !note->inputData->vInputPoint->get_Count()) continue;
      const auto to = make<EditNote>();
      to->beatIntTime = note->beatIntTime;
      to->inputData = copyOf(note->inputData);
      copy->noteList->Add(to);
    }
    copies->set_Item(time, copy);
    if (!copy->hasInputNotes()) continue;
    sequences.add(*copy);
    any = true;
  }
  // Without beats, Segments would still make a sequence out of the end of the move.
  segments.value = any ? sequences.end(m_beatIntTimeList) : make<Map>();
  return copies;
}

// ---- committing and saving

int ChartEditor::placeOf(int time) const {
  // Computed in 64 bits, as the difference of two int values can overflow an int. Of two equally
  // near points the earlier one wins: on 0, 500, 1000 the time 750 goes to place 1. An empty grid
  // gives 0, so callers have to rule that out.
  const auto distance = [at = std::int64_t(time)](int point) { return std::abs(point - at); };
  return int(std::ranges::min_element(m_beatIntTimeList, {}, distance) - m_beatIntTimeList.begin());
}

/// Beats that lie between two grid points, because the grid has changed, go to the nearer one.
Shared<BeatInputGroupData> ChartEditor::groupOf(const Shared<Map>& beats, int number) const {
  const auto group = make<BeatInputGroupData>();
  group->GroupID = number;
  Shared<BeatInputData> to;
  for (auto& [time, beat] : entries<EditBeat>(beats)) {
    if (!beat->hasInputNotes()) continue;
    const int place = placeOf(time);
    // Compares with the last beat made only, so beats that fall together merge if they follow each
    // other in the map.
    if (!to || to->BeatID != place) {
      to = make<BeatInputData>();
      to->BeatID = place;
      group->beatsData->Add(to);
    }
    // A merged beat ends a sequence if one of its parts did.
    to->isSequenceEnd |= int(beat->isSequenceEnd);
    for (auto& note : beat->notes())
      if (note->inputData) to->notesData->Add(note->inputData);
  }
  return group;
}

/// After a change of the grid, moves the notes to the new times of their beats, in the chart and in its edit maps. Beats that
/// have become one get the number of the first, and those after them in the sequence follow.
void ChartEditor::timeNotes(DanceBattleModeData& data) {
  for (auto& group : itemsOf(data.srcInputData->dataGroup)) {
    int gone = 0;  // how many numbers of this sequence are no longer used
    bool ended = false;
    for (auto& beat : itemsOf(group->beatsData)) {
      const auto notes = itemsOf(beat->notesData);
      if (notes.empty()) continue;
      const int first = notes.front()->nID, last = notes.back()->nID;  // they differ if two beats have become this one
      // Makes the first beat of a sequence number 1. If the end of one sequence merged with beat 1
      // of the next, the next beat starts with 2; `gone` becomes 1 and it gets 1.
      if (ended || first == 1) gone = first - 1;  // a sequence that ended on a beat without notes has no mark
      const auto place = std::size_t(beat->BeatID);
      for (auto& note : notes) {
        note->nID = first - gone;
        if (place < m_beatIntTimeList.size()) note->nOffset = m_beatIntTimeList[place];
      }
      // With beats 1, 2, 3 and 4, of which 2 and 3 have merged, the merged beat keeps 2, `gone`
      // becomes 1, and 4 turns into 3.
      gone += last - first;
      ended = beat->isSequenceEnd || last < first;  // the latter if one ended between the two
    }
  }
  // Rebuilds the maps from the retimed chart, which needs its new beat count and groups in place.
  takeGroups(data);
  for (auto& [number, beats] : entries<Map>(data.inputDataGroupDic)) {
    Shared<Map> segments;
    // takeGroups made maps that share the chart's notes; these are replaced by copies. The
    // segments it stored are kept, so the ones returned here are dropped.
    data.inputDataGroupDic->set_Item(number, CopyCurEditBeatsData(beats, segments));
  }
}

// Puts the edited group into the chosen chart, creating the chart if there is none, and returns
// it. Returns null if the mode and level have no data or the notes have no grid. This changes
// memory only; the caller writes the file.
Shared<DanceBattleInputData> ChartEditor::ConvertToNoteInputData() {
  HOTFIX(ConvertToNoteInputData);
  const auto data = chosenData();
  if (!data) return engine_log::error("No charts are loaded for " + GetCurMode_LvKey()), nullptr;
  auto chart = data->srcInputData;
  if (!chart) {
    chart = make<DanceBattleInputData>();
    chart->battleMode = int(m_battleMode);
    chart->AnimLevel = int(m_animLevel);
  }
  if (!chart->dataGroup) chart->dataGroup = make<List<Shared<BeatInputGroupData>>>();
  const auto list = chart->dataGroup;  // constructors replaced by scripts may give the chart another list
  auto& groups = list->items;
  const auto find = [&](int number) {
    return std::ranges::find_if(groups, [&](auto& group) { return group && group->GroupID == number; });
  };
  int number = m_dataGroupId;
  if (number < 0 || m_isNewInputGroupData)
    for (number = int(groups.size()); find(number) != groups.end();) ++number;

  const auto group = groupOf(m_curEditBeatsDataDic, number);
  // Checked before the chart's groups and beat count change, so a refusal leaves those as they
  // were. An empty chart may be saved without a grid.
  if (m_beatIntTimeList.empty() && (group->beatsData->get_Count() || hasBeats(*chart)))
    return engine_log::error("Without a number of beats the notes of " + GetCurMode_LvKey() + " have no place"), nullptr;
  // Reverses subBeats: 32 points are 8 beats. Scripts can set SubBeatMax, and the lower bound
  // keeps a 0 from dividing.
  const int beats = m_beatCountTotal / std::max(SubBeatMax, 1);
  const bool isOtherGrid = chart->beatCount != beats;
  if (isOtherGrid)  // the other groups' beats move to the grid points nearest to their times
    for (auto& other : itemsOf(list))
      if (const auto kept = at<Map>(data->inputDataGroupDic, other->GroupID))
        other->beatsData = groupOf(kept, other->GroupID)->beatsData;
  chart->beatCount = beats;

  const auto place = find(number);
  // An existing group is replaced where it stands, so the order of the groups doesn't change.
  place == groups.end() ? groups.push_back(group) : void(*place = group);
  Shared<Map> segments;
  // The chart takes the edited notes themselves, while the kept map gets copies.
  const auto stored = CopyCurEditBeatsData(m_curEditBeatsDataDic, segments);
  data->inputDataGroupDic->set_Item(number, stored);
  data->beatListGroupDic->set_Item(number, segments);
  // A newly made chart is attached only here, once nothing can refuse it any more; timeNotes reads
  // it from `data`.
  data->srcInputData = chart;
  if (isOtherGrid) timeNotes(*data);
  // SaveToDisk and RefreshSaveDate_Update use this to find the group again, which matters if it
  // has just got its number.
  m_CurrentGroupId = number;
  return chart;
}

/// The modes share their files. If the file holds another chart by now, that one is first copied to a file beside it.
static void store(const std::string& path, DanceBattleInputData& chart) {
  namespace fs = std::filesystem;
  const auto document = make<MemoryStream>();
  // The whole document is made in memory first, so a failure while serializing leaves the file
  // untouched.
  XmlObjDeserializer::SerialObj<DanceBattleInputData>(document.get(), &chart);
  fs::create_directories(fs::path(path).parent_path());
  // `stored` holds the bytes last read or written for this chart. A chart that was never either
  // has none, so an existing file with content counts as another chart.
  if (isFile(path))
    if (const Bytes old = readFile(path); old != chart.stored) {
      fs::path copy = path;
      // Starts with the path itself, which exists, so the loop picks the first free name: a.txt is
      // copied to a.1.txt, or to a.2.txt if that is taken.
      for (int i = 1; fs::exists(copy); ++i)
        copy = fs::path(path).replace_extension(std::to_string(i) + fs::path(path).extension().string());
      storeFile(copy, old);
      engine_log::warning(path + " held another chart, which is now " + copy.filename().string());
    }
  storeFile(path, document->bytes);
  // Set after writing, so that a failed attempt doesn't pass for the file's content.
  chart.stored = document->bytes;
}

void ChartEditor::SaveToDisk() {
  HOTFIX(SaveToDisk);
  if (m_curAnimID <= 0) return tip("请先选择舞步！！！");
  if (m_battleMode == DanceBattleMode::None) return tip("请先选择斗舞模式！！！");
  if (m_animLevel == AnimInputLevel::Max) return tip("请先选择斗舞难度！！！");
  // From here on the chart in memory contains the edit, even if writing the file fails.
  const auto chart = ConvertToNoteInputData();
  if (!chart) return tip("没有数据保存！！！");
  // Remembered because the flag is cleared before writing, while the steps after it still depend
  // on it.
  const bool isNew = m_isNewInputGroupData;
  // If saving fails, the next attempt replaces this group instead of adding another.
  if (isNew) m_dataGroupId = m_CurrentGroupId, m_isNewInputGroupData = false;
  try {
    store(authoredFile(GetFileFloderPath() + GetFilePath(m_battleMode, m_animLevel)), *chart);
    // After a new group the editor is emptied and a return to that group is prepared. An existing
    // group simply stays open.
    if (isNew) {
      ResetInputGroupEditData();
      set_dataGroupId(-1);
      editBeats(make<Map>());
      RefreshSaveData(chart.get());
    }
    tip("舞步数据保存成功！！！");
  } catch (const std::exception& failure) {
    tip("文件可能被占用请稍后再尝试保存！！！");
    engine_log::error(failure.what());
  }
}
/// Keeps the chosen mode, whatever mode the chart names: there may be no chart for that one.
void ChartEditor::RefreshSaveData(DanceBattleInputData* data) {
  HOTFIX(RefreshSaveData, data);
  if (!m_CurrentSelectAnimItem || !m_CurrentMode || !m_CurrentLevel || m_CurrentGroupId == -1) return;
  m_RefreshSave = m_isAnimLoading = true;
  // Notes the key while mode and level are still chosen; RefreshSaveDate_Update restores them from
  // it.
  m_CurrentKey = GetCurMode_LvKey();
}
// Second half of the refresh that RefreshSaveData prepares: restores mode, level and grid, then
// opens the saved group. Does nothing without a key or a group number.
void ChartEditor::RefreshSaveDate_Update() {
  HOTFIX(RefreshSaveDate_Update);
  if (m_CurrentKey.empty() || m_CurrentGroupId < 0) return;
  const auto data = at<DanceBattleModeData>(m_danceModeDataDic, m_CurrentKey);
  if (data) {  // choosing the move again has reset the mode and the difficulty
    m_battleMode = DanceBattleMode(m_CurrentKey.front() - '0');
    m_animLevel = AnimInputLevel(m_CurrentKey.back() - '0');
    // Marks the key as already handled, so that ChangeInputDataDownListState doesn't take it for a
    // change and clear the group. The grid must be right before the group is copied below, as the
    // copy's segments end with it.
    m_lastModeLv = m_CurrentKey;
    followChart();
  }
  InitInputDataDownList();
  set_dataGroupId(m_CurrentGroupId);
  SetInputDataDownListTitle(InputDataDownListState::GroupData, std::to_string(m_CurrentGroupId));
  if (!data) return tip("没有舞步数据！！！");
  if (const auto group = at<Map>(data->inputDataGroupDic, m_CurrentGroupId)) {
    Shared<Map> segments;
    // A copy is edited, so the kept map stays as it is until the next ConvertToNoteInputData.
    editBeats(CopyCurEditBeatsData(group, segments));
    if (m_beatItemDic->get_Count()) RefreshCurAnimBeatsState(true);
    InitBeatAllNoteTypeCount();
  }
  // Sets m_animCurIntTime, which RefreshNote is given next.
  SetCurBeatInfo();
  m_isShowNoteList ? ShowInputBeatList() : RefreshNote(m_animCurIntTime);
  RefreshBeatSelect(true);
}

// ---- loading

std::string ChartEditor::GetFilePath(DanceBattleMode mode, AnimInputLevel level) {
  // The mode has no part in the name, and a level other than Difficult or Normal gives E. Move 12
  // at Difficult is BD_Dyn_12_H_TxtPKG.txt.
  HOTFIX(GetFilePath, mode, level);
  const char letter = level == AnimInputLevel::Difficult ? 'H' : level == AnimInputLevel::Normal ? 'N' : 'E';
  return "BD_Dyn_" + std::to_string(m_curAnimID) + "_" + letter + "_TxtPKG.txt";
}
// Creates the entry if the key has none, so the result isn't null.
Shared<DanceBattleModeData> ChartEditor::dataOf(const std::string& key) {
  if (const auto data = at<DanceBattleModeData>(m_danceModeDataDic, key)) return data;
  const auto data = make<DanceBattleModeData>();
  m_danceModeDataDic->set_Item(key, data);
  return data;
}
void ChartEditor::ResetAllModeDataDic() {
  HOTFIX(ResetAllModeDataDic);
  // Makes sure that the nine keys have data, and empties their edit maps. The charts stay, so
  // takeGroups can fill the maps again.
  for (auto& key : allKeys()) dataOf(key)->inputDataGroupDic->Clear();
}

void ChartEditor::LoadSelectedAnimAllDanceBattleInputData() {
  HOTFIX(LoadSelectedAnimAllDanceBattleInputData);
  ResetAllModeDataDic();
  editBeats(make<Map>());
  // As long as the move is the same, charts that aren't loaded again below are kept. With another move they are dropped, or
  // they would be saved as that move's charts.
  const bool same = std::exchange(loadedAnim_, m_curAnimID) == m_curAnimID;
  for (auto& key : allKeys()) {
    const auto data = dataOf(key);
    if (!same) data->srcInputData = nullptr;
    takeGroups(*data);
  }
  std::string failures;
  // Each level is tried by itself, so one unreadable file doesn't keep the others from loading.
  // The messages are gathered and thrown together at the end, in place of the success tip.
  for (const auto level : {AnimInputLevel::Easy, AnimInputLevel::Normal, AnimInputLevel::Difficult}) try {
      LoadDanceBattleInputData(DanceBattleMode::V_1, level);
    } catch (const std::exception& failure) {
      failures += (failures.empty() ? "" : "\n") + std::string(failure.what());
    }
  // Each loaded chart has set the grid to its own beat count; this returns to the grid of the
  // chosen one.
  followChart();
  if (!failures.empty()) throw std::runtime_error(failures);
  tip("舞步数据加载完毕！！！");
}

// Replaces the data of one mode and level with its file. A missing file, a chart without a group
// list, or notes without a usable grid leave the earlier data in place. A file that can't be
// parsed throws, with the path added to the message.
void ChartEditor::LoadDanceBattleInputData(DanceBattleMode mode, AnimInputLevel level) {
  HOTFIX(LoadDanceBattleInputData, mode, level);
  const auto path = GetFileFloderPath() + GetFilePath(mode, level);
  if (!isFile(authoredFile(path))) return engine_log::info("File Path Error ===>>> " + path);
  const auto file = make<MemoryStream>(readFile(authoredFile(path)));
  Shared<DanceBattleInputData> chart;
  try {
    chart = XmlObjDeserializer::DeserialObj<DanceBattleInputData>(file.get());
  } catch (const std::exception& failure) {
    throw std::runtime_error(path + ": " + failure.what());
  }
  if (!chart || !chart->dataGroup) return;
  if (gridOf(subBeats(chart->beatCount)).empty() && hasBeats(*chart))
    return engine_log::error(path + ": there is no grid of " + std::to_string(chart->beatCount) + " beats for its notes");
  SetBeatCountText(chart->beatCount);

  // `store` compares these bytes with the file, to notice if it has changed since.
  chart->stored = file->bytes;
  const auto data = dataOf(keyOf(int(mode), int(level)));
  data->srcInputData = chart;
  takeGroups(*data);
  ResetInputGroupEditData();
}

/// Makes the edit maps of a chart's groups. They share its notes.
void ChartEditor::takeGroups(DanceBattleModeData& data) {
  data.inputDataGroupDic->Clear();
  data.beatListGroupDic->Clear();
  if (!data.srcInputData) return;
  // Uses the chart's own beat count, because the grid shown at the moment may belong to another
  // chart.
  const auto grid = gridOf(subBeats(data.srcInputData->beatCount));
  for (auto& group : itemsOf(data.srcInputData->dataGroup)) {
    if (!group->beatsData) continue;
    const auto beats = make<Map>();
    Segments segments;
    for (auto& from : itemsOf(group->beatsData)) {
      if (!from->notesData) continue;
      // The cast makes a negative number fail this check too. Such a beat has no time, so it is
      // reported and left out of the edit map, but it remains in the chart.
      if (std::size_t(from->BeatID) >= grid.size()) {
        engine_log::error("Group " + std::to_string(group->GroupID) + " has a beat " + std::to_string(from->BeatID) +
                          ", but its chart only " + std::to_string(grid.size()));
        continue;
      }
      const auto beat = make<EditBeat>();
      beat->id = from->BeatID;
      beat->intTime = grid[std::size_t(from->BeatID)];
      // Only exactly 1 marks an end here; other values count as none.
      beat->isSequenceEnd = from->isSequenceEnd == 1;
      for (auto& record : itemsOf(from->notesData)) {
        if (!record->vInputPoint) continue;
        const auto note = make<EditNote>();
        note->inputData = record;
        note->beatIntTime = beat->intTime;
        beat->noteList->Add(note);
      }
      beats->set_Item(beat->intTime, beat);
      segments.add(*beat);
    }
    data.inputDataGroupDic->set_Item(group->GroupID, beats);
    data.beatListGroupDic->set_Item(group->GroupID, segments.end(grid));
  }
}

/// Scripts find these members in GUIDynamicEditor.
MemberList ChartEditor::members() {
  // followChart, placeOf, groupOf, timeNotes, dataOf and takeGroups aren't listed and have no
  // HOTFIX line.
  return {HIDDEN_FIELD(m_battleMode), HIDDEN_FIELD(m_animLevel), HIDDEN_FIELD(m_dataGroupId),
          HIDDEN_FIELD(m_isNewInputGroupData), HIDDEN_FIELD(m_lastModeLv), HIDDEN_FIELD(m_danceModeDataDic),
          HIDDEN_FIELD(m_CurrentGroupId), HIDDEN_FIELD(m_CurrentKey), HIDDEN_FIELD(m_RefreshSave),
          HIDDEN_FIELD(m_isAnimLoading), HIDDEN_FIELD(m_CurrentSelectAnimItem), HIDDEN_FIELD(m_CurrentMode),
          HIDDEN_FIELD(m_CurrentLevel), HIDDEN_FIELD(m_isInputDataDownListShow), HIDDEN_FIELD(m_isShowNoteList),
          HIDDEN_FIELD(m_curAnimName), HIDDEN_FIELD(m_holdTimeSettingTilte), HIDDEN_FIELD(m_beatCountSettingTilte),
          HIDDEN_FIELD(m_isAllNoteShowFinshed), HIDDEN_FIELD(m_lastBeatListIndex), HIDDEN_FIELD(m_tt),
          PROPERTY(dataGroupId), HIDDEN(GetCurMode_LvKey), HIDDEN(GetFileFloderPath), HIDDEN(GetFilePath),
          HIDDEN(LoadSelectedAnimAllDanceBattleInputData), HIDDEN(LoadDanceBattleInputData), HIDDEN(SaveToDisk),
          HIDDEN(RefreshSaveData), HIDDEN(RefreshSaveDate_Update), HIDDEN(ResetAllModeDataDic), HIDDEN(CopyCurEditBeatsData),
          HIDDEN(ConvertToNoteInputData), HIDDEN(ChangeInputDataDownListState), HIDDEN(ResetAnimEditData),
          HIDDEN(ResetInputGroupEditData), HIDDEN(InitInputDataDownList), HIDDEN(SetInputDataDownListVisible),
          HIDDEN(SetInputDataDownListTitle), HIDDEN(ResetLevelBtnTabCtrl), HIDDEN(ResetModeBtnTabCtrl),
          HIDDEN(OnClickAnimStopBtn)};
}

}  // namespace dance
