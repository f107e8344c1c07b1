-- Covers the whole interface for a moment after something under the finger has gone, such as a question, an open list or a
-- page: the second of two quick taps was meant for that, not for what is there now.
Shield = Class(Mono)

local moment = 0.3  -- seconds

function Shield:OnEnable()
  self.component:RunOnce('end', function() self.object:SetActive(false) end, moment, true)
end
