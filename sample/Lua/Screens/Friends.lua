-- The player's friends: who is here and who is away, a search by name, and what can be done with the chosen player.
Friends = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local boxes, events = Host.MessageBox.Instance, Host.EventMgr.Instance
local says = {noFriends = 202, hint = 207, notFound = 208, facts = 209, notNow = 211, gone = 212, endIt = 213}
local chosen  -- the player whose details are shown

--- Opens this screen from another one, with a player's details.
function Friends.Open(id, from)
  chosen = id
  from:ChangeTo 'Friends'
end

function Friends:Awake()
  Screen.Awake(self)
  MonoToScript.functions['Friends.Back'] = function() self:Back() end
  MonoToScript.functions['Friends.Whisper'] = function() Chat.Open(chosen, self) end
end

-- The screen's middle part.
FriendUIBtnEvent = Class(Mono)

function FriendUIBtnEvent:Start()
  self.list, self.field, self.wishes = self:Get('List', Host.PanelListCtrl).luaClass, self:Get('Field', Host.UIInput), {}
  self.field.onSubmit = function() self:OnSearchByName() end
  MonoToScript.functions['Friends.Choose'] = function(row) self:Choose(tonumber(row.name)) end

  ClientNetwork.Hear('Welcome', function(welcome)
    self.isBack = true
    if not welcome.IsNewcomer then return end
    self.wishes = {}
    self:OnClickFriendBtn()
    self:Choose(nil)
  end)
  events:RegisterEvent(EEventType.UpdateFriendList, function() self:Answer() end)
  events:RegisterEvent(EEventType.Friend_UpdateFriendInfo, function(id) self:Change(id) end)
  events:RegisterEvent(EEventType.Friend_UpdateNewVoiceMailCount, function() self:ShowList() end)
  events:RegisterEvent(EEventType.Friend_UpdateSearchCharacters, function(ids)
    if not self.searches then return end  -- the player has gone back to his friends meanwhile
    self.found = ids
    self:ShowList()
  end)
  self:OnEnable()
end

function FriendUIBtnEvent:OnEnable()
  if not self.list then return end
  self.field.defaultText = texts:GetMessageTxt(says.hint)
  if Talks.New() > 0 then self:OnClickFriendBtn() end  -- the badge has led here: an old search would hide who whispered
  self:Choose(chosen)
end

--- Returns the friends, and others who have whispered something that the player hasn't read.
local function own()
  local ids = {table.unpack(People.friends)}
  for _, partner in ipairs(Talks.partners) do
    if Talks.New(partner) > 0 and not People.IsFriend(partner) then table.insert(ids, partner) end
  end
  return ids
end

--- Shows the player's own list, or those who were found. News that comes while the screen is closed is shown when it opens.
function FriendUIBtnEvent:ShowList()
  if not self.object.activeInHierarchy then return end
  local ids = People.Sort(self.found or own())
  self.list:Show(ids, function(row, id)
    FriendInfoSummary.Fill(row, id)
    row.transform:Find 'Chosen'.sceneObject:SetActive(id == chosen)
  end, self.found)
  self:Get('Nothing', Host.UILabel).MsgId = self.found and says.notFound or says.noFriends
  self.transform:Find 'Nothing'.sceneObject:SetActive(#ids == 0)
end

function FriendUIBtnEvent:OnSearchByName()
  local name = Host.StringEx.Trim(self.field.text)  -- also without the wide blanks of Chinese keyboards
  if name == '' then return self:OnClickFriendBtn() end
  self.searches = ClientNetwork.Ask('AskFriends', {Search = name})
end

function FriendUIBtnEvent:OnClickFriendBtn()
  self.searches, self.found, self.field.text = false, nil, ''
  self:ShowList()
end

--- Shows a player's details. What is known of him may be old, so the server is asked as well.
function FriendUIBtnEvent:Choose(id)
  chosen = id
  self:ShowDetails()
  self:ShowList()
  if id then ClientNetwork.Send('AskPlayer', {Id = id}) end
end

function FriendUIBtnEvent:ShowDetails()
  if not self.object.activeInHierarchy then return end
  local player = People.Get(chosen)
  self.transform:Find 'Details'.sceneObject:SetActive(player ~= nil)
  self.transform:Find 'Nobody'.sceneObject:SetActive(not player)
  if player then self:Get('Details', Host.FriendInfoDetail).luaClass:Show(player) end
end

function FriendUIBtnEvent:Change(id)
  if id == chosen then
    self:ShowDetails()
    if People.Get(id).Gone then Tips:CreateTipIdBox(says.gone, nil, People.Get(id).Name) end
  end
  self:ShowList()
end

function FriendUIBtnEvent:Wish(id, ends)
  local wish = {Id = id, Ends = ends}
  if ClientNetwork.Ask('Befriend', wish) then table.insert(self.wishes, wish) end
end
function FriendUIBtnEvent:OnClickAddCloseFriend() self:Wish(chosen, false) end

function FriendUIBtnEvent:OnClickDelFriendBtn()
  local id = chosen
  boxes:CreateMsgBox(texts:GetMessageTxt(says.endIt):format(People.Get(id).Name), function(agreed)
    if agreed then self:Wish(id, true) end
  end, nil)
end

--- A new list of friends counts as the answer to the player's oldest wish, which may not have been granted. After a new
--- connection the server may have got none of the wishes, so those that aren't fulfilled are sent again.
function FriendUIBtnEvent:Answer()
  local isBack = self.isBack
  local answered = isBack and self.wishes or {table.remove(self.wishes, 1)}
  if isBack then self.isBack, self.wishes = false, {} end
  for _, wish in ipairs(answered) do
    if People.IsFriend(wish.Id) == wish.Ends then
      if isBack then self:Wish(wish.Id, wish.Ends)
      elseif not wish.Ends then Tips:CreateTipIdBox(says.notNow, nil, People.Get(wish.Id).Name) end
    end
  end
  self:Choose(chosen)
end

-- The details of one player, with the buttons that make sense for him.
FriendInfoDetail = Class(Mono)

function FriendInfoDetail:Show(player)
  local details, isFriend, isOwn = self.component, People.IsFriend(player.Id), People.IsOwn(player.Id)
  details.WhisperVisible = (player.Here or #Talks.Of(player.Id) > 0) and not isOwn  -- old whispers can be read while he is away
  details.CloseFriendVisible = not (isFriend or isOwn or player.Gone)
  Controls.Replace(self.transform:Find 'Part'.sceneObject, isFriend)
  Face.Show(self.transform:Find 'Face', player.Id, player.Name)
  FriendInfoSummary.WriteState(self:Get('State', Host.UILabel), player)
  self:Write('Name', player.Name, 440)
  local function shown(text) return text == '' and '—' or text end
  local facts = texts:GetMessageTxt(says.facts):format(player.Level, shown(player.Guild), shown(player.Motto))
  self:Get('Facts', Host.UILabel).text = facts
end
