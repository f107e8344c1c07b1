-- Makes the base class of clips whose data is stored with the timeline, as a struct of the schemas.
function StoredClip(structure)
  local clip = Class()
  function clip:GetClipDataClassName() return structure end
  function clip:DeserializeData(data) return data end
  return clip
end
