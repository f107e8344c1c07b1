-- Tells the maker's collector how far players get, and the publisher's crash kit what fails.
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

local kit, words = Host.CrashHandler.GetInstance(), Host.Ferrow.ConstProp
kit:init()
kit:SetParam(words.KEY_CLIENT_VER, Host.CommonHeader.PUBLISH_VERSION_BUILD)
kit:StartFerrow()
