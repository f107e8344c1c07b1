-- What the player has won with a dance: items, and coins that roll up and fly into his purse.
Prizes = Class(Screen)

local valid = EValidTimeType
local items = {
  {name = 28, count = 1, icon = 'dress', color = Color(1, 0.5, 0.72), valid = valid.WEEK},
  {name = 84, count = 3, icon = 'lamp', color = Color(0.45, 0.7, 1), valid = valid.ONE_DAY},
  {name = 85, count = 20, icon = 'star', color = Color(1, 0.76, 0.35), valid = valid.FOREVER},
}
local saved = 1200  -- coins

Prizes.coins = 0  -- of the last dance

function Prizes:Awake()
  Screen.Awake(self)
  self.purse, self.amount = self:Get('TopLeft/Total', Host.UILabel), self:Get('Right/Amount', Host.UIMoneySpin)
  self.grid = self:Get('Right/Items', Host.UIGrid)
  MonoToScript.functions['Prizes.Again'] = function() self:ChangeTo 'Show' end
  MonoToScript.functions['Prizes.Back'] = function() self:ChangeTo 'Lobby' end
end

function Prizes:Start()
  for _, item in ipairs(items) do self:Add(item) end
  self.grid:Reposition()
end

function Prizes:Add(item)
  local object = Host.WidgetTools.AddChild(self.grid.sceneObject, self.transform:Find 'Right/Item'.sceneObject)
  object:SetActive(true)
  local cell = object:GetComponent(Host.UIItemContent)
  cell:Init()
  cell.luaClass:Show(item)
end

function Prizes:OnEnable()
  Screen.OnEnable(self)
  self:Get('Right/Song', Host.UILabel).text = DanceStage.song:Title(true)
  self.purse.text = tostring(saved)
  saved = saved + Prizes.coins
  self.amount:MoneySpin(Prizes.coins)
  self:Get('Right/Amount', Host.UILabel).text = ''  -- until it rolls

  self.component:UnscheduleAll()  -- what the last time has left
  self.component:RunOnce('items', function() self:ShowItems() end, 0.1, true)
  if Prizes.coins == 0 then return end
  self.component:RunOnce('coins', function() self:FillPurse() end, self.amount.Delay + self.amount.Duration, true)
end

--- One after the other.
function Prizes:ShowItems()
  for i = 1, #items do
    self.grid:GetChildTransByIndex(i - 1).sceneObject:GetComponent(Host.UIListObjectAnimation):Play(i)
  end
end

--- The purse tells its new amount once the last coin has arrived.
function Prizes:FillPurse()
  local template = self.transform:Find 'Right/Coins'.sceneObject
  local coins = Host.WidgetTools.AddCloneChild(template.transform.parent.sceneObject, template, false)
  coins:SetActive(true)
  coins:GetComponent(Host.UIObjectFly):Play(0.9, 0, 0.15, function()
    Host.WidgetTools.Destroy(coins)
    self.purse.text = tostring(saved)
  end)
end
