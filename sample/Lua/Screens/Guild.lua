-- The guilds with their figures, and the members of the chosen one.
Guild = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local Row = Host.GuildInfoSummary  -- remembers which guild is chosen
local reconnecting, leaveIt = 8, 224

function Guild:Awake()
  Screen.Awake(self)
  MonoToScript.functions['Guild.Back'] = function() self:Back() end
  MonoToScript.functions['Guild.Talk'] = function() Chat.Open('Guild', self) end
  MonoToScript.functions['Guild.Member'] = function(row) Friends.Open(tonumber(row.name), self) end
end

-- The screen's middle part.
GuildMainEvent = Class(Mono)

function GuildMainEvent:Start()
  self.guilds = self:Get('Guilds', Host.PanelListCtrl).luaClass
  self.members = self:Get('Members', Host.GuildMemberListCtrlNew).luaClass
  MonoToScript.functions['Guild.Choose'] = function(row) self:Choose(tonumber(row.name)) end
  MonoToScript.functions['Guild.Join'] = function(button)
    local id = tonumber(button.transform.parent.parent.sceneObject.name)
    if self.own == 0 then self:Join(id) else self:Leave(id) end
  end
  ClientNetwork.Hear('Guilds', function(answer) self:Show(answer) end)
  local function askAnew()
    if self.object.activeInHierarchy then self:Choose(Row.LastSelectGuildId) end
  end
  ClientNetwork.Hear('Welcome', function(welcome)
    if welcome.IsNewcomer then self.wish = nil end
    if self.wish then ClientNetwork.Send('JoinGuild', {Id = self.wish}) end  -- it may have been lost with the last connection
    askAnew()
  end)
  Host.EventMgr.Instance:RegisterEvent(EEventType.Friend_UpdateFriendInfo, askAnew)
  self:OnEnable()
end

function GuildMainEvent:OnEnable()
  if self.guilds then self:Choose(Row.LastSelectGuildId) end
end

function GuildMainEvent:Choose(id)
  Row.LastSelectGuildId = id
  if not ClientNetwork.Send('AskGuilds', {Members = id}) then Tips:Tell(reconnecting) end
end

--- Without an `id` the player leaves his guild. The server answers with the members of his own guild; `Choose` asks for those
--- of the chosen one.
function GuildMainEvent:Join(id)
  local wish = id or 0
  if ClientNetwork.Ask('JoinGuild', {Id = wish}) then
    if wish ~= self.wish then Talks.guildChanges = Talks.guildChanges + 1 end  -- else he taps again before the answer
    self.wish = wish
  end
  self:Choose(id or Row.LastSelectGuildId)
end

--- Leaves the guild, perhaps for another one. The player is asked first: his place may be gone when he comes back.
function GuildMainEvent:Leave(id)
  Host.MessageBox.Instance:CreateMsgBox(texts:GetMessageTxt(leaveIt), function(agreed)
    if agreed then self:Join(id) end
  end, nil)
end
function GuildMainEvent:OnQuitGuildClick() self:Leave() end

function GuildMainEvent:Show(answer)
  self.own = answer.Own
  if answer.Refusal ~= 0 or answer.Own == self.wish then self.wish = nil end
  if answer.Refusal ~= 0 then Tips:Tell(answer.Refusal) end
  if not self.object.activeInHierarchy then return end
  local chosen
  for _, guild in ipairs(answer.All) do
    if guild.Id == Row.LastSelectGuildId then chosen = guild end
  end
  if not chosen then return self:Choose(answer.Own ~= 0 and answer.Own or answer.All[1].Id) end

  self:Write('Name', chosen.Name, 320)
  self.transform:Find 'Talk'.sceneObject:SetActive(chosen.Id == answer.Own)
  self.guilds:Show(answer.All, function(row, guild)
    row.name = tostring(guild.Id)
    row:GetComponent(Row).luaClass:Show(guild, answer.Own)
  end)
  self.members:Show(People.Sort(People.Learn(answer.Members)), FriendInfoSummary.Fill, chosen.Id)
  self.transform:Find 'Nobody'.sceneObject:SetActive(#answer.Members == 0)
end
