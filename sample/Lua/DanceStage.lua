-- The game's package: a stage, a dancer, and songs to dance to.
DanceStage = {}

function DanceStage.Init()
  local Song = require 'Lua.DanceStage.Song'
  DanceStage.song = Song(require 'Lua.DanceStage.Songs.Starlight')
  DanceStage.song:Play()
  for _, component in ipairs {'Dancer', 'Fans', 'NoteLane', 'StageLights', 'LiveScreens', 'ScoreBoard'} do
    require('Lua.DanceStage.' .. component)
  end
  require 'Lua.Network.ClientNetwork'
end
