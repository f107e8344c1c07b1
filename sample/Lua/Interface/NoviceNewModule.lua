-- Stands on the button of a feature that isn't open yet. The designer gives the number of the text that says what is missing.
NoviceNewModule = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'

function NoviceNewModule:Explain()
  self.component:setLockMessage(texts:GetMessageTxt(tonumber(self.reason)))
  Host.MessageBox.Instance:CreateMsgBoxOnlyBtn(self.component.LockMessage, nil, nil)
end
