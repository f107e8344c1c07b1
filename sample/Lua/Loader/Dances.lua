-- The dances that the battle editor offers, by number. Each repeats one move, at two beats per second.
local dances = {}

for i, move in ipairs {'groove', 'wave', 'reach', 'clap', 'turn', 'kick', 'cheer', 'finale'} do
  local row = Host.CommonAnimList()
  row.M_wId, row.M_szMale, row.M_szFemale, row.Time = 1400 + i, move, move, 8
  dances[row.M_wId] = row
end

return dances
