-- One lane: its notes run toward the players and are hit when they reach the target.
NoteLane = Class(Mono)

local choices = require 'Lua.DanceStage.Choices'
local colors = {Color(1, 0.45, 0.6), Color(0.5, 0.8, 1), Color(1, 0.85, 0.4), Color(0.6, 1, 0.7)}

function NoteLane:Awake()
  local lane = tonumber(self.object.name)
  self.notes = DanceStage.song:NotesOf(lane)

  self.target = self.transform:Find('Target').localPosition
  self.spark = self.transform:Find('Spark').sceneObject:GetComponent(Host.Image)
  self.flash = 0  -- from 1 at a hit down to 0
  self.pool = {}
  local all = self.transform:Find('Notes')
  for i = 0, all.childCount - 1 do
    local note = all:GetChild(i)
    note.sceneObject:GetComponent(Host.Image).color = colors[lane]
    table.insert(self.pool, note)
  end
end

--- Each round begins with the first note.
function NoteLane:OnEnable()
  self.next = 1
  self:Update()
end

--- The beat of the lane's k-th note; the song starts over without an end.
function NoteLane:BeatOf(k)
  local count = #self.notes
  return self.notes[(k - 1) % count + 1].beat + (k - 1) // count * DanceStage.song.chart.length
end

function NoteLane:Update()
  local beat = DanceStage.song.beat
  while self:BeatOf(self.next) <= beat do
    self.next = self.next + 1
    self.flash = 1
    Host.EventMgr.Instance:FireEvent(EEventType.ShowSyncTargetJudgeWord, self.next)
  end
  for i, note in ipairs(self.pool) do
    local ahead = (self:BeatOf(self.next + i - 1) - beat) * choices.noteSpeed * 0.3
    note.sceneObject:SetActive(ahead < 4)
    note.localPosition = Vector3(0, 0.03, self.target.z + ahead)
  end
  self.flash = self.flash * 0.88
  self.spark.color = Color(1, 1, 0.9, self.flash)
end
