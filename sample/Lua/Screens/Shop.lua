-- The shop: goods by category and price, and the cart beside them.
Shop = Class(Screen)

local texts, events = require 'Lua.Loader.DataLoader', Host.EventMgr.Instance
local says = {
  empty = 250, soldOut = 252, few = 253, question = 254, coins = 255, gems = 256, owned = 258, waits = 259,
  coinsOff = 261, gemsOff = 262,
}
local white, red = Color(1, 1, 1), Color(1, 0.42, 0.5)

function Shop:Awake()
  Screen.Awake(self)
  ShoppingCartEvent.screen = self.component
  MonoToScript.functions['Shop.Back'] = function() self:ChangeTo 'Lobby' end
end

--- Returns the name of the button that was tapped, as a number. The first tab opens without a tap: then it is nil.
local function tapped()
  local button = Host.EventCamera.selectedObject
  return button and tonumber(button.name)
end

--- Shows a price. Each of the goods costs either coins or gems.
local function price(place, good, count)
  place:Find 'Amount'.sceneObject:GetComponent(Host.UILabel).text = tostring((good.Coins + good.Gems) * count)
  place:Find 'Coin'.sceneObject:SetActive(good.Gems == 0)
  place:Find 'Gem'.sceneObject:SetActive(good.Gems > 0)
end

-- The screen's middle part. Its component keeps the category and the sort order of the goods.
ShopMainUIEvent = Class(Mono)

local usual = 244  -- the text that names the first sort order; those of the others follow
local orders = {{'Coins', 1}, {'Coins', -1}, {'Gems', 1}, {'Gems', -1}}

function ShopMainUIEvent:Start()
  self.goods, self.cart = self:Get('Goods', Host.PanelListCtrl).luaClass, self:Get('Cart/Lines', Host.PanelListCtrl).luaClass
  self:Get('Tabs', Host.UITabCrtl):SelectDefault(true, true)
  -- The wheel scrolls the cart anywhere. A finger doesn't if it starts on a field, or on a button that counts while it is held.
  self:Get('Cart/Lines', Host.UIDraggablePanel).onDragBeginLimit = function()
    return not Host.EventCamera.currentTouch.pressed:GetComponent(Host.ShoppingCartEvent)
  end
  events:RegisterEvent(EEventType.Mall_MallsInfo, function() self:Show() end)
  events:RegisterEvent(EEventType.Mall_UpdateShoppingCartCount, function() self:ShowCart() end)
  self:OnEnable()
end

function ShopMainUIEvent:OnEnable()
  if not self.goods or not self.object.activeInHierarchy then return end
  Cart.AskGoods()
  self:Show()
end

--- Returns the goods to show, sorted. When they are sorted by coins, goods that cost gems come last, and the other way round.
function ShopMainUIEvent:Goods()
  local category, order = self.component:GetmLv2(), orders[self.component:GetmSort()]
  local shown, places = {}, {}
  for place, good in ipairs(Cart.goods) do
    if category == 0 or good.Category == category then table.insert(shown, good) end
    local cost = order and good[order[1]] or 0
    places[good] = (cost > 0 and cost * order[2] or 1e9) + place / 1000
  end
  table.sort(shown, function(one, other) return places[one] < places[other] end)
  return shown
end

--- Shows the goods. Those that arrive while the screen is closed are shown when it opens.
function ShopMainUIEvent:Show()
  if not self.object.activeInHierarchy then return end
  self.goods:Show(self:Goods(), function(card, good)
    card.name = tostring(good.Id)
    card:GetComponent(Host.SimpleMallItemSummary).luaClass:Show(good)
  end, self.component:GetmLv2() .. ' ' .. self.component:GetmSort())
  self.transform:Find 'Nothing'.sceneObject:SetActive(#Cart.goods == 0)
  self:Write('Sort/Chosen', texts:GetMessageTxt(usual + self.component:GetmSort()), 122)
  self:ShowCart()
end

--- Shows the cart. The names of goods that can't be bought any more are red.
function ShopMainUIEvent:ShowCart()
  if not self.object.activeInHierarchy then return end
  self.cart:Show(Cart.lines, function(row, line)
    local good = Cart.Good(line.Good)
    local function part(name, class) return row.transform:Find(name).sceneObject:GetComponent(class) end
    row.name = tostring(line.Good)
    self:Write('Cart/Lines/Rows/' .. row.name .. '/Name', texts:Read(good.Name), 112)
    part('Tools/Field', Host.UIInput).text = tostring(line.Count)
    part('Name', Host.UILabel).color = line.Count > Cart.Most(line.Good) and red or white
    price(row.transform:Find 'Price', good, line.Count)
  end)
  self.transform:Find 'Cart/Nothing'.sceneObject:SetActive(#Cart.lines == 0)
  local coins, gems = Cart.Price()
  self:Get('Cart/Coins', Host.UILabel).text, self:Get('Cart/Gems', Host.UILabel).text = tostring(coins), tostring(gems)
end

function ShopMainUIEvent:OnClickLv2()
  self.component.mLv2 = tapped() or 0
  self:Show()
end

--- The button opens the list of sort orders. A tap on one chooses it, and a tap anywhere closes the list.
function ShopMainUIEvent:OnClickSort()
  local list, order = self.transform:Find 'Sort/List'.sceneObject, tapped()
  list:SetActive(not list.activeSelf)
  if order then
    self.component.mSort = order
    Screen.Open 'Shield'
  end
  self:Show()
end

function ShopMainUIEvent:OnAdd()
  local good = tapped()
  Cart.Set(good, Cart.Count(good) + 1)
end

-- One of the goods.
SimpleMallItemSummary = Class(Mono)

local colors = {Color(1, 0.45, 0.72), Color(1, 0.72, 0.35), Color(0.45, 0.65, 1), Color(0.4, 0.85, 0.7), Color(0.75, 0.5, 1)}

function SimpleMallItemSummary:Awake()
  events:RegisterEvent(EEventType.Mall_UpdateShoppingCartCount, function() self:ShowCount() end)
end

function SimpleMallItemSummary:Show(good)
  self.good = good
  self:Write('Name', texts:Read(good.Name), 148)
  self:Get('Icon', Host.Sprite).spriteName, self:Get('Cover', Host.Sprite).color = good.Picture, colors[good.Id % #colors + 1]
  price(self.transform:Find 'Price', good, 1)
  self:Get('Left', Host.UILabel).text = good.Left == 0 and texts:GetMessageTxt(says.soldOut)
    or good.Left < 10 and texts:GetMessageTxt(says.few):gsub('{0}', good.Left) or ''
  self:Get('Veil', Host.SlicedSprite).alpha = Cart.Most(good.Id) == 0 and 0.6 or 0
  local owned = Cart.owned[good.Id] or 0
  self.transform:Find 'Owned'.sceneObject:SetActive(owned > 0)
  self:Get('Owned/Text', Host.UILabel).text = texts:GetMessageTxt(says.owned):format(owned)
  self:ShowCount()
end

--- Shows how many of these goods are in the cart.
function SimpleMallItemSummary:ShowCount()
  local count = self.good and Cart.Count(self.good.Id) or 0
  self.transform:Find 'Count'.sceneObject:SetActive(count > 0)
  self:Write('Count/Count', tostring(count), 20)
end

-- The buttons of the cart. Those in a line find out by its name which of the goods they are for.
ShoppingCartEvent = Class(Mono)

local pause, pace = 0.4, 0.08  -- seconds before a held button repeats, and between its steps

function ShoppingCartEvent:Awake()
  self.field = self.object:GetComponent(Host.UIInput)
  if self.field then Controls.TakeDigits(self.field) end
end

function ShoppingCartEvent:Good() return tonumber(self.component:GetGameObjName()) end

--- Changes the count once, and then goes on while the button is held. Removing the last one takes a separate tap.
function ShoppingCartEvent:Hold(step)
  local good, screen = self:Good(), self.screen
  Cart.Set(good, Cart.Count(good) + step)
  if Cart.Count(good) == 0 then return Screen.Open 'Shield' end  -- the next line is under the finger now
  screen:Run('count', function()
    local count = Cart.Count(good) + step
    if count > 0 and count <= Cart.Most(good) then Cart.Set(good, count) else screen:Unschedule 'count' end
  end, pause, pace, true)
end
function ShoppingCartEvent:OnAddPress() self:Hold(1) end
function ShoppingCartEvent:OnDecPress() self:Hold(-1) end
function ShoppingCartEvent:OnAddRelease() self.screen:Unschedule 'count' end
function ShoppingCartEvent:OnDecRelease() self:OnAddRelease() end

function ShoppingCartEvent:OnDeleteShoppingCartItem() Cart.Set(self:Good(), 0) end

--- What the player has typed becomes the count when the field is left. A 0 counts as 1: otherwise the line would disappear, and
--- the next one would move under a finger that is about to tap a button.
function ShoppingCartEvent:OnInputFocus()
  local good = self:Good()
  if self.field.selected then self.field.text = ''
  else Cart.Set(good, math.max(tonumber(self.field.text) or Cart.Count(good), 1)) end
end

function ShoppingCartEvent:OnShoppingCartBuy()
  if Cart.IsOrdered() then
    Cart.OrderAgain()
    return Tips:Tell(says.waits)
  end
  local coins, gems = Cart.Price()
  if #Cart.lines == 0 then return Tips:Tell(says.empty) end
  if coins > Balances.Coins then return Tips:Tell(says.coinsOff) end
  if gems > Balances.Gems then return Tips:Tell(says.gemsOff) end

  local prices = {}
  if coins > 0 then table.insert(prices, texts:GetMessageTxt(says.coins):format(coins)) end
  if gems > 0 then table.insert(prices, texts:GetMessageTxt(says.gems):format(gems)) end
  local question = texts:GetMessageTxt(says.question):format(table.concat(prices, ' + '))
  Host.MessageBox.Instance:CreateMsgBox(question, function(agreed)
    if agreed then Cart.Order() end
  end, nil)
end
