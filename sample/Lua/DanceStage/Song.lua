-- Plays a song. `beat` tells where the music is, and goes on growing when it starts over; each new beat is also an event.
local Song = Class()

local Sound = Host.SoundTools
local choices = require 'Lua.DanceStage.Choices'
local tables = require 'Lua.Loader.Tables'
local Chart = require 'Lua.DanceStage.Chart'

function Song:New(chart)
  self.chart, self.steps = chart, chart
  Chart.Open(chart.name, function(score) self.score = score end)
  self:Restart(0)
  self.step = function(delta) self:Advance(delta) end
end

--- Dances to a row of the table. All songs share their steps.
function Song:Choose(row)
  self.chart = setmetatable({id = row.Id, beatsPerMinute = row.Beats}, {__index = self.steps})
end

--- Begins anew, at this part of the loudness that the player wants.
function Song:Restart(loudness)
  Sound.StopMusic()
  self:SetLoudness(loudness)
  self.beat = -self.chart.leadIn
  self.heard = nil
  self.paused = false
end
function Song:SetLoudness(loudness) Sound.SetMusicVolumeBySysSetting(loudness * choices.music) end
function Song:Play() Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, self.step) end
function Song:Pause(paused)
  self.paused = paused
  self:Hush()
end
--- While the game is not seen.
function Song:Leave(unseen)
  self.unseen = unseen and choices.pauses
  self:Hush()
end
function Song:Hush()
  if self.heard then Sound.MusicPause(self.paused or self.unseen or false) end
end

--- As soon as the table of songs is there.
function Song:WriteTitle(label, withSinger)
  tables.Open('Song', function(songs)
    local row = songs(self.chart.id)
    label.text = withSinger and row.Title .. ' · ' .. row.Singer or row.Title
  end)
end

function Song:Advance(delta)
  if self.paused or self.unseen then return end
  local before = math.floor(self.beat)
  self.beat = self.beat + (self.heard and self:Listen() or delta * self.chart.beatsPerMinute / 60)
  if self.beat >= 0 and not self.heard then
    self.beat, self.heard = 0, 0
    Sound.PlayMusic(self.chart.id, 0, true, Sound.EMusicPlayType.Athletics, true)
  end
  if math.floor(self.beat) ~= before then Host.EventMgr.Instance:FireEvent(EEventType.UpdateMusicPos, before + 1) end
end

--- How many beats the music went on. However fast it is played, it has those that it was written with.
function Song:Listen()
  local length, before = Sound.MusicTotalTime(), self.heard
  if length == 0 then return 0 end
  self.heard = Sound.GetMusicPlayTime()
  return (self.heard - before) % length * self.steps.beatsPerMinute / 60
end

function Song:Speed() return self.chart.beatsPerMinute / self.steps.beatsPerMinute end
--- In seconds of the music, however fast it is played.
function Song:BeatTime() return 60 / self.steps.beatsPerMinute end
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
function Song:Section() return latest(self.score.sections, self:Time()) end
--- What the dancers do; nil until the chart is there.
function Song:Move() return self.score and latest(self.score.moves, self:Time()) end

return Song
