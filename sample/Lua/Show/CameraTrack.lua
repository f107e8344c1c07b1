-- Cuts between shots, and moves the camera where two of them meet.
CameraTrack, CameraShot, CameraMixer = Class(), Class(StoredClip 'CameraShot'), Class()

function CameraMixer:ProcessFrame(_, _, _, camera, shots)
  local x, y, z, tilt, turn, whole = 0, 0, 0, 0, 0, 0
  for i = 0, shots:GetListCount() - 1 do
    local shot, part = shots:GetLuaClipData(i), shots:GetInputWeight(i)
    x, y, z = x + part * shot.X, y + part * shot.Y, z + part * shot.Z
    tilt, turn, whole = tilt + part * shot.Tilt, turn + part * shot.Turn, whole + part
  end
  if not camera or whole == 0 then return end
  camera.localPosition = Vector3(x / whole, y / whole, z / whole)
  camera.localEulerAngles = Vector3(tilt / whole, turn / whole, 0)
end
