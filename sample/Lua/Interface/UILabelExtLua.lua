-- Functions that labels call for their texts.
UILabelExtLua = {}

local each = require 'Lua.Common.Each'
local texts = require 'Lua.Loader.DataLoader'

--- Labels that were filled before the player's name was known get it now.
function UILabelExtLua.KnowPlayer(name)
  local isNew = not texts:GetPlayerName()
  texts:SetPlayerName(name)
  if not isNew then return end
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  for label in each(Host.WidgetTools.FindChildComponentsRecursively(interface, Host.UILabel)) do
    local text, count = label.text:gsub('@me', {['@me'] = name})
    if count > 0 then label.text = text end
  end
end

--- Returns the animation that is shown instead of an emoticon, or nil if it doesn't move.
function UILabelExtLua.SymbolToEmotionData(symbol)
  local emoticon = texts:GetEmoticon(symbol)
  return emoticon and Host.UIAnimTextureWidget.AnimTexParam.ParseAnimTexData(emoticon)
end
