-- Plays a song: a row of the table "Song", with its music and its chart. `beat` is the position in the music, and keeps growing
-- when the music starts over; each new beat fires the event UpdateMusicPos. `pace` is the number of beats per second.
local Song = Class()

local Sound = Host.SoundTools
local loudness = Sound.EMusicVolumeType.Common  -- the volume when nothing else lowers it: the player's own
local choices = require 'Lua.Loader.Choices'
local Chart = require 'Lua.DanceStage.Chart'

function Song:New()
  self.beat, self.pace, self.part, self.ended = 0, 0, 0, false
  self.step = function(delta) self:Advance(delta) end
end

--- Calls `chosen` once the song's chart has arrived; until then the previous song goes on. If the player has chosen yet another
--- one meanwhile, nothing happens.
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

--- Starts the song over after that many seconds. `part` is a fraction of the volume that the player wants.
function Song:Restart(part, seconds)
  Sound.StopMusic()
  self:SetLoudness(part)
  self.beat = -seconds * self.row.Beats / 60
  self.heard, self.paused, self.ended = nil, false, false
end
--- Ends the dance. The music goes on, more quietly, while the players look at their result.
function Song:End()
  self.ended = true
  self:SetLoudness(0.5)
end

--- Changes the music's volume gradually. If something else keeps the music quiet, the change comes after that.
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
--- Called when the player leaves the game or comes back. The settings say whether the song pauses meanwhile.
function Song:Leave(unseen)
  self.unseen = unseen and choices.pauses
  if self.unseen then self.left = Host.GameClock.realTime end  -- for Touches.lua: this time is the same for a whole frame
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

--- Returns how many beats the music has advanced since the last frame, in its own time, however fast it is played.
function Song:Listen()
  local length, before = Sound.MusicTotalTime(), self.heard
  if length == 0 then return 0 end
  self:Measure(length)
  self.heard = Sound.GetMusicPlayTime()
  return (self.heard - before) % length / self:BeatTime()
end

--- Logs once if the chart has notes after the end of the music, which never come.
function Song:Measure(length)
  local chart = self.chart
  local last = chart.notes[#chart.notes]
  if last and last.time > length and not chart.isMeasured then
    local problem = '%s.xml: the music ends after %d ms, and later notes never come'
    Host.ClientLog.Instance:LogWarning(problem:format(self.row.Music, math.floor(length * 1000)))
  end
  chart.isMeasured = true
end

--- Returns how long a beat is, in the music's own seconds, however fast it is played.
function Song:BeatTime() return 60 / self.chart.beatsPerMinute end
--- Returns the position in the music, in its own seconds; below 0 before it begins.
function Song:Time() return self.heard and Sound.GetMusicPlayTime() or self.beat * self:BeatTime() end

--- Returns the last item that has begun by `time`, or else the first one. The list is sorted by time.
local function latest(list, time)
  local found = list[1]
  for _, each in ipairs(list) do
    if each.time > time then break end
    found = each
  end
  return found
end
function Song:Section() return latest(self.chart.sections, self:Time()) end
--- Returns the dancers' current move, or nil while there is nothing to dance to.
function Song:Move() return self.heard and not self.ended and latest(self.chart.moves, self:Time()) or nil end

return Song
