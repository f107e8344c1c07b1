-- Decides what the game's music is. The client calls these functions when somebody asks it for music.
local SoundTools = {}

local Client = Host.SoundTools
local tables = require 'Lua.Loader.Tables'
local playNow = 2  -- the client's number for music that plays as soon as it is loaded
local isPaused = false  -- can be true before the music has been loaded

function SoundTools.PlayMusic(song, from, loop, kind)
  Client.MusicPlayType, isPaused = kind, false
  Client.m_MusicPlay.SoundPlayer.pitch = DanceStage.song.tempo
  tables.Open('Song', function(songs) SoundTools.PlayMusic1(songs(song).Music, from, loop) end)
end

function SoundTools.PlayMusic1(name, from, loop)
  Client.m_szCurLoadMusic = name
  local how = Host.ParamData.Empty
  how.szAssetName, how.iParam, how.iParam2 = name, math.floor(from), playNow
  local file = Host.WidgetTools.OpenURL(Host.AssetPath.GetInstance():GetAssetInstallWWWPath(name, EAssetType.ASSET_MUSIC))
  local function look()
    if not file:done() then return Host.MainLoopScript.AddNextFrameCallHandler(look, nil, 1, false) end
    Client.PlayMusicCallBack2(file, how, false)
    Client.m_MusicPlay.SoundPlayer.loop = loop  -- on phones, the client's own way of repeating music leaves a gap
    if isPaused then Client.m_MusicPlay.SoundPlayer:Pause() end
  end
  look()
end

function SoundTools.StopMusic() Client.m_szCurLoadMusic = '' end

--- Pauses the music or lets it go on. `Play` would start music that is already playing from its beginning.
function SoundTools.MusicPause(paused)
  local player = Client.m_MusicPlay.SoundPlayer
  isPaused = paused
  if paused then player:Pause() elseif not player.isPlaying then player:Play() end
end

return SoundTools
