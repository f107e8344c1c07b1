-- What labels ask about their texts.
UILabelExtLua = {}

local texts = require 'Lua.Loader.DataLoader'

--- Words that stand for others. The client keeps the first table that it gets.
function UILabelExtLua.GetCheckTagData()
  local player = texts:GetPlayerName()
  return player and {['@me'] = player}
end
function UILabelExtLua.CheckTag() end

--- What moves in an emoticon's place.
function UILabelExtLua.SymbolToEmotionData(symbol)
  local emoticon = texts:GetEmoticon(symbol)
  return emoticon and Host.UIAnimTextureWidget.AnimTexParam.ParseAnimTexData(emoticon)
end
