-- Everything that is written on the screen.
ScoreBoard = Class(Mono)

local texts, tables = require 'Lua.Loader.DataLoader', require 'Lua.Loader.Tables'
local release = require 'Lua.DanceStage.Release'
local wordFrames = 24

function ScoreBoard:Awake()
  local function part(name, class) return self.transform:Find(name).sceneObject:GetComponent(class) end
  self.combo, self.word = part('Combo', Host.Label), part('Word', Host.Label)
  self.progress = part('Progress', Host.Slider)
  tables.Open('Song', function(song)
    local row = song(DanceStage.song.chart.id)
    part('Title', Host.Label).text = row.Title .. ' · ' .. row.Singer
  end)
  part('Build', Host.Label).text = release.name

  self.count = 0
  self.clearWord = function() self.word.text = '' end
  Host.EventMgr.Instance:RegisterEvent(EEventType.ShowSyncTargetJudgeWord, function() self:CountHit() end)

  local caption = part('Pause/Caption', Host.Label)
  part('Pause', Host.Button):add_clicked(function()
    DanceStage.song:Pause(not DanceStage.song.paused)
    caption.text = texts:GetMessageTxt(DanceStage.song.paused and 6 or 5)
  end)
end

function ScoreBoard:CountHit()
  self.count = self.count + 1
  self.combo.text = self.count .. '\n' .. texts:GetMessageTxt(2)
  self.word.text = texts:GetMessageTxt(self.count % 8 == 0 and 4 or 3)
  Host.MainLoopScript.AddNextFrameCallHandler(self.clearWord, nil, wordFrames, true)
end

function ScoreBoard:Update()
  local song = DanceStage.song
  self.progress.value = math.max(0, song.beat) % song.chart.length / song.chart.length
end
