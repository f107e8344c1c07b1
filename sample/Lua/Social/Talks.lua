-- What is said while the game runs: in the talks 'World' and 'Guild', and in one talk for each partner, named by his id. The
-- event bus says what changes:
--
--   Chat_UpdateChatMsgShow          a talk has a new line; with its name
--   Friend_UpdateNewVoiceMailCount  the number of unread lines has changed
Talks = {
  partners = {},  -- whom the player whispers with, the latest first
  hasGuild = false,
  guildChanges = 0,  -- how often the player has asked for another guild
  most = 60,  -- lines of a talk that stay
}

local events, channels = Host.EventMgr.Instance, ECHAT_CHANNEL
local kinds = {World = channels.CHAT_CHANNEL_WORLD, Guild = channels.CHAT_CHANNEL_GUILD}
local names = {[0] = 'World', 'Guild'}
local talks = {}
local guild  -- the id of the guild whose talk is kept
local last  -- the id of the last guild that the player was in

--- Returns the name of the talk in which something was said.
function Talks.NameOf(said)
  return names[said.Channel] or (People.IsOwn(said.From.Id) and said.To or said.From.Id)
end

function Talks.Of(talk)
  talks[talk] = talks[talk] or {}
  return talks[talk]
end

--- Makes a player the latest partner.
function Talks.Begin(id)
  for i, partner in ipairs(Talks.partners) do
    if partner == id then table.remove(Talks.partners, i) end
  end
  table.insert(Talks.partners, 1, id)
end

--- Returns how many lines of a partner the player hasn't read, or without `id` how many of all partners.
function Talks.New(id)
  local count = 0
  if not id then
    for _, partner in ipairs(Talks.partners) do count = count + Talks.New(partner) end
    return count
  end
  for _, line in ipairs(Talks.Of(id)) do
    if line.unread then count = count + 1 end
  end
  return count
end

function Talks.Read(id)
  if Talks.New(id) == 0 then return end
  for _, line in ipairs(Talks.Of(id)) do line.unread = false end
  events:FireEvent(EEventType.Friend_UpdateNewVoiceMailCount, nil)
end

--- If another player logs in on this phone, he finds only what was said to all.
ClientNetwork.Hear('Welcome', function(welcome)
  Talks.hasGuild = welcome.You.Guild ~= ''
  if not welcome.IsNewcomer then return end
  talks, Talks.partners, guild, last = {World = talks.World}, {}, nil, nil
  events:FireEvent(EEventType.Friend_UpdateNewVoiceMailCount, nil)
end)
--- A player who changes his guild no longer sees what was said in the last one.
ClientNetwork.Hear('Guilds', function(answer)
  if guild and guild ~= answer.Own then talks.Guild = nil end
  guild, Talks.hasGuild = answer.Own, answer.Own ~= 0
  if guild == 0 or guild == last then return end
  if last then events:FireEvent(EEventType.Guild_UpdateGuildId, guild) end
  last = guild
end)
ClientNetwork.Hear('Said', function(said)
  if said.Refusal ~= 0 then return end
  local talk, isWhisper = Talks.NameOf(said), not names[said.Channel]
  People.Learn {said.From}

  local line, lines = Host.ChatMsgRecord(), Talks.Of(talk)
  line.fromCharId, line.fromName, line.TargetCharId = said.From.Id, said.From.Name, said.To
  line.content, line.soundNameKey = said.Text, said.Voice
  line.msgType, line.unread = kinds[talk] or channels.CHAT_CHANNEL_WHISPER, isWhisper and not People.IsOwn(said.From.Id)
  table.insert(lines, line)
  if #lines > Talks.most then table.remove(lines, 1) end

  if isWhisper then Talks.Begin(talk) end
  events:FireEvent(EEventType.Chat_UpdateChatMsgShow, talk)
  if line.unread then events:FireEvent(EEventType.Friend_UpdateNewVoiceMailCount, nil) end
end)
