-- The dance modes on a carousel. The one that is tapped leads to the songs.
Modes = Class(Screen)

-- What stands on that screen.
ModeSelectEvevt = Class(Mono)

local modes = require 'Lua.DanceStage.Modes'

--- The carousel lies over its buttons, so that it can be dragged anywhere: the nearest one is meant.
function ModeSelectEvevt:OnSelectMode()
  local finger, carousel = Host.EventCamera.lastHit, self.transform:Find 'Carousel'
  local nearest, way = nil, math.huge
  for i = 0, carousel.childCount - 1 do
    local button = carousel:GetChild(i)
    local apart = Vector3.Distance(button.position, Vector3(finger.x, finger.y, button.position.z))
    if apart < way then nearest, way = button, apart end
  end
  modes.chosen = modes[tonumber(nearest.sceneObject.name:match '%d+')]
  Screen.current:ChangeTo 'Songs'
end

function ModeSelectEvevt:OnReturn() Screen.current:ChangeTo 'Lobby' end
