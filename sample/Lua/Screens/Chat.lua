-- Where players talk: all of them, those of a guild, or two by themselves.
Chat = Class(Screen)

local texts, events = require 'Lua.Loader.DataLoader', Host.EventMgr.Instance
local edge, gap = 424, 14  -- pixels
local mine, theirs = Color(0.86, 0.3, 0.62, 0.95), Color(0.36, 0.27, 0.68, 0.95)
local channels = {World = 0, Guild = 1, Whisper = 2}
local mostPartners, partnersRoom = 5, 768  -- how many partners are shown, and the pixels for all of them
local says = {hint = 61, nobodyTalks = 233, choosePartner = 234, noGuild = 235, tooLong = 47137}
local wanted = 'World'  -- the tab that opens next
local length = Host.StringEx.GetLength  -- counts as text fields do: an emoji takes two places

--- Opens this screen from another one. `talk` is 'Guild', or the id of the player to whisper with.
function Chat.Open(talk, from)
  wanted = talk
  if talk ~= 'Guild' then
    wanted = 'Whisper'
    Talks.Begin(talk)
  end
  from:ChangeTo 'Chat'
end

function Chat:Awake()
  Screen.Awake(self)
  self.lines, self.unsent, self.sent = {}, {}, {}  -- the last two hold texts by the names of their talks
  self.list, self.field = self:Get('Middle/Lines', Host.UIDraggablePanel), self:Get('Middle/Field', Host.UIInput)
  self.tabs, self.template = self:Get('Middle/Tabs', Host.UITabCrtl), self.transform:Find 'Middle/Message'.sceneObject
  local count = self:Get('Middle/Field/Count', Host.UILabel)
  local function show(text) count.text = length(text) .. ' / ' .. self.field.maxChars end
  self.field.onTxtChanged, self.field.onSubmit = show, function() self:Send() end
  self.write = function(text)
    self.field.text = text
    show(text)
  end
  self.tabs.onClickCallBack = function(tab) self:Choose(tab.sceneObject.name) end

  local functions = MonoToScript.functions
  functions['Chat.Back'] = function() self:Back() end
  functions['Chat.Send'] = function() self:Send() end
  functions['Chat.Face'] = function() self.write(self.field.text .. ':D ') end
  functions['Chat.Player'] = function(face) Friends.Open(tonumber(face.transform.parent.sceneObject.name), self) end
  functions['Chat.Partner'] = function(partner)
    Talks.Begin(tonumber(partner.name))
    self:Choose 'Whisper'
  end

  ClientNetwork.Hear('Said', function(said) self:Answer(said) end)
  ClientNetwork.Hear('Welcome', function(welcome)
    self.sent = {}
    if not welcome.IsNewcomer then return end
    self.unsent = {}
    self.write ''
  end)
  events:RegisterEvent(EEventType.Guild_UpdateGuildId, function()
    -- While the chat is open, the player may be writing to the new guild already.
    local isOpen = self.object.activeInHierarchy
    local function isOld(text) return not isOpen or text == self.before end
    if isOld(self.unsent.Guild) then self.unsent.Guild = nil end
    if self.talk == 'Guild' and isOld(self.field.text) then self.write '' end
  end)
  events:RegisterEvent(EEventType.Chat_UpdateChatMsgShow, function(talk) self:Hear(talk) end)
  events:RegisterEvent(EEventType.Friend_UpdateFriendInfo, function(id)
    for _, line in ipairs(self.lines) do
      if line.name == tostring(id) then Face.Show(line.transform:Find 'Face', id, People.Get(id).Name) end
    end
  end)
  events:RegisterEvent(EEventType.Friend_UpdateNewVoiceMailCount, function() self:ShowPartners() end)
end

function Chat:Start()
  self.partners = self:Get('TopLeft/Partners', Host.PanelListCtrl).luaClass
  self:Get('Middle/Voice', Host.SoundRecordButtonCtrl).luaClass.listener = function()
    local to = self:Address()  -- the player may choose another talk before the server has the voice
    return to and function(key)
      to.Voice = key
      ClientNetwork.Send('Say', to)
    end
  end
  self:ShowWanted()
end

function Chat:OnEnable()
  Screen.OnEnable(self)
  self.field.defaultText = texts:GetMessageTxt(says.hint)
  if self.partners then self:ShowWanted() end
end

--- Opens the wanted tab. If it was already selected, it doesn't call `Choose` by itself.
function Chat:ShowWanted()
  self:TurnTo(nil)
  self.order = {}
  if self.changes ~= Talks.guildChanges then  -- `before` is what the player has written to his last guild
    self.before, self.changes = self.unsent.Guild, Talks.guildChanges
  end
  self.tabs:PerformClickByName(wanted, false, false)
  if not self.talk then self:Choose(wanted) end
end

--- Changes to another talk. Each has its own unsent text. What was written before there was a partner is for the first one.
function Chat:TurnTo(talk)
  local unsent = self.unsent
  if self.talk then unsent[self.talk] = self.field.text end
  if tonumber(talk) then unsent[talk], unsent.Whisper = unsent[talk] or unsent.Whisper, nil end
  if talk and talk ~= self.talk then self.write(unsent[talk] or '') end
  self.talk = talk
end

function Chat:Choose(tab)
  wanted = tab
  self:TurnTo(tab == 'Whisper' and Talks.partners[1] or tab)
  for _, line in ipairs(self.lines) do Host.WidgetTools.Destroy(line) end
  self.lines, self.filled = {}, 0
  for _, line in ipairs(Talks.Of(self.talk)) do self:Add(line) end
  self:ShowPartners()
  self:ShowNewest()
  Talks.Read(self.talk)
end

--- Returns the partners to show. While their buttons are visible they keep their order, and new partners come after them.
function Chat:Partners()
  local partners, places = {table.unpack(Talks.partners, 1, mostPartners)}, {}
  for i, id in ipairs(self.order) do places[id] = i end
  for i, id in ipairs(partners) do places[id] = places[id] or mostPartners + i end
  table.sort(partners, function(a, b) return places[a] < places[b] end)
  return partners
end

--- Shows whom the player whispers with, and which of them have said something that he hasn't read.
function Chat:ShowPartners()
  if not self.object.activeInHierarchy then return end  -- this is called again when the screen opens
  local partners = wanted == 'Whisper' and self:Partners() or {}
  self.order = partners
  self.partners:Show(partners, function(partner, id)
    partner.name = tostring(id)
    partner.transform:Find 'Name'.sceneObject:GetComponent(Host.UILabel).text = People.Get(id).Name
    partner.transform:Find 'Chosen'.sceneObject:SetActive(id == self.talk)
    partner.transform:Find 'New'.sceneObject:SetActive(Talks.New(id) > 0)
  end)
  self:PlacePartners(#partners)
  self.transform:Find 'Middle/Tabs/Whisper/New'.sceneObject:SetActive(Talks.New() > 0)
  local reason = self.talk == 'Whisper' and says.choosePartner or wanted == 'Guild' and not Talks.hasGuild and says.noGuild
  self:Get('Middle/Nothing', Host.UILabel).MsgId = reason or says.nobodyTalks
  self.transform:Find 'Middle/Nothing'.sceneObject:SetActive(#self.lines == 0)
end

--- Each button is as wide as its name. The longest names are cut when there is no room for all.
function Chat:PlacePartners(count)
  local labels, widths = {}, {}
  for i = 1, count do
    local label = self.partners.rows[i].transform:Find 'Name'.sceneObject:GetComponent(Host.UILabel)
    label.lineWidth = 0
    local text = label.realTextSize.x * label.transform.localScale.x / label.fontSize
    labels[i], widths[i] = label, math.max(80, text + 2 * gap)
  end
  local most, left = partnersRoom, 0
  local function total()
    local sum = 0
    for _, width in ipairs(widths) do sum = sum + math.min(width, most) + 10 end
    return sum
  end
  while total() > partnersRoom + 10 do most = most - 4 end
  for i, label in ipairs(labels) do
    local partner, width = label.transform.parent, math.min(widths[i], most)
    label.lineWidth = math.ceil(width - 2 * gap) + 1
    partner.localPosition = Vector3(left + width / 2, 0, 0)
    partner.sceneObject:GetComponent(Host.BoxCollider).size = Vector3(width + 4, 50, 0)
    for _, part in ipairs {'Back', 'Chosen'} do partner:Find(part).localScale = Vector3(width, 42, 1) end
    partner:Find 'New'.localPosition = Vector3(width / 2 - 8, 16, 0)
    left = left + width + 10
  end
end

--- What the player has written stays in the field until the server has passed it on.
function Chat:Send()
  local text, most = self.field.text, self.field.maxChars
  if length(text) > most then return Tips:CreateTipIdBox(says.tooLong, nil, most) end  -- an added emoticon can make it too long
  if not text:match '%S' or text == self.sent[self.talk] then return end
  local message = self:Address()
  if not message then return end
  message.Text = text
  if ClientNetwork.Ask('Say', message) then self.sent[self.talk] = text end
end

--- Returns an empty message, addressed to those whom the player talks to.
function Chat:Address()
  if self.talk == 'Whisper' then return Tips:CreateTipIdBox(says.choosePartner) end
  return {Channel = channels[wanted], To = tonumber(self.talk) or 0}
end

function Chat:Answer(said)
  if not People.IsOwn(said.From.Id) then return end
  if said.Refusal ~= 0 then Tips:Tell(said.Refusal) end
  if said.Voice ~= '' then return end  -- the text in the field may still be on its way
  local talk = Talks.NameOf(said)
  local isOpen = talk == self.talk
  if said.Refusal == 0 and (isOpen and self.field.text or self.unsent[talk]) == self.sent[talk] then
    self.unsent[talk] = nil
    if isOpen then self.write '' end
  end
  self.sent[talk] = nil
end

function Chat:Hear(talk)
  if not self.object.activeInHierarchy then return end
  if self.talk == 'Whisper' and Talks.partners[1] then return self:Choose 'Whisper' end  -- this is the first partner
  if talk ~= self.talk then return end
  local lines, follows = Talks.Of(talk), self:ShowsNewest()
  self:Add(lines[#lines])
  self:ShowPartners()
  if follows or People.IsOwn(lines[#lines].fromCharId) then self:ShowNewest()
  else self.list:RestrictWithinBounds(true, true) end  -- the oldest line may have been removed
  Talks.Read(talk)
end

function Chat:Add(said)
  local line = Host.WidgetTools.AddChild(self.list.sceneObject, self.template)
  line:SetActive(true)
  line.name = tostring(said.fromCharId)
  local function part(name) return line.transform:Find(name) end

  local isOwn = People.IsOwn(said.fromCharId)
  local side = isOwn and 1 or -1
  part 'Face'.localPosition = Vector3(side * (edge - 23), -23, 0)
  Face.Show(part 'Face', said.fromCharId, said.fromName)
  local name = part 'Name'.sceneObject:GetComponent(Host.UILabel)
  name.text, name.pivot = said.fromName, isOwn and Host.WidgetPivot.Right or Host.WidgetPivot.Left
  part 'Name'.localPosition = Vector3(side * (edge - 62), -8, 0)

  local width, height = self:Fill(line, said)
  local bubble = part 'Bubble'
  local middle = side * (edge - 58 - width / 2)
  bubble.localScale = Vector3(width, height, 1)
  bubble.localPosition = Vector3(middle, -20 - height / 2, 0)
  bubble.sceneObject:GetComponent(Host.SlicedSprite).color = isOwn and mine or theirs
  part 'Text'.localPosition = Vector3(middle - width / 2 + gap, -29, 0)
  if part 'Voice' then part 'Voice'.localPosition = bubble.localPosition end

  line.transform.localPosition = Vector3(0, 158 - self.filled, 0)
  self.filled = self.filled + height + 34
  table.insert(self.lines, line)
  if #self.lines > Talks.most then Host.WidgetTools.Destroy(table.remove(self.lines, 1)) end
end

--- Fills the line with what was said. Returns how wide and high the bubble has to be.
function Chat:Fill(line, said)
  local label = line.transform:Find 'Text'.sceneObject:GetComponent(Host.UILabel)
  label.text = said.content:gsub(':(D%w)', ':[/u]%1')  -- ':D' at the beginning of a word is no emoticon
  if said.soundNameKey ~= '' then
    local object = Host.WidgetTools.AddChild(line, self.transform:Find 'Middle/Voice Line'.sceneObject)
    object.name = 'Voice'
    object:SetActive(true)
    local voice = object:GetComponent(Host.UIVoiceCtrl)
    voice.speakerData = Host.SpeakerData(said.soundNameKey, ESpeakerType.Other)
    return UIVoiceCtrl.Width(voice), 40
  end
  local size, scale = label.realTextSize, label.transform.localScale.x / label.fontSize
  return size.x * scale + 2 * gap, size.y * scale + 18
end

--- Whether the last line is visible, but for a few pixels, or is about to be. If not, the player reads older lines, and the
--- list stays where it is.
function Chat:ShowsNewest()
  local spring = self.list.sceneObject:GetComponent(Host.PanelSpring)
  local way = spring and spring.enabled and spring.target.y - self.list.transform.localPosition.y or 0
  return self.list.panel:EdgeGaps(self.list.bounds).w + way > -24
end

--- Scrolls to the last line. Talks that fit into the list stand at its top.
function Chat:ShowNewest()
  self.component:Unschedule 'newest'
  self.component:RunOnce('newest', function()
    self.list:ReCalculatedBound()
    self.list:RestrictWithoutBoundsV(false, not self.list.shouldMoveVertically)
  end, 0.05, true)
end
