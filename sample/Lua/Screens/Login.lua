-- The way into the game: the player logs in or registers, then chooses a server and one of its lines. Whoever is already known
-- begins with the servers.
Login = Class(Screen)

local each = require 'Lua.Common.Each'
local texts = require 'Lua.Loader.DataLoader'
local Way, State = Host.ClientLogin, Host.ClientLogin.LoginEventState
local hints = {
  ['Account/Name'] = 112, ['Account/Password'] = 113,
  ['Register/Name'] = 112, ['Register/Password'] = 113, ['Register/Again'] = 114,
}
local pages = {Account = 110, Register = 119, Servers = 120}  -- each with the number of its heading
local says = {
  noPassword = 23, noAccount = 24, another = 109, closed = 123, rule = 125, free = 126, taken = 127, notAllowed = 145,
  loggedOut = 147, calm = 128, busy = 129, full = 130, new = 131, topPick = 132,
}
local lit, dark = Color(1, 0.42, 0.7, 0.45), Color(0.62, 0.5, 1, 0.2)

function Login:Update()
  Screen.Update(self)
  self:Get('Middle', Host.LoginEvent).luaClass:ShowMarks()
end

-- A component on each field of the form. The client's own class checks the field, and `ShowMarks` shows the result.
RegisterAccEvent = Class(Mono)

-- The screen's middle part.
LoginEvent = Class(Mono)

function LoginEvent:Awake()
  self.way = ClientLogin.instance
  self.goOn = function(problem)
    if not problem then self:AskServers() end
  end
  self:Get('Account/Password', Host.UIInput).onSubmit = function() self:OnClick_LoginStart() end
  -- Phones add a blank after a word that they suggest, and Chinese keyboards have a wide one.
  self:Get('Register/Name', Host.UIInput).validator = function(_, character)
    return (character == 32 or character == 0x3000) and 0 or character
  end
  ClientNetwork.Hear('Welcome', function(welcome)
    if welcome.Refusal == says.loggedOut then self.refused = self.way.token end
  end)
  MonoToScript.functions['Login.Line'] = function(row) self:Choose(self.server.LineLst[tonumber(row.name)]) end
end

function LoginEvent:OnEnable()
  for field, hint in pairs(hints) do self:Get(field, Host.UIInput).defaultText = texts:GetMessageTxt(hint) end
  self:Wait(false)
  self:Turn 'Account'
  if self.way:IsKnown() then self:AskServers() end
end

function LoginEvent:Turn(page)
  for name in pairs(pages) do self.transform:Find(name).sceneObject:SetActive(name == page) end
  self:Get('Heading', Host.UILabel).MsgId = pages[page]
  Screen.Open 'Shield'
end

--- Shows whether the player has to wait. Meanwhile nothing else can be tapped.
function LoginEvent:Wait(waits) self.transform:Find 'Wait'.sceneObject:SetActive(waits) end

--- Calls the function `step` of ClientLogin, and then `ended` with the problem, if there was one. The player is told of it, and
--- finds the page as it was.
function LoginEvent:Go(step, ended, ...)
  local arguments = {...}
  table.insert(arguments, function(problem)
    self:Wait(false)
    if problem and problem ~= 0 then Tips:Tell(problem) end
    ended(problem)
  end)
  self:Wait(true)
  self.way[step](self.way, table.unpack(arguments))
end

-- ---- account

function LoginEvent:Typed(field) return self:Get(field, Host.UIInput).text end

function LoginEvent:OnClick_LoginStart()
  -- Phones add a blank after a word that they suggest.
  local account, password = Host.StringEx.Trim(self:Typed 'Account/Name'), self:Typed 'Account/Password'
  if account == '' or password == '' then return Tips:Tell(account == '' and says.noAccount or says.noPassword) end
  self:Go('LogIn', self.goOn, account, password)
end
function LoginEvent:OnClick_GotoQuickStart()
  self.way:PlayAsGuest()
  self:AskServers()
end
function LoginEvent:OnClick_GotoRegister() self:Turn 'Register' end
function LoginEvent:OnClick_GotoLogin() self:Turn 'Account' end
--- Asks a player with an account first, because the form has no way back to it. Guests have one there, and a player whom the
--- server has logged out needs the form.
function LoginEvent:OnClick_AccountMgr()
  if Screen.current.leaves then return end  -- the player is already in the game
  if self.way.token == '' or self.way.token == self.refused then return self:Turn 'Account' end
  Host.MessageBox.Instance:CreateMsgBox(texts:GetMessageTxt(says.another), function(agreed)
    if agreed then self:Turn 'Account' end
  end, nil)
end

function LoginEvent:OnClick_Register()
  local way, account, password = self.way.component, self:Typed 'Register/Name', self:Typed 'Register/Password'
  if account ~= '' and not way.RegisterAccRight or password ~= '' and not way.RegisterPswRight then
    return Tips:Tell(says.rule)
  end
  self:Go('Register', self.goOn, account, password, self:Typed 'Register/Again')
end

--- Shows beside each field of the form whether its text can be used, once the player has left the field.
function LoginEvent:ShowMarks()
  local way = self.way.component
  local isAnswered = way.m_LoginState == State.LOGIN_EVENT_CHECKACCOUNT and self:Typed 'Register/Name' ~= self.way.unsure
  self:Mark('Name', way.RegisterAccRight and (isAnswered and (way.m_bIsSucc and says.free or says.taken) or 0))
  self:Mark('Password', way.RegisterPswRight and says.free)
end
function LoginEvent:Mark(name, message)
  local field, mark = self:Get('Register/' .. name, Host.UIInput), self:Get('Register/' .. name .. '/Mark', Host.UILabel)
  if field.selected or field.text == '' then message = 0 end
  mark.text = texts:GetMessageTxt(message or says.notAllowed)
end

-- ---- servers

--- Asks for the servers. If the list doesn't come, a player who is already known doesn't get to see the form, as its "Guest"
--- button would end his login. Once the list has come, the forms are emptied: whoever wants another account finds nobody's name
--- and password.
function LoginEvent:AskServers()
  local isForm = not self.transform:Find 'Servers'.sceneObject.activeSelf
  self:Wait(true)
  self.way:AskServers(function(problem)
    if problem and isForm and self.way:IsKnown() then
      local function again() self:AskServers() end
      return Host.MessageBox.Instance:CreateMsgBoxOnlyBtn(texts:GetMessageTxt(problem), again, nil)
    end
    self:Wait(false)
    if problem then return Tips:Tell(problem) end
    for field in pairs(hints) do self:Get(field, Host.UIInput).text = '' end
    self:Turn 'Servers'
    self:ShowServer(self:LastServer())
  end)
end

function LoginEvent:LastServer()
  for server, number in each(Way.GameServerLst) do
    if server:GetGameServerLine(ClientLogin.LastLine()) then return number end
  end
  return 0
end

function LoginEvent:OnSelectServer() self:ShowServer(tonumber(Host.EventCamera.selectedObject.name)) end

function LoginEvent:ShowServer(number)
  local all = Way.GameServerLst
  self.server = number < all.Count and all[number] or nil
  for i = 0, 2 do
    local zone = self.transform:Find('Servers/Zones/' .. i).sceneObject
    zone:SetActive(i < all.Count)
    if i < all.Count then zone.transform:Find 'Name'.sceneObject:GetComponent(Host.UILabel).text = all[i].SrvName end
    zone.transform:Find 'Chosen'.sceneObject:SetActive(i == number)
  end
  self:Choose(self.server and (self.server:GetGameServerLine(ClientLogin.LastLine()) or self:Recommended()))
end

function LoginEvent:Recommended()
  local lines = self.server.LineLst
  for line in each(lines) do
    if line.IsRecommend then return line end
  end
  return lines.Count > 0 and lines[0] or nil
end

function LoginEvent:Choose(line)
  self.line = line
  for i = 0, 2 do
    local row = self.transform:Find('Servers/Lines/' .. i)
    local shown = self.server and i < self.server.LineLst.Count and self.server.LineLst[i]
    row.sceneObject:SetActive(shown and true or false)
    if shown then self:ShowLine(row, shown) end
  end
  self.transform:Find 'Servers/Nothing'.sceneObject:SetActive(not line)
end

--- Shows a line, and how full it is.
function LoginEvent:ShowLine(row, line)
  local function part(name, class) return row:Find(name).sceneObject:GetComponent(class) end
  local full = line.OnLinePlayerNum / ClientLogin.rooms[line.LineGsId]
  part('Back', Host.SlicedSprite).color = line.LineGsId == self.line.LineGsId and lit or dark
  part('Name', Host.UILabel).text = line.LineName
  part('Sign', Host.UILabel).text = texts:GetMessageTxt(line.IsNewLine and says.new or line.IsRecommend and says.topPick or 0)
  part('Full', Host.FilledSprite).fillAmount = full
  part('State', Host.UILabel).MsgId = full >= 1 and says.full or full >= 0.5 and says.busy or says.calm
end

function LoginEvent:OnClick_SelectServerLogin()
  if Screen.current.leaves then return end  -- the player is already in the game
  if not self.line then return Tips:Tell(says.closed) end
  self:Go('Enter', function(problem)
    if not problem then return Screen.current:ChangeTo 'Lobby' end
    if problem ~= 0 then self:AskServers() end  -- the line may be full by now
  end, self.server, self.line)
end
