-- The cell of an item, such as {name = 28, count = 1, icon = 'dress', color = Color(1, 0.5, 0.7), valid = EValidTimeType.WEEK}
UIItemContent = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'

--- The designer has connected the cell's parts; `NameSize` is the size for the player's language.
function UIItemContent:Show(item)
  local cell = self.component
  cell.Name.text, cell.Name.fontSize = texts:GetMessageTxt(item.name), math.floor(cell.NameSize)
  cell.Count.text = '×' .. item.count
  cell.IconBack.color, cell.IconDecal.spriteName = item.color, item.icon
  self.transform:Find 'Valid'.sceneObject:GetComponent(Host.UIValidDate):SetValidDate(item.valid)
end
