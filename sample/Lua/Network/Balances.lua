-- What the player has, as the server told it last, and the widgets that show it: a picture with a number.
Balances = {Coins = 0, Gems = 0}

local events = Host.EventMgr.Instance

local function take(money)
  Balances.Coins, Balances.Gems = money.Coins, money.Gems
  events:FireEvent(EEventType.UpdateMoney, money)
end
ClientNetwork.Hear('Welcome', function(welcome)
  if welcome.Refusal == '' then take(welcome.Money) end
end)
ClientNetwork.Hear('Receipt', function(receipt) take(receipt.Money) end)

local function widget(balance)
  local class = Class(Mono)
  function class:Awake()
    events:RegisterEvent(EEventType.UpdateMoney, function() self:Show() end)
    self:Show()
  end
  function class:Show() self:Get('Amount', Host.UILabel).text = tostring(Balances[balance]) end
  return class
end

ControlPlayerGold, ControlPlayerDiamond = widget 'Coins', widget 'Gems'
