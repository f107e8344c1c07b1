-- Without a display nobody touches the screen. Then this goes through the interface as a player would, so that pictures of
-- these frames show it.
if os.getenv 'DISPLAY' or os.getenv 'WAYLAND_DISPLAY' then return end

local Eye, Loop = Host.EventCamera, Host.MainLoopScript

local function screen(name) return Screen.Find(name):GetComponent(Host.LuaBehaviourAll).luaClass end

--- A finger taps a button, and should find it.
local function tap(path)
  local button = Screen.Find(path)
  local camera = Host.GlobalScriptInstanceMgr.Instance._UIRoot.transform:Find 'UICamera'.sceneObject:GetComponent(Host.Camera)
  local place = camera:WorldToScreen(button.transform.position)
  Host.ScriptFinger.Tap(Vector2(place.x, place.y))
  Loop.AddNextFrameCallHandler(function()
    if Eye.selectedObject ~= button then Host.ClientLog.Instance:LogError('Nothing answers a tap on ' .. path) end
  end, nil, 6, false)
end

local steps = {
  [1] = function() Language.Choose(LanguageType.Chinese) end,
  [170] = 'Lobby/TopLeft/New Picture',
  [240] = 'Question/Box/OK',
  [300] = 'Lobby/BottomRight/Settings',
  [380] = 'Settings/Middle/Tabs/Stage',
  [420] = 'Settings/Middle/Stage/Lights/List',
  [450] = 'Settings/Middle/Stage/Lights/List/Box/Options/2',
  [460] = 'Settings/Middle/Tabs/Play',
  [500] = 'Settings/TopLeft/Back',
  [550] = 'Lobby/BottomRight/Chat',
  [620] = function() screen 'Chat'.write '跳 [ff9ccb]星光[-] 吧! :D' end,
  [650] = 'Chat/Middle/Send',
  [710] = 'Chat/Middle/Voice',
  [780] = 'Chat/TopLeft/Back',
  [830] = 'Lobby/BottomLeft/Runway',
  [1190] = 'Runway/TopLeft/Back',
  [1240] = 'Lobby/BottomRight/Songs',
  [1310] = function() screen 'Songs'.list:Move(Vector3(0, 1500, 0)) end,
  [1370] = function()
    local songs = screen 'Songs'
    songs:Choose(songs.found[28], true)
  end,
  [1410] = function()
    screen 'Songs'.search.text = 'neon'
    screen 'Songs':Want 'neon'
  end,
  [1490] = 'Songs/Middle/Chosen/Dance',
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
local frame = 0
Loop.AddUpdateHandler(EUpdatePriority.Realtime, function(delta)
  frame = frame + 1
  take(steps[frame])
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
