-- The song as it was at first: one hit on every second beat.
local notes, length = {}, 32
for beat = 0, length - 1, 2 do table.insert(notes, {beat = beat, lane = beat // 2 % 4 + 1}) end

return {id = 1, beatsPerMinute = 124, leadIn = 4, length = length, notes = notes}
