-- Plays a chart. `beat` tells everyone where the music is; each new beat is also an event.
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
  if self.beat >= self.chart.length then self.beat = self.beat - self.chart.length end
  local now = math.floor(self.beat)
  if now ~= before then Host.EventMgr.Instance:FireEvent(EEventType.UpdateMusicPos, now) end
end

return Song
