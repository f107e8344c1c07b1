-- What the player has chosen in the settings, and whether he has danced. It is kept from one start to the next. Volumes go from
-- 0 to 1.
local choices = {
  music = 0.8, effects = 1, voices = 0.6, pauses = true, quality = 3, fans = true, lights = 1, noteSpeed = 3, combo = true,
  danced = false,
}

local kept = Host.Preferences

for name, usual in pairs(choices) do
  local text = kept.Get('Choices.' .. name, tostring(usual))
  if type(usual) == 'number' then choices[name] = tonumber(text) or usual
  elseif type(usual) == 'boolean' then choices[name] = text == 'true'
  else choices[name] = text end
end

return setmetatable({}, {
  __index = choices,
  __newindex = function(_, name, value)
    choices[name] = value
    kept.Set('Choices.' .. name, tostring(value))
  end,
})
