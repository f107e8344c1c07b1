-- The music that all songs share; its notes are in its chart. Lengths are in beats.
return {id = 1, name = 'starlight', beatsPerMinute = 124, leadIn = 4, length = 96}
