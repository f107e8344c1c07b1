-- The language that the player reads. Texts change at once, and so do layouts that designers have made for each language. The
-- client starts with the language that was chosen last.
Language = {}

local each, below = require 'Lua.Common.Each', Host.WidgetTools.FindChildComponentsRecursively

function Language.Choose(language)
  GlobalValue.SetLanguageType(language)
  Host.Preferences.Set('TOLV_Language', tostring(GlobalValue.GetLanguageType()))
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  for layout in each(below(interface, Host.UILanguageExpand)) do layout:SetSelectLanguageParam(language) end
  for label in each(below(interface, Host.UILabel)) do label:ResetTxtByMsgId(true) end
end
