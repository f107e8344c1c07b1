-- Functions that designers choose by name, for buttons and links:
--
--   MonoToScript.functions['Lobby.Dance'] = function(button) ... end
MonoToScript = {functions = {}}

function MonoToScript.GetInstance() return MonoToScript end
function MonoToScript:CallFunctionNoParam(name, caller) self:CallFunctionParam1(name, caller) end
function MonoToScript:CallFunctionParam1(name, _, value)
  local chosen = self.functions[name]
  if chosen then chosen(value) end
end

-- The script's side of a button.
MonoToScriptNoParamEvent = Class(Mono)

local pressed, free = Vector3(0.9, 0.9, 1), Vector3(1, 1, 1)

function MonoToScriptNoParamEvent:WidgetCallNoParam()
  MonoToScript:CallFunctionNoParam(self.component.ScriptFunctionName, self)
end
function MonoToScriptNoParamEvent:WidgetCallOneParam(button)
  MonoToScript:CallFunctionParam1(self.component.ScriptFunctionName, self, button)
end
--- Held for a while, it calls another function.
function MonoToScriptNoParamEvent:WidgetCallOneParam_3(button)
  MonoToScript:CallFunctionParam1(self.component.ScriptFunctionName .. '.Hold', self, button)
end
function MonoToScriptNoParamEvent:WidgetCallOneParam_2(isPressed)
  Host.TweenScale.Begin(self.object, 0.08, isPressed and pressed or free)
end
