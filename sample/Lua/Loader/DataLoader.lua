-- Texts by number and settings by name, for the client and for the scripts.
local DataLoader = {}

local messages = require 'Lua.Loader.Texts'
local servers = require 'Lua.Network.Servers'
-- Symbol, width and height of each emoticon, and the animation that is shown in its place: see UIAnimTextureWidget.
local emoticons = {':D', 44, 44}
local moving = {[':D'] = 'AT:44:44:smile:64:64:10:8:0:True:'}
local player  -- the player's name, once he is in
local missed = {[0] = true}  -- numbers without a text: each is logged once, except 0, which labels without a text have
local settings = {
  UI = {DefaultClickLimit = 0.3},
  OrlaneMapWebService = {Request = servers.web and servers.web .. 'geocode?', Location = 'location='},
}

function DataLoader:GetPlayerName() return player end
function DataLoader:SetPlayerName(name) player = name end
function DataLoader:GetTexEmotionList() return emoticons end
function DataLoader:GetEmoticon(symbol) return moving[symbol] end
--- Returns the text in the player's language, or else in the first one.
function DataLoader:Read(text) return text[GlobalValue.GetLanguageType() + 1] or text[1] or '' end
--- Returns the text with that number, with the player's name instead of '@me'.
function DataLoader:GetMessageTxt(id)
  if not messages[id] and not missed[id] then
    missed[id] = true
    Host.ClientLog.Instance:LogWarning('Texts.lua has no number ' .. id)
  end
  return (DataLoader:Read(messages[id] or {}):gsub('@me', {['@me'] = player}))
end
function DataLoader:GetAnimDataTable() return require 'Lua.Loader.Dances' end
function DataLoader:IsDefaultIniReadOK() return true end

--- Returns how loud the music is: as the player wants it, or quiet while something else is to be heard.
function DataLoader:GetMusicVolumeCfg(reason)
  local music = Host.MusicVolumeCfg()
  music.Volume = reason == Host.SoundTools.EMusicVolumeType.Common and DanceStage.song:Loudness() or 0.08
  music.Time = 0.3
  return music
end

local function setting(group, name, otherwise)
  local value = settings[group] and settings[group][name]
  if value == nil then return otherwise end
  return value
end
function DataLoader:GetDefaultIniString(group, name, otherwise) return tostring(setting(group, name, otherwise or '')) end
function DataLoader:GetDefaultIniFloat(group, name, otherwise) return setting(group, name, otherwise or 0.0) end
function DataLoader:GetDefaultIniInt(group, name, otherwise) return math.floor(setting(group, name, otherwise or 0)) end

return DataLoader
