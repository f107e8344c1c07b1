-- Without a display nobody touches the screen. Then this goes through the interface as a player would, so that pictures of
-- these frames show it.
if os.getenv 'DISPLAY' or os.getenv 'WAYLAND_DISPLAY' then return end

local function screen(name) return Screen.Find(name):GetComponent(Host.LuaBehaviourAll).luaClass end
local function tap(name) return function() MonoToScript.functions[name]() end end

local steps = {
  [60] = tap 'Lobby.Picture',
  [130] = function() Screen.Find 'Question':GetComponent(Host.MessageBoxEvent):OnOK() end,
  [200] = tap 'Lobby.Settings',
  [280] = function() screen 'Settings'.tabs:PerformClickByIndex(2, true, true) end,
  [320] = function() screen 'Settings':Get('Middle/Stage/Lights/List', Host.UIDropDownSingle):ShowDropBox() end,
  [360] = function() screen 'Settings'.tabs:PerformClickByIndex(3, true, true) end,
  [400] = tap 'Settings.Back',
  [450] = tap 'Lobby.Chat',
  [520] = function() screen 'Chat'.write '跳 [ff9ccb]星光[-] 吧! :D' end,
  [550] = tap 'Chat.Send',
  [610] = tap 'Chat.Voice',
  [680] = tap 'Chat.Back',
  [730] = tap 'Lobby.Songs',
  [800] = function() screen 'Songs'.list:Move(Vector3(0, 1500, 0)) end,
  [860] = function()
    local songs = screen 'Songs'
    songs:Choose(songs.found[28], true)
  end,
  [900] = function()
    screen 'Songs'.search.text = 'neon'
    screen 'Songs':Want 'neon'
  end,
  [980] = tap 'Songs.Dance',
  [1500] = function() screen 'Show':Finish() end,
  [1800] = tap 'Prizes.Back',
  [1860] = function() Language.Choose(LanguageType.English) end,
}

Lobby.waits = true
local frame = 0
Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Low, function()
  frame = frame + 1
  if steps[frame] then steps[frame]() end
end)
