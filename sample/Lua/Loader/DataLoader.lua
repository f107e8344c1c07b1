-- Texts and settings by number and name, for the client and for the scripts.
local DataLoader = {}

local messages = {
  [2] = '连击 Combo',
  [3] = '完美 Perfect',
  [4] = '太棒了! Great!',
  [5] = '暂停',
  [6] = '继续',
  [7] = '正在登录… Logging in',
  [8] = '正在重新连接… Reconnecting',
  [9] = '离线 Offline',
}
local settings = {ClickLimitTime = 0.3}

function DataLoader:GetMessageTxt(id) return messages[id] or '' end
function DataLoader:IsDefaultIniReadOK() return true end
function DataLoader:GetDefaultIniString(name) return tostring(settings[name] or '') end
function DataLoader:GetDefaultIniFloat(name, otherwise) return settings[name] or otherwise or 0.0 end
function DataLoader:GetDefaultIniInt(name, otherwise) return math.floor(settings[name] or otherwise or 0) end

return DataLoader
