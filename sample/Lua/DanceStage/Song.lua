-- Plays a song: a row of the table, with its music and its chart. `beat` tells where the music is, and goes on growing when it
-- starts over; each new beat is also an event. `pace` is how many go by in a second.
local Song = Class()

local Sound = Host.SoundTools
local loudness = Sound.EMusicVolumeType.Common  -- the weakest reason for quiet music: how loud the player wants it
local choices = require 'Lua.Loader.Choices'
local Chart = require 'Lua.DanceStage.Chart'

function Song:New()
  self.beat, self.pace, self.part, self.ended = 0, 0, 0, false
  self.step = function(delta) self:Advance(delta) end
end

--- Calls `chosen` when its chart is there. Until then the last song goes on. The player may have wanted another meanwhile.
function Song:Choose(row, chosen)
  self.wanted = row
  Chart.Open(row.Music, function(chart)
    if self.wanted ~= row then return end
    self.row, self.chart = row, chart
    self.tempo = row.Beats / chart.beatsPerMinute  -- songs may share their music, each at its own speed
    self:Restart(self.part, 1)
    if chosen then chosen() end
  end)
end

--- Begins anew after so many seconds, at this part of the loudness that the player wants.
function Song:Restart(part, seconds)
  Sound.StopMusic()
  self:SetLoudness(part)
  self.beat = -seconds * self.row.Beats / 60
  self.heard, self.paused, self.ended = nil, false, false
end
--- The music goes on while the players look at their result.
function Song:End()
  self.ended = true
  self:SetLoudness(0.5)
end

--- The music follows softly, also when something else was to be heard meanwhile.
function Song:SetLoudness(part)
  self.part = part or self.part
  Sound.TweenMusicVolume(loudness, false, true)
  Sound.TweenMusicVolume(loudness, true, true)
end
function Song:Loudness() return self.part * choices.music end

function Song:Play() Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, self.step) end
function Song:Pause(paused)
  self.paused = paused
  self:Hush()
end
--- While the game is not seen.
function Song:Leave(unseen)
  self.unseen = unseen and choices.pauses
  if self.unseen then self.left = Host.GameClock.realTime end  -- the same for all of a frame
  self:Hush()
end
function Song:Hush()
  if self.heard then Sound.MusicPause(self:Rests()) end
end
function Song:Rests() return self.paused or self.unseen or false end

function Song:Title(withSinger) return withSinger and self.row.Title .. ' · ' .. self.row.Singer or self.row.Title end

function Song:Advance(delta)
  self.pace = 0
  if not self.row or self:Rests() or delta == 0 then return end
  local before = self.beat
  self.beat = before + (self.heard and self:Listen() or delta * self.row.Beats / 60)
  self.pace = (self.beat - before) / delta
  if self.beat >= 0 and not self.heard then
    self.beat, self.heard = 0, 0
    Sound.PlayMusic(self.row.Id, 0, true, Sound.EMusicPlayType.Athletics, true)
  end
  if math.floor(self.beat) ~= math.floor(before) then
    Host.EventMgr.Instance:FireEvent(EEventType.UpdateMusicPos, math.floor(self.beat))
  end
end

--- How many beats the music went on. However fast it is played, it has those that it was written with.
function Song:Listen()
  local length, before = Sound.MusicTotalTime(), self.heard
  if length == 0 then return 0 end
  self:Measure(length)
  self.heard = Sound.GetMusicPlayTime()
  return (self.heard - before) % length / self:BeatTime()
end

--- Notes that never come are told once.
function Song:Measure(length)
  local chart = self.chart
  local last = chart.notes[#chart.notes]
  if last and last.time > length and not chart.isMeasured then
    local problem = '%s.xml: the music ends after %d ms, and later notes never come'
    Host.ClientLog.Instance:LogWarning(problem:format(self.row.Music, math.floor(length * 1000)))
  end
  chart.isMeasured = true
end

--- In seconds of the music, however fast it is played.
function Song:BeatTime() return 60 / self.chart.beatsPerMinute end
--- Where the music is, in its own seconds; below 0 before it begins.
function Song:Time() return self.heard and Sound.GetMusicPlayTime() or self.beat * self:BeatTime() end

--- The last that has begun by now, of what the chart has in the order of time.
local function latest(list, time)
  local found = list[1]
  for _, each in ipairs(list) do
    if each.time > time then break end
    found = each
  end
  return found
end
function Song:Section() return latest(self.chart.sections, self:Time()) end
--- What the dancers do; nil while there is nothing to dance to.
function Song:Move() return self.heard and not self.ended and latest(self.chart.moves, self:Time()) or nil end

return Song
