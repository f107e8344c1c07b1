-- Loads a package's scripts, folder by folder. One that fails is logged and left out; the others are still loaded.
return function(folders)
  for _, folder in ipairs(folders) do
    for i = 2, #folder do
      local isGood, problem = pcall(require, 'Lua.' .. folder[1] .. '.' .. folder[i])
      if not isGood then Host.ClientLog.Instance:LogError(problem) end
    end
  end
end
