-- Lets dancers come onto the stage from its side, and leave it again.
DancerTrack, DancerWalk, DancerMixer = Class(), Class(StoredClip 'DancerWalk'), Class()

function DancerMixer:ProcessFrame(_, _, _, dancer, walks)
  if not dancer then return end
  self.dancer, self.place = dancer, self.place or dancer.localPosition
  local away = 0
  for i = 0, walks:GetListCount() - 1 do
    away = away + walks:GetInputWeight(i) * walks:GetLuaClipData(i).Away
  end
  dancer.localPosition = Vector3(self.place.x + away, self.place.y, self.place.z)
end

function DancerMixer:OnPlayableDestroy()
  if LuaTransformUtility.IsNull(self.dancer) == 0 then self.dancer.localPosition = self.place end
end
