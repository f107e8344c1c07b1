-- Sets up the controls of a screen. A designer copies them from templates, whose parts are found here by their names:
--
--   Controls.Slider(self, 'Middle/Sound/Music/Slider', 0.8, function(volume) ... end)
--
-- The function gets the value at once, and again whenever the player changes it. Some controls report to a handler of their
-- screen instead, which passes the value on with `Controls.Tell`.
Controls = {}

local each, nameOf = require 'Lua.Common.Each', Host.WidgetTools.GetHierarchy

--- Calls `changed` with every value that the control reports.
local function hear(object, changed)
  MonoToScript.functions[nameOf(object)] = changed
  local button = object:GetComponent(Host.MonoToScriptNoParamEvent)
  if button then button.ScriptFunctionName = nameOf(object) end
end
function Controls.Tell(object, value) MonoToScript.functions[nameOf(object)](value) end

function Controls.Slider(screen, path, value, changed)
  local slider, text = screen:Get(path, Host.ValueSlider), screen:Get(path .. '/Value', Host.UILabel)
  local knob, track = screen.transform:Find(path .. '/Knob'), screen:Get(path .. '/Track', Host.SlicedSprite)
  local length = track.transform.localScale.x
  slider.background, slider.foreground = track, screen:Get(path .. '/Fill', Host.SlicedSprite)
  local function show(to)
    knob.localPosition = Vector3((to - 0.5) * length, 0, 0)
    text.text = string.format('%.0f%%', to * 100)
    changed(to)
  end
  hear(slider.sceneObject, show)
  slider.value = value
  show(value)
end

function Controls.Switch(screen, path, value, changed)
  local switch = screen:Get(path, Host.UISwitchButton)
  switch.target, switch.mForeground = screen.transform:Find(path .. '/Knob'), screen.transform:Find(path .. '/Fill')
  switch.mEventRecv, switch.mSwitch = switch.sceneObject, value
  hear(switch.sceneObject, changed)
  changed(value)
end

SysHighLvSwitchEvent = Class(Mono)
function SysHighLvSwitchEvent:OnClickSwitchButton()
  Controls.Tell(self.object, self.object:GetComponent(Host.UISwitchButton).mSwitch)
end

--- Sets up radio buttons. Their names are the numbers that they stand for.
function Controls.Radio(screen, path, value, changed)
  local group = screen:Get(path, Host.UIRadioButtonTab)
  for i = 0, group.transform.childCount - 1 do
    hear(group.transform:GetChild(i).sceneObject, function() changed(tonumber(group.CurSelected.sceneObject.name)) end)
  end
  group:RefreshChild()
  group:PerformClickByName(tostring(value), false)
  changed(value)
end

--- Lets the field take digits only.
function Controls.TakeDigits(field)
  field.validator = function(_, character) return character >= 48 and character <= 57 and character or 0 end
end

--- Sets up a number field, from 1 to the maximum that the scene gives. Selecting the field clears it for a new number.
function Controls.Number(screen, path, value, changed)
  local number = screen:Get(path, Host.UIInputCrtl)
  number.m_Input = screen:Get(path .. '/Field', Host.UIInput)
  number.m_objAdd = screen.transform:Find(path .. '/Add').sceneObject
  number.m_objDec = screen.transform:Find(path .. '/Less').sceneObject
  Controls.TakeDigits(number.m_Input)
  number.m_Input.onFocus = function(selected, text)
    if selected then number.m_Input.text = ''
    elseif text == '' then number.InputCount = value
    else number:OnFocus(selected, text) end
  end
  hear(number.m_objAdd, function(pressed) number:OnPressAdd(pressed, true) end)
  hear(number.m_objDec, function(pressed) number:OnPressAdd(pressed, false) end)
  number.InputCount = value
  number.mUpdateCount = function(count)
    local inside = math.max(1, math.min(count, number.mMaxCounnt))
    if inside ~= count then
      number.InputCount = inside
    else
      value = count
      changed(count)
    end
  end
  changed(value)
end

--- Sets up a list that drops down. `value` is the number of the chosen text, from 1. A tap elsewhere closes the list.
function Controls.DropDown(screen, path, texts, value, changed)
  local list, options = screen:Get(path, Host.UIDropDownSingle), screen.transform:Find(path .. '/Box/Options')
  screen:Get(path .. '/Box/Elsewhere', Host.UIDropDownEvent).uiDropDown = list
  list.checkedLbl, list.dropListTrans = screen:Get(path .. '/Chosen', Host.UILabel), options
  list.dropBoxObj = screen.transform:Find(path .. '/Box').sceneObject
  for i, text in ipairs(texts) do
    local option = options:GetChild(i - 1)
    option:Find('Text').sceneObject:GetComponent(Host.UILabel).text = text
    option.sceneObject:GetComponent(Host.UIDropDownEvent).uiDropDown = list
  end
  list.OnValueChanged = function(number)
    if list.dropBoxObj.activeInHierarchy then Screen.Open 'Shield' end
    changed(number + 1)
  end
  list:InitDropDownState(value - 1)
end

--- Sets up all check boxes below `object` that are made of scenes/choice.json: connects their marks, and fits their parts to
--- their colliders.
function Controls.Choices(object)
  for choice in each(Host.WidgetTools.FindChildComponentsRecursively(object, Host.CheckBox)) do
    local box, size = choice.transform, choice.sceneObject:GetComponent(Host.BoxCollider).size
    for _, part in ipairs {'Back', 'On'} do box:Find(part).localScale = Vector3(size.x - 4, size.y - 4, 1) end
    choice.mark = box:Find('On').sceneObject:GetComponent(Host.SlicedSprite)
  end
end

--- Shows or hides a button that takes another one's place. At first it ignores taps: the second of two quick taps may be meant
--- for the other button.
function Controls.Replace(button, shown)
  local clock = Host.GameClock
  local ready = clock.time + 0.5
  if shown and not button.activeSelf then
    button:GetComponent(Host.UIButtonMessage).ClickCheckFunction = function() return clock.time > ready end
  end
  button:SetActive(shown)
end
