-- The screen on which makers write dance battles. The client's editor does the work of its buttons, and this file shows the
-- results. The dancer and the notes have files of their own, BattleDance and BattleNotes.
BattleEditor = Class(Mono)

local Editor, Widgets, Screen = Host.GUIDynamicEditor, Host.WidgetTools, Host.UIAutoAlignRoot
local Loop, functions = Host.MainLoopScript, MonoToScript.functions
local texts, tips = require 'Lua.Loader.DataLoader', require 'Lua.Tools.BattleTips'
local styles, counters = {'EAIT_Click', 'EAIT_Press', 'EAIT_Slide'}, {'m_clickNoteNum', 'm_holdNoteNum', 'm_slideNoteNum'}

function BattleEditor:Awake()
  self:Supply()
  local editor = Editor()
  self.editor, self.news, self.said, self.unsaved = editor, self:Get('News', Host.UILabel), {}, Unsaved()
  self.notes = BattleNotes(editor, self.field)
  self.dance = BattleDance(editor, self.dancer, self:Get('Beats', Host.UIDraggablePanel))
  self:Listen()

  for i = 1, 3 do self:Get('Modes/' .. i .. '/Text', Host.UILabel).text = tostring(i) end
  for _, tabs in ipairs {'Modes', 'Levels', 'Dancers'} do
    self:Get(tabs, Host.UITabCrtl).CanClickTab = function(tab)
      return editor:CanChangeSex(tab) and (tabs == 'Dancers' or self:MayLeave())
    end
  end
  self.unsaved:Keep(self.notes:State())
  Unsaved.MayClose = function() return self:MayLeave() end
  self:ListBeats()
  editor:InitDanceAnimDataList()
  self:List('Dances', editor.m_danceAnimDataList, 'GUIDynamicEditor.ClickAnimDropDownListItem', function(row, dance)
    editor:SetAnimListItemData(row, dance)
  end)
  self.step = function(delta) self:Step(delta) end
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
end
function BattleEditor:Start()
  self:Get('Dancers', Host.UITabCrtl):PerformClickByName('1', true, true)
  self:Say(texts:GetMessageTxt(354))
end
function BattleEditor:OnDestroy() Loop.DelUpdateHandler(self.step) end

--- Supplies what the client's editor leaves to its screen.
function BattleEditor:Supply()
  local function reset(tabs) return function() self:Get(tabs, Host.UITabCrtl):Reset(true) end end
  Host.replace(Editor, {
    SetAnimDownListVisible = function(_, visible) self:Show('Dances', visible) end,
    RepositionAvtList = function() self:LayOut 'Dances' end,
    SetInputDataDownListVisible = function(_, visible)
      self:Show('Groups', visible)
      if visible then self:ListGroups() end
    end,
    InitInputDataDownList = function() self:ListGroups() end,
    SetInputDataDownListTitle = function(_, state, info) self:NameGroup(state, info) end,
    ResetModeBtnTabCtrl = reset 'Modes', ResetLevelBtnTabCtrl = reset 'Levels',
    ChangeModeBySex = function(_, sex) self.dance:Dress(sex == 1) end,
    InitBeatsBar = function() self:ListBeats() end,
    SetNoteInputIcon = function(editor) self:ShowStyle(editor.m_inputNoteType) end,
    SetNoteTypeCount = function(editor, style, isAdd) self:Count(editor, style, isAdd and 1 or -1) end,
    AddNewEditNoteToList = function(_, note, depth) self.notes:Show(note, depth) end,
    OnClickAnimStopBtn = function() self.dance:Stop() end,
    ShowHoldTimeSettingPanel = function(_, type, note) self:Ask(type, note) end,
    SetNoteInputSettingPanelVisible = function(_, visible) self:Show('Settings', visible) end,
  })
  Host.replace(Host.MessageBox, 'CreateTipBox', function(_, text) self:Say(text) end)
  Host.replace(Host.LuaLogConsole, 'HandleLog', function(_, line, _, type)
    local about = type ~= Host.LogType.Log and self.dance.dance  -- other lines aren't about charts
    if about then self:Say(line) end
  end)
end

--- Adds to what the client's editor does for its buttons, and handles the buttons that it doesn't know.
function BattleEditor:Listen()
  local editor = self.editor
  local function extend(name, more)
    local own = functions['GUIDynamicEditor.' .. name]
    functions['GUIDynamicEditor.' .. name] = function(...) more(own, ...) end
  end
  extend('ClickAnimDropDownListItem', function(choose, ...) choose(...) self:Open() end)
  extend('ClickInputDataDownListItem', function(choose, ...) choose(...) editor:ShowInputBeatList() end)
  extend('ClickProgressBeatPoint', function(choose, ...)
    editor:RefreshBeatSelect(false)
    choose(...)
    editor:RefreshBeatSelect(true)
  end)
  extend('ClickAnimPlayBtn', function(check, ...) check(...) self.dance:Play() end)
  extend('ClickNoteInputSettingOKBtn', function(complain, ...) if not self:Answer() then complain(...) end end)

  for _, name in ipairs {'ClickAnimDropDownListItem', 'ClickModeBtn', 'ClickLevelBtn', 'ClickInputDataDownListItem', 'ClickInputDataCreateNew'} do
    extend(name, function(leave, ...)
      if not editor.m_isAnimPlaying and not self:MayLeave() then return end
      leave(...)
      self.unsaved:Keep(self.notes:State())
    end)
  end
  extend('ClickSaveBtn', function(save, ...)
    local state, groupless = self.notes:State(), editor.m_dataGroupId < 0 and not editor.m_isNewInputGroupData
    if groupless and editor:GetCurMode_LvKey():find '^[1-3]_[0-2]$' then return self:Say(texts:GetMessageTxt(355)) end
    save(...)
    if self.said[1] ~= '舞步数据保存成功！！！' then return end
    self.unsaved:Keep(state)
    if editor.m_dataGroupId >= 0 then self:NameGroup(Editor.InputDataDownListState.GroupData, editor.m_dataGroupId) end
  end)

  local function need(text, done) if not done then self:Say(texts:GetMessageTxt(text)) end end
  functions['BattleEditor.Change'] = function() need(351, self.notes:Change()) end
  functions['BattleEditor.Delete'] = function() need(351, self.notes:Delete()) end
  functions['BattleEditor.End'] = function()
    need(353, editor.m_curBeatID >= 0)
    editor:SetCurBeatEndTagVisible()
  end
  functions['BattleEditor.Reload'] = function()
    local dance = editor.m_CurrentSelectAnimItem
    need(354, dance)
    if dance then functions['GUIDynamicEditor.ClickAnimDropDownListItem'](nil, {component = dance}) end
  end
  for name, act in pairs(functions) do  -- a tap clears what was said about the one before
    functions[name] = function(...)
      if not self.said[1] then self.news.text = '' end
      act(...)
    end
  end
end

function BattleEditor:Step(delta)
  local editor = self.editor
  self.said, self.leaves = {}, nil
  self:Fit()
  self.dance:Step(delta)
  if editor.m_isAnimPlaying and not editor.m_isAnimPause then self.notes:Step() end
  if editor.m_isAnimLoading then  -- a new group was saved: its author goes on editing it
    editor.m_isAnimLoading, editor.m_RefreshSave = false, false
    editor:RefreshSaveDate_Update()
  end
  local runs = editor.m_isAnimPlaying and not editor.m_isAnimPause
  self:Get('Play/Sign', Host.Sprite).spriteName = runs and 'pause' or 'play'
  local beats, time = editor.m_curEditBeatsDataDic, editor.animCurIntTime
  self:Mark('End', editor.m_curBeatID >= 0 and beats:ContainsKey(time) and beats[time].isSequenceEnd)
  self:Mark('All', editor.isShowNoteList)
  for i, style in ipairs(styles) do
    self:Get('Styles/' .. style .. '/Count', Host.UILabel).text = tostring(editor[counters[i]])
  end
end

--- Notes have a space of their own, in the units of the screen's design, and the dancer always has the same place in it. Only
--- the places that notes can have are in pixels of the display: a new size needs new ones.
function BattleEditor:Fit()
  local editor, size = self.editor, Screen.CurrentScreenWidth .. 'x' .. Screen.CurrentScreenHeight
  local half = 1 / self.transform.parent.localScale.y
  self:Get('TopLeft', Host.UISelfAlign):DoUpdateAlign()
  self.eye:GetComponent(Host.Camera).orthographicSize = half
  self.view:GetComponent(Host.Camera).fieldOfView = 2 * math.deg(math.atan(half / 880))
  if size == self.size then return end
  self.size = size
  for _, quarter in ipairs {'m_bottomLeftVertices', 'm_bottomRightVertices', 'm_topLeftVertices', 'm_topRightVertices'} do
    editor[quarter]:Clear()
  end
  editor:InitAlignGrid()
end

--- Shows all lines of one frame, the last one first. Files are named without their folders. The client's exclamation marks are
--- left out: no line may begin with one, so they ran out of the panel at the end of a full line.
function BattleEditor:Say(line)
  table.insert(self.said, 1, (line:gsub('filesystem error: ', ''):gsub('%S*/', '')))
  local lines = {}
  for i, said in ipairs(self.said) do lines[i] = texts:Read {(said:gsub('！', '')), tips[said]} end
  self.news.text = table.concat(lines, '\n')
end

--- Whether the maker may go on to another chart, group or dance, or close the window. A tab and its function both ask about the
--- same tap, and get the same answer.
function BattleEditor:MayLeave()
  if self.leaves == nil then
    self.leaves = self.unsaved:Lets(self.notes:State())
    if not self.leaves then self:Say(texts:GetMessageTxt(356)) end
  end
  return self.leaves
end

function BattleEditor:Show(part, visible) self.transform:Find(part).sceneObject:SetActive(visible) end

-- ---- what is edited

function BattleEditor:Open()
  local editor = self.editor
  if editor.m_isAnimPlaying or editor.m_curAnimID <= 0 then return end
  local dance = editor.m_CurrentSelectAnimItem:GetProgramParam1()
  self.dance.dance = dance
  self:Get('Dance/Text', Host.UILabel).text = dance.M_wId .. ',' .. dance.M_szMale
  editor.m_animTotalTime, editor.m_selectedBeatID = dance.Time, -1
  editor:SetCurBeatInfo()
  local read, reason = pcall(editor.LoadSelectedAnimAllDanceBattleInputData, editor)
  if not read then self:Say(reason) end
  if editor.m_beatIntTimeList.Count == 0 then editor:SetBeatCountText(math.floor(dance.Time * editor.bpm / 60)) end
end

--- Makes a row for each item, named by its number. A tap on it calls the function that `choose` names.
function BattleEditor:List(name, all, choose, fill)
  local rows, copy = self.transform:Find(name .. '/Window/Rows'), self.transform:Find(name .. '/Copy').sceneObject
  for _ = rows.childCount, all.Count - 1 do Widgets.AddChild(rows.sceneObject, copy) end
  for i = 0, rows.childCount - 1 do
    local row = rows:GetChild(i).sceneObject
    row.name = tostring(i)
    row:SetActive(i < all.Count)
    row:GetComponent(Host.MonoToScriptNoParamEvent).ScriptFunctionName = choose
    if i < all.Count then fill(row, all[i]) end
  end
end
function BattleEditor:LayOut(name)
  self:Get(name .. '/Window/Rows', Host.UIGrid):Reposition()
  self:Get(name .. '/Window', Host.UIDraggablePanel):ResetPosition()
end

--- Lists the groups. The first row is for a new one.
function BattleEditor:ListGroups()
  local editor = self.editor
  local groups = editor.m_danceModeDataDic:get_Item(editor:GetCurMode_LvKey()).inputDataGroupDic.Keys
  groups:Insert(0, -1)
  self:List('Groups', groups, 'GUIDynamicEditor.ClickInputDataDownListItem', function(row, group)
    local button, text = row:GetComponent(Host.MonoToScriptNoParamEvent), self:GroupName(group)
    button:SetProgramParam1(group)
    if group < 0 then button.ScriptFunctionName, text = 'GUIDynamicEditor.ClickInputDataCreateNew', texts:GetMessageTxt(342) end
    row.transform:Find('InfoLabel').sceneObject:GetComponent(Host.UILabel).text = text
  end)
  self:LayOut 'Groups'
end
function BattleEditor:GroupName(group) return self.editor:GetCurMode_LvKey() .. '_Data' .. group end
function BattleEditor:NameGroup(state, info)
  local states, text = Editor.InputDataDownListState, self:GroupName(info)
  if state ~= states.GroupData then text = texts:GetMessageTxt(state == states.CreateNew and 342 or 341) end
  self:Get('Group/Text', Host.UILabel).text = text
end

-- ---- beats and notes

function BattleEditor:ListBeats()
  local editor, bar = self.editor, self.transform:Find 'Beats'
  local rows, copy = bar:Find 'Rows', bar:Find('Copy').sceneObject
  editor:ClearBeatLineItemList()
  for i = 0, editor.m_beatIntTimeList.Count - 1 do
    local row = Host.DynEditorBeatLineItem()
    row:InitUI(copy, rows.sceneObject, true)
    row:SetItemIndex(i)
    local beat, part = i // Editor.SubBeatMax + 1, i % Editor.SubBeatMax
    local number = row.itemGO.transform:Find('Number').sceneObject:GetComponent(Host.UILabel)
    number.text = part == 0 and '[ffd76a]' .. beat .. '[-]' or beat .. '.' .. part + 1
    editor.m_beatItemDic[i] = row
  end
  rows.sceneObject:GetComponent(Host.UIGrid):Reposition()
  bar.sceneObject:GetComponent(Host.UIDraggablePanel):ResetPosition()
  self:Get('Count/Caption', Host.UILabel).text = texts:GetMessageTxt(350):format(editor.m_beatCountTotal // Editor.SubBeatMax)
end

function BattleEditor:ShowStyle(chosen)
  for _, style in ipairs(styles) do self:Mark('Styles/' .. style, chosen == Host.EActiveInputType[style]) end
end
function BattleEditor:Mark(button, isOn)
  local look = self:Get(button, Host.UITabcrtlContents)
  if isOn then look:OnSelectedState() else look:OnNormalState() end
end
function BattleEditor:Count(editor, style, more)
  for i, name in ipairs(styles) do
    if style == Host.EActiveInputType[name] then editor[counters[i]] = editor[counters[i]] + more end
  end
end

--- Asks how long a note is to be held, or for the number of beats.
function BattleEditor:Ask(type, note)
  local editor, title, value = self.editor, 'm_beatCountSettingTilte', self.editor.m_beatCountTotal // Editor.SubBeatMax
  if type == Editor.SettingPanelType.HoldTime then
    title, value = 'm_holdTimeSettingTilte', note.inputData.vInputPoint[0].nTime
    note.callFunc = function() note:SetHoldTime() end
  end
  editor.settingType = type
  self:Get('Settings/Title', Host.UILabel).text = texts:Read {editor[title], tips[editor[title]]}
  self:Get('Settings/Value', Host.UIInput).text = tostring(value)
  editor:SetNoteInputSettingPanelVisible(true)
end
--- Takes what was entered, and returns whether it could be used.
function BattleEditor:Answer()
  local editor, value = self.editor, tonumber(self:Get('Settings/Value', Host.UIInput).text)
  local note = editor.selectedEditNote
  if not value or value <= 0 then return false end
  if editor.settingType == Editor.SettingPanelType.BeatCount then
    if value ~= math.floor(value) or value > 99 then return false end
    self.notes:MoveTo(math.floor(value))
  elseif note and value <= editor.m_animTotalTime then
    note.inputData.vInputPoint[0].nTime = value
  else
    return false
  end
  functions['GUIDynamicEditor.ClickNoteInputSettingCloseBtn'](nil, {})
  return true
end
