-- The player's island, where the avatar walks about. The stage rests meanwhile.
Home = Class(Screen)

local Loop = Host.MainLoopScript
local hint = 40

SceneEventControl = Class(Mono)  -- a lamp

function Home:Awake()
  Screen.Awake(self)
  self.place:SetActive(true)  -- this wakes the island's scripts
  local function script(path, class) return self.place.transform:Find(path).sceneObject:GetComponent(class).luaClass end
  self.walker, self.pet = script('Me', Host.PlayerTouchPadEvent), script('Pet', Host.DancePet)
  self.camera, self.wallEye = script('Eye', Host.CameraFollow), script('Wall Eye', Host.LuaBehaviour)
  self.step = function(delta)
    for _, each in ipairs {self.walker, self.pet, self.camera, self.wallEye} do each:Step(delta) end
  end
  Host.replace(Host.SceneEventControl, 'OnPress', function(lamp, pressed)
    if pressed then self:Fly(lamp) end
  end)
  MonoToScript.functions['Home.Back'] = function() self:ChangeTo 'Lobby' end
  MonoToScript.functions['Home.Pet'] = function() self.pet:Enjoy() end
  Tips:CreateTipIdBox(hint)
end

function Home:OnEnable()
  Screen.OnEnable(self)
  self:Show(true)
  self.walker:Wear(Lobby.Outfit())
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
end
function Home:OnDisable()
  if not self.leaves then return end  -- the whole game ends
  Loop.DelUpdateHandler(self.step)
  self.walker:Rest()
  self.camera:Land()
  self:Show(false)
end

--- Flies the camera along a lamp's path. Taps on the ground don't count meanwhile, or the finger on the lamp would send the
--- avatar to the ground behind it.
function Home:Fly(lamp)
  self.walker:Heed(false)
  self.camera:Fly(lamp, function() self.walker:Heed(true) end)
end

function Home:Show(seen)
  self.place:SetActive(seen)
  self.stage:SetActive(not seen)
  self.stageCamera:SetActive(not seen)
end
