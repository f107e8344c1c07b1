-- Players talk. What one says goes to the server, whose answer is shown as another's line.
Chat = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local edge, gap, most = 424, 14, 60  -- pixels, and so many lines stay
local mine, theirs = Color(0.86, 0.3, 0.62, 0.95), Color(0.36, 0.27, 0.68, 0.95)
local voiceMark = 'SND:'

local friends = {
  star = {name = '阿星 Star', letter = '星', color = Color(0.35, 0.62, 1)},
  mira = {name = '米拉 Mira', letter = '米', color = Color(1, 0.6, 0.25)},
  echo = {name = '回声 Echo', letter = '回', color = Color(0.25, 0.75, 0.6)},
}
local before = {
  {friends.mira, '今晚 [ffd76a]八点[-] 开演, 别迟到! :D'},
  {friends.star, '我换了新舞裙 <Sp:44:44:Lobby:dress:><-> 好看吗?\n'
    .. '<LK:Lobby.Dress>[9fe8ff][u]你也试试 Try it on[/u][-]<->'},
  {nil, '好看! 我们跳哪一首?'},
  {friends.mira, voiceMark .. '20240105_213004_1_1_1_6.00'},
}

--- Players may use colours and emoticons, but no tags: those could call functions.
local function plain(text) return (text:gsub('<', '‹')) end

function Chat:Awake()
  Screen.Awake(self)
  self.lines, self.filled = {}, 0
  self.list, self.field = self:Get('Middle/Lines', Host.UIDraggablePanel), self:Get('Middle/Field', Host.UIInput)
  self.template = self.transform:Find 'Middle/Message'.sceneObject
  local count = self:Get('Middle/Field/Count', Host.UILabel)
  local function show(text) count.text = utf8.len(text) .. ' / ' .. self.field.maxChars end
  self.field.onTxtChanged, self.field.onSubmit = show, function() self:Send() end
  self.write = function(text)
    self.field.text = text
    show(text)
  end

  local functions = MonoToScript.functions
  functions['Chat.Back'] = function() self:ChangeTo 'Lobby' end
  functions['Chat.Send'] = function() self:Send() end
  functions['Chat.Face'] = function() self.write(self.field.text .. ':D ') end
  functions['Chat.Voice'] = function()
    local length, kind = math.random(2, 9), Host.CommonHeader.EVOICE_TYPE.COMMON
    self:Say(voiceMark .. Host.SpeakerData.MakeSoundNameKey(length, kind))
  end
  ClientNetwork.Hear('Echo', function(echo) self:Add(friends.echo, plain(echo.Text)) end)
  for _, line in ipairs(before) do self:Add(table.unpack(line, 1, 2)) end
end

function Chat:Send()
  local text = self.field.text
  self.write ''
  if text:match '%S' then self:Say(text) end
end

function Chat:Say(text) self:Add(nil, plain(text), not ClientNetwork.Send('Echo', {Text = text})) end

function Chat:Start() self.write '' end

--- Without a friend it is the player's own, which may not have reached the server.
function Chat:Add(friend, text, isLost)
  local line = Host.WidgetTools.AddChild(self.list.sceneObject, self.template)
  line:SetActive(true)
  local function part(name) return line.transform:Find(name) end
  local function label(name) return part(name).sceneObject:GetComponent(Host.UILabel) end

  local side = friend and -1 or 1
  part 'Face'.localPosition = Vector3(side * (edge - 23), -23, 0)
  part 'Face/Picture'.sceneObject:SetActive(not friend)
  if friend then
    part 'Face/Disc'.sceneObject:GetComponent(Host.Sprite).color = friend.color
    label 'Face/Letter'.text = friend.letter
  end
  label 'Name'.text = friend and friend.name or isLost and '[ff8a9c]' .. texts:GetMessageTxt(63) or texts:GetPlayerName()
  label 'Name'.pivot = friend and Host.WidgetPivot.Left or Host.WidgetPivot.Right
  part 'Name'.localPosition = Vector3(side * (edge - 62), -8, 0)

  local width, height = self:Fill(line, text)
  local bubble = part 'Bubble'
  local middle = side * (edge - 58 - width / 2)
  bubble.localScale = Vector3(width, height, 1)
  bubble.localPosition = Vector3(middle, -20 - height / 2, 0)
  bubble.sceneObject:GetComponent(Host.SlicedSprite).color = friend and theirs or mine
  part 'Text'.localPosition = Vector3(middle - width / 2 + gap, -29, 0)
  if part 'Voice' then part 'Voice'.localPosition = bubble.localPosition end

  line.transform.localPosition = Vector3(0, 206 - self.filled, 0)
  self.filled = self.filled + height + 34
  table.insert(self.lines, line)
  if #self.lines > most then Host.WidgetTools.Destroy(table.remove(self.lines, 1)) end
  self:ShowNewest()
end

--- Answers how large the bubble has to be.
function Chat:Fill(line, text)
  local label = line.transform:Find 'Text'.sceneObject:GetComponent(Host.UILabel)
  if text:sub(1, #voiceMark) == voiceMark then
    label.text = ''
    local object = Host.WidgetTools.AddChild(line, self.transform:Find 'Middle/Voice Line'.sceneObject)
    object.name = 'Voice'
    object:SetActive(true)
    local voice = object:GetComponent(Host.UIVoiceCtrl)
    voice.speakerData = Host.SpeakerData(text:sub(#voiceMark + 1), ESpeakerType.Other)
    return UIVoiceCtrl.Width(voice), 40
  end
  label.text = text
  local size, scale = label.realTextSize, label.transform.localScale.x / label.fontSize
  return size.x * scale + 2 * gap, size.y * scale + 18
end

--- Short talks stand at the top.
function Chat:ShowNewest()
  if not self.object.activeInHierarchy then return end
  self.component:Unschedule 'newest'
  self.component:RunOnce('newest', function()
    self.list:ReCalculatedBound()
    self.list:RestrictWithoutBoundsV(false, not self.list.shouldMoveVertically)
  end, 0.05, true)
end

function Chat:OnEnable()
  Screen.OnEnable(self)
  self.field.defaultText = texts:GetMessageTxt(61)
  self:ShowNewest()
end
