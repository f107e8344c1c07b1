// The editor for dance battle charts, which scripts create and drive. Its model is in tools/battle/model; this class handles
// the buttons, and decides which notes are shown. Scripts supply the screen itself, and the dance that plays on it.
//
// Each editor registers its handlers by name with MonoToScript, where scripts register theirs as well.
#pragma once
#include "data/records/stage_rows.h"
#include "tools/battle/model/chart_editor.h"

namespace dance {

class UITabcrtlContents;

class GUIDynamicEditor : public ChartEditor {
  CLASS(GUIDynamicEditor, ChartEditor)
 public:
  /// What the settings panel is open for.
  NESTED_ENUM(GUIDynamicEditor, SettingPanelType, None, HoldTime, BeatCount, Max);

  inline static float DefaultClickTime = 1, DefaultHoldTime = 2;         // for new notes
  inline static int AnimListStartIndex = 1399, AnimListEndIndex = 2000;  // the dances that are offered
  static constexpr int GridSize = 10;                                    // pixels between the places that notes can have
  inline static int ScreenWidth = 0, ScreenHeight = 0, GridWidthHalf = 0, GridHeight = 0;

  GUIDynamicEditor();

  EActiveInputType m_inputNoteType = EActiveInputType::EAIT_NONE;  // the type of the next note
  Shared<EditNote> m_selectedEditNote;                             // whose settings are open
  SettingPanelType m_settingType = SettingPanelType::None;
  bool m_isDropDownListShow = false;
  int m_playerSex = 1;
  std::vector<Shared<CommonAnimList>> m_danceAnimDataList;
  // The places that notes can have, for each quarter of the screen.
  std::vector<Vector3> m_bottomLeftVertices, m_bottomRightVertices, m_topLeftVertices, m_topRightVertices;
  // While all notes of an input sequence are shown: a chart with the edited group, and the sequence's beats.
  Shared<DanceBattleInputData> m_editorData;
  std::vector<Shared<BeatInputData>> m_GroupEditorData;

  Shared<EditNote> get_selectedEditNote() { HOTFIX(get_selectedEditNote); return m_selectedEditNote; }
  void set_selectedEditNote(Shared<EditNote> value) { HOTFIX(set_selectedEditNote, value); m_selectedEditNote = value; }
  SettingPanelType get_settingType() { HOTFIX(get_settingType); return m_settingType; }
  void set_settingType(SettingPanelType value) { HOTFIX(set_settingType, value); m_settingType = value; }
  bool get_isShowNoteList() { HOTFIX(get_isShowNoteList); return m_isShowNoteList; }
  void set_isShowNoteList(bool value);

  // Choosing what to edit.
  void OnClickAnimDropDownList(MonoToScriptBase* button);
  void OnClickAnimDropDownListItem(MonoToScriptBase* item);
  void OnClickInputDataDownList(MonoToScriptBase* button);
  void OnClickInputDownListItem(MonoToScriptBase* item);
  void OnClickInputDataCreateNew(MonoToScriptBase* button);
  void OnClickModeBtn(MonoToScriptBase* button);
  void OnClickLevelBtn(MonoToScriptBase* button);
  void OnClickSexBtn(MonoToScriptBase* button);
  bool CanChangeSex(UITabcrtlContents* selectedTabContent);
  void OnClickSaveBtn(MonoToScriptBase* button);
  void ChangeAnimDownListState(bool visible);
  void InitDanceAnimDataList();
  void SetAnimListItemData(SceneObject* item, CommonAnimList* row);

  // Beats.
  void OnClickAnimPlayBtn(MonoToScriptBase* button);
  void OnClickProgressBeatPoint(MonoToScriptBase* row);
  void OnClickBeatCountBtn(MonoToScriptBase* button);
  void OnClickBeatListCheckBox(MonoToScriptBase* button);
  void ShowInputBeatList() override;
  void ShowInputBeatList_Editor();
  void ShowGroupSelect(int selectTime);
  void RefreshBeatSelect(bool isSelect) override;

  // Notes.
  void OnClick_ClickNode(MonoToScriptBase* button);
  void OnClick_HoldNode(MonoToScriptBase* button);
  void OnClick_SlideNode(MonoToScriptBase* button);
  void OnClick_ClickNotePanel(MonoToScriptBase* panel);
  void OnClickNoteInputSettingOKBtn(MonoToScriptBase* button);
  void OnClickNoteInputSettingCloseBtn(MonoToScriptBase* button);
  void RefreshNote(int time) override;
  void CreateNoteByBeatTime(int time, float offsetZ);
  void InitAlignGrid();
  void InitGridVertices();
  /// Returns the place for notes that is nearest to a point on the screen.
  Vector3 GetBestGridVertices(Vector3 point);
  void ConvertCameraTouchPos(Vector3 point, Out<int> x, Out<int> y);

  // Scripts supply these.
  void SetNoteInputSettingPanelVisible(bool visible) { HOTFIX(SetNoteInputSettingPanelVisible, visible); }
  void ShowHoldTimeSettingPanel(SettingPanelType type, EditNote* note) { HOTFIX(ShowHoldTimeSettingPanel, type, note); }
  void SetAnimDownListVisible(bool visible) { HOTFIX(SetAnimDownListVisible, visible); }
  void RepositionAvtList() { HOTFIX(RepositionAvtList); }
  void ChangeModeBySex(int sex) { HOTFIX(ChangeModeBySex, sex); }
  void SetNoteInputIcon() { HOTFIX(SetNoteInputIcon); }
  void ResetBeatTabCtrl() { HOTFIX(ResetBeatTabCtrl); }
  void OnClick_ReturnRoom(MonoToScriptBase* button) { HOTFIX(OnClick_ReturnRoom, button); }

 private:
  // These return whether something is in the way, and tell the author so.
  bool playing() const;
  bool lacksDance(const char* text) const;
  bool lacksCharts() const;

  void chooseStyle(EActiveInputType style);
  /// Chooses a chart by its mode or its difficulty.
  template <class Choice>
  void chooseChart(Choice& choice, Handle<MonoToScriptBase>& last, MonoToScriptBase* button);
  static void measureScreen();
};

}  // namespace dance
