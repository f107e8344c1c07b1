-- The player's coins and gems, and the widgets that show them: a picture with a number. What he wins counts at once, and the
-- server is told as soon as possible.
Balances = {Coins = 0, Gems = 0}

local servers = require 'Lua.Network.Servers'
local events, kept = Host.EventMgr.Instance, Host.Preferences
local told = {Coins = 0, Gems = 0}  -- what the server last reported
local wins = {}  -- those that the server hasn't counted yet, by their dances' numbers
local dance

local function update()
  Balances.Coins, Balances.Gems = told.Coins, told.Gems
  for _, win in pairs(wins) do Balances.Coins = Balances.Coins + win.Coins end
  events:FireEvent(EEventType.UpdateMoney, Balances)
end

--- Where wins are kept until the server has counted them, as the player may leave before it has.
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

--- Gives the new dance a number, since each dance can be won only once.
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
  Cart.AskGoods()  -- first, to know whether a dress that comes with a win is new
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
