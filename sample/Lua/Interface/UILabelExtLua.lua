-- What labels ask about their texts.
UILabelExtLua = {}

local texts = require 'Lua.Loader.DataLoader'

--- Labels that were filled before the player's name was known get it now.
function UILabelExtLua.KnowPlayer(name)
  local isNew = not texts:GetPlayerName()
  texts:SetPlayerName(name)
  if not isNew then return end
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  local labels = Host.WidgetTools.FindChildComponentsRecursively(interface, Host.UILabel)
  for i = 0, labels.Count - 1 do
    local text, count = labels[i].text:gsub('@me', {['@me'] = name})
    if count > 0 then labels[i].text = text end
  end
end

--- What moves in an emoticon's place.
function UILabelExtLua.SymbolToEmotionData(symbol)
  local emoticon = texts:GetEmoticon(symbol)
  return emoticon and Host.UIAnimTextureWidget.AnimTexParam.ParseAnimTexData(emoticon)
end
