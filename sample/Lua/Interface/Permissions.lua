-- Says what a permission is for, and only when the player agrees does the system ask him.
local Permissions = {}

local texts = require 'Lua.Loader.DataLoader'
local reasons = {Webcam = 32, Microphone = 35, Location = 59}

function Permissions.ShowPermissionMsgBox(permission)
  Host.MessageBox.Instance:CreateMsgBox(texts:GetMessageTxt(reasons[permission]), function(agreed)
    if not agreed then return end
    Host.GameReport.ShowPermissionMsgBoxFinish(permission)
    if permission == 'Location' and Host.GameReport.HasUserAuthorization(permission) then
      Host.CoreLocationAndroid.startUpdatingLocation()
    end
  end, nil)
end

return Permissions
