-- A round: the countdown, the song with its notes, and then the result. While the players dance, this screen says how well
-- they do.
ScoreBoard = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.Loader.Choices'
local huge, large, usual = Vector3(2, 2, 1), Vector3(1.3, 1.3, 1), Vector3(1, 1, 1)
local watch, paused = 102, 107
local drop = Host.AnimationCurve {Vector4(0, 0, 0, 2), Vector4(1, 1, 0, 0)}

function ScoreBoard:Awake()
  Screen.Awake(self)
  self.number, self.section = self:Get('TopLeft/Combo/Count/Number', Host.UILabel), self:Get('Middle/Section/Name', Host.UILabel)
  local combo = self.transform:Find 'TopLeft/Combo'
  self.combo, self.counter = combo.sceneObject, combo:Find('Count').sceneObject
  self.progress, self.pause = self:Get('Top/Progress', Host.FilledSprite), self:Get('TopRight/Pause/Icon', Host.Sprite)
  self.countdown = self:Get('Middle/Countdown/Number', Host.UICountdown)

  MonoToScript.functions['Show.Pause'] = function() self:Pause(not DanceStage.song.paused) end
  MonoToScript.functions['Show.Home'] = function() self:ChangeTo 'Lobby' end
end

function ScoreBoard:Start()
  self.notes = self:Get('Middle/Notes', Host.LuaBehaviourAll).luaClass
  self.show = self.stageShow:GetComponent(Host.LuaBehaviour).luaClass
end

function ScoreBoard:OnEnable()
  Screen.OnEnable(self)
  self:Write('Top/Title', DanceStage.song:Title(true), 590)
  self.number.text, self.section.text, self.progress.fillAmount = '0', '', 0
  self.combo:SetActive(false)
end

--- Starts the countdown, which ends when the music begins. The first notes come before that. After a pause it starts over.
function ScoreBoard:Begin()
  local countdown, song = self.countdown, DanceStage.song
  self.rests = false
  StageCamera.Show 'Front'
  song:Restart(1, countdown.Delay + countdown.Countdown * countdown.Speed)
  self.notes:Begin(song.chart, function(judge) self:ShowCombo(judge.combo) end)
  self:ShowPause(false)
  countdown:Play()
end

--- Lets each number of the countdown start large and shrink to its size.
function ScoreBoard:LateUpdate()
  local number = self.countdown.Label.text
  if number == self.counted then return end
  self.counted = number
  local place = self.countdown.transform.parent
  place.localScale = huge
  Host.TweenScale.Begin(place.sceneObject, 0.3, huge, usual).animationCurve = drop
end

--- Called when the song's music begins.
function ScoreBoard:Dance()
  self.countdown:Break()  -- with slow frames the last number is still there
  self.combo:SetActive(choices.combo)
  self.endShow = self.show:Play(DanceStage.song)
  Balances.BeginDance()
end

function ScoreBoard:Finish()
  Result.judge = self.notes.judge
  Result.judge:Advance(math.huge)
  self:ChangeTo 'Result'
  DanceStage.song:End()
  StageCamera.Show 'Beside'
end

function ScoreBoard:ChangeTo(name)
  if self.leaves then return end
  self.countdown:Break()
  if self.endShow then self.endShow() end
  self.endShow = nil
  self.notes:Clear()
  Screen.ChangeTo(self, name)
end

function ScoreBoard:Pause(paused)
  if self.leaves then return end
  DanceStage.song:Pause(paused)
  self:ShowPause(paused)
end
--- Pauses the round with the song, or continues it. The song waits for the player in a pause, and while he is away.
function ScoreBoard:Rest(rests)
  if not rests and not self.endShow then return self:Begin() end
  self.rests, self.notes.judge.rests = rests, rests
  self.countdown:Pause(rests)
  if self.endShow then self.show:Pause(rests) end
end
function ScoreBoard:ShowPause(paused) self.pause.spriteName = paused and 'play' or 'pause' end

function ScoreBoard:ShowCombo(combo)
  self.number.text = tostring(combo)
  if combo > 0 then Host.TweenScale.Begin(self.counter, 0.15, combo % 10 == 0 and huge or large, usual) end
end

--- Tells the players that the song is paused, or that they can only watch for a while.
function ScoreBoard:ShowSection()
  local song = DanceStage.song
  local says = song.paused and paused or self.endShow and song:Section().rests and watch or 0
  local text = texts:GetMessageTxt(says)
  if text == self.section.text then return end
  self.section.text = text
  Host.TweenScale.Begin(self.section.transform.parent.sceneObject, 0.3, huge, usual)
end

function ScoreBoard:Update()
  if self.opens then self:Begin() end  -- with the first frame, when all parts are there
  Screen.Update(self)
  if self.leaves then return end
  local song = DanceStage.song
  local rests = song:Rests()
  if rests ~= self.rests then self:Rest(rests) end
  self:ShowSection()
  if rests or not song.heard then return end
  if not self.endShow then self:Dance() end
  self.progress.fillAmount = song.beat / song.chart.length
  if song.beat >= song.chart.length then self:Finish() end
end
