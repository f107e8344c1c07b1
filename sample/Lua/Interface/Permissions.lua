-- Says what a permission is for, and only when the player agrees does the system ask him.
local Permissions = {}

local texts = require 'Lua.Loader.DataLoader'
local reasons = {Webcam = 32, Microphone = 35, Location = 59}
local holdToTalk = 67
-- Once the permission is given, these do what the player wanted. To talk he has to hold the button again, and is told so.
local follows = {
  Webcam = function() PrePhotoPickerEvent:OnPrePickFromCamera() end,
  Microphone = function() Tips:Tell(holdToTalk) end,
  Location = function() end,  -- the client goes on by itself, with LuaClassMgr.GetBusinessCardMgr
}

function Permissions.ShowPermissionMsgBox(permission)
  Host.MessageBox.Instance:CreateMsgBox(texts:GetMessageTxt(reasons[permission]), function(agreed)
    if not agreed then return end
    Host.GameReport.ShowPermissionMsgBoxFinish(permission)
    if Host.GameReport.HasUserAuthorization(permission) then follows[permission]() end
  end, nil)
end

return Permissions
