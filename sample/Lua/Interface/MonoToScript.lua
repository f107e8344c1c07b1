-- Functions that designers choose by name, for buttons and links:
--
--   MonoToScript.functions['Lobby.Shop'] = function(button) ... end
MonoToScript = {functions = {}}

local missed = {}  -- names without a function: each is logged once

function MonoToScript.GetInstance() return MonoToScript end
function MonoToScript:CallFunctionNoParam(name, caller) self:CallFunctionParam1(name, caller) end
function MonoToScript:CallFunctionParam1(name, caller, value)
  local chosen = self.functions[name]
  if chosen then return chosen(value, caller) end
  if missed[name] or name == '' then return end
  missed[name] = true
  Host.ClientLog.Instance:LogWarning('No function is registered as ' .. name)
end

-- Classes of the client register their handlers here as well. Those handlers get the button's component.
Host.replace(Host.MonoToScript, {
  RegisterFunction = function(_, name, handler)
    MonoToScript.functions[name] = function(value, caller) handler(caller.component, value) end
    return true
  end,
  UnregisterFunction = function(_, name) MonoToScript.functions[name] = nil end,
})

-- The script's side of a button.
MonoToScriptNoParamEvent = Class(Mono)

--- Returns the button's scale at rest, even while it is changing. One that pulses rests at the scale where its pulse begins.
local function rest(object)
  local tween = object:GetComponent(Host.TweenScale)
  if not tween or not tween.enabled then return object.transform.localScale end
  return tween.style == Host.UITweener.Style.Once and tween.to or tween.from
end

function MonoToScriptNoParamEvent:WidgetCallNoParam()
  MonoToScript:CallFunctionNoParam(self.component.ScriptFunctionName, self)
end
function MonoToScriptNoParamEvent:WidgetCallOneParam(button)
  MonoToScript:CallFunctionParam1(self.component.ScriptFunctionName, self, button)
end
--- A button that is held for a while calls another function, if there is one with `.Hold` added to the name.
function MonoToScriptNoParamEvent:WidgetCallOneParam_3(button)
  local name = self.component.ScriptFunctionName .. '.Hold'
  if MonoToScript.functions[name] then MonoToScript:CallFunctionParam1(name, self, button) end
end
function MonoToScriptNoParamEvent:WidgetCallOneParam_2(isPressed)
  local free = self.free or rest(self.object)
  self.free = isPressed and free or nil
  Host.TweenScale.Begin(self.object, 0.08, isPressed and Vector3(free.x * 0.9, free.y * 0.9, free.z) or free)
end
--- A button that is hidden while it is pressed isn't told when the finger lets go, so it gets its size back here.
function MonoToScriptNoParamEvent:OnDisable()
  if self.free then self:WidgetCallOneParam_2(false) end
end
