-- Texts and settings by number and name, for the client and for the scripts.
local DataLoader = {}

local messages = {
  [2] = '连击 Combo',
  [3] = '完美 Perfect',
  [4] = '太棒了! Great!',
  [7] = '正在登录… Logging in',
  [8] = '正在重新连接… Reconnecting',
  [9] = '离线 Offline',
  [10] = '游客',
  [20] = '星光舞台',
  [21] = 'STARLIGHT STAGE',
  [22] = '公告 News',
  [23] = '今晚来跳舞, @me! :D\n'
    .. '新舞裙 <Sp:44:44:Lobby:dress:><-> [ffd76a]三种颜色[-]!\n'
    .. '<LK:Lobby.Dress>[7fe0ff][u]点这里试穿 Try it on[/u][-]<->',
  [24] = '换装',
  [25] = '灯光',
  [26] = '镜头',
  [27] = '跳舞',
  [28] = '玫瑰色舞裙 Rose',
  [29] = '天空色舞裙 Sky',
  [30] = '柠檬色舞裙 Lemon',
  [31] = '新的灯光 New lights',
  [32] = '拍照要用相机 Needs the camera',
  [44063] = '没有获得权限 Not permitted',
}
-- Symbol, width and height of each emoticon, and what moves in its place: see UIAnimTextureWidget.
local emoticons = {':D', 44, 44}
local moving = {[':D'] = 'AT:44:44:smile:64:64:10:8:0:True:'}
local player  -- once he is in
local settings = {UI = {DefaultClickLimit = 0.3}}

function DataLoader:GetPlayerName() return player end
function DataLoader:SetPlayerName(name) player = name end
function DataLoader:GetTexEmotionList() return emoticons end
function DataLoader:GetEmoticon(symbol) return moving[symbol] end
function DataLoader:GetMessageTxt(id) return messages[id] or '' end
function DataLoader:IsDefaultIniReadOK() return true end

local function setting(group, name, otherwise)
  local value = settings[group] and settings[group][name]
  if value == nil then return otherwise end
  return value
end
function DataLoader:GetDefaultIniString(group, name, otherwise) return tostring(setting(group, name, otherwise or '')) end
function DataLoader:GetDefaultIniFloat(group, name, otherwise) return setting(group, name, otherwise or 0.0) end
function DataLoader:GetDefaultIniInt(group, name, otherwise) return math.floor(setting(group, name, otherwise or 0)) end

return DataLoader
