-- The dance on the battle editor's screen. While it plays, its notes appear. Otherwise the dancer holds the chosen beat's pose.
BattleDance = Class()

require 'Lua.DanceStage.Dancer'
local Animators = Host.AnimatorHelper
local pace = 2  -- beats per second; clips are timed in beats

function BattleDance:New(editor, dancer, beats)
  self.editor, self.beats, self.time = editor, beats, 0
  self.dancer, self.animator = dancer:GetComponent(Host.DancePlayer), dancer:GetComponent(Host.Animator)
  Animators.SetBool1(self.animator, 'dances', true)
end

function BattleDance:Dress(isBoy)
  self.dancer.luaClass:Wear(isBoy and 'Sky' or 'Rose')
  self.dancer.luaClass:LookLikeBoy(isBoy)
end

--- Plays from the chosen beat on, or pauses and continues what is already playing.
function BattleDance:Play()
  local editor = self.editor
  if editor.m_isAnimPlaying then
    editor.m_isAnimPause = not editor.m_isAnimPause
  elseif self.dance then
    editor:DestroyAllNotes()
    self.time, self.beat = math.max(0, editor.m_animRunTime), math.max(0, editor.m_curBeatID)
    if self.time >= editor.m_animTotalTime then self.time, self.beat = 0, 0 end
    editor.m_isAnimPlaying, editor.m_isAnimPause = true, false
  end
end

function BattleDance:Stop()
  local editor = self.editor
  if not editor.m_isAnimPlaying then return end
  editor.m_isAnimPlaying, editor.m_isAnimPause = false, false
  self:Mark(nil)
  editor:ShowInputBeatList()
end

function BattleDance:Step(delta)
  local editor, dance = self.editor, self.dance
  if not dance then return end
  if editor.m_isAnimPlaying and not editor.m_isAnimPause then self:Advance(delta) end
  local time = editor.m_isAnimPlaying and self.time or math.max(0, editor.m_animRunTime)
  self.animator.speed = 0
  Animators.PlayInFixedTime5(self.animator, editor.m_playerSex == 1 and dance.M_szMale or dance.M_szFemale, 0, time * pace)
end

function BattleDance:Advance(delta)
  local editor, grid = self.editor, self.editor.m_beatIntTimeList
  self.time = self.time + delta
  while self.beat < grid.Count and grid[self.beat] <= self.time * 1000 do
    self:Mark(self.beat)
    editor:CreateNoteByBeatTime(grid[self.beat], 0)
    self.beat = self.beat + 1
  end
  if self.time >= editor.m_animTotalTime then self:Stop() end
end

--- Marks the beat that is being played, and scrolls it to the middle of the bar.
function BattleDance:Mark(beat)
  local rows = self.editor.m_beatItemDic
  if self.marked and rows:ContainsKey(self.marked) then rows[self.marked].Selected = false end
  self.marked = beat
  if not beat then return end
  rows[beat].Selected = true
  local hidden = rows.Count - Host.GUIDynamicEditor.ListItemVisibleMax
  if hidden > 0 then self.beats:SetDragAmount(math.max(0, math.min(1, (beat - 5.5) / hidden)), 0, false) end
end
