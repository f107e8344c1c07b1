-- Without a display nobody touches the screen. Then this goes through the interface as a player would, so that pictures of
-- these frames show it.
if os.getenv 'DISPLAY' or os.getenv 'WAYLAND_DISPLAY' then return end

local Eye, Loop = Host.EventCamera, Host.MainLoopScript

local function screen(name) return Screen.Find(name):GetComponent(Host.LuaBehaviourAll).luaClass end

--- A finger taps where the camera sees a place.
local function touch(camera, place)
  local seen = camera:WorldToScreen(place)
  Host.ScriptFinger.Tap(Vector2(seen.x, seen.y))
end
--- A finger taps a button, and should find it.
local function tap(path)
  local button = Screen.Find(path)
  local camera = Host.GlobalScriptInstanceMgr.Instance._UIRoot.transform:Find 'UICamera'.sceneObject:GetComponent(Host.Camera)
  touch(camera, button.transform.position)
  Loop.AddNextFrameCallHandler(function()
    if Eye.selectedObject ~= button then Host.ClientLog.Instance:LogError('Nothing answers a tap on ' .. path) end
  end, nil, 6, false)
end

-- What is done, and how many frames after the step before.
local steps = {
  {1, function() Language.Choose(LanguageType.Chinese) end},
  {169, 'Lobby/TopLeft/New Picture'},
  {70, 'Question/Box/OK'},
  {60, 'Lobby/BottomRight/Settings'},
  {80, 'Settings/Middle/Tabs/Stage'},
  {40, 'Settings/Middle/Stage/Lights/List'},
  {30, 'Settings/Middle/Stage/Lights/List/Box/Options/2'},
  {10, 'Settings/Middle/Tabs/Play'},
  {40, 'Settings/TopLeft/Back'},
  {50, 'Lobby/BottomRight/Chat'},
  {70, function() screen 'Chat'.write '跳 [ff9ccb]星光[-] 吧! :D' end},
  {30, 'Chat/Middle/Send'},
  {60, 'Chat/Middle/Voice'},
  {70, 'Chat/TopLeft/Back'},
  {50, 'Lobby/Right/Home'},
  {120, function() touch(Host.Camera.main, Vector3(1.2, 0, 1.5)) end},
  {150, function() touch(Host.Camera.main, Vector3(-2.1, 2.05, 1.4)) end},  -- a lamp
  {540, 'Home/TopLeft/Back'},
  {50, 'Lobby/BottomLeft/Runway'},
  {360, 'Runway/TopLeft/Back'},
  {50, 'Lobby/BottomRight/Songs'},
  {70, function() screen 'Songs'.list:Move(Vector3(0, 1500, 0)) end},
  {60, function()
    local songs = screen 'Songs'
    songs:Choose(songs.found[28], true)
  end},
  {40, function()
    screen 'Songs'.search.text = 'neon'
    screen 'Songs':Want 'neon'
  end},
  {80, 'Songs/Middle/Chosen/Dance'},
}
-- How long each of the screens that follow the song is looked at, in seconds.
local after = {
  Result = {4, 'Result/Right/Next'},  -- and then the film, which ends by itself
  Prizes = {4, function()
    tap 'Prizes/Right/Back'
    Language.Choose(LanguageType.English)
  end},
}

--- Plays the notes, some later than others.
local function play(notes)
  local time = DanceStage.song:Time()
  notes:Each(function(_, note)
    local late = note.place % 9 == 0 and 0.08 or note.place % 14 == 0 and 0.13 or note.place == 31 and 1 or 0
    if time >= note.time + late then notes.judge:Press(note, time) end
    if note.kind == 'Slide' and time >= note.time + 0.2 then notes.judge:Slide(note) end
  end)
end

local function take(step)
  if type(step) == 'string' then tap(step) elseif step then step() end
end

Lobby.waits, Film.always = true, true
local done, waited = 0, 0
Loop.AddUpdateHandler(EUpdatePriority.Realtime, function(delta)
  local step = steps[done + 1]
  waited = waited + 1
  if step and waited == step[1] then
    done, waited = done + 1, 0
    take(step[2])
  end
  local notes = Screen.Find 'Show'.activeSelf and screen 'Show'.notes
  if notes and notes.judge then play(notes) end
  for name, stay in pairs(after) do
    if Screen.Find(name).activeSelf then
      stay[1] = stay[1] - delta
      if stay[1] < 0 then
        stay[1] = math.huge
        take(stay[2])
      end
    end
  end
end)
