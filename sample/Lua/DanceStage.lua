-- The game's package: a stage, a dancer, and songs to dance to.
DanceStage = {}

function DanceStage.Init()
  require 'Lua.DanceStage.Dancer'
  require 'Lua.DanceStage.NoteLane'
  require 'Lua.DanceStage.StageLights'
  require 'Lua.DanceStage.ScoreBoard'
  local Song = require 'Lua.DanceStage.Song'
  DanceStage.song = Song(require 'Lua.DanceStage.Songs.Starlight')
  DanceStage.song:Play()
end
