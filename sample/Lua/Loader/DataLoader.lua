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
  [32] = '拍照要用相机, 可以吗?\nMay the game use the camera?',
  [36] = '设置',
  [37] = '聊天',
  [38] = '歌曲',
  [40] = '设置 Settings',
  [41] = '声音 Sound',
  [42] = '舞台 Stage',
  [43] = '玩法 Play',
  [44] = '音乐 Music',
  [45] = '音效 Effects',
  [46] = '语音 Voices',
  [47] = '离开时暂停 Pause when away',
  [48] = '画质 Quality',
  [49] = '低 Low',
  [50] = '中 Medium',
  [51] = '高 High',
  [52] = '观众 Fans',
  [53] = '灯光 Lights',
  [54] = '紫罗兰 Violet',
  [55] = '夕阳 Sunset',
  [56] = '海洋 Ocean',
  [57] = '音符速度 Note speed',
  [58] = '连击特效 Combo',
  [60] = '聊天 Chat',
  [61] = '说点什么… Say something',
  [62] = '发送',
  [70] = '歌曲 Songs',
  [71] = '全部 All',
  [72] = '简单 Easy',
  [73] = '普通 Normal',
  [74] = '困难 Hard',
  [75] = '找歌 Search',
  [76] = '再拉一点, 还有歌 Pull for more',
  [77] = '跳这首 Dance',
  [78] = '长按歌曲看详情\nHold a song for details',
  [79] = '节拍 Beats  [ffd76a]%d[-]\n时长 Length  [ffd76a]%s[-]\n编号 No.  [ffd76a]%03d[-]',
  [44063] = '没有获得权限 Not permitted',
  [47137] = '最多 {0} 个字 No more letters',
  [47249] = '确定 OK',
  [47250] = '取消 Cancel',
}
-- Symbol, width and height of each emoticon, and what moves in its place: see UIAnimTextureWidget.
local emoticons = {':D', 44, 44}
local moving = {[':D'] = 'AT:44:44:smile:64:64:10:8:0:True:'}
local player  -- once he is in
local servers = require 'Lua.Network.Servers'
local settings = {
  UI = {DefaultClickLimit = 0.3},
  OrlaneMapWebService = {Request = servers.web and servers.web .. 'geocode?', Location = 'location='},
}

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
