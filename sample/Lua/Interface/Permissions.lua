-- Says what a permission is for, and only when the player agrees does the system ask him.
local Permissions = {}

local texts = require 'Lua.Loader.DataLoader'
local reasons = {Webcam = 32, Microphone = 35}

function Permissions.ShowPermissionMsgBox(permission)
  Host.MessageBox.Instance:CreateMsgBox(texts:GetMessageTxt(reasons[permission]), function(agreed)
    if agreed then Host.GameReport.ShowPermissionMsgBoxFinish(permission) end
  end, nil)
end

return Permissions
