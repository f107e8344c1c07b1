-- Where players get ready while the dancers rehearse. The ring around "Dance" closes as the song plays; then the round begins.
-- A player who is still choosing an outfit, lights or a view starts the ring anew.
Lobby = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local choices, kept = require 'Lua.Loader.Choices', Host.Preferences
local release = require 'Lua.DanceStage.Release'

local dresses = {  -- everybody has the first one; `good` is the id of the others in the shop
  {name = 28, outfit = 'Rose'},
  {name = 29, outfit = 'Sky', good = 2},
  {name = 30, outfit = 'Lemon', good = 1},
  {name = 89, outfit = 'Plum', good = 4},
}
local newLights, onlyOne = 31, 90
local views = {'Front', 'Side', 'Near'}
local look = {dress = 1, view = 1}

--- Returns a line that says which build this is, on which phone, where the player got it from, and where he is.
local function build(city)
  local parts = {release.name}
  for _, part in ipairs {Host.PlatformControl.GetAndroidDeviceModel(), GlobalValue.GetChannelName(), city} do
    if part ~= '' then table.insert(parts, part) end
  end
  return table.concat(parts, ' · ')
end

local function scriptOf(object) return object:GetComponent(Host.LuaBehaviourAll).luaClass end
local function has(dress) return not dress.good or Cart.owned[dress.good] end
local function wardrobe() return 'Dress.' .. ClientLogin.instance:Owner() end  -- where the player's last dress is kept

function Lobby:Awake()
  Screen.Awake(self)
  self.ring = self:Get('BottomRight/Dance/Ring', Host.FilledSprite)
  self.build = self:Get('TopRight/Build', Host.UILabel)
  self.build.text = build()
  self:Locate()
  self:DressAsEver()
  Host.EventMgr.Instance:RegisterEvent(EEventType.Mall_MallsInfo, function() self:DressAsEver() end)  -- dresses are known now
  Host.EventMgr.Instance:RegisterEvent(EEventType.PhotoAlbum_RefreshPhotoList, function() self:ShowFace() end)

  for _, star in ipairs {'Left Star', 'Right Star'} do
    local object = self.transform:Find('Top/' .. star).sceneObject
    Host.TweenScale.Begin(object, 0.9, object.transform.localScale, Vector3(8, 8, 1)).style = Host.UITweener.Style.PingPong
  end
  for _, name in ipairs {'Dress', 'Lights', 'Camera'} do
    MonoToScript.functions['Lobby.' .. name] = function() self[name](self) end
  end
  for _, name in ipairs {'Chat', 'Settings', 'Runway', 'Home', 'Shop', 'Friends', 'Guild'} do
    MonoToScript.functions['Lobby.' .. name] = function() self:ChangeTo(name) end
  end
  for _, event in ipairs {'UserPic_DownloadPicFinished', 'Friend_UpdateFriendInfo'} do
    Host.EventMgr.Instance:RegisterEvent(EEventType[event], function()
      self:Write('TopLeft/Name', texts:GetPlayerName(), 150)
      self:ShowFace()
    end)
  end
end

--- Asks the phone for the player's city. The phone answers later, or never.
function Lobby:Locate()
  local places, phone = Host.CoreLocationManager, Host.CoreLocationAndroid
  local function found(place)
    places.remove_locationServicesDidUpdate(found)
    phone.stopUpdatingLocation()
    Host.LocationGeocode.GetInstance():ConvertLocationData(place, function() self.build.text = build(place.locality) end)
  end
  places.add_locationServicesDidUpdate(found)
  phone.startUpdatingLocation()
end

function Lobby:OnEnable()
  Screen.OnEnable(self)
  self:Write('TopLeft/Name', texts:GetPlayerName(), 150)
  self:ShowFace()
  self:Get('BottomLeft/Runway', Host.UIButtonMessage).notOpen = not choices.danced
  self.transform:Find 'BottomLeft/Runway/Lock'.sceneObject:SetActive(not choices.danced)
  self:Write('TopRight/Song', DanceStage.song:Title(), 225)
  DanceStage.song:Restart(0.5, 2)
  self.from = 0
  StageCamera.Show(views[look.view])
end

function Lobby:ShowFace() Face.ShowOwn(self:Get('TopLeft/Picture', Host.UITexture)) end

function Lobby:Update()
  Screen.Update(self)
  local song = DanceStage.song
  local closed = (song.beat - self.from) / song.chart.length
  self.ring.fillAmount = closed
  if closed >= 1 and not Lobby.waits and not MessageBoxEvent.IsOpen() then self:ChangeTo 'Show' end
end
function Lobby:OpenRing() self.from = DanceStage.song.beat end

--- Puts on the next dress that the player has.
function Lobby:Dress()
  self:OpenRing()
  local number = look.dress
  repeat number = number % #dresses + 1 until has(dresses[number])
  Tips:CreateTipIdBox(number == look.dress and onlyOne or dresses[number].name)
  self:Wear(number)
  kept.Set(wardrobe(), tostring(number))
end
--- Puts on what the player wore last, if he still has it.
function Lobby:DressAsEver()
  local last = tonumber(kept.Get(wardrobe()))
  self:Wear(dresses[last] and has(dresses[last]) and last or 1)
end
function Lobby:Wear(number)
  look.dress = number
  scriptOf(self.dancer):Wear(Lobby.Outfit())
end
function Lobby.Outfit() return dresses[look.dress].outfit end

function Lobby:Lights()
  self:OpenRing()
  scriptOf(self.lights):ChangeColors()
  Tips:CreateTipIdBox(newLights)
end

function Lobby:Camera()
  self:OpenRing()
  look.view = look.view % #views + 1
  StageCamera.Show(views[look.view])
end

-- The client's own class for buttons of the lobby. Some of them use it.
MainUIButtonEvent = Class(Mono)

local function lobby(button) return scriptOf(button.object) end

function MainUIButtonEvent:MainUI_StartClick() lobby(self):ChangeTo 'Modes' end
function MainUIButtonEvent:OnClickNotice() lobby(self):ChangeTo 'Notices' end
function MainUIButtonEvent:OnChangeCloth() lobby(self):Dress() end
function MainUIButtonEvent:OnClickHeadIcon() lobby(self):ChangeTo 'Album' end
