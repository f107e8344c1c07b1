-- The ways to dance to a song. A mode may have a speed of its own for the notes, in place of the player's; it may turn the chart
-- round, and close the rings unseen.
local modes = {{}, {speed = 1}, {speed = 6}, {isMirrored = true}, {isBlind = true}}

modes.chosen = modes[1]

return modes
