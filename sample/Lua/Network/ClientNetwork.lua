-- Keeps the player in at the game server. When the server is away, or goes, it knocks again until it is let in.
ClientNetwork = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'
local servers = require 'Lua.Network.Servers'
local messages = require 'Lua.Network.Messages'
local messageSet = 2  -- as the client numbers its kinds of schemas
local pause = 1  -- second before it knocks again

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
  self.answer.MsgId = 8
  self.component:RunOnce('knock', self.knock, pause, true)
end

function ClientNetwork:ConnectCallback()
  if not self.client:IsConnected() then return self:OnDisconnect() end
  self.client:StartRecevieMsg()
  self.client:StartSendMsg(1, {Name = texts:GetPlayerName()})
end

--- The server sends it back. Answers whether there is one.
function ClientNetwork.Say(text)
  local client = ClientNetwork.instance.client
  if not (client and client:IsConnected()) then return false end
  client:StartSendMsg(3, {Text = text})
  return true
end

function ClientNetwork:ConvertMsgType(type) return messages[type] end

function ClientNetwork:ReceiveMsgCallbackNew(type, root)
  local text = GetThriftTable(root).Text
  if messages[type] == 'Echo' then return ClientNetwork.onEcho and ClientNetwork.onEcho(text) end
  self.answer.MsgId = 11
  Host.ClientLog.Instance:Log(text)
end
