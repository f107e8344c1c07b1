-- Tells the maker's collector how far players get, and the publisher's crash kit what fails.
local servers = require 'Lua.Network.Servers'
local Marks = Host.BrovaLog
local onAndroid = PlatformDependent.ENGINE_ANDROID()  -- only Android has its own web client and the crash kit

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

Host.HttpUtil.Instance.IsUseNativeHttp = onAndroid
if onAndroid then
  local kit = Host.CrashHandler.GetInstance()
  kit:init()
  kit:SetParam(Host.Ferrow.ConstProp.KEY_CLIENT_VER, Host.CommonHeader.PUBLISH_VERSION_BUILD)
  kit:StartFerrow()
end
