-- What the shop has, what the player is about to buy there, and the order for it. The event bus says Mall_MallsInfo when the
-- server has told what there is, and Mall_UpdateShoppingCartCount when the cart has changed.
Cart = {
  goods = {},
  lines = {},  -- as orders have them, the newest first
}

local events = Host.EventMgr.Instance
local soldOut, few, bought, noServer = 252, 253, 257, 260
local order  -- until its receipt is here

local function find(list, key, value)
  for place, each in ipairs(list) do
    if each[key] == value then return each, place end
  end
end

local function put(good, count)
  local line, place = find(Cart.lines, 'Good', good)
  if not line then table.insert(Cart.lines, 1, {Good = good, Count = count})
  elseif count > 0 then line.Count = count
  else table.remove(Cart.lines, place) end
  events:FireEvent(EEventType.Mall_UpdateShoppingCartCount, nil)
end

function Cart.Good(id) return (find(Cart.goods, 'Id', id)) end
function Cart.Count(id)
  local line = find(Cart.lines, 'Good', id)
  return line and line.Count or 0
end

--- Puts in no more than there are. None takes the line out.
function Cart.Set(id, count)
  local left = Cart.Good(id).Left
  if count > left then Tips:CreateTipIdBox(left == 0 and soldOut or few, nil, left) end
  count = math.min(count, left)
  if count > 0 or Cart.Count(id) > 0 then put(id, count) end
end

--- In coins and in gems.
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

--- When its receipt may be lost. The server knows the order by its number, and carries it out once.
function Cart.OrderAgain() return ClientNetwork.Send('Order', order) end

function Cart.AskGoods() return ClientNetwork.Send('AskGoods', {Category = 0}) end

ClientNetwork.Hear('Welcome', function()
  if order then Cart.OrderAgain() end
end)
ClientNetwork.Hear('Goods', function(message)
  Cart.goods = message.All
  events:FireEvent(EEventType.Mall_MallsInfo, nil)
end)
ClientNetwork.Hear('Receipt', function(receipt)
  if not order or receipt.Number ~= order.Number then return end
  local lines = order.Lines
  order = nil
  if receipt.Refusal == 0 then
    for _, line in ipairs(lines) do put(line.Good, Cart.Count(line.Good) - line.Count) end
  end
  Tips:Tell(receipt.Refusal == 0 and bought or receipt.Refusal)
  Cart.AskGoods()
end)
