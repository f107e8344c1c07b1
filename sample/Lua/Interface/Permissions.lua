-- Says what a permission is for before the system asks the player, and what it means that he refused.
local Permissions = {}

local reasons = {Webcam = 32}

function Permissions.ShowPermissionMsgBox(permission)
  Lobby.open:Tell(reasons[permission], function() Host.GameReport.ShowPermissionMsgBoxFinish(permission) end)
end

Host.replace(Host.MessageBox, 'CreateTipIdBox', function(_, message) Lobby.open:Tell(message) end)

return Permissions
