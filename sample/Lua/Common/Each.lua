-- Goes through a list of the client's, which counts from 0:
--
--   for song, place in each(songs) do ... end
return function(list)
  local i, count = -1, list.Count
  return function()
    i = i + 1
    if i < count then return list[i], i end
  end
end
