-- Covers the whole interface for a moment after a question was answered, an open list has closed or a page has turned: the
-- second of two quick taps was meant for what has gone, not for what is there now.
Shield = Class(Mono)

local moment = 0.3  -- seconds

function Shield:OnEnable()
  self.component:RunOnce('end', function() self.object:SetActive(false) end, moment, true)
end
