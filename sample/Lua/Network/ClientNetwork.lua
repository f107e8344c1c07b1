-- Keeps the player in at the game server. When the server is away, or goes, it knocks again until it is let in.
--
--   ClientNetwork.Hear('Friends', function(message) show(message.Players) end)
--   ClientNetwork.Send('AskFriends', {Search = '星'})  -- schemas/messagedefines.def says what messages hold
ClientNetwork = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'
local servers = require 'Lua.Network.Servers'
local messages = require 'Lua.Network.Messages'
local messageSet = 2  -- as the client numbers its kinds of schemas
local pause = 1  -- second before it knocks again
local numbers, listeners = {}, {}  -- by the messages' names
for number, name in ipairs(messages) do numbers[name], listeners[name] = numbers[name] or number, {} end

function ClientNetwork:Awake()
  ClientNetwork.instance = self
  self.answer = self.notice:GetComponent(Host.UILabel)
  self.server, self.port = servers.game, servers.port
  self.answer.MsgId = self.server and 7 or 9
  if not self.server then return end

  local schema = Host.AssetPath.GetInstance():GetAssetDownloadSavePath('messagedefines.def', EAssetType.ASSET_TXTDATA)
  ThriftReadWrite.AddThriftDefFilePath(schema, messageSet)
  self.client = self.object:GetComponent(Host.SocketClient)
  self.client:Init(self)
  self.knock = function() self:Connect() end
end

function ClientNetwork:Login()
  if self.server then self:Connect() end
end

function ClientNetwork:Connect()
  local address, family = Host.SocketClient.getIPType(self.server, self.port)
  self.client.socketClient = Host.SocketInterface(family, 1, 6)
  self.client:TryConnect(Host.IPEndPoint(address, tonumber(self.port)))
end

function ClientNetwork:OnDisconnect()
  ClientNetwork.player = nil  -- as others see him
  self.answer.MsgId = 8
  self.component:RunOnce('knock', self.knock, pause, true)
end

function ClientNetwork:ConnectCallback()
  if not self.client:IsConnected() then return self:OnDisconnect() end
  self.client:StartRecevieMsg()
  self.client:StartSendMsg(1, {Name = texts:GetPlayerName()})
end

function ClientNetwork.Hear(name, listener) table.insert(listeners[name], listener) end

--- Answers whether the player is in: nobody else is heard.
function ClientNetwork.Send(name, message)
  local client = ClientNetwork.instance.client
  if not (ClientNetwork.player and client:IsConnected()) then return false end
  client:StartSendMsg(numbers[name], message)
  return true
end

function ClientNetwork:ConvertMsgType(type) return messages[type] end

function ClientNetwork:ReceiveMsgCallbackNew(type, root)
  local message = GetThriftTable(root)
  for _, listener in ipairs(listeners[messages[type]]) do listener(message) end
end

ClientNetwork.Hear('Welcome', function(welcome)
  local answer = ClientNetwork.instance.answer
  if welcome.Refusal ~= '' then
    answer.text = welcome.Refusal
    return
  end
  ClientNetwork.player, answer.MsgId = welcome.You, 11
  Host.ClientLog.Instance:Log(welcome.Text)
end)
