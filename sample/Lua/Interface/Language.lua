-- The language that the player reads. Texts change at once, and so does what designers have laid out for each language. The
-- client begins with the last one.
Language = {}

local each, below = require 'Lua.Common.Each', Host.WidgetTools.FindChildComponentsRecursively

function Language.Choose(language)
  GlobalValue.SetLanguageType(language)
  Host.Preferences.Set('TOLV_Language', tostring(GlobalValue.GetLanguageType()))
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  for layout in each(below(interface, Host.UILanguageExpand)) do layout:SetSelectLanguageParam(language) end
  for label in each(below(interface, Host.UILabel)) do label:ResetTxtByMsgId(true) end
end
