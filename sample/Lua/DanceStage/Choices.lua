-- What the player has chosen in the settings. Volumes go from 0 to 1.
return {music = 0.8, effects = 1, voices = 0.6, pauses = true, quality = 3, fans = true, noteSpeed = 3, combo = true}
