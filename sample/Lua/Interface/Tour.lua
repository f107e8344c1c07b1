-- Without a display nobody touches the screen. Then this goes through the interface as a player would, so that pictures of
-- these frames show it.
if os.getenv 'DISPLAY' or os.getenv 'WAYLAND_DISPLAY' then return end

local function screen(name) return Screen.Find(name):GetComponent(Host.LuaBehaviourAll).luaClass end
local function tap(name) return function() MonoToScript.functions[name]() end end

local steps = {
  [170] = tap 'Lobby.Picture',
  [240] = function() Screen.Find 'Question':GetComponent(Host.MessageBoxEvent):OnOK() end,
  [300] = tap 'Lobby.Settings',
  [380] = function() screen 'Settings'.tabs:PerformClickByIndex(2, true, true) end,
  [420] = function() screen 'Settings':Get('Middle/Stage/Lights/List', Host.UIDropDownSingle):ShowDropBox() end,
  [460] = function() screen 'Settings'.tabs:PerformClickByIndex(3, true, true) end,
  [500] = tap 'Settings.Back',
  [550] = tap 'Lobby.Chat',
  [620] = function() screen 'Chat'.write '跳 [ff9ccb]星光[-] 吧! :D' end,
  [650] = tap 'Chat.Send',
  [710] = tap 'Chat.Voice',
  [780] = tap 'Chat.Back',
  [830] = tap 'Lobby.Songs',
  [900] = function() screen 'Songs'.list:Move(Vector3(0, 1500, 0)) end,
  [960] = function()
    local songs = screen 'Songs'
    songs:Choose(songs.found[28], true)
  end,
  [1000] = function()
    screen 'Songs'.search.text = 'neon'
    screen 'Songs':Want 'neon'
  end,
  [1080] = tap 'Songs.Dance',
}
-- How long each of the screens that follow the song is looked at, in seconds.
local after = {
  Result = {4, tap 'Result.Next'},
  Prizes = {4, function()
    tap 'Prizes.Back'()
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

Lobby.waits = true
local frame = 0
Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, function(delta)
  frame = frame + 1
  if steps[frame] then steps[frame]() end
  local notes = Screen.Find 'Show'.activeSelf and screen 'Show'.notes
  if notes and notes.judge then play(notes) end
  for name, stay in pairs(after) do
    if Screen.Find(name).activeSelf then
      stay[1] = stay[1] - delta
      if stay[1] < 0 then stay[2]() end
    end
  end
end)
