-- Plays a chart. `beat` tells where the music is, and goes on growing when the chart starts over; each new beat is
-- also an event.
local Song = Class()

function Song:New(chart)
  self.chart = chart
  self.beat = -chart.leadIn
  self.step = function(delta) self:Advance(delta) end
end

function Song:Play() Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, self.step) end
function Song:Pause(paused) self.paused = paused end

function Song:Advance(delta)
  if self.paused then return end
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
