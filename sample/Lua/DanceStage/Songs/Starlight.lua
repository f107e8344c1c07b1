-- Bars of eight half beats. Each digit is the lane of a note, a dot is a rest.
local bars = [[
  1.2.3.4.  1.2.3.4.  4.3.2.1.  1.4.2.3.
  1234....  4321....  1.1.4.4.  2323..41
  1.3.2.4.  1.3.2.4.  12.34.12  4.3.2.1.
  1.4.1.4.  2.3.2.3.  14.23.14  1234321.
]]

local notes, length = {}, 0
for step in bars:gmatch '[%d.]' do
  if step ~= '.' then table.insert(notes, {beat = length, lane = tonumber(step)}) end
  length = length + 0.5
end

return {id = 1, beatsPerMinute = 124, leadIn = 4, length = length, notes = notes}
