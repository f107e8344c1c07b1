-- Logs the player in with the publisher's SDK, if the phone has it. Everybody else has an account of the game, or is a guest.
SdkCallbackMessage = Class(Mono)

local sdk, words = ChannelSdkController, Host.Pavis.ConstProp
local channel = Host.QuenbyChannelLogic.Instance
local good = 0  -- the SDK's code for success

function SdkCallbackMessage:Start()
  if sdk.quenby_getChannel() == '' then return self:Enter() end
  channel:Start()
  sdk.quenby_setCallbackModule(self.object.name)
  self.begun = ClientLogin.instance:Expect(function(code)
    if code ~= good then return self:Enter() end
    sdk.quenby_quenbyLogin()
  end)
  sdk.quenby_init()
end

--- Each result comes as JSON: {"type":"OnLoginDone","code":0}
function SdkCallbackMessage:OnSdkMsgCallback(text)
  local type, code = text:match '"type":"(%w+)","code":(%-?%d+)'
  local result = type and self[type]
  if result then result(self, tonumber(code)) end
end

function SdkCallbackMessage:OnFinishInit(code) self.begun(code) end

function SdkCallbackMessage:OnLoginDone(code)
  channel.IsChannelLogined = code == good
  self:Enter(code == good and sdk.quenby_getPropStr(words.USR_NAME) or nil)
end

function SdkCallbackMessage:Enter(name)
  ClientLogin.instance:Know(name)
  LogoLogic.Loaded()
  Host.BrovaLog.Instance:ReportDot('1-1', name and 'player' or 'guest')
end
