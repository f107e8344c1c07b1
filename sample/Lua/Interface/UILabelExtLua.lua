-- What labels ask about their texts.
UILabelExtLua = {}

local texts = require 'Lua.Loader.DataLoader'

--- Words that stand for others. The client keeps the first table that it gets.
function UILabelExtLua.GetCheckTagData()
  local player = texts:GetPlayerName()
  return player and {['@me'] = player}
end
function UILabelExtLua.CheckTag() end

--- Labels that were filled before the player's name was known are filled again.
function UILabelExtLua.KnowPlayer(name)
  local isNew = not texts:GetPlayerName()
  texts:SetPlayerName(name)
  if not isNew then return end
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  local labels = Host.WidgetTools.FindChildComponentsRecursively(interface, Host.UILabel)
  for i = 0, labels.Count - 1 do
    local text = labels[i].text
    if text:find('@me', 1, true) then
      labels[i].text = ''  -- it passes over a text that it has already
      labels[i].text = text
    end
  end
end

--- What moves in an emoticon's place.
function UILabelExtLua.SymbolToEmotionData(symbol)
  local emoticon = texts:GetEmoticon(symbol)
  return emoticon and Host.UIAnimTextureWidget.AnimTexParam.ParseAnimTexData(emoticon)
end
