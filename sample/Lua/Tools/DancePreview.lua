-- Stands in for the authors' tool that the dance preview works with. It writes a song's dances into the preview's folder, and
-- then in every frame a line with the current time. The preview's player needs nothing else: see dance_editor_script.h.
DancePreview = Class(Mono)

require 'Lua.DanceStage.Dancer'
local charts = require 'Lua.DanceStage.Chart'
local tables = require 'Lua.Loader.Tables'
local folder = Host.GlobalValue.GetRunDataPath():match('.*/') .. 'EditerData/DanceData/'

-- The moves, as charts number them. Some are danced face to face. In songs that are sung, `hand` holds the microphone: 1 is the
-- left one, 2 the right one.
local moves = {
  {name = 'groove', hand = 2}, {name = 'wave', hand = 1}, {name = 'reach'}, {name = 'clap', facing = true}, {name = 'turn'},
  {name = 'kick', hand = 2}, {name = 'finale'},
}
local microphones = {[135] = 'singleft', [136] = 'singright'}
local sung = {citylights = true}

local function milliseconds(seconds) return math.floor(seconds * 1000 + 0.5) end
local function write(name, content) Host.FileIO.Instance:WriteToFile(folder .. name, content) end

local function writeRows(name, list, field, rows)
  list[field] = rows
  write(name, Host.ClientThriftSerialize.Serialize(list))
end
local function animation(id, male, female, hand)
  local row = Host.CommonAnimList()
  row.M_wId, row.M_szMale, row.M_szFemale, row.MicHand = id, male, female, hand
  return row
end

--- The dancers look as they do on the stage, and have a microphone in each hand.
local function dress(object, outfit, ending)
  local dancer = Dancer()
  dancer.object, dancer.transform, dancer.outfit = object, object.transform, outfit
  dancer:Awake()
  for side, arm in pairs {L = 'LeftArm', R = 'RightArm'} do
    local microphone = dancer.transform:Find('MIC_' .. side .. ending)
    local place, turn = microphone.localPosition, microphone.localRotation
    LuaTransformUtility.SetParent(microphone, dancer.transform:Find('Hips/Chest/' .. arm .. '/Forearm'))
    microphone.localPosition, microphone.localRotation = place, turn
  end
  return dancer
end

function DancePreview:Awake()
  dress(self.boy, 'Sky', '_MALE'):LookLikeBoy(true)
  dress(self.girl, 'Rose', '_FEMALE')

  Host.FileIO.Instance:CheckOrCreateDirectory(folder)
  local animations = {}
  for id, move in ipairs(moves) do
    table.insert(animations, animation(id, 'playerpkg_b_' .. move.name, 'playerpkg_g_' .. move.name, move.hand or 0))
  end
  for id, name in pairs(microphones) do table.insert(animations, animation(id, name, name, 0)) end
  writeRows('ActionList_TxtPKG.bytes', Host.CommonAnimListArray(), 'VCommonAnimList', animations)

  tables.Open('Song', function(rows, numbers)
    self.songs = {}  -- one for each piece of music, as songs that share it have the same dances
    local list, offered = {}, {}
    for _, number in ipairs(numbers) do
      local song = rows(number)
      if not offered[song.Music] then
        local line = Host.MusicListTabLine()
        line.M_wId, line.PlayType = song.Id, sung[song.Music] and 1 or 0
        table.insert(list, line)
        table.insert(self.songs, song)
        offered[song.Music] = true
      end
    end
    writeRows('MusicList_TxtPKG.bytes', Host.MusicListTabLineArray(), 'VMusicListTabLine', list)
    self:Choose(1)
  end)
end

function DancePreview:Start()
  self.line, self.time, self.paused = 0, 0, false
  MonoToScript.functions['DancePreview.Play'] = function() self:Pause(not self.paused) end
  MonoToScript.functions['DancePreview.Song'] = function() self:Choose(self.wanted % #self.songs + 1) end
end

--- A song without a chart can be skipped: the next tap leads to the one after it.
function DancePreview:Choose(number)
  local song = self.songs[number]
  self.wanted = number
  charts.Open(song.Music, function(chart)
    if self.wanted ~= number then return end
    self.song, self.length = number, chart.length * 60 / chart.beatsPerMinute
    write('DynamicMusicData_TxtPKG.txt', self:Dances(song, chart))
    self:Get('Bottom/Title', Host.UILabel).text = song.Title
    if not self.slider then self:Begin() end
    self.time = -1  -- a second before the song, to load its dances
    self:Pause(false)
  end)
end

function DancePreview:Begin()
  self.slider = self:Get('Bottom/Time', Host.ValueSlider)
  Controls.Slider(self, 'Bottom/Time', 0, function(part) self:Seek(part) end)
  self.player:SetActive(true)  -- the preview's player now has files to read
  Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, function(seconds) self:Go(seconds) end)
end

--- The song's dances, as the preview reads them: each is a clip of four beats, which plays as fast as the song needs it.
function DancePreview:Dances(song, chart)
  local dances, clip = {}, 4 * 60 / chart.beatsPerMinute
  for i, move in ipairs(chart.moves) do
    local ends, kind = chart.moves[i + 1] and chart.moves[i + 1].time or self.length, moves[move.id]
    for begins = move.time, ends - clip / 2, clip do
      table.insert(dances, ('<DD><O>%d</O><T>%d</T><I>%d</I><F>%s</F><H>%d</H></DD>'):format(
        milliseconds(begins), milliseconds(clip), move.id, kind.facing or false, kind.hand and 1 or 0))
    end
  end
  return ('<DanceEditorInputDataArray><Mu><In><Id>%d</Id><Lv>%d</Lv><TL>%d</TL></In>%s</Mu></DanceEditorInputDataArray>'):format(
    song.Id, song.Level, milliseconds(self.length), table.concat(dances))
end

function DancePreview:Pause(paused)
  self.paused = paused
  self:Get('Bottom/Play/Icon', Host.Sprite).spriteName = paused and 'play' or 'pause'
end

--- The slider reports every change, even those that playback makes.
function DancePreview:Seek(part)
  if not self.goes then
    self.time = part * self.length
    self:Pause(true)
  end
  self:Get('Bottom/Time/Value', Host.UILabel).text = os.date('!%M:%S', math.max(math.floor(self.time), 0))
end

function DancePreview:Go(seconds)
  for _, part in ipairs {self.transform:Find 'Bottom', self.transform.parent:Find 'TimeLabel'} do
    part.sceneObject:GetComponent(Host.UISelfAlign):DoUpdateAlign()  -- the window may have been resized
  end
  if not self.paused then
    self.time = self.time + seconds
    if self.time > self.length then self.time = 0 end
    self.goes = true
    self.slider.value = math.max(self.time, 0) / self.length
    self.goes = false
  end
  self.line = self.line + 1
  -- A pause before each song ends what the dancers did in the last one.
  local time, pauses = math.max(milliseconds(self.time), 1), self.paused or self.time < 0
  local file = io.open(folder .. 'DanceEditor.ini', 'w')  -- `write` would have the disk store it in every frame
  if file then file:write(('%d\t%d\t%d\t%d'):format(self.line, time, self.song, pauses and 1 or 0)):close() end
end
