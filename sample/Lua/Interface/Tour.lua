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
  [1600] = function() screen 'Show':Finish() end,
  [1900] = tap 'Prizes.Back',
  [1960] = function() Language.Choose(LanguageType.English) end,
}

Lobby.waits = true
local frame = 0
Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Low, function()
  frame = frame + 1
  if steps[frame] then steps[frame]() end
end)
