-- The dance modes on a carousel. The one that is tapped leads to the songs.
Modes = Class(Screen)

-- What stands on that screen.
ModeSelectEvevt = Class(Mono)

local modes = require 'Lua.DanceStage.Modes'

--- Fingers touch the carousel itself, which can be dragged anywhere. The button nearest to a tap is meant.
function ModeSelectEvevt:OnSelectMode()
  local finger, carousel = Host.EventCamera.lastHit, self.transform:Find 'Carousel'
  local nearest, way = nil, math.huge
  for i = 0, carousel.childCount - 1 do
    local button = carousel:GetChild(i)
    local apart = (button.position.x - finger.x) ^ 2 + (button.position.y - finger.y) ^ 2
    if apart < way then nearest, way = button, apart end
  end
  modes.chosen = modes[tonumber(nearest.sceneObject.name:match '%d+')]
  Screen.current:ChangeTo 'Songs'
end

function ModeSelectEvevt:OnReturn() Screen.current:ChangeTo 'Lobby' end
