-- A scene with the developers' small tools, and what the log says of them.
Checks = Class(Mono)

local most = 14  -- lines

function Checks:Awake()
  -- nil replaces nothing; the call only makes the hidden StopFollow and CreateFollow callable.
  Host.replace(Host.ResourceLoadCheck, 'StopFollow', nil)
  local choices, lines = self.transform:Find 'Choices', {}
  Controls.Choices(choices.sceneObject)
  for i = 0, choices.childCount - 1 do
    local choice = choices:GetChild(i)
    local name = choice.sceneObject.name
    choice:Find('Text').sceneObject:GetComponent(Host.UILabel).text = name
    local tool = self.tools.transform:Find(name).sceneObject
    MonoToScript.functions['Checks.' .. name] = function(on)
      tool:SetActive(on)
      local bundles = tool:GetComponent(Host.ResourceLoadCheck)
      if bundles then bundles[on and 'CreateFollow' or 'StopFollow'](bundles) end
    end
  end
  local news = self:Get('News', Host.UILabel)
  Host.replace(Host.LuaLogConsole, 'HandleLog', function(_, line)
    table.insert(lines, line)
    if #lines > most then table.remove(lines, 1) end
    news.text = table.concat(lines, '\n')
  end)
end

-- What the buttons of "Scripts" call.
MyLuaTestCode = Class(Mono)
local function say(text) Host.ClientLog.Instance:LogEx(text) end
function MyLuaTestCode:AddFunc1() say(self.component.NumA + self.component.NumB) end
function MyLuaTestCode:AddFunc2()
  local sum = Host.AddFunc()
  sum:SetParam(self.component.NumA, 0.5)
  say(sum:Add())
end
function MyLuaTestCode:AddFunc3()
  local data = Host.CommDataTest()
  for i = 1, 3 do data.NumList:Add(i * i) end
  data:ShowNumList()
end
function MyLuaTestCode:InvokeFunc()
  local person = Host.Persion()
  person.Name, person.Age = '小雨', 18
  person:PrintInfo()
end
