-- Keeps the player connected to the game server: if the server is away, hangs up or falls silent, this tries again.
--
--   ClientNetwork.Hear('Friends', function(message) show(message.Players) end)
--   ClientNetwork.Send('AskFriends', {Search = '星'})  -- schemas/messagedefines.def says what messages hold
ClientNetwork = Class(Mono)

local servers = require 'Lua.Network.Servers'
local messages = require 'Lua.Network.Messages'
local messageSet = 2  -- the client's number for the schemas of messages
local shortest, longest = 1, 8  -- seconds before the next try, twice as many each time
local mostEchoes = 3  -- how many go unanswered before the connection counts as dead
local numbers, listeners = {}, {}  -- by the messages' names
local kept, proof = Host.Preferences, ''
local says = {comesBack = 8, offline = 9, isIn = 11, logsIn = 12, notSent = 63}
for number, name in ipairs(messages) do numbers[name], listeners[name] = numbers[name] or number, {} end

ClientNetwork.pulse = 5  -- seconds from one echo to the next

function ClientNetwork:Awake()
  ClientNetwork.instance = self
  self.answer = self.notice:GetComponent(Host.UILabel)
  self.answer.MsgId = servers.game and says.logsIn or says.offline
  if not servers.game then return end

  local schema = Host.AssetPath.GetInstance():GetAssetDownloadSavePath('messagedefines.def', EAssetType.ASSET_TXTDATA)
  ThriftReadWrite.AddThriftDefFilePath(schema, messageSet)
  self.client = self.object:GetComponent(Host.SocketClient)
  self.client:Init(self)
end

--- Connects to the server that the component names, and logs in as `player`; does both again whenever the connection is lost.
--- The server knows guests by their last proof, which is stored in case the phone ends the game. If an account logs in here,
--- its connection on another phone ends. When this phone only reconnects, another one may have taken its place.
function ClientNetwork:Open(player)
  self.guest, self.pause = player, shortest
  self.guests = player.Token == '' and 'Proof.' .. ClientLogin.instance:Owner()
  proof = self.guests and kept.Get(self.guests, '') or ''
  self:Connect()
end

function ClientNetwork:Connect()
  self.unheard = 0
  self.component:Unschedule 'pulse'
  self.component:Run('pulse', function() self:AskEcho() end, ClientNetwork.pulse, ClientNetwork.pulse, true)
  local address, family = Host.SocketClient.getIPType(self.component.IPAddr, self.component.ServerPort)
  self.client.socketClient = Host.SocketInterface(family, 1, 6)
  self.client:TryConnect(Host.IPEndPoint(address, tonumber(self.component.ServerPort)))
end

--- Asks for an echo, because no end is reported when the server gets out of reach or never answers. Unanswered echoes are
--- counted instead of the time, since frames may stand still.
function ClientNetwork:AskEcho()
  if self.unheard == mostEchoes then return self.client:Close(false) end
  self.unheard = self.unheard + 1
  if self.client:IsConnected() then self.client:StartSendMsg(numbers.Echo, {}) end
end

function ClientNetwork:OnDisconnect()
  ClientNetwork.player = nil  -- the player as others see him, while he is in
  self.component:Unschedule 'pulse'
  if not self.guest then return end
  self.answer.MsgId = says.comesBack
  self.component:Unschedule 'knock'
  self.component:RunOnce('knock', function() self:Connect() end, self.pause, true)
  self.pause = math.min(self.pause * 2, longest)
end

function ClientNetwork:ConnectCallback()
  if not self.client:IsConnected() then return self:OnDisconnect() end
  self.client:StartRecevieMsg()
  self.guest.Proof = proof  -- so that a guest comes back as the same player
  self.client:StartSendMsg(numbers.Login, self.guest)
  self.client:StartSendMsg(numbers.Echo, {})  -- after the first echo the server notices silence, too
end

Host.replace(Host.ClientNetwork, 'CloseConnect', function(network)
  local self = network.luaClass
  self.guest, ClientNetwork.player = nil, nil
  network:Unschedule 'knock'
  if self.client then self.client:Close(false) end
end)

function ClientNetwork.Hear(name, listener)
  table.insert(listeners[name] or error('there is no message ' .. name, 2), listener)
end

--- Sends a message if the player is in the game, and returns whether he is.
function ClientNetwork.Send(name, message)
  local number = numbers[name] or error('there is no message ' .. name, 2)
  local client = ClientNetwork.instance.client
  if not (ClientNetwork.player and client:IsConnected()) then return false end
  client:StartSendMsg(number, message)
  return true
end

--- Like `Send`, for what the player himself wants: he is told if it couldn't be sent.
function ClientNetwork.Ask(name, message)
  local isHeard = ClientNetwork.Send(name, message)
  if not isHeard then Tips:Tell(says.notSent) end
  return isHeard
end

local numbered = 0
--- Returns a number for a message that counts only once, however often it is sent.
function ClientNetwork.NewNumber()
  numbered = numbered + 1
  return os.time() * 1000 + numbered
end

function ClientNetwork:ConvertMsgType(type) return messages[type] end

function ClientNetwork:ReceiveMsgCallbackNew(type, root)
  self.unheard = 0
  if not self.guest then return end  -- he has left, and this was on its way
  local message = GetThriftTable(root)
  for _, listener in ipairs(listeners[messages[type]]) do listener(message) end
end

--- Adds the proof to a file's name: without it the server doesn't take the file as the player's own.
function ClientNetwork.Prove(name) return name .. '.' .. proof end

ClientNetwork.Hear('Welcome', function(welcome)
  local self = ClientNetwork.instance
  if welcome.Refusal ~= 0 then
    self.answer.MsgId = welcome.Refusal
    return
  end
  -- A newcomer must find nothing of the player before him. A guest is the same if only his id or only his name has changed.
  local last = self.last or {}
  welcome.IsNewcomer, self.last = welcome.You.Id ~= last.Id and welcome.You.Name ~= last.Name, welcome.You
  self.pause = shortest
  ClientNetwork.player, GlobalValue.RecvServerTime, proof = welcome.You, welcome.Time, welcome.Proof
  if self.guests then kept.Set(self.guests, proof) end
  UILabelExtLua.KnowPlayer(welcome.You.Name)
  self.answer.MsgId = says.isIn
  Host.ClientLog.Instance:Log(welcome.Text)
end)
--- A guest gets another name when somebody registers his.
ClientNetwork.Hear('PlayerChanged', function(message)
  local player, who = ClientNetwork.player, message.Who
  if not player or who.Id ~= player.Id then return end
  ClientNetwork.player = who
  UILabelExtLua.KnowPlayer(who.Name)
  ClientNetwork.instance.answer:ResetTxtByMsgId(true)
end)

--- The names of players' voices and pictures are made from this id and the time.
Host.replace(Host.PlayerControl, 'GetControlPlayerCharId', function()
  return ClientNetwork.player and ClientNetwork.player.Id or 0
end)
