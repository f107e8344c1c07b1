-- Tells the maker's collector how far players get, and the publisher's crash kit what fails in the scripts.
local servers = require 'Lua.Network.Servers'
local Marks = Host.BrovaLog

Marks.m_ReportURL = servers.web and servers.web .. 'log' or ''
Host.replace(Marks, 'ReportDot', function(log, mark, param)
  local record = log:InitClientStartParam()
  record:set_Item(Marks.DOT_ID, mark)
  record:set_Item(Marks.PARAM, param)
  log:HttpPostReportDot(record:ToJson())
end)

local Failures = Host.LuaLogUploader
Failures.SetUploadMode(Failures.UploadMode.RealTime)
Failures.StartUpload()
