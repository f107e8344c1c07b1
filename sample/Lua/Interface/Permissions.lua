-- Says what a permission is for before the system asks the player, and what it means that he refused.
local Permissions = {}

local texts = require 'Lua.Loader.DataLoader'
local reasons = {Webcam = 32}

function Permissions.ShowPermissionMsgBox(permission)
  Tips:Show(texts:GetMessageTxt(reasons[permission]), nil, function() Host.GameReport.ShowPermissionMsgBoxFinish(permission) end)
end

return Permissions
