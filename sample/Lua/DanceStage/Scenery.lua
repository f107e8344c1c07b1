-- Shows only those parts of the stage that the player wants to see.
Scenery = Class(Mono)

local choices = require 'Lua.Loader.Choices'

function Scenery:Awake() self:Show() end

function Scenery:Show()
  local function show(part, seen) self.transform:Find(part).sceneObject:SetActive(seen) end
  show('Lights/Beams', choices.quality > 1)
  show('Live', choices.quality > 2)
  show('Fans', choices.fans)
end
