-- What is written on the screen while the players dance.
ScoreBoard = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.DanceStage.Choices'
local wordTime = 0.4  -- seconds
local large, usual = Vector3(1.3, 1.3, 1), Vector3(1, 1, 1)

function ScoreBoard:Awake()
  Screen.Awake(self)
  self.combo, self.word = self:Get('Right/Count/Combo', Host.UILabel), self:Get('Left/Word', Host.UILabel)
  self.counter = self.transform:Find('Right/Count').sceneObject
  self.progress, self.pause = self:Get('Top/Progress', Host.FilledSprite), self:Get('TopRight/Pause/Icon', Host.Sprite)

  self.clearWord = function() self.word.text = '' end
  Host.EventMgr.Instance:RegisterEvent(EEventType.ShowSyncTargetJudgeWord, function() self:CountHit() end)
  MonoToScript.functions['Show.Pause'] = function() self:Pause(not DanceStage.song.paused) end
  MonoToScript.functions['Show.Home'] = function()
    self.lanes:SetActive(false)
    self:ChangeTo 'Lobby'
  end
end

function ScoreBoard:OnEnable()
  Screen.OnEnable(self)
  DanceStage.song:WriteTitle(self:Get('Top/Title', Host.UILabel))
  self.count = 0
  self.combo.text, self.word.text = choices.combo and '0' or '', ''
  DanceStage.song:Restart(1)
  self.lanes:SetActive(true)
  self:Pause(false)
end

function ScoreBoard:Pause(paused)
  DanceStage.song:Pause(paused)
  self.pause.spriteName = paused and 'play' or 'pause'
end

function ScoreBoard:CountHit()
  self.count = self.count + 1
  self.combo.text = choices.combo and tostring(self.count) or ''
  Host.TweenScale.Begin(self.counter, 0.15, large, usual)
  self.word.text = texts:GetMessageTxt(self.count % 8 == 0 and 4 or 3)
  self.component:Unschedule 'word'
  self.component:RunOnce('word', self.clearWord, wordTime, true)
end

function ScoreBoard:Update()
  Screen.Update(self)
  local song = DanceStage.song
  self.progress.fillAmount = math.max(0, song.beat) % song.chart.length / song.chart.length
end
