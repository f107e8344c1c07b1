-- Lies over the whole interface for a moment when a question was answered, or an open list has closed: the second of two quick
-- taps was meant for that as well, and not for what stands beneath.
Shield = Class(Mono)

local moment = 0.3  -- seconds

function Shield:OnEnable()
  self.component:RunOnce('end', function() self.object:SetActive(false) end, moment, true)
end
