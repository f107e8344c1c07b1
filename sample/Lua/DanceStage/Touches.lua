-- What fingers do to notes. The components that stand on them report it, and the judge hears it with the time of the music, which
-- is the same for all of a frame. `note` is the one that the object shows now.
local Touched = Class(Mono)

local musicTime = Host.SoundTools.GetMusicPlayTime

function Touched:Show(note, judge) self.note, self.judge = note, judge end
function Touched:OnPress(isPressed)
  if self.note then self.judge[isPressed and 'Press' or 'Release'](self.judge, self.note, musicTime()) end
end

DynHitEvent, DynHoldEvent = Class(Touched), Class(Touched)

--- Follows the finger until it has gone far enough.
DynSliderChildEvent = Class(Touched)

function DynSliderChildEvent:Show(note, judge)
  Touched.Show(self, note, judge)
  self.finger = nil
  self.component:ResetParam()
  self.component:SetBeginVector(note.direction)
end
function DynSliderChildEvent:OnPress(isPressed)
  if isPressed then
    self.finger = Host.EventCamera.currentTouch
    self.component.m_StartTouchPos = self.finger.position
  else
    self:Update()
    self.finger = nil
  end
  Touched.OnPress(self, isPressed)
end
function DynSliderChildEvent:Update()
  if not self.finger then return end
  local place = self.finger.position
  if self.component:IsSliderEnd(place) and self.component:CheckAngle(place) then self.judge:Slide(self.note) end
end
