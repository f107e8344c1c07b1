-- Short notes at the top of whatever screen is open. The client shows its own in the same way.
Tips = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'
local usual = 2.2  -- seconds
local narrowest, widest = 360, 760  -- pixels
local shown, hidden = Vector3(1, 1, 1), Vector3(0, 0, 1)
local open

function Tips:Awake()
  open, self.align = self, self.object:GetComponent(Host.UISelfAlign)
  self.tip = self.transform:Find('Tip').sceneObject
  self.text = self.transform:Find('Tip/Text').sceneObject:GetComponent(Host.UILabel)
end

--- Calls `after` when the tip closes.
function Tips:Show(text, time, after)
  open.align:DoUpdateAlign()  -- the display may have changed
  open:Write('Tip/Text', text, widest - 40)
  local label = open.text
  local width = math.max(narrowest, label.realTextSize.x * label.transform.localScale.x / label.fontSize + 40)
  open.transform:Find 'Tip/Ground'.localScale = Vector3(width - 8, 44, 1)
  open.transform:Find 'Tip/Back'.localScale = Vector3(width, 50, 1)
  Host.TweenScale.Begin(open.tip, 0.15, shown)
  open.component:Unschedule 'tip'
  open.component:RunOnce('tip', function()
    Host.TweenScale.Begin(open.tip, 0.15, hidden)
    if after then after() end
  end, time or usual, true)
end

--- Shows a text, or the one with that number.
function Tips:Tell(message) self:Show(type(message) == 'number' and texts:GetMessageTxt(message) or message) end

--- Shows the text with that number, in which '{0}' stands for the first argument.
function Tips:CreateTipIdBox(message, time, ...)
  local arguments = {...}
  local text = texts:GetMessageTxt(message):gsub('{(%d)}', function(number) return tostring(arguments[number + 1]) end)
  self:Show(text, time)
end

--- Shows a text in a box. Buttons whose feature isn't open yet call this.
function Tips:CreateMessageIdBoxOnlyOk(message)
  Host.MessageBox.Instance:CreateMsgBoxOnlyBtn(texts:GetMessageTxt(message), nil, nil)
end

--- The client names its own messages by members of an enumeration.
Host.replace(Host.MessageBox, 'CreateTipIdBox', function(_, message, ...)
  Tips:CreateTipIdBox(type(message) == 'number' and message or message.value, ...)
end)
