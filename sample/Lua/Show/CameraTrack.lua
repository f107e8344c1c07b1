-- Cuts between shots, and blends two of them where they overlap. While there is no shot, CameraAutoControl has the camera.
CameraTrack, CameraShot, CameraMixer = Class(), Class(StoredClip 'CameraShot'), Class()

function CameraMixer:ProcessFrame(_, _, _, camera, shots)
  local x, y, z, tilt, turn, whole = 0, 0, 0, 0, 0, 0
  for i = 0, shots:GetListCount() - 1 do
    local shot, part = shots:GetLuaClipData(i), shots:GetInputWeight(i)
    x, y, z = x + part * shot.X, y + part * shot.Y, z + part * shot.Z
    tilt, turn, whole = tilt + part * shot.Tilt, turn + part * shot.Turn, whole + part
  end
  if not camera then return end
  self.camera, self.place, self.turn = camera, self.place or camera.localPosition, self.turn or camera.localEulerAngles
  if whole == 0 then return CameraAutoControl.instance:Take(camera) end
  CameraAutoControl.instance:Release()
  camera.localPosition = Vector3(x / whole, y / whole, z / whole)
  camera.localEulerAngles = Vector3(tilt / whole, turn / whole, 0)
end

function CameraMixer:OnPlayableDestroy()
  if LuaTransformUtility.IsNull(self.camera) ~= 0 then return end
  CameraAutoControl.instance:Release()
  self.camera.localPosition, self.camera.localEulerAngles = self.place, self.turn
end
