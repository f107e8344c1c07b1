-- All songs, in a list that uses a few rows again and again. A tap chooses a song, and holding it tells more.
Songs = Class(Screen)

local texts, strings = require 'Lua.Loader.DataLoader', Host.StringEx
local tables = require 'Lua.Loader.Tables'
local Chart = require 'Lua.DanceStage.Chart'
local more, page = 40, 10  -- songs that a pull adds, and songs for each page's dot
local says = {hint = 75, holdForMore = 78, details = 79, notFound = 86, notAtThisLevel = 87}
local covers = {
  Color(1, 0.45, 0.72), Color(0.45, 0.65, 1), Color(1, 0.72, 0.35), Color(0.4, 0.85, 0.7), Color(0.75, 0.5, 1), Color(1, 0.5, 0.45),
}
local lit, dark = Color(1, 0.84, 0.42), Color(0.6, 0.5, 0.9, 0.3)

local lengths = {}  -- how long each piece of music is, in beats
local function length(song)
  if lengths[song.Music] == 0 then return '' end  -- its chart is still on its way
  local seconds = math.floor(lengths[song.Music] * 60 / song.Beats)
  return string.format('%d:%02d', seconds // 60, seconds % 60)
end

--- Writes what a row and the chosen song's card have in common.
local function show(transform, song, width)
  local function part(name, class) return transform:Find(name).sceneObject:GetComponent(class) end
  for _, name in ipairs {'Title', 'Singer'} do Mono.Fit(part(name, Host.UILabel), song[name], width) end
  part('Cover', Host.Sprite).color = covers[song.Id % #covers + 1]
  for star = 1, 3 do part('Level/' .. star, Host.Sprite).color = star <= song.Level and lit or dark end
end

function Songs:Awake()
  Screen.Awake(self)
  self.all, self.found, self.level, self.wanted = {}, {}, 0, ''
  self.list, self.rows = self:Get('Middle/List', Host.UIDraggablePanel), self:Get('Middle/List/Rows', Host.UIDyGrid)
  self.tip, self.pages = self:Get('Middle/Tip', Host.UIDragPanelLoadTip), self:Get('Middle/Pages', Host.UIDotScrollBar)
  self.tabs, self.search = self:Get('Middle/Tabs', Host.UITabCrtl), self:Get('TopRight/Search', Host.UIInput)
  self.card = self.transform:Find 'Middle/Chosen'

  self.rows.maxItemSize = 0
  self.rows.onInitItem = function(row, number)
    -- Rows look up their places in this grid, because the odd ones have another colour.
    if number == 0 then self:Get('Middle/List/Rows', Host.UIGrid):ReBuildList() end
    if self.flies then self:FlyIn(row, number) end
  end
  self.rows.onUpdateData = function(place, number) self:Fill(self.rows.m_lstItems[number], place) end
  self.rows.onMoved = function(place) self.pages.scrollValue = math.max(0, place + 2) // page end

  self.list.onDragBegin = function() self.dragged = true end
  self.list.onPanelPress = function(pressed)
    if pressed then self.dragged = false end
    self.tip:OnDragPanelPress(pressed)
    if pressed or not self.postponed then return end
    local touch = Host.EventCamera.currentTouch
    local isTap = not self.dragged and touch and touch.current == touch.pressed
    if isTap then self.search.text = self.wanted else self:Want(self.postponed) end
    self.postponed = nil
  end
  self.list.onPanelMove = function(offset, flag) self.tip:OnDragPanelMove(offset, flag) end
  self.tip.OnWatingLoadCallBack = function() self.component:RunOnce('more', function() self:ShowMore() end, 0.6, true) end
  self.tabs.onClickCallBack = function(tab)
    self.level = tonumber(tab.sceneObject.name)
    self:Find(true)
  end
  self.search.onTxtChanged = function(text)
    -- A touch outside the field ends it, and what was being composed becomes part of the text. When the touch is on a song, the
    -- songs stay under the finger: a tap chooses that song and keeps the last search, and anything else searches at its end.
    if self.search.selected or not self:IsTouched() then self:Want(text) else self.postponed = text end
  end
  ClientNetwork.Hear('Welcome', function(welcome)
    if welcome.IsNewcomer then self:ShowAll() end
  end)

  MonoToScript.functions['Songs.Choose'] = function(row) self:Choose(self:SongOf(row)) end
  MonoToScript.functions['Songs.Choose.Hold'] = function(row)
    if not self.dragged then self:Choose(self:SongOf(row), true) end
  end
  MonoToScript.functions['Songs.Back'] = function() self:ChangeTo 'Modes' end
  MonoToScript.functions['Songs.Dance'] = function()
    if not self.found[1] and self.wanted ~= '' then return Tips:Tell(says.notFound) end
    self:ChangeTo 'Show'
  end
end

function Songs:Start()
  tables.Open('Song', function(rows, numbers)
    for i, number in ipairs(numbers) do self.all[i] = rows(number) end
    self:Choose(DanceStage.song.row)
    self.tabs:SelectDefault(true, true)
  end)
end

--- Reads from the chart how long the music is, once a song with it is shown. The chart arrives later.
function Songs:Measure(music)
  if lengths[music] then return end
  lengths[music] = 0
  Chart.Open(music, function(chart)
    lengths[music] = chart.length
    for i = 0, #self.rows.m_lstItems - 1 do self:ShowLength(self.rows.m_lstItems[i]) end
    if self.song.Music == music then self:Choose(self.song, self.tellsMore) end
  end)
end

function Songs:OnEnable()
  Screen.OnEnable(self)
  self.postponed = nil
  self.search.defaultText = texts:GetMessageTxt(says.hint)
  if self.search.text ~= '' then self:ShowAll() end  -- the last search is over
  if self.song then self:Choose(self.song) end  -- the language may have changed
  for i = 0, #self.rows.m_lstItems - 1 do self:FlyIn(self.rows.m_lstItems[i], i) end
end

--- Lets a row fly in. The rows do so one after the other.
function Songs:FlyIn(row, number)
  row.transform:Find 'Body'.sceneObject:GetComponent(Host.UIListObjectAnimation):Play(number)
end

function Songs:ShowAll()
  self.search.text = ''
  self:Want ''
end

--- Whether the finger is on a song of the list.
function Songs:IsTouched()
  local touch = Host.EventCamera.currentTouch
  return touch and touch.pressed and touch.pressed.transform.parent == self.rows.transform
end

function Songs:Want(text)
  self.wanted = strings.Trim(text)
  self:Find(false)
end

--- Finds the songs for the search and the level. While the player types, `flies` is false: the rows are there at once.
function Songs:Find(flies)
  self.component:Unschedule 'more'  -- both were for the last list
  self.component:Unschedule 'see'
  self.found, self.flies = {}, flies
  local wanted = strings.ToLower(self.wanted)
  local isHere = false  -- whether any level has such a song
  for _, song in ipairs(self.all) do
    local named = strings.ToLower(song.Title .. ' ' .. song.Singer):find(wanted, 1, true)
    isHere = isHere or named
    if named and (self.level == 0 or song.Level == self.level) then table.insert(self.found, song) end
  end
  if wanted ~= '' and #self.found == 1 then self:Choose(self.found[1]) end
  self:Offer(more)
  self.rows.reset, self.pages.scrollValue = true, 0
  self.tip:OnDragPanelFinished()
  self:Get('Middle/Nothing', Host.UILabel).MsgId = isHere and says.notAtThisLevel or says.notFound
  self.transform:Find 'Middle/Nothing'.sceneObject:SetActive(#self.found == 0)
end

--- Makes the list `count` songs long, if that many were found.
function Songs:Offer(count)
  count = math.min(count, #self.found)
  self.rows.maxItemSize = count
  self.tip.CanWaiting = count < #self.found
  self.pages.barSize = math.ceil(count / page)
end

function Songs:ShowMore()
  self:Offer(self.rows.maxItemSize + more)
  self.tip:OnDataLoadFinished(self.list)
  self.component:RunOnce('see', function() self.rows:MoveIndex(true) end, 0.5, true)
end

function Songs:Fill(row, place)
  local song = self.found[place + 1]
  row.name = tostring(place)
  local body = row.transform:Find 'Body'
  show(body, song, 400)
  self:ShowLength(row)
  self:Mark(row)
end

function Songs:ShowLength(row)
  local song = self:SongOf(row)
  if not song then return end  -- the row is left over from another search
  self:Measure(song.Music)
  row.transform:Find 'Body/Length'.sceneObject:GetComponent(Host.UILabel).text = length(song)
end

function Songs:SongOf(row) return self.found[tonumber(row.name) + 1] end

function Songs:Mark(row)
  local song = self:SongOf(row)  -- nil while the row is left over from another search
  row.transform:Find 'Body/Chosen'.sceneObject:SetActive(song ~= nil and song.Id == self.song.Id)
end

function Songs:Choose(song, tellsMore)
  self.song, self.tellsMore = song, tellsMore
  self:Measure(song.Music)
  if song.Id ~= DanceStage.song.wanted.Id then DanceStage.song:Choose(song) end
  show(self.card, song, 270)
  self:Write('Middle/Chosen/Title', song.Title:gsub(' ', '\n', 1), 270)
  local details = texts:GetMessageTxt(tellsMore and says.details or says.holdForMore)
  if tellsMore then details = details:format(song.Beats, length(song), song.Id) end
  self.card:Find 'Details'.sceneObject:GetComponent(Host.UILabel).text = details
  for i = 0, #self.rows.m_lstItems - 1 do self:Mark(self.rows.m_lstItems[i]) end
end
