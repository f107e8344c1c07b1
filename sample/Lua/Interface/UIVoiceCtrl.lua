-- A voice message. The longer it lasts, the wider its bubble. A wave moves while it plays, and another tap stops it.
UIVoiceCtrl = Class(Mono)

local still, wide = Vector3(28, 28, 1), Vector3(28, 40, 1)

function UIVoiceCtrl.Width(voice)
  local class = Host.UIVoiceCtrl
  return math.min(class.MIN_VOICE_CTRL_LEN + voice.speakerData.TimeLen * 10, class.MAX_VOICE_CTRL_LEN)
end

function UIVoiceCtrl:Start()
  local width = UIVoiceCtrl.Width(self.component)
  self.wave = self.transform:Find 'Wave'
  self.wave.localPosition = Vector3(28 - width / 2, 0, 0)
  local text = self.transform:Find 'Length'
  text.localPosition = Vector3(width / 2 - 16, 2, 0)
  text.sceneObject:GetComponent(Host.UILabel).text = string.format('%.0f″', self.component.speakerData.TimeLen)
  self.object:GetComponent(Host.BoxCollider).size = Vector3(width, 40, 0)
end

function UIVoiceCtrl:OnClickSound()
  if self.isWanted then return SoundRecord.instance:StopPlaying() end
  self.isWanted = true
  SoundRecord.instance.component:PlayRecordSound(self.component.speakerData.SoundNameKey, function()
    Host.TweenScale.Begin(self.wave.sceneObject, 0.25, still, wide).style = Host.UITweener.Style.PingPong
  end, function()
    self.isWanted = false
    Host.TweenScale.Begin(self.wave.sceneObject, 0.1, still).style = Host.UITweener.Style.Once
  end)
end

function UIVoiceCtrl:OnDisable()
  if self.isWanted then SoundRecord.instance:StopPlaying() end
end
