-- Moves the stage's camera to one of its views, between the shows and in films:
--
--   StageCamera.Show 'Near'
StageCamera = Class(Mono)

local views = {
  Front = {Vector3(0, 3.1, -7.9), Vector3(13, 0, 0)},
  Side = {Vector3(-3.6, 2.6, -5.2), Vector3(9, 24, 0)},
  Near = {Vector3(2.7, 0.9, -2.7), Vector3(-11, -27, 0)},
  Film = {Vector3(0, 1.9, -6.4), Vector3(5, 0, 0)},
  Beside = {Vector3(2.1, 2.3, -4.8), Vector3(7, 0, 0)},  -- leaves the right side free
}
local camera

function StageCamera:Awake() camera = self end

function StageCamera.Show(name)
  local place, turn = table.unpack(views[name])
  Host.TweenPosition.Begin(camera.object, 0.8, place).IgnoreZ = false
  Host.TweenRotation.Begin(camera.object, 0.8, camera.transform.localEulerAngles, turn, true)
end
