-- Chooses the colours of the stage, and how bright it is.
LightTrack, LightMood, LightMixer = Class(), Class(StoredClip 'LightMood'), Class()

function LightMixer:ProcessFrame(_, _, _, lights, moods)
  local stage = lights and lights.sceneObject:GetComponent(Host.LuaBehaviourAll).luaClass
  if not stage then return end
  if not self.stage then self.stage, self.colors, self.brightness = stage, stage.colors, stage.brightness end
  stage.brightness = 0
  for i = 0, moods:GetListCount() - 1 do
    local mood, part = moods:GetLuaClipData(i), moods:GetInputWeight(i)
    stage.brightness = stage.brightness + part * mood.Brightness
    if part >= 0.5 then stage.colors = mood.Colors end
  end
end

--- Restores the colours and the brightness that the stage had before the show.
function LightMixer:OnPlayableDestroy()
  if self.stage then self.stage.colors, self.stage.brightness = self.colors, self.brightness end
end
