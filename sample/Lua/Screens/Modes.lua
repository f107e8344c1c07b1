-- The dance modes on a carousel. A tap on one leads to the songs.
Modes = Class(Screen)

-- The screen's middle part.
ModeSelectEvevt = Class(Mono)

local modes = require 'Lua.DanceStage.Modes'
local radius = 107  -- of a button in front

--- Finds the button that was tapped: fingers touch the carousel itself, so that it can be dragged anywhere. A tap beside the
--- buttons does nothing.
function ModeSelectEvevt:OnSelectMode()
  local finger, carousel = Host.EventCamera.lastHit, self.transform:Find 'Carousel'
  local nearest, way = nil, radius
  for i = 0, carousel.childCount - 1 do
    local button = carousel:GetChild(i)
    local place = button:InverseTransformPoint(finger)
    local apart = math.sqrt(place.x ^ 2 + place.y ^ 2)
    if apart < way then nearest, way = button, apart end
  end
  if not nearest then return end
  modes.chosen = modes[tonumber(nearest.sceneObject.name:match '%d+')]
  Screen.current:ChangeTo 'Songs'
end

function ModeSelectEvevt:OnReturn() Screen.current:ChangeTo 'Lobby' end
