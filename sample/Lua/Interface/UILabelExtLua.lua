-- What labels ask about their texts.
UILabelExtLua = {}

local texts = require 'Lua.Loader.DataLoader'

--- Words that stand for others.
function UILabelExtLua.GetCheckTagData() return {['@me'] = texts:GetPlayerName()} end
function UILabelExtLua.CheckTag() end

--- What moves in an emoticon's place.
function UILabelExtLua.SymbolToEmotionData(symbol)
  local emoticon = texts:GetEmoticon(symbol)
  return emoticon and Host.UIAnimTextureWidget.AnimTexParam.ParseAnimTexData(emoticon)
end
