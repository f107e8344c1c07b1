-- Moves the camera while the show has no shot for it: it sways around the dancers, in time with the song.
CameraAutoControl = Class(Mono)

function CameraAutoControl:Awake()
  CameraAutoControl.instance, self.sways = self, false
  self.component.targetDefaultPosY = 2.9
end
function CameraAutoControl:OnDestroy() self.sways = false end

function CameraAutoControl:Take(camera)
  if self.sways then return end
  self.sways, self.component.mainCamera = true, camera
  self.component:EnableAutoControl(true)
end
function CameraAutoControl:Release()
  if not self.sways then return end
  self.sways = false
  self.component:EnableAutoControl(false)
end

function CameraAutoControl:Sway()
  local side = math.cos(DanceStage.song.beat * math.pi / 8)
  self.transform.localEulerAngles = Vector3(0, 30 * side, 0)
  self.component.currentDistance = 6.6 - side
end

Host.replace(Host.CameraAutoControl, 'Update', function(pivot) pivot.luaClass:Sway() end)
