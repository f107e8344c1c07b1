-- The shop's goods, those that the player owns or has in the cart, and the order for the cart. The event bus says
-- Mall_MallsInfo when the goods have come from the server, and Mall_UpdateShoppingCartCount when the cart has changed.
Cart = {
  goods = {},
  owned = {},  -- how many of each, by the goods' ids
  lines = {},  -- as orders have them, the newest first
}

local events = Host.EventMgr.Instance
local soldOut, few, bought, noServer, oneEach = 252, 253, 257, 260, 263
local order  -- the last one, until its receipt has arrived

local function find(list, key, value)
  for place, each in ipairs(list) do
    if each[key] == value then return each, place end
  end
end

local function own(lines)
  Cart.owned = {}
  for _, line in ipairs(lines) do Cart.owned[line.Good] = line.Count end
end

local function put(good, count)
  local line, place = find(Cart.lines, 'Good', good)
  if count <= 0 then
    if place then table.remove(Cart.lines, place) end
  elseif line then line.Count = count
  else table.insert(Cart.lines, 1, {Good = good, Count = count}) end
  events:FireEvent(EEventType.Mall_UpdateShoppingCartCount, nil)
end

function Cart.Good(id) return (find(Cart.goods, 'Id', id)) end
function Cart.Count(id)
  local line = find(Cart.lines, 'Good', id)
  return line and line.Count or 0
end

--- How many of a good the player can buy, and the text for when he wants more.
function Cart.Most(id)
  local good, owned = Cart.Good(id), Cart.owned[id] or 0
  if good.Once and (owned > 0 or good.Left > 0) then return math.max(1 - owned, 0), oneEach end
  return good.Left, good.Left == 0 and soldOut or few
end

--- Sets how many of a good are in the cart, but no more than `Most` allows. A count of 0 takes the line out; a good that has
--- sold out stays until then.
function Cart.Set(id, count)
  local most, reason = Cart.Most(id)
  if count > most then
    Tips:CreateTipIdBox(reason, nil, most)
    count = math.min(count, most > 0 and most or Cart.Count(id))
  end
  if count > 0 or Cart.Count(id) > 0 then put(id, count) end
end

--- Returns what the cart costs, in coins and in gems.
function Cart.Price()
  local coins, gems = 0, 0
  for _, line in ipairs(Cart.lines) do
    local good = Cart.Good(line.Good)
    coins, gems = coins + good.Coins * line.Count, gems + good.Gems * line.Count
  end
  return coins, gems
end

function Cart.IsOrdered() return order ~= nil end

function Cart.Order()
  local lines = {}
  for i, line in ipairs(Cart.lines) do lines[i] = {Good = line.Good, Count = line.Count} end
  order = {Number = ClientNetwork.NewNumber(), Lines = lines}
  if ClientNetwork.Send('Order', order) then return end
  order = nil
  Tips:Tell(noServer)
end

--- Sends the order again, as it or its receipt may be lost. The server carries it out only once.
function Cart.OrderAgain() return ClientNetwork.Send('Order', order) end

function Cart.AskGoods() return ClientNetwork.Send('AskGoods', {Category = 0}) end

ClientNetwork.Hear('Welcome', function(welcome)
  if welcome.Refusal ~= 0 then return end
  if welcome.IsNewcomer then order, Cart.lines, Cart.owned, Prizes.isNew = nil, {}, {}, false end
  if order then Cart.OrderAgain() end
end)
ClientNetwork.Hear('Goods', function(message)
  Cart.goods = message.All
  own(message.Owned)
  events:FireEvent(EEventType.Mall_MallsInfo, nil)
end)
ClientNetwork.Hear('Receipt', function(receipt)
  local hadPrize = Cart.owned[Prizes.good]
  own(receipt.Owned)
  if Cart.owned[Prizes.good] and not hadPrize then Prizes.isNew = true end
  if not order or receipt.Number ~= order.Number then return end
  local lines = order.Lines
  order = nil
  if receipt.Refusal == 0 then
    for _, line in ipairs(lines) do put(line.Good, Cart.Count(line.Good) - line.Count) end
  end
  Tips:Tell(receipt.Refusal == 0 and bought or receipt.Refusal)
  Cart.AskGoods()
end)
