-- What the player has won with a dance: items, more for a better one, and coins that roll up and fly into his purse. For a very
-- good one the server gives him a dress that the shop doesn't sell.
Prizes = Class(Screen)

local valid = EValidTimeType
local items = {
  {name = 85, count = 20, icon = 'star', color = Color(1, 0.76, 0.35), valid = valid.FOREVER},
  {name = 84, count = 3, icon = 'lamp', color = Color(0.45, 0.7, 1), valid = valid.ONE_DAY},
  {name = 89, count = 1, icon = 'dress', color = Color(0.65, 0.45, 1), valid = valid.FOREVER},
}
local itemsFor = {S = 2, A = 2, B = 2, C = 2, D = 1}
local wellDanced, keepDancing = 80, 88

Prizes.coins, Prizes.rank = 0, 'D'  -- of the last dance
Prizes.good, Prizes.isNew = 4, false  -- the dress

function Prizes:Awake()
  Screen.Awake(self)
  self.purse, self.amount = self:Get('TopLeft/Total', Host.UILabel), self:Get('Right/Amount', Host.UIMoneySpin)
  self.grid, self.cells = self:Get('Right/Items', Host.UIGrid), {}
  for i = 1, #items do self.cells[i] = self:Cell() end
  MonoToScript.functions['Prizes.Again'] = function() self:ChangeTo 'Show' end
  MonoToScript.functions['Prizes.Back'] = function() self:ChangeTo 'Lobby' end
end

function Prizes:Cell()
  local cell = Host.WidgetTools.AddChild(self.grid.sceneObject, self.transform:Find 'Right/Item'.sceneObject)
  cell:SetActive(true)
  cell:GetComponent(Host.UIItemContent):Init()
  return cell
end

function Prizes:OnEnable()
  Screen.OnEnable(self)
  self:Write('Right/Song', DanceStage.song:Title(true), 392)
  self:Get('Right/Heading', Host.UILabel).MsgId = Prizes.rank == 'D' and keepDancing or wellDanced
  local count = Prizes.coins > 0 and itemsFor[Prizes.rank] or 0
  for i, cell in ipairs(self.cells) do
    cell:SetActive(i <= count)
    cell:GetComponent(Host.UIItemContent).luaClass:Show(items[i])
  end
  self.cells[#items]:SetActive(Prizes.isNew)
  Prizes.isNew = false
  self.grid:Reposition()
  self.purse.text = tostring(Balances.Coins - Prizes.coins)
  self.amount:MoneySpin(Prizes.coins)
  self:Get('Right/Amount', Host.UILabel).text = ''  -- until it rolls

  self.component:UnscheduleAll()  -- what the last time has left
  self.component:RunOnce('items', function() self:ShowItems() end, 0.1, true)
  if Prizes.coins == 0 then return end
  self.component:RunOnce('coins', function() self:FillPurse() end, self.amount.Delay + self.amount.Duration, true)
end

--- One after the other.
function Prizes:ShowItems()
  for i, cell in ipairs(self.cells) do cell:GetComponent(Host.UIListObjectAnimation):Play(i) end
end

--- The purse tells its new amount once the last coin has arrived.
function Prizes:FillPurse()
  local template = self.transform:Find 'Right/Coins'.sceneObject
  local coins = Host.WidgetTools.AddCloneChild(template.transform.parent.sceneObject, template, false)
  coins:SetActive(true)
  coins:GetComponent(Host.UIObjectFly):Play(0.9, 0, 0.15, function()
    Host.WidgetTools.Destroy(coins)
    self.purse.text = tostring(Balances.Coins)
  end)
end
