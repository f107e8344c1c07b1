-- The language that the player reads. Texts change at once, and so do layouts that designers have made for each language. The
-- client starts with the language that was chosen last.
Language = {}

local each, below = require 'Lua.Common.Each', Host.WidgetTools.FindChildComponentsRecursively

function Language.Choose(language)
  local before = GlobalValue.GetLanguageType()
  Language.Show(language)
  local now = GlobalValue.GetLanguageType()
  if now ~= before then Host.Preferences.Set('TOLV_Language', tostring(now)) end
end

--- Shows the game in a language until it ends or the player chooses one.
function Language.Show(language)
  GlobalValue.SetLanguageType(language)
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  for layout in each(below(interface, Host.UILanguageExpand)) do layout:SetSelectLanguageParam(language) end
  for label in each(below(interface, Host.UILabel)) do label:ResetTxtByMsgId(true) end
end
