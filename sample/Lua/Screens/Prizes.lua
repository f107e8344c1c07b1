-- What the player has won with a dance: coins, which roll up and fly into his purse. For a very good dance the server gives him
-- a dress that the shop doesn't sell.
Prizes = Class(Screen)

local dress = {name = 89, count = 1, icon = 'dress', color = Color(0.65, 0.45, 1), valid = EValidTimeType.FOREVER}
local wellDanced, keepDancing = 80, 88

Prizes.coins, Prizes.rank = 0, 'D'  -- of the last dance
Prizes.good, Prizes.isNew = 4, false  -- the dress's id in the shop, and whether it has just been won

function Prizes:Awake()
  Screen.Awake(self)
  self.purse, self.amount = self:Get('TopLeft/Total', Host.UILabel), self:Get('Right/Amount', Host.UIMoneySpin)
  local template = self.transform:Find 'Right/Item'.sceneObject
  self.item = Host.WidgetTools.AddChild(self.transform:Find 'Right/Items'.sceneObject, template)
  self.item:SetActive(true)
  self.item:GetComponent(Host.UIItemContent):Init()
  MonoToScript.functions['Prizes.Again'] = function() self:ChangeTo 'Show' end
  MonoToScript.functions['Prizes.Back'] = function() self:ChangeTo 'Lobby' end
end

function Prizes:OnEnable()
  Screen.OnEnable(self)
  self:Write('Right/Song', DanceStage.song:Title(true), 392)
  self:Get('Right/Heading', Host.UILabel).MsgId = Prizes.rank == 'D' and keepDancing or wellDanced
  self.item:SetActive(Prizes.isNew)
  if Prizes.isNew then
    self.item:GetComponent(Host.UIItemContent).luaClass:Show(dress)
    self.item:GetComponent(Host.UIListObjectAnimation):Play(0)
  end
  Prizes.isNew = false
  self.purse.text = tostring(Balances.Coins - Prizes.coins)
  self.amount:MoneySpin(Prizes.coins)
  self:Get('Right/Amount', Host.UILabel).text = ''  -- until the number begins to roll

  self.component:UnscheduleAll()  -- cancels what may be left from the last dance
  if Prizes.coins == 0 then return end
  self.component:RunOnce('coins', function() self:FillPurse() end, self.amount.Delay + self.amount.Duration, true)
end

--- Lets the coins fly into the purse, which shows its new amount once they have arrived.
function Prizes:FillPurse()
  local template = self.transform:Find 'Right/Coins'.sceneObject
  local coins = Host.WidgetTools.AddCloneChild(template.transform.parent.sceneObject, template, false)
  coins:SetActive(true)
  coins:GetComponent(Host.UIObjectFly):Play(0.9, 0, 0.15, function()
    Host.WidgetTools.Destroy(coins)
    self.purse.text = tostring(Balances.Coins)
  end)
end
