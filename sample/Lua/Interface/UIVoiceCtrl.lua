-- A voice message. Its bubble is as long as it lasts, and waves while it plays. The music is quiet meanwhile.
UIVoiceCtrl = Class(Mono)

local Sound = Host.SoundTools
local story = Sound.EMusicVolumeType.PlayStory
local still, wide = Vector3(28, 28, 1), Vector3(28, 40, 1)

function UIVoiceCtrl.Width(voice)
  local class = Host.UIVoiceCtrl
  return math.min(class.MIN_VOICE_CTRL_LEN + voice.speakerData.TimeLen * 10, class.MAX_VOICE_CTRL_LEN)
end

function UIVoiceCtrl:Start()
  local width = UIVoiceCtrl.Width(self.component)
  self.time, self.wave = self.component.speakerData.TimeLen, self.transform:Find 'Wave'
  self.wave.localPosition = Vector3(28 - width / 2, 0, 0)
  local text = self.transform:Find 'Length'
  text.localPosition = Vector3(width / 2 - 16, 2, 0)
  text.sceneObject:GetComponent(Host.UILabel).text = string.format('%.0f″', self.time)
  self.object:GetComponent(Host.BoxCollider).size = Vector3(width, 40, 0)
end

function UIVoiceCtrl:OnClickSound()
  local tween = Host.TweenScale.Begin(self.wave.sceneObject, 0.25, still, wide)
  tween.style, tween.loopTimes = Host.UITweener.Style.LoopTimes, math.floor(self.time / 0.25)
  if not self.plays then Sound.TweenMusicVolume(story, true) end
  self.plays = true
  tween.onFinished = function() self:End() end
end

function UIVoiceCtrl:End()
  if not self.plays then return end
  self.plays = false
  Sound.TweenMusicVolume(story, false, false)
end
function UIVoiceCtrl:OnDisable() self:End() end
