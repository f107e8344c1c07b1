/*
 * Turns clicks on the screen of the battle chart editor into changes of the edited beats and
 * notes. The constructor registers the handlers by name; most of them first check for playback, a
 * dance and charts, and show a tip when they refuse. Work goes from a dance to a mode and
 * difficulty, then to a group, a beat, a note style, and at last a click on the panel, which adds
 * a note snapped to the grid. The notes on screen come from m_curEditBeatsDataDic: those of the
 * current beat, or of the input sequence around it while m_isShowNoteList is set.
 */
#include "tools/battle/screen/gui_dynamic_editor.h"

#include "engine/system_facts.h"
#include "foundation/scene/tree_tools.h"
#include "ui/choice/ui_tab_crtl.h"
#include "ui/text/label/ui_label.h"
#include "widgets/events/event_camera.h"

namespace dance {

namespace {

using Style = EActiveInputType;
using Editor = GUIDynamicEditor;

// The names under which the constructor registers the handlers. They are looked up as text, so
// changing one here cuts off the buttons that use it. A handler may also come from a base class,
// as OnClickAnimStopBtn does.
constexpr struct {
  const char* name;
  void (Editor::*handler)(MonoToScriptBase*);
} handlers[] = {
    {"GUIDynamicEditor.ClickAnimDropDownList", &Editor::OnClickAnimDropDownList},
    {"GUIDynamicEditor.ClickAnimDropDownListItem", &Editor::OnClickAnimDropDownListItem},
    {"GUIDynamicEditor.ClickInputDataDownList", &Editor::OnClickInputDataDownList},
    {"GUIDynamicEditor.ClickInputDataDownListItem", &Editor::OnClickInputDownListItem},
    {"GUIDynamicEditor.ClickInputDataCreateNew", &Editor::OnClickInputDataCreateNew},
    {"GUIDynamicEditor.ClickModeBtn", &Editor::OnClickModeBtn},
    {"GUIDynamicEditor.ClickLevelBtn", &Editor::OnClickLevelBtn},
    {"GUIDynamicEditor.ClickSexBtn", &Editor::OnClickSexBtn},
    {"DynamicEditor.ClickNode", &Editor::OnClick_ClickNode},
    {"DynamicEditor.HoldNode", &Editor::OnClick_HoldNode},
    {"DynamicEditor.SlideNode", &Editor::OnClick_SlideNode},
    {"DynamicEditor.ClickNotePanel", &Editor::OnClick_ClickNotePanel},
    {"GUIDynamicEditor.ClickAnimPlayBtn", &Editor::OnClickAnimPlayBtn},
    {"GUIDynamicEditor.ClickAnimStopBtn", &Editor::OnClickAnimStopBtn},
    {"GUIDynamicEditor.ClickProgressBeatPoint", &Editor::OnClickProgressBeatPoint},
    {"GUIDynamicEditor.ClickBeatCountBtn", &Editor::OnClickBeatCountBtn},
    {"GUIDynamicEditor.ClickBeatListCheckBox", &Editor::OnClickBeatListCheckBox},
    {"GUIDynamicEditor.ClickNoteInputSettingOKBtn", &Editor::OnClickNoteInputSettingOKBtn},
    {"GUIDynamicEditor.ClickNoteInputSettingCloseBtn", &Editor::OnClickNoteInputSettingCloseBtn},
    {"GUIDynamicEditor.ClickSaveBtn", &Editor::OnClickSaveBtn},
};

/// Returns the number that a row of a list stands for. Scripts may have set it as a long integer.
int numberOf(MonoToScriptBase* row, int otherwise) {
  auto& button = present(row);
  return button.GetProgramParam1Int(saturate<int>(double(button.GetProgramParam1Long(otherwise))));
}

/// Whether the beat's first note is due at that time.
bool isAt(const Shared<BeatInputData>& beat, int time) {
  const auto* notes = beat ? beat->notesData.get() : nullptr;
  return notes && notes->get_Count() && notes->items[0] && notes->items[0]->nOffset == time;
}

}  // namespace

// The screen is measured and the handlers are registered before HOTFIX_NEW, so script code that
// runs there finds both done. Each registered function holds a shared reference to the editor and
// so keeps it alive.
GUIDynamicEditor::GUIDynamicEditor() {
  measureScreen();
  for (auto& each : handlers)
    MonoToScript::GetInstance()->RegisterFunction(
        each.name, MonoToScript::MonoCallFunction([editor = Shared(this), handler = each.handler](MonoToScriptBase* clicked) {
          (*editor.*handler)(clicked);
        }));
  HOTFIX_NEW();
}

// Not a plain query: it also shows the tip. Callers therefore use it where a true result makes
// them give up, and the order of their checks decides which tip the user sees.
bool GUIDynamicEditor::playing() const {
  if (m_isAnimPlaying) tip("舞步播放中！！！");
  return m_isAnimPlaying;
}
bool GUIDynamicEditor::lacksDance(const char* text) const {
  // Ids of dances start at 1; 0 and below mean that none is chosen.
  if (m_curAnimID <= 0) tip(text);
  return m_curAnimID <= 0;
}
bool GUIDynamicEditor::lacksCharts() const {
  // The map of charts stays empty until charts are loaded, so its count is enough to tell.
  const bool none = !m_danceModeDataDic->get_Count();
  if (none) tip("没有舞步数据！！！");
  return none;
}

// ---- the dance

void GUIDynamicEditor::InitDanceAnimDataList() {
  // Asks the scripts for the table of dances and keeps the rows whose id lies between
  // AnimListStartIndex and AnimListEndIndex, both included. Entries of another type are passed
  // over, and without a result the list stays as it is.
  HOTFIX(InitDanceAnimDataList);
  const auto results = ScriptCalls::CSCallLua("GetDataLoader", "GetAnimDataTable", false);
  if (!results || results->empty() || !results->front()) return;
  const auto table = results->front().to<Shared<Map>>();
  for (auto& [key, value] : table->items)
    if (auto* const row = value.object<CommonAnimList>())
      if (const int id = row->get<"M_wId">(); id >= AnimListStartIndex && id <= AnimListEndIndex)
        m_danceAnimDataList.emplace_back(row);
}
void GUIDynamicEditor::SetAnimListItemData(SceneObject* item, CommonAnimList* row) {
  HOTFIX(SetAnimListItemData, item, row);
  auto& dance = present(row);
  auto* const info = TreeTools::FindChild(item, "InfoLabel");
  if (auto* label = info ? info->component<UILabel>() : nullptr)
    label->set_text(toUtf16(std::to_string(dance.get<"M_wId">()) + "," + dance.get<"M_szMale">()));
  // The button carries the row object itself, not its id; OnClickAnimDropDownListItem reads it
  // back from the same parameter.
  if (auto* button = present(item).component<MonoToScriptNoParamEvent>()) button->SetProgramParam1(row);
}
void GUIDynamicEditor::ChangeAnimDownListState(bool visible) {
  HOTFIX(ChangeAnimDownListState, visible);
  SetAnimDownListVisible(visible);
  if (visible) RepositionAvtList();
}
void GUIDynamicEditor::OnClickAnimDropDownList(MonoToScriptBase* button) {
  HOTFIX(OnClickAnimDropDownList, button);
  if (playing()) return;
  m_isDropDownListShow = !m_isDropDownListShow;
  ChangeAnimDownListState(m_isDropDownListShow);
}
void GUIDynamicEditor::OnClickAnimDropDownListItem(MonoToScriptBase* item) {
  HOTFIX(OnClickAnimDropDownListItem, item);
  if (playing()) return;
  m_CurrentSelectAnimItem = item;
  // The shared reference keeps the row alive while the calls below rebuild the screen. If the item
  // carries no row, the dance stays and only the title of the group list is reset.
  if (const Shared row = present(item).GetProgramParam1().object<CommonAnimList>()) {
    // The notes of the old dance go first, while its beats are still the edited ones.
    DestroyAllNotes();
    m_curAnimID = row->get<"M_wId">();
    m_isDropDownListShow = false;
    ChangeAnimDownListState(false);
    ResetAnimEditData();
    SetBeatCountText(0);
  }
  SetInputDataDownListTitle(InputDataDownListState::Default, "");
}
void GUIDynamicEditor::OnClickSexBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickSexBtn, button);
  if (playing()) return;
  m_playerSex = present(button).GetUIParam1Int(1);
  ChangeModeBySex(m_playerSex);
}
// Refuses during playback, with the usual tip. The tab that was clicked makes no difference.
bool GUIDynamicEditor::CanChangeSex(UITabcrtlContents* selectedTabContent) {
  HOTFIX(CanChangeSex, selectedTabContent);
  return !playing();
}
void GUIDynamicEditor::OnClickAnimPlayBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickAnimPlayBtn, button);
  if (!lacksDance("没有舞步动作")) lacksCharts();
}

// ---- its charts, and their groups

template <class Choice>
void GUIDynamicEditor::chooseChart(Choice& choice, Handle<MonoToScriptBase>& last, MonoToScriptBase* button) {
  if (playing()) return;
  last = button;
  SetInputDataDownListTitle(InputDataDownListState::Default, "");
  choice = Choice(present(button).GetUIParam1Int(0));
  set_dataGroupId(-1);
  ChangeInputDataDownListState(false, true);
}
void GUIDynamicEditor::OnClickModeBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickModeBtn, button);
  chooseChart(m_battleMode, m_CurrentMode, button);
}
void GUIDynamicEditor::OnClickLevelBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickLevelBtn, button);
  chooseChart(m_animLevel, m_CurrentLevel, button);
}
void GUIDynamicEditor::OnClickInputDataDownList(MonoToScriptBase* button) {
  HOTFIX(OnClickInputDataDownList, button);
  if (lacksDance("没有舞步动作！！！")) return;
  // Together, mode and difficulty form the key of a chart, so both have to be chosen before its
  // groups can be listed.
  if (m_battleMode == DanceBattleMode::None || m_animLevel == AnimInputLevel::Max) return tip("请先选择 斗舞模式 和 难度！！！");
  if (playing() || lacksCharts()) return;
  // Flipped before the call below, whose first argument is true for opening and closing alike.
  m_isInputDataDownListShow = !m_isInputDataDownListShow;
  ChangeInputDataDownListState(true, false);
}
void GUIDynamicEditor::OnClickInputDownListItem(MonoToScriptBase* item) {
  HOTFIX(OnClickInputDownListItem, item);
  if (playing()) return;
  // A row without a number gives -1 and is ignored.
  const int group = numberOf(item, -1);
  if (group < 0) return;
  m_isInputDataDownListShow = false;
  // Compares with the old group, so it has to come before set_dataGroupId. Picking the same group
  // again asks for no reset.
  ChangeInputDataDownListState(true, group != m_dataGroupId);
  set_dataGroupId(group);
  SetInputDataDownListTitle(InputDataDownListState::GroupData, std::to_string(group));
  const auto data = chosenData();
  if (!data) return tip("没有舞步数据！！！");
  const auto stored = at<Map>(data->inputDataGroupDic, group);
  // The chart has no beats under that number, so there is nothing to load; the number and the
  // title are already set.
  if (!stored) return;
  Shared<Map> segments;
  // The editor gets the map that CopyCurEditBeatsData returns, not the stored one. The segment map
  // is not needed here.
  editBeats(CopyCurEditBeatsData(stored, segments));
  // The rows of the grid can only be refreshed once they have been made.
  if (m_beatItemDic->get_Count()) RefreshCurAnimBeatsState(true);
  ResetNoteTypeCount();  // or choosing the same group again would count its notes twice
  InitBeatAllNoteTypeCount();
}
void GUIDynamicEditor::OnClickInputDataCreateNew(MonoToScriptBase* button) {
  HOTFIX(OnClickInputDataCreateNew, button);
  if (lacksCharts()) return;
  // Number 0 together with the flag stands for a group that the chart doesn't hold yet. It also
  // passes the check for a chosen group in OnClickProgressBeatPoint.
  m_dataGroupId = 0;
  m_isNewInputGroupData = true;
  SetInputDataDownListTitle(InputDataDownListState::CreateNew, "");
  m_isInputDataDownListShow = false;
  ChangeInputDataDownListState(true, true);
}
void GUIDynamicEditor::OnClickSaveBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickSaveBtn, button);
  if (!playing() && !lacksCharts()) SaveToDisk();
}

// ---- beats

void GUIDynamicEditor::OnClickProgressBeatPoint(MonoToScriptBase* row) {
  HOTFIX(OnClickProgressBeatPoint, row);
  if (lacksDance("没有舞步动作")) return;
  if (m_dataGroupId < 0 && !m_isNewInputGroupData) return tip("选择舞步输入数据");
  if (playing() || lacksCharts()) return;
  // A row without a number counts as beat 0. A click on the current beat changes nothing, so its
  // notes aren't built again.
  const int beat = numberOf(row, 0);
  if (beat == m_curBeatID) return;
  DestroyCurBeatNotes();  // while the previous beat is still the current one
  // Must be set before SetCurBeatInfo, which makes it the current beat. Only then does
  // m_animCurIntTime hold the time that RefreshNote needs.
  m_selectedBeatID = beat;
  SetCurBeatInfo();
  m_isShowNoteList ? ShowInputBeatList() : RefreshNote(m_animCurIntTime);
}
void GUIDynamicEditor::OnClickBeatCountBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickBeatCountBtn, button);
  if (playing() || lacksDance("没有舞步动作！！！") || lacksCharts()) return;
  // The beat count belongs to no single note, so none is passed.
  ShowHoldTimeSettingPanel(SettingPanelType::BeatCount, nullptr);
}
// Works on the row of m_curBeatID, so a change of beat takes two calls: one with false before
// SetCurBeatInfo and one with true after it, as in ShowGroupSelect.
void GUIDynamicEditor::RefreshBeatSelect(bool isSelect) {
  HOTFIX(RefreshBeatSelect, isSelect);
  const auto number = std::to_string(m_curBeatID);
  for (auto& [index, row] : entries<DynEditorBeatLineItem>(m_beatItemDic)) {
    const auto object = row->get_itemGO();
    if (!object || object->get_name().find(number) == std::string::npos) continue;
    if (auto* tab = object->component<UITabcrtlContents>()) isSelect ? tab->OnSelectedState() : tab->OnNormalState();
    return;
  }
}

void GUIDynamicEditor::set_isShowNoteList(bool value) {
  HOTFIX(set_isShowNoteList, value);
  m_isShowNoteList = value;
  // Back to its initial value, so that scripts start afresh when the list is shown again.
  if (!value) m_lastBeatListIndex = -1;
}
void GUIDynamicEditor::OnClickBeatListCheckBox(MonoToScriptBase* button) {
  HOTFIX(OnClickBeatListCheckBox, button);
  if (lacksDance("没有舞步动作！！！")) return;
  // The list shows the sequence around the selected beat, so it needs one.
  if (m_curBeatID < 0) return tip("没有选择节拍点！！！");
  if (playing() || lacksCharts()) return;
  // Goes through the setter, because that also resets m_lastBeatListIndex when the list is
  // switched off.
  set_isShowNoteList(!get_isShowNoteList());
  ShowInputBeatList();
}
void GUIDynamicEditor::ShowInputBeatList() {
  HOTFIX(ShowInputBeatList);
  DestroyAllNotes();
  if (m_isShowNoteList) return ShowInputBeatList_Editor();
  // With this list empty, ShowGroupSelect ignores its calls while only one beat is shown.
  m_GroupEditorData.clear();
  RefreshNote(m_animCurIntTime);
}
/// Only shows the group, and leaves its chart as it is.
void GUIDynamicEditor::ShowInputBeatList_Editor() {
  HOTFIX(ShowInputBeatList_Editor);
  if (!chosenData()) return;
  const auto group = editedGroup();
  // A temporary chart that holds just the edited group. ShowGroupSelect later searches it for the
  // beat of a note.
  m_editorData = make<DanceBattleInputData>();
  m_editorData->battleMode = int(m_battleMode);
  m_editorData->AnimLevel = int(m_animLevel);
  // The total counts grid points, so it is divided by the points per beat: 32 points with a
  // SubBeatMax of 4 are 8 beats. The lower limit of 1 prevents a division by zero.
  m_editorData->beatCount = m_beatCountTotal / std::max(SubBeatMax, 1);
  m_editorData->dataGroup->Add(group);
  if (!group->beatsData->get_Count()) return;

  m_GroupEditorData.clear();
  // Collects the sequence that contains the selected beat, and relies on beats in ascending order.
  // If sequences end at 8 and 16 and beat 10 is selected, the beats up to 8 are dropped at the
  // first end, and the loop stops at 16 with the second sequence. Beat 8 itself still belongs to
  // the first. Beats after the last end are kept as an open sequence.
  for (auto& beat : group->beatsData->items) {
    m_GroupEditorData.push_back(beat);
    if (beat->isSequenceEnd != 1) continue;
    if (beat->BeatID >= m_selectedBeatID) break;
    m_GroupEditorData.clear();
  }
  // A copy, because creating notes can run scripts, which may change the member meanwhile.
  const auto shown = m_GroupEditorData;
  // Compares places: notes placed on a different grid may fall between two points of this one.
  for (auto& [time, beat] : entries<EditBeat>(m_curEditBeatsDataDic)) {
    const auto isPlace = [place = placeOf(time)](auto& each) { return each->BeatID == place; };
    if (beat->hasInputNotes() && std::ranges::any_of(shown, isPlace)) CreateNoteByBeatTime(time, 0);
  }
}
// Makes the beat whose first note is due at selectTime the current one. The time has to occur in
// the shown sequence, otherwise nothing changes.
void GUIDynamicEditor::ShowGroupSelect(int selectTime) {
  HOTFIX(ShowGroupSelect, selectTime);
  const auto chosen = [selectTime](auto& beat) { return isAt(beat, selectTime); };
  if (std::ranges::none_of(m_GroupEditorData, chosen) || !m_editorData) return;
  // Goes through a copy of the list, since the calls in the loop can reach scripts that change it.
  for (auto& group : std::vector(m_editorData->dataGroup->items)) {
    if (!group || group->GroupID != m_dataGroupId) continue;
    const auto beat = std::ranges::find_if(group->beatsData->items, chosen);
    if (beat == group->beatsData->items.end()) continue;
    const int place = (*beat)->BeatID;  // before scripts can change the list
    // The old row has to lose its highlight before SetCurBeatInfo, because RefreshBeatSelect finds
    // the row by the current beat.
    RefreshBeatSelect(false);
    m_selectedBeatID = place;
    SetCurBeatInfo();
    RefreshBeatSelect(true);
  }
}

// ---- notes

void GUIDynamicEditor::RefreshNote(int time) {
  HOTFIX(RefreshNote, time);
  // Clears first, so that repeated calls don't pile up copies of the same notes.
  DestroyCurBeatNotes();
  CreateNoteByBeatTime(time, 0);
}
void GUIDynamicEditor::CreateNoteByBeatTime(int time, float offsetZ) {
  HOTFIX(CreateNoteByBeatTime, time, offsetZ);
  // Needs the exact time of a beat in the edit map; for other times nothing is created. notes()
  // returns a copy, so the beat's list may change during the loop.
  if (const auto beat = at<EditBeat>(m_curEditBeatsDataDic, time))
    for (auto& note : beat->notes()) AddNewEditNoteToList(note.get(), offsetZ);
}

// Only remembers the style. A note is made when OnClick_ClickNotePanel next runs, and the style
// then stays chosen for further notes.
void GUIDynamicEditor::chooseStyle(EActiveInputType style) {
  if (lacksDance("没有舞步动作") || lacksCharts()) return;
  m_inputNoteType = style;
  SetNoteInputIcon();
}
void GUIDynamicEditor::OnClick_ClickNode(MonoToScriptBase* button) {
  HOTFIX(OnClick_ClickNode, button);
  chooseStyle(Style::EAIT_Click);
}
void GUIDynamicEditor::OnClick_HoldNode(MonoToScriptBase* button) {
  HOTFIX(OnClick_HoldNode, button);
  chooseStyle(Style::EAIT_Press);
}
void GUIDynamicEditor::OnClick_SlideNode(MonoToScriptBase* button) {
  HOTFIX(OnClick_SlideNode, button);
  chooseStyle(Style::EAIT_Slide);
}

// Adds a note of the chosen style to the current beat, at the grid point nearest to the touch.
// Each check must pass before anything is created, so a refused click leaves the beat as it was.
void GUIDynamicEditor::OnClick_ClickNotePanel(MonoToScriptBase* panel) {
  HOTFIX(OnClick_ClickNotePanel, panel);
  const auto* const touch = EventCamera::get_currentTouch();
  if (!touch || lacksDance("没有舞步动作！！！")) return;
  if (!currentTime()) return tip("没有选择节拍点！！！");  // or the grid is now too short for the selected beat
  if (m_inputNoteType == Style::EAIT_NONE) return tip("没有选择右侧输入按键！！！");
  if (playing() || lacksCharts()) return;

  const auto point = make<ActiveInputPoint>();
  // Only a hold note starts with the hold time; click and slide notes both start with the click
  // time.
  point->nTime = m_inputNoteType == Style::EAIT_Press ? DefaultHoldTime : DefaultClickTime;
  // Snapping happens in screen pixels, and the result is then converted, so the note stores world
  // coordinates and not pixels.
  ConvertCameraTouchPos(GetBestGridVertices({touch->position.x, touch->position.y, 0}), point->x, point->y);
  const auto note = make<ActiveNoteInputData>();
  // The note is due at the time of the current beat, which the check of currentTime above has
  // confirmed.
  note->nOffset = m_animCurIntTime;
  note->nID = 1;
  note->eStyle = m_inputNoteType;
  note->nPointNumber = 1;
  note->vInputPoint = make<List<Shared<ActiveInputPoint>>>(std::vector{point});
  AddNewEditNote(note.get());
  SetNoteTypeCount(note->eStyle, true);
  // Comes last, so that the beat already has its new note when it is updated.
  UpdateCurBeatData();
}

void GUIDynamicEditor::OnClickNoteInputSettingOKBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickNoteInputSettingOKBtn, button);
  const bool hasPoints = m_selectedEditNote && m_selectedEditNote->inputData && m_selectedEditNote->inputData->vInputPoint;
  tip(m_settingType == SettingPanelType::HoldTime && !hasPoints ? "选中的编辑音符数据错误！！！" : "输入错误！！！");
}
void GUIDynamicEditor::OnClickNoteInputSettingCloseBtn(MonoToScriptBase* button) {
  HOTFIX(OnClickNoteInputSettingCloseBtn, button);
  SetNoteInputSettingPanelVisible(false);
  // A reference of its own, as hiding the panel may already have changed the selected note.
  const auto note = m_selectedEditNote;
  if (!note || !note->inputData || note->inputData->eStyle != Style::EAIT_Press) return;
  // The callback is taken out of the note before it is called, so it runs once even if it closes
  // the panel again. Notes of other styles keep theirs.
  if (const auto closed = std::exchange(note->callFunc, nullptr)) closed();
}

// ---- the grid of places

/// The window may have been resized since the last editor or grid was made.
void GUIDynamicEditor::measureScreen() {
  ScreenWidth = systemFacts.screenWidth, ScreenHeight = systemFacts.screenHeight;
  // Whole pixels: a screen of 1280 by 720 gives 640 and 360.
  GridWidthHalf = ScreenWidth / 2, GridHeight = ScreenHeight / 2;
}
void GUIDynamicEditor::InitAlignGrid() { HOTFIX(InitAlignGrid); InitGridVertices(); }
// Fills four lists of points, one for each quarter of the screen, so that GetBestGridVertices has
// to search only one. The screen is measured first because the bounds depend on it.
void GUIDynamicEditor::InitGridVertices() {
  HOTFIX(InitGridVertices);
  measureScreen();
  const auto fill = [](std::vector<Vector3>& points, int left, int right, int bottom, int top) {
    for (int y = bottom; y < top; y += GridSize)
      for (int x = left; x < right; x += GridSize) points.emplace_back(float(x), float(y), 0.f);
  };
  const int right = GridWidthHalf + GridSize, top = GridHeight + GridSize;
  // The added 1 includes the middle itself. With a half width of 640 and a GridSize of 40, the
  // left quarters have x from 0 to 640, and the right ones go on from 680, so no column appears
  // twice.
  fill(m_bottomLeftVertices, 0, GridWidthHalf + 1, 0, GridHeight + 1);
  fill(m_bottomRightVertices, right, ScreenWidth, 0, GridHeight + 1);
  fill(m_topLeftVertices, 0, GridWidthHalf + 1, top, ScreenHeight);
  fill(m_topRightVertices, right, ScreenWidth, top, ScreenHeight);
}
Vector3 GUIDynamicEditor::GetBestGridVertices(Vector3 point) {
  HOTFIX(GetBestGridVertices, point);
  // A point exactly on the middle counts as left or bottom, in line with the lists, where the
  // middle belongs to those quarters.
  const bool right = point.x > float(ScreenWidth / 2);
  const auto& points = point.y > float(ScreenHeight / 2) ? right ? m_topRightVertices : m_topLeftVertices
                                                         : right ? m_bottomRightVertices : m_bottomLeftVertices;
  Vector3 best;
  // Also the largest distance that counts, in pixels: if no grid point is closer than 100, the
  // result is a default Vector3. Of two equally near points the first one wins.
  float nearest = 100;
  for (auto& each : points) {
    const float distance = glm::distance(glm::vec3(each), glm::vec3(point));
    if (distance < nearest) best = each, nearest = distance;
  }
  return best;
}
void GUIDynamicEditor::ConvertCameraTouchPos(Vector3 point, Out<int> x, Out<int> y) {
  HOTFIX(ConvertCameraTouchPos, point, x, y);
  // Needs a current camera. The depth is dropped, and values too large for an int are limited to
  // its range.
  const Vector3 place = present(EventCamera::get_currentCamera()).ScreenToWorld(point);
  x.value = saturate<int>(place.x);
  y.value = saturate<int>(place.y);
}

// PROPERTY entries such as isShowNoteList stand for a get_ and set_ pair, so a script that uses
// them also gets what the setter does besides storing the value.
MEMBERS(GUIDynamicEditor) {
  return {HIDDEN_FIELD(DefaultClickTime), HIDDEN_FIELD(DefaultHoldTime), HIDDEN_FIELD(AnimListStartIndex),
          HIDDEN_FIELD(AnimListEndIndex), HIDDEN_FIELD(GridSize), HIDDEN_FIELD(ScreenWidth), HIDDEN_FIELD(ScreenHeight),
          HIDDEN_FIELD(GridWidthHalf), HIDDEN_FIELD(GridHeight), HIDDEN_FIELD(m_inputNoteType),
          HIDDEN_FIELD(m_selectedEditNote), HIDDEN_FIELD(m_settingType), HIDDEN_FIELD(m_isDropDownListShow),
          HIDDEN_FIELD(m_playerSex), HIDDEN_FIELD(m_danceAnimDataList), HIDDEN_FIELD(m_bottomLeftVertices),
          HIDDEN_FIELD(m_bottomRightVertices), HIDDEN_FIELD(m_topLeftVertices), HIDDEN_FIELD(m_topRightVertices),
          HIDDEN_FIELD(m_editorData), HIDDEN_FIELD(m_GroupEditorData), PROPERTY(selectedEditNote), PROPERTY(settingType),
          PROPERTY(isShowNoteList), HIDDEN(OnClickAnimDropDownList), HIDDEN(OnClickAnimDropDownListItem),
          HIDDEN(OnClickInputDataDownList), HIDDEN(OnClickInputDownListItem), HIDDEN(OnClickInputDataCreateNew),
          HIDDEN(OnClickModeBtn), HIDDEN(OnClickLevelBtn), HIDDEN(OnClickSexBtn), HIDDEN(CanChangeSex), METHOD(OnClickSaveBtn),
          HIDDEN(ChangeAnimDownListState), HIDDEN(InitDanceAnimDataList), HIDDEN(SetAnimListItemData),
          METHOD(OnClickAnimPlayBtn), HIDDEN(OnClickProgressBeatPoint), HIDDEN(OnClickBeatCountBtn),
          HIDDEN(OnClickBeatListCheckBox), HIDDEN(ShowInputBeatList), HIDDEN(ShowInputBeatList_Editor), METHOD(ShowGroupSelect),
          HIDDEN(RefreshBeatSelect), HIDDEN(OnClick_ClickNode), HIDDEN(OnClick_HoldNode), HIDDEN(OnClick_SlideNode),
          HIDDEN(OnClick_ClickNotePanel), HIDDEN(OnClickNoteInputSettingOKBtn), HIDDEN(OnClickNoteInputSettingCloseBtn),
          HIDDEN(RefreshNote), HIDDEN(CreateNoteByBeatTime), HIDDEN(InitAlignGrid), HIDDEN(InitGridVertices),
          METHOD(GetBestGridVertices), METHOD(ConvertCameraTouchPos), METHOD(SetNoteInputSettingPanelVisible),
          METHOD(ShowHoldTimeSettingPanel), HIDDEN(SetAnimDownListVisible), HIDDEN(RepositionAvtList), HIDDEN(ChangeModeBySex),
          HIDDEN(SetNoteInputIcon), HIDDEN(ResetBeatTabCtrl), HIDDEN(OnClick_ReturnRoom), CONSTRUCTOR()};
}

}  // namespace dance
