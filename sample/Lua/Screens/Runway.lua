-- The fashion show: a model walks in front of the stage.
Runway = Class(Screen)

function Runway:Awake()
  Screen.Awake(self)
  local way = self.way:GetComponent(Host.ShowScript)
  way:InitFromLuaGet()
  self.walk = way.luaClass
  MonoToScript.functions['Runway.Back'] = function() self:ChangeTo 'Lobby' end
end

function Runway:OnEnable()
  Screen.OnEnable(self)
  StageCamera.Show 'Film'
  self:Show(true)
  self.walk:Begin(self.model:GetComponent(Host.DancePlayer))
end
function Runway:ChangeTo(name)
  if self.leaves then return end
  self.walk:Stop()
  self:Show(false)
  Screen.ChangeTo(self, name)
end

function Runway:Show(seen)
  self.way:SetActive(seen)
  self.model:SetActive(seen)
end
