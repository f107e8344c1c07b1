-- The ways to dance to a song. A mode may have a speed of its own for the notes, instead of the player's; it may mirror the
-- chart, or hide the rings before they have closed.
local modes = {{}, {speed = 1}, {speed = 6}, {isMirrored = true}, {isBlind = true}}

modes.chosen = modes[1]

return modes
