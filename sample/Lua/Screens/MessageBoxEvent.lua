-- The box in which the game asks the player something. The client keeps a queue of questions; this box shows the current one,
-- and takes the answer.
MessageBoxEvent = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'
local Box = Host.MessageBox
local boxes = Box.Instance
local shown, hidden = Vector3(1, 1, 1), Vector3(0, 0, 1)
local view

function MessageBoxEvent:Awake()
  view = self
  self.box = self.transform:Find 'Box'.sceneObject
  self.text = self.transform:Find('Box/Text').sceneObject:GetComponent(Host.UILabel)
  self.ok, self.cancel = self.transform:Find 'Box/OK', self.transform:Find 'Box/Cancel'
  boxes:Init()
end

local function name(button, message)
  button:Find 'Caption'.sceneObject:GetComponent(Host.UILabel).text = texts:GetMessageTxt(message.value)
end

function MessageBoxEvent:Show(visible)
  local question = boxes.m_CurMessageBox
  if visible then
    self.text.text = question.strInfo
    name(self.ok, question.btnOKLabelTextID)
    name(self.cancel, question.btnCancelLabelTextID)
    self.cancel.sceneObject:SetActive(not question.bOnlyOkBtn)
    self.ok.localPosition = Vector3(question.bOnlyOkBtn and 0 or 92, -52, 0)
  else
    Screen.Open 'Shield'
  end
  Host.TweenScale.Begin(self.box, 0.15, visible and shown or hidden)
end

function MessageBoxEvent.IsOpen() return boxes.m_CurMessageBox ~= nil end

function MessageBoxEvent:OnOK() boxes:OK() end
function MessageBoxEvent:OnCancel() boxes:Cancel() end

Host.replace(Box, 'ShowMessageBoxUI', function(_, visible) view:Show(visible) end)
