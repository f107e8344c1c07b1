-- Without a display nobody can touch the screen. This script then goes through the interface as a player would, so that
-- pictures of the frames show more than the first screen.
if os.getenv 'DISPLAY' or os.getenv 'WAYLAND_DISPLAY' then return end

require 'Lua.Interface.Visitor'
local choices = require 'Lua.Loader.Choices'

--- Plays the notes, some later than others.
local function play(notes)
  local time = DanceStage.song:Time()
  notes:Each(function(_, note)
    local late = note.place % 9 == 0 and 0.08 or note.place % 14 == 0 and 0.13 or note.place == 31 and 1 or 0
    if time >= note.time + late then notes.judge:Press(note, time) end
    if note.kind == 'Slide' and time >= note.time + 0.2 then notes.judge:Slide(note) end
  end)
end

--- Returns the player's voice message in the chat's last line, once the server has sent it back.
local function lastVoice(chat)
  local line = chat.lines[#chat.lines]
  local voice = line and line.transform:Find 'Voice'
  return voice and voice.sceneObject
end

Lobby.waits, Film.always, choices.danced = true, true, false
Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, function()
  local notes = Screen.Find 'Show'.activeSelf and Visitor.Script 'Show'.notes
  if notes and notes.judge then play(notes) end
end)

Visitor.Walk {
  {1, 'Logo', function() Language.Show(LanguageType.Chinese) end},
  {50, 'Login', function()
    if not ClientLogin.instance:IsKnown() then return end
    if not Visitor.Sees 'Login/Middle/Servers/Other' then return false end
    Visitor.Tap 'Login/Middle/Servers/Other'
  end},
  {1, 'Login', function()
    if MessageBoxEvent.IsOpen() then Host.MessageBox.Instance:OK() end  -- a player with an account is asked
    return Visitor.Sees 'Login/Middle/Account'
  end},
  {40, 'Login/Middle/Account/Register'},
  {40, 'Login/Middle/Register/Name', 'xiaoyu_01'},
  {40, 'Login/Middle/Register/Back'},
  {30, 'Login/Middle/Account/Guest'},
  {60, 'Login/Middle/Servers/Zones/1'},
  {20, 'Login/Middle/Servers/Lines/1'},
  {30, 'Login/Middle/Servers/Enter'},

  {100, 'Lobby/TopLeft/New Picture'},
  {60, 'Album/Middle/Camera'},
  {70, 'Question/Box/OK'},  -- allows the camera
  {60, 'TakePhoto', function(camera) return camera.seen.mainTexture ~= nil end},
  {60, 'TakePhoto/Bottom/Shoot'},
  {30, 'TakePhoto/Bottom/Keep'},
  {60, 'FramePhoto/Middle/Nearer'},
  {30, 'FramePhoto/Bottom/Keep'},
  {110, 'Album/TopLeft/Back'},
  {60, 'Lobby/BottomLeft/Runway'},  -- not open yet
  {40, 'Question/Box/OK'},
  {40, 'Lobby/Left/Notices'},
  {60, 'Notices/Middle/Next'},
  {60, 'Notices/TopLeft/Back'},
  {60, 'Lobby/BottomRight/Settings'},
  {80, 'Settings/Middle/Tabs/Stage'},
  {40, 'Settings/Middle/Stage/Lights/List'},
  {30, 'Settings/Middle/Stage/Lights/List/Box/Options/2'},
  {25, 'Settings/Middle/Tabs/Play'},
  {25, 'Settings/TopLeft/Back'},
  {50, 'Lobby/BottomRight/Chat'},
  {70, 'Chat', function(chat) chat.write '跳 [ff9ccb]星光[-] 吧! :D' end},
  {30, 'Chat/Middle/Send'},
  {60, 'Chat', function() Visitor.Tap('Chat/Middle/Voice', 'Press') end},
  {110, 'Chat', function() Visitor.Tap('Chat/Middle/Voice', 'Release') end},
  {1, 'Chat', function(chat) return lastVoice(chat) ~= nil end},
  {60, 'Chat', function(chat) Visitor.Tap(lastVoice(chat)) end},
  {70, 'Chat/TopLeft/Back'},
  {50, 'Lobby/Right/Guild'},
  {80, 'Guild/Middle/Guilds/Rows/1/ButtonGroup/ApplyJoinButton'},
  {60, 'Guild/Middle/Members/Rows/1'},
  {80, 'Friends/Middle/Details/Befriend'},
  {60, 'Friends/TopLeft/Back'},
  {50, 'Guild/TopLeft/Back'},
  {50, 'Lobby/Right/Home'},
  {120, 'Home', function() Visitor.Touch(Host.Camera.main, Vector3(1.2, 0, 1.5)) end},
  {150, 'Home', function() Visitor.Touch(Host.Camera.main, Vector3(-2.1, 2.05, 1.4)) end},  -- a lamp
  {540, 'Home/TopLeft/Back'},

  {50, 'Lobby/BottomRight/Shop'},
  {80, 'Shop/Middle/Goods/Rows/1'},
  {20, 'Shop/Middle/Goods/Rows/5'},
  {30, 'Shop/Middle/Cart/Lines/Rows/5/Tools/Add'},
  {30, 'Shop/Middle/Cart/Buy'},
  {40, 'Question/Box/OK'},
  {60, 'Shop/TopLeft/Back'},

  {50, 'Lobby/BottomRight/Dance'},
  {90, 'Modes/Middle/Carousel'},
  {70, 'Songs', function(songs)
    if #songs.found == 0 then return false end
    songs.list:Move(Vector3(0, 1500, 0))
  end},
  {60, 'Songs', function(songs) songs:Choose(songs.found[math.min(28, #songs.found)], true) end},
  {40, 'Songs', function(songs)
    songs.search.text = 'neon'
    songs:Want 'neon'
  end},
  {80, 'Songs/Middle/Chosen/Dance'},
  {240, 'Result/Right/Next'},  -- and then the film, which ends by itself
  {240, 'Prizes/Right/Back'},
  {1, 'Prizes', function() Language.Show(LanguageType.English) end},
  {60, 'Lobby/BottomLeft/Runway'},
  {360, 'Runway/TopLeft/Back'},
}
