-- The button that is held to talk. When the player lets go, his voice is sent, unless the finger has slid away. Its fields:
--
--   listener   set by the screen: returns a function that takes the voice's key, or nil if there is nobody to hear it
--   view       set by the scene file: what is shown while the player talks
SoundRecordButtonCtrl = Class(Mono)

local events = Host.EventMgr.Instance
local far = 80  -- pixels of the design
local letGoToSend, letGoToDrop = 65, 66

function SoundRecordButtonCtrl:Awake()
  local view = self.view.transform
  self.count, self.hint = view:Find 'Count'.sceneObject:GetComponent(Host.UILabel), view:Find 'Hint'.sceneObject:GetComponent(Host.UILabel)
  events:RegisterEvent(EEventType.PublicUI_SetSoundCountdown, function(left)
    self.count.text = string.format('%.0f″', math.ceil(left))
  end)
end

function SoundRecordButtonCtrl:OnPress(isPressed)
  local voice = SoundRecord.instance
  if not isPressed then return self.talks and self:End(self.isAway) end
  local heard = self.listener()
  if not heard then return end
  self.talks = voice:Begin(function(left) self.component:OnSoundRecording(left) end, heard)
  self:Slide(false)
  self.view:SetActive(self.talks)
end

function SoundRecordButtonCtrl:OnDrag()
  local finger, eye = Host.EventCamera.currentTouch.position, Host.EventCamera.currentCamera
  local place = self.transform.parent:InverseTransformPoint(eye:ScreenToWorld(Vector3(finger.x, finger.y, 0)))
  local own = self.transform.localPosition
  self:Slide((place.x - own.x) ^ 2 + (place.y - own.y) ^ 2 > far ^ 2)
end

function SoundRecordButtonCtrl:Slide(isAway)
  self.isAway, self.hint.MsgId = isAway, isAway and letGoToDrop or letGoToSend
end

function SoundRecordButtonCtrl:End(isUnwanted)
  self.talks = false
  self.view:SetActive(false)
  if isUnwanted then SoundRecord.instance:Stop() else SoundRecord.instance.component:EndRecord(true) end
end

--- A recording that reaches its longest time ends and is sent, even if the button is still held.
function SoundRecordButtonCtrl:Update()
  if self.talks and not SoundRecord.instance.component.isRecording then self:End(true) end
end
function SoundRecordButtonCtrl:OnDisable()
  if self.talks then self:End(true) end
end
