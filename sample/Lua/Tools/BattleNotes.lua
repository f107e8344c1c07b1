-- The notes that the battle editor's screen shows. A finger chooses and moves them.
BattleNotes = Class()

local each = require 'Lua.Common.Each'
local Widgets, Style = Host.WidgetTools, Host.EActiveInputType
local Editor, Event = Host.GUIDynamicEditor, Host.DynDanceBattleEditorNoteEvent

function BattleNotes:New(editor, field)
  self.editor, self.field, self.objects = editor, field, {}
  Host.replace(Editor.EditNote, 'Dispose', function(note) self:Remove(note) end)
  Host.replace(Event, {
    OnClick = function(event) self:Choose(event.editNote) end,
    OnDrag = function(event) self:Drag(event.editNote) end,
  })
end

local function look(style)
  if style == Style.EAIT_Press then return 'Node100', Color(0.45, 0.85, 1) end
  if style == Style.EAIT_Slide then return 'Node101', Color(1, 0.8, 0.35) end
  return 'Node102', Color(1, 0.45, 0.72)
end

function BattleNotes:Show(note, depth)
  self:Remove(note)
  local point, style, field = note.inputData.vInputPoint[0], note.inputData.eStyle, self.field.transform
  local object = Widgets.AddChild(self.field, field:Find('Copy').sceneObject)
  local body = object.transform:Find('Body')
  object:SetActive(true)
  object.transform.localPosition = Vector3(point.x, point.y, depth)
  local icon, color = look(style)
  body:Find('Icon').sceneObject:GetComponent(Host.Sprite).spriteName = icon
  body:Find('Gem').sceneObject:GetComponent(Host.Sprite).color = color
  body:Find('Icon').localEulerAngles = Vector3(0, 0, -point.nDirection)
  body.sceneObject:GetComponent(Event).editNote = note
  note:CreateSelectRect(field:Find('Frame').sceneObject, body.sceneObject)
  if style == Style.EAIT_Press then note:CreateHoldTimeLabel(field:Find('Time').sceneObject, body.sceneObject) end
  note.isShow = self.editor.m_isAnimPlaying
  self.objects[note] = object
end

function BattleNotes:Remove(note)
  if not self.objects[note] then return end
  Widgets.Destroy(self.objects[note])
  self.objects[note] = nil
  if self.editor.selectedEditNote == note then self.editor.selectedEditNote = nil end
end

--- While the dance plays, each note is only shown for a moment.
function BattleNotes:Step()
  local over = {}
  for note in pairs(self.objects) do
    if note:Update() then over[#over + 1] = note end
  end
  for _, note in ipairs(over) do note:Dispose() end
end

function BattleNotes:Choose(note)
  local editor = self.editor
  if editor.m_isAnimPlaying then return end
  if editor.selectedEditNote then editor.selectedEditNote:SetSelected(false) end
  editor.selectedEditNote = note
  note:SetSelected(true)
  if editor.isShowNoteList then editor:ShowGroupSelect(note.inputData.nOffset) end
end

--- Moves a note to the point of the grid that is nearest to the finger.
function BattleNotes:Drag(note)
  local editor, finger = self.editor, Host.EventCamera.currentTouch.position
  if editor.m_isAnimPlaying then return end
  if editor.selectedEditNote ~= note then self:Choose(note) end
  local point = note.inputData.vInputPoint[0]
  point.x, point.y = editor:ConvertCameraTouchPos(editor:GetBestGridVertices(Vector3(finger.x, finger.y, 0)))
  note.dragObjTrans.position = Vector3(point.x, point.y, note.dragObjTrans.position.z)
end

--- Turns a slide, or asks how long a note is to be held. Returns whether the chosen note has anything to change.
function BattleNotes:Change()
  local editor, note = self.editor, self.editor.selectedEditNote
  local style = note and note.inputData.eStyle
  if style == Style.EAIT_Slide then
    local point, body = note.inputData.vInputPoint[0], self.objects[note].transform:Find 'Body'
    point.nDirection = body.sceneObject:GetComponent(Event):ClampAngle(point.nDirection + Editor.RotatePerAngles)
    body:Find('Icon').localEulerAngles = Vector3(0, 0, -point.nDirection)
  elseif style == Style.EAIT_Press then
    editor:ShowHoldTimeSettingPanel(Editor.SettingPanelType.HoldTime, note)
  end
  return style == Style.EAIT_Slide or style == Style.EAIT_Press
end

function BattleNotes:Delete()
  local editor, note = self.editor, self.editor.selectedEditNote
  if not note then return false end
  editor.m_curEditBeatsDataDic[note.beatIntTime].noteList:Remove(note)
  note:Dispose()
  editor:SetNoteTypeCount(note.inputData.eStyle, false)
  editor:ResortNotesId(true)
  editor:RefreshCurAnimBeatsState(true)
  return true
end

--- Calls `hear` for each beat that has notes, with the beat, the notes' records and its time.
function BattleNotes:Each(hear)
  local beats = self.editor.m_curEditBeatsDataDic
  for time in each(beats.Keys) do
    local beat, records = beats:get_Item(time), {}
    for note in each(beat.noteList) do table.insert(records, note.inputData) end
    if records[1] then hear(beat, records, time) end
  end
end

--- Returns all that is stored of the notes, as a text.
function BattleNotes:State()
  local state = {}
  self:Each(function(beat, records, time)
    table.insert(state, ('%d %s'):format(time, beat.isSequenceEnd))
    for _, record in ipairs(records) do
      local point = record.vInputPoint[0]
      table.insert(state, ('%s %d %d %g %d'):format(record.eStyle, point.x, point.y, point.nTime, point.nDirection))
    end
  end)
  return table.concat(state, '\n')
end

--- Changes to a grid of `count` beats. Each note goes to the point nearest to its time, and back again with the former grid.
function BattleNotes:MoveTo(count)
  local editor, all, ends = self.editor, {}, {}
  self:Each(function(beat, records)
    for _, record in ipairs(records) do table.insert(all, record) end
    if beat.isSequenceEnd then table.insert(ends, records[#records].nOffset) end
  end)
  editor:DestroyAllNotes()
  editor.m_curEditBeatsDataDic:Clear()
  editor:SetBeatCountText(count)
  local function choose(beat)
    editor.m_selectedBeatID = beat
    editor:SetCurBeatInfo()
  end
  local function goTo(time) choose(math.floor(time / 1000 / editor.m_animTotalTime * editor.m_beatCountTotal + 0.5)) end
  for _, record in ipairs(all) do
    goTo(record.nOffset)
    editor:AddNewEditNote(record)
  end
  for _, time in ipairs(ends) do
    goTo(time)
    if not editor.m_curEditBeatsDataDic:get_Item(editor.animCurIntTime).isSequenceEnd then editor:SetCurBeatEndTagVisible() end
  end
  editor:DestroyAllNotes()
  choose(-1)
  editor:ResortNotesId(true)
  editor:RefreshCurAnimBeatsState(true)
end
