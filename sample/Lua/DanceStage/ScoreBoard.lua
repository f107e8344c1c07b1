-- A round: the countdown, the song, and then the prizes. While the players dance, this screen says how well they do.
ScoreBoard = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.DanceStage.Choices'
local wordTime = 0.4  -- seconds
local coinsForHit = 5
local huge, large, usual = Vector3(2, 2, 1), Vector3(1.3, 1.3, 1), Vector3(1, 1, 1)
local drop = Host.AnimationCurve {Vector4(0, 0, 0, 5), Vector4(0.4, 1, 0, 0), Vector4(1, 1, 0, 0)}

function ScoreBoard:Awake()
  Screen.Awake(self)
  self.number, self.word = self:Get('Right/Combo/Count/Number', Host.UILabel), self:Get('Left/Word', Host.UILabel)
  self.combo, self.counter = self.transform:Find('Right/Combo').sceneObject, self.transform:Find('Right/Combo/Count').sceneObject
  self.progress, self.pause = self:Get('Top/Progress', Host.FilledSprite), self:Get('TopRight/Pause/Icon', Host.Sprite)
  self.countdown = self:Get('Middle/Countdown/Number', Host.UICountdown)

  self.clearWord = function() self.word.text = '' end
  Host.EventMgr.Instance:RegisterEvent(EEventType.ShowSyncTargetJudgeWord, function() self:CountHit() end)
  MonoToScript.functions['Show.Dance'] = function() self:Dance() end
  MonoToScript.functions['Show.Pause'] = function() self:Pause(not DanceStage.song.paused) end
  MonoToScript.functions['Show.Home'] = function() self:ChangeTo 'Lobby' end
end

function ScoreBoard:OnEnable()
  Screen.OnEnable(self)
  DanceStage.song:WriteTitle(self:Get('Top/Title', Host.UILabel), true)
  self.count, self.dances = 0, false
  self.number.text, self.word.text, self.progress.fillAmount = '0', '', 0
  self.combo:SetActive(false)
  DanceStage.song:Restart(0)  -- the dancers warm up without music
  self:Pause(false)
  self:CountDown()
end

--- Each number drops to its size. After the last one comes the dance.
function ScoreBoard:CountDown()
  local countdown = self.countdown
  countdown:Play()
  local tween = Host.TweenScale.Begin(countdown.transform.parent.sceneObject, countdown.Speed, countdown.Delay, huge, usual)
  tween.style, tween.animationCurve = Host.UITweener.Style.Loop, drop
end

--- The song itself, up to `Finish`.
function ScoreBoard:Dance()
  DanceStage.song:Restart(1)
  self.lanes:SetActive(true)
  self.combo:SetActive(choices.combo)
  self.dances = true
end

function ScoreBoard:Finish()
  Prizes.coins = self.count * coinsForHit
  self:ChangeTo 'Prizes'
end

function ScoreBoard:ChangeTo(name)
  self.countdown:Break()
  self.dances = false
  self.lanes:SetActive(false)
  Screen.ChangeTo(self, name)
end

function ScoreBoard:Pause(paused)
  DanceStage.song:Pause(paused)
  self.countdown:Pause(paused)
  self.pause.spriteName = paused and 'play' or 'pause'
end

function ScoreBoard:CountHit()
  self.count = self.count + 1
  self.number.text = tostring(self.count)
  Host.TweenScale.Begin(self.counter, 0.15, large, usual)
  self.word.text = texts:GetMessageTxt(self.count % 8 == 0 and 4 or 3)
  self.component:Unschedule 'word'
  self.component:RunOnce('word', self.clearWord, wordTime, true)
end

function ScoreBoard:Update()
  Screen.Update(self)
  if not self.dances then return end
  local song = DanceStage.song
  self.progress.fillAmount = song.beat / song.chart.length
  if song.beat >= song.chart.length then self:Finish() end
end
