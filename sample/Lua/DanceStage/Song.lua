-- Plays a chart. `beat` tells where the music is, and goes on growing when the chart starts over; each new beat is
-- also an event.
local Song = Class()

local choices = require 'Lua.DanceStage.Choices'
local tables = require 'Lua.Loader.Tables'

function Song:New(chart)
  self.chart, self.steps = chart, chart
  self:Restart()
  self.step = function(delta) self:Advance(delta) end
end

--- Dances to a row of the table. All songs share their steps.
function Song:Choose(row)
  self.chart = setmetatable({id = row.Id, beatsPerMinute = row.Beats}, {__index = self.steps})
end

function Song:Restart()
  self.beat = -self.chart.leadIn
  self.paused = false
end
function Song:Play() Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, self.step) end
function Song:Pause(paused) self.paused = paused end

--- As soon as the table of songs is there.
function Song:WriteTitle(label)
  tables.Open('Song', function(songs)
    local row = songs(self.chart.id)
    label.text = row.Title .. ' · ' .. row.Singer
  end)
end

function Song:Advance(delta)
  if self.paused or self.unseen and choices.pauses then return end
  local before = math.floor(self.beat)
  self.beat = self.beat + delta * self.chart.beatsPerMinute / 60
  if math.floor(self.beat) ~= before then Host.EventMgr.Instance:FireEvent(EEventType.UpdateMusicPos, before + 1) end
end

function Song:NotesOf(lane)
  local notes = {}
  for _, note in ipairs(self.chart.notes) do
    if note.lane == lane then table.insert(notes, note) end
  end
  return notes
end

return Song
