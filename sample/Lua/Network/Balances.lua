-- What the player has, and the widgets that show it: a picture with a number. What he wins counts at once, and the server hears
-- of it as soon as it can.
Balances = {Coins = 0, Gems = 0}

local servers = require 'Lua.Network.Servers'
local events, kept = Host.EventMgr.Instance, Host.Preferences
local told = {Coins = 0, Gems = 0}  -- by the server
local wins = {}  -- that it hasn't counted yet, by their dances' numbers
local dance

local function update()
  Balances.Coins, Balances.Gems = told.Coins, told.Gems
  for _, win in pairs(wins) do Balances.Coins = Balances.Coins + win.Coins end
  events:FireEvent(EEventType.UpdateMoney, Balances)
end

--- The player may leave before the server has counted them: then it hears of them when he comes again.
local function place() return 'Wins.' .. ClientLogin.instance:Owner() end
local function keep()
  local list = {}
  for number, win in pairs(wins) do table.insert(list, number .. ':' .. win.Coins) end
  if servers.game then kept.Set(place(), table.concat(list, ',')) end
end
local function recall()
  wins = {}
  for number, coins in kept.Get(place()):gmatch '(%d+):(%d+)' do
    number = tonumber(number)
    wins[number] = {Number = number, Coins = tonumber(coins)}
  end
end

--- Each dance can be won once.
function Balances.BeginDance()
  dance = ClientNetwork.NewNumber()
  ClientNetwork.Send('Dance', {Number = dance})
end

function Balances.Win(coins)
  local win = {Number = dance, Coins = coins}
  wins[win.Number] = win
  keep()
  ClientNetwork.Send('Win', win)
  update()
end

ClientNetwork.Hear('Welcome', function(welcome)
  if welcome.Refusal ~= 0 then return end
  if welcome.IsNewcomer then recall() end
  Cart.AskGoods()  -- first: a dress that comes with a win is new to who hasn't had it
  for _, win in pairs(wins) do  -- the server may not have heard of their dances
    ClientNetwork.Send('Dance', {Number = win.Number})
    ClientNetwork.Send('Win', win)
  end
  if dance then ClientNetwork.Send('Dance', {Number = dance}) end
  told = welcome.Money
  update()
end)
ClientNetwork.Hear('Receipt', function(receipt)
  told, wins[receipt.Number] = receipt.Money, nil
  keep()
  update()
end)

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
