-- The player's way into the game: his account, the servers with their lines, and the address of the server that he chooses. The
-- client keeps track of how far he is. Each step ends with a call of `done`. If the step has failed, `done` gets the number of
-- the text that says why, or 0 when the client has told the player itself:
--
--   ClientLogin.instance:LogIn('player_01', 'secret', function(problem) ... end)
ClientLogin = Class(Mono)

local each = require 'Lua.Common.Each'
local texts = require 'Lua.Loader.DataLoader'
local servers = require 'Lua.Network.Servers'
local Way, State, kept = Host.ClientLogin, Host.ClientLogin.LoginEventState, Host.Preferences
local guest, noAnswer, closed, taken = 10, 121, 123, 124

ClientLogin.patience = 6  -- seconds, for any answer
ClientLogin.rooms = {}  -- how many players a line takes, by its id

function ClientLogin:Awake() ClientLogin.instance = self end

--- Takes the player's `name` if the phone's SDK knows it: then he needs no account of the game. A player who has logged in with
--- an account stays logged in.
function ClientLogin:Know(name)
  self.guest, self.name, self.token = name, kept.Get 'Login.Name', kept.Get 'Login.Token'
  if self.token == '' then self:PlayAsGuest() end
end
--- Whether the game already knows who the player is. If not, it asks him.
function ClientLogin:IsKnown() return self.guest ~= nil or self.token ~= '' end
function ClientLogin:PlayAsGuest() self:PlayAs(self.guest or texts:GetMessageTxt(guest), '') end
function ClientLogin:PlayAs(name, token)
  self.name, self.token = name, token
  kept.Set('Login.Name', name)
  kept.Set('Login.Token', token)
end

--- The name under which this phone keeps the player's things: that of his account, or of the guest whom the phone's SDK knows.
function ClientLogin:Owner() return self.token == '' and '@' .. (self.guest or '') or self.name end

--- Returns the first screen's name. Without a server there is no login, and the player is alone.
function ClientLogin.FirstScreen()
  if servers.game then return 'Login' end
  UILabelExtLua.KnowPlayer(ClientLogin.instance.name)
  Photos.Open()
  return 'Lobby'
end

local questions = 0

--- Returns a function to be called with the answer. Only the first call counts. If it isn't called in time, `answered` is
--- called with nothing. Each question has its own time.
function ClientLogin:Expect(answered)
  questions = questions + 1
  local waits, silence = true, 'silence ' .. questions
  local function answer(...)
    if not waits then return end
    waits = false
    self.component:Unschedule(silence)
    answered(...)
  end
  -- The time counts from the next frame on, since this frame's may still include loading.
  self.component:RunOnce(silence, function()
    self.component:RunOnce(silence, function() answer() end, ClientLogin.patience, true)
  end, 0, true)
  return answer
end

local function escaped(text)
  return (text:gsub('[^%w_.~-]', function(character) return ('%%%02X'):format(character:byte()) end))
end

--- Asks the account service. `read` reads its answer; if that fails, the service counts as silent.
function ClientLogin:Ask(question, read, done)
  local answer, record = self:Expect(function(reply)
    local isRead, problem = pcall(read, reply)
    done(not isRead and noAnswer or problem)
  end), Host.URLParams()
  record.LuaCallback = function(_, reply) answer(reply) end
  Host.HttpUtil.Instance:RequestUrl(servers.web .. 'account/' .. question, record, false)
end

function ClientLogin:LogIn(account, password, done)
  self:Ask('login?name=' .. escaped(account) .. '&password=' .. escaped(password), function(reply)
    if reply:get_Item 'result' ~= 'true' then return reply:get_Item 'reason' end
    self:PlayAs(account, reply:get_Item 'token')
    Way.Account = account
  end, done)
end

--- Registers an account, and logs in with it. If something is missing in the form, the client tells the player itself.
function ClientLogin:Register(account, password, again, done)
  local way = self.component
  way.TemporaryAcc = ''
  way:RegisterAccount(account, password, again)
  if way.TemporaryAcc == '' then return done(0) end
  way:ResetConnectEvent()  -- forgets the last answer about accounts
  self.registered = self:Expect(function(isAnswered)
    self.registered = nil
    self.unsure = not isAnswered and account  -- the account may have been registered all the same
    if not isAnswered then return done(noAnswer) end
    if not way.m_bIsSucc then
      way.m_LoginState = State.LOGIN_EVENT_CHECKACCOUNT  -- so that the form shows that the name is taken
      return done(taken)
    end
    way:SynchroAccAndPsw()
    self:LogIn(Way.Account, Way.Password, done)
  end)
end
--- The client gets the answer to a registration, and changes its state.
function ClientLogin:Update()
  if self.registered and self.component.m_LoginState == State.LOGIN_EVENT_REGISTERACCOUNT then self.registered(true) end
end

--- Names come in every language of the game, and are shown in the player's.
local function readName(reply)
  local names = {}
  for name in each(reply:get_Item 'name') do table.insert(names, name) end
  return texts:Read(names)
end
local function readLine(reply)
  local line = Host.GameServerLine()
  line.LineGsId, line.LineName, line.OnLinePlayerNum = reply:get_Item 'id', readName(reply), reply:get_Item 'online'
  line.IsNewLine, line.IsRecommend = reply:get_Item 'new', reply:get_Item 'recommended'
  ClientLogin.rooms[line.LineGsId] = reply:get_Item 'room'
  return line
end
local function readDoor(reply)
  local door = Host.LoginServerInfo()
  door.LoginSrvIp, door.LoginSrvPort, door.LoginSrvIsOpen = reply:get_Item 'ip', reply:get_Item 'port', reply:get_Item 'open'
  return door
end
function ClientLogin:AskServers(done)
  self:Ask('servers', function(reply)
    local zones = reply:get_Item 'servers'  -- fails without an answer, so that the last list stays
    Way.GameServerLst:Clear()
    for zone in each(zones) do
      local server = Host.GameServerInfo()
      server.SrvName, server.Domain, server.GroupId = readName(zone), zone:get_Item 'domain', zone:get_Item 'group'
      for line in each(zone:get_Item 'lines') do server.LineLst:Add(readLine(line)) end
      for door in each(zone:get_Item 'logins') do server.LoginSrvLst:Add(readDoor(door)) end
      Way.GameServerLst:Add(server)
    end
  end, done)
end

--- Enters the game on a line. The client allows this once in five seconds, and tells the player so.
function ClientLogin:Enter(server, line, done)
  local way, doors = self.component, server:GetCanLoginSrv()
  local door = doors.Count > 0 and doors[0]
  if not (line and door and door.LoginSrvIsOpen) then return done(closed) end
  way:ResetConnectEvent()
  way:OnLogin(door.LoginSrvIp, door.LoginSrvPort, server.Domain)
  if way:CanClickLogin() then return done(0) end
  Way.SelSrvName, Way.SelLineName, Way.SelLineGsId = server.SrvName, line.LineName, line.LineGsId
  self.entered = self:Expect(function(welcome)
    self.entered = nil
    if not welcome or welcome.Refusal ~= 0 then
      way:ResetClientConnect()
      return done(welcome and welcome.Refusal or noAnswer)
    end
    way.m_LoginState = State.LOGIN_EVENT_CONNECTED
    Way.SaveLastServerInfo()
    done()
  end)
  ClientNetwork.instance:Open {Name = self.name, Token = self.token, Line = tonumber(line.LineGsId)}
end

--- Remembers the line, which the login offers first next time. Replacing a method also opens the client's private fields to
--- this file.
Host.replace(Way, 'SaveLastServerInfo', function() kept.Set('Login.Line', Way.SelLineGsId) end)
function ClientLogin.LastLine() return kept.Get 'Login.Line' end

--- Goes back to the login, once the current screen has finished opening or closing.
local function beginAnew()
  local screen = Screen.current
  if screen.leaves or screen.opens then return Host.MainLoopScript.AddNextFrameCallHandler(beginAnew, nil, 1, false) end
  screen:ChangeTo 'Login'
end

--- A player whose connection was lost may be refused when he comes back. Then he has to log in again.
ClientNetwork.Hear('Welcome', function(welcome)
  local self = ClientLogin.instance
  if self.entered then return self.entered(welcome) end
  if welcome.Refusal == 0 then return end
  self.component:ResetClientConnect()
  local reason = texts:GetMessageTxt(welcome.Refusal)
  Host.MessageBox.Instance:CreateMsgBoxOnlyBtn(reason, beginAnew, nil)
end)
