-- Tells the judge what fingers do to a note, and at what time of the song, which is the same for a whole frame. Each object
-- that shows notes has such a component: `note` is the one that it shows now, and `finger` is the one that plays the note.
-- Other fingers are ignored.
local Touched = Class(Mono)

function Touched:Show(note, judge) self.note, self.judge, self.finger = note, judge, nil end
function Touched:OnDisable() self.note, self.finger = nil, nil end
function Touched:OnPress(isPressed)
  if not self.note then return end
  local time, finger = DanceStage.song:Time(), Host.EventCamera.currentTouch
  if not isPressed then
    -- A phone call lifts the finger in the frame that stops the song, which doesn't count as letting go. On a phone that frame
    -- only ends when the player is back.
    local isCall = DanceStage.song.left == Host.GameClock.realTime
    if finger == self.finger and not isCall then self.judge:Release(self.note, time) end
  elseif self.judge:Press(self.note, time) then
    self:Follow(finger)
  end
end
function Touched:Follow(finger) self.finger = finger end

DynHitEvent, DynHoldEvent = Class(Touched), Class(Touched)

--- Follows the finger until it has gone far enough.
DynSliderChildEvent = Class(Touched)

function DynSliderChildEvent:Show(note, judge)
  Touched.Show(self, note, judge)
  self.component:ResetParam()
  self.component:SetBeginVector(note.direction)
end
function DynSliderChildEvent:OnPress(isPressed)
  if not isPressed then self:Update() end
  Touched.OnPress(self, isPressed)
end
function DynSliderChildEvent:Follow(finger) self.finger, self.component.m_StartTouchPos = finger, finger.position end
function DynSliderChildEvent:Update()
  if not self.finger then return end
  local place = self.finger.position
  if self.component:IsSliderEnd(place) and self.component:CheckAngle(place) then self.judge:Slide(self.note) end
end
