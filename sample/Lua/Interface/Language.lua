-- The language that the player reads. Texts change at once, and so does what designers have laid out for each language. The
-- client begins with the last one.
Language = {}

local tools = Host.WidgetTools

function Language.Choose(language)
  GlobalValue.SetLanguageType(language)
  Host.Preferences.Set('TOLV_Language', tostring(language))
  local interface = Host.GlobalScriptInstanceMgr.Instance._UIRoot.sceneObject
  local layouts = tools.FindChildComponentsRecursively(interface, Host.UILanguageExpand)
  for i = 0, layouts.Count - 1 do layouts[i]:SetSelectLanguageParam(language) end
  local labels = tools.FindChildComponentsRecursively(interface, Host.UILabel)
  for i = 0, labels.Count - 1 do labels[i]:ResetTxtByMsgId(true) end
end
