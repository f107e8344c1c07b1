-- Goes through the interface as a player would, for pictures and tests of a game that nobody touches:
--
--   Visitor.Walk {
--     {60, 'Login/Middle/Account/Name', 'player_01'},  -- types, 60 frames after the last step
--     {20, 'Login/Middle/Account/Enter'},              -- taps
--     {20, 'Songs', function(songs) ... end},          -- gets the screen's script
--   }
--
-- The frames of a step are only counted while its screen, button or field is visible: the server may have to answer first.
-- A function that returns false is called again in the next frame.
Visitor = {}

local Eye, Loop = Host.EventCamera, Host.MainLoopScript

function Visitor.Script(screen) return Screen.Find(screen):GetComponent(Host.LuaBehaviourAll).luaClass end

--- Taps where the camera sees `place`. With `how` it does something else there: 'Press' or 'Release'.
function Visitor.Touch(camera, place, how)
  local seen = camera:WorldToScreen(place)
  Host.ScriptFinger[how or 'Tap'](Vector2(seen.x, seen.y))
end
--- Taps a button, or the one at a path. Logs an error if the tap doesn't reach it.
function Visitor.Tap(path, how)
  local button = type(path) == 'string' and Screen.Find(path) or path
  local camera = Host.GlobalScriptInstanceMgr.Instance._UIRoot.transform:Find 'UICamera'.sceneObject:GetComponent(Host.Camera)
  Visitor.Touch(camera, button.transform.position, how)
  if how == 'Press' then return end
  Loop.AddNextFrameCallHandler(function()
    if Eye.selectedObject ~= button then Host.ClientLog.Instance:LogError('Nothing answers a tap on ' .. button.name) end
  end, nil, 6, false)
end

local function write(path, text)
  local field = Screen.Find(path):GetComponent(Host.UIInput)
  field.selected = true
  field.text = text
  field.selected = false
end

function Visitor.Sees(path)
  local found = Screen.Find(path:match '^[^/]+').transform.parent:Find(path)
  return found and found.sceneObject.activeInHierarchy
end

function Visitor.Walk(steps)
  local number, frames = 1, 0
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, function()
    local time, place, what = table.unpack(steps[number] or {math.huge, 'Tips'})
    if not Visitor.Sees(place) then return end
    frames = frames + 1
    if frames < time then return end
    number, frames = number + 1, 0
    if type(what) == 'function' then
      if what(Visitor.Script(place)) == false then number, frames = number - 1, time end
    elseif what then
      write(place, what)
    else
      Visitor.Tap(place)
    end
  end)
end
