// The part of the battle chart editor that keeps a dance move's charts: one for each battle mode and difficulty, the file of
// each difficulty, and the group that is being edited.
#pragma once
#include "engine/drawing/texture.h"
#include "tools/battle/model/beat_editor.h"

namespace dance {

class ChartEditor : public BeatEditor {
  CLASS(ChartEditor, BeatEditor)
 public:
  NESTED_ENUM(GUIDynamicEditor, DanceBattleMode, None, V_1, V_2, V_3, Max);
  NESTED_ENUM(GUIDynamicEditor, AnimInputLevel, Easy, Normal, Difficult, Max);
  /// What the title of the list of groups shows.
  NESTED_ENUM(GUIDynamicEditor, InputDataDownListState, Default, CreateNew, GroupData);

  DanceBattleMode m_battleMode = DanceBattleMode::None;
  AnimInputLevel m_animLevel = AnimInputLevel::Max;
  int m_dataGroupId = -1;               // the group that is edited
  bool m_isNewInputGroupData = false;   // the chart doesn't have that group yet
  std::string m_lastModeLv;             // the key that the edited beats belong to
  Shared<Map> m_danceModeDataDic = make<Map>();  // DanceBattleModeData by keys such as "1_0"; empty until charts are loaded
  // The group that was saved last, and its key. Scripts then load the move again, and the group is selected again.
  int m_CurrentGroupId = -1;
  std::string m_CurrentKey;
  bool m_RefreshSave = false, m_isAnimLoading = false;

  // The state of the screen.
  Handle<MonoToScriptBase> m_CurrentSelectAnimItem, m_CurrentMode, m_CurrentLevel;  // clicked last
  bool m_isInputDataDownListShow = false;
  bool m_isShowNoteList = false;  // the screen shows all notes of the input sequence

  // Only scripts read these.
  std::string m_curAnimName, m_holdTimeSettingTilte = "音符按键参数设置", m_beatCountSettingTilte = "拍子参数设置";
  bool m_isAllNoteShowFinshed = true;
  int m_lastBeatListIndex = -1;
  Shared<Texture> m_tt = make<Picture>(10, 10);

  int get_dataGroupId() { HOTFIX(get_dataGroupId); return m_dataGroupId; }
  void set_dataGroupId(int value);
  std::string GetCurMode_LvKey();

  // Files. Their paths are as makers write them, see authored_file.h.
  std::string GetFileFloderPath() { HOTFIX(GetFileFloderPath); return "d:/DynDanceBattleInputData/"; }
  /// Returns the file's name in that folder. The charts of all modes share the file.
  std::string GetFilePath(DanceBattleMode mode, AnimInputLevel level);
  void LoadSelectedAnimAllDanceBattleInputData();
  void LoadDanceBattleInputData(DanceBattleMode mode, AnimInputLevel level);
  void SaveToDisk();
  void RefreshSaveData(DanceBattleInputData* data);
  void RefreshSaveDate_Update();

  // Groups.
  void ResetAllModeDataDic();
  Shared<Map> CopyCurEditBeatsData(Shared<Map> beats, Out<Shared<Map>> segments);
  /// Puts the edited group into its chart and returns the chart, or null when that isn't possible.
  Shared<DanceBattleInputData> ConvertToNoteInputData();
  /// Returns the edited group as its chart would hold it. The chart itself stays as it is.
  Shared<BeatInputGroupData> editedGroup() const { return groupOf(m_curEditBeatsDataDic, m_dataGroupId); }
  /// Returns the number of the grid point nearest to a time.
  int placeOf(int time) const;
  /// Returns the chart of the chosen mode and difficulty, with its edit maps. Null until charts are loaded.
  Shared<DanceBattleModeData> chosenData() { return at<DanceBattleModeData>(m_danceModeDataDic, GetCurMode_LvKey()); }

  void ChangeInputDataDownListState(bool setVisible, bool needReset);
  void ResetAnimEditData();
  void ResetInputGroupEditData();

  // The screen implements these.
  virtual void ShowInputBeatList() = 0;
  virtual void RefreshNote(int time) = 0;
  virtual void RefreshBeatSelect(bool isSelect) = 0;

  // Scripts supply these.
  void InitInputDataDownList() { HOTFIX(InitInputDataDownList); }
  void SetInputDataDownListVisible(bool visible) { HOTFIX(SetInputDataDownListVisible, visible); }
  void SetInputDataDownListTitle(InputDataDownListState to, std::string info) { HOTFIX(SetInputDataDownListTitle, to, info); }
  void ResetLevelBtnTabCtrl() { HOTFIX(ResetLevelBtnTabCtrl); }
  void ResetModeBtnTabCtrl() { HOTFIX(ResetModeBtnTabCtrl); }
  void OnClickAnimStopBtn(MonoToScriptBase* component) { HOTFIX(OnClickAnimStopBtn, component); }

  static void tip(const char* text);

 private:
  Shared<BeatInputGroupData> groupOf(const Shared<Map>& beats, int number) const;
  Shared<DanceBattleModeData> dataOf(const std::string& key);
  void takeGroups(DanceBattleModeData& data);
  void timeNotes(DanceBattleModeData& data);
  void followChart();

  int loadedAnim_ = 0;
};

}  // namespace dance
