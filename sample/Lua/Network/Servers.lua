-- The servers that the client's version list names. Desktops have no list, and play alone.
local list = Host.VersionXML()
list:ParseXML(Host.LuaCodeLoader.GetVersionsFileData())
if not list.Gateways then return {} end
local game, port = list.Gateways[0]:match '^(.+):(%d+)$'
return {game = game, port = port, web = list.BackupURL}
