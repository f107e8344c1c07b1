-- Goes through one of the client's lists, which count from 0:
--
--   for song, place in each(songs) do ... end
return function(list)
  local i, count = -1, list.Count
  return function()
    i = i + 1
    if i < count then return list[i], i end
  end
end
