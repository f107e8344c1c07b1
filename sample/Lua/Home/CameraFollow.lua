-- The island's camera, which circles the avatar. Swipes turn it, and two fingers zoom. When a lamp is touched, the camera flies
-- along the lamp's path, and circles on from its end.
CameraFollow, CameraTouchRotation, CameraTwoFingerScale = Class(Mono), Class(Mono), Class(Mono)

Host.replace(Host.CameraFollow, {})  -- replaces nothing, but gives access to UpdatePosition

local walls, nearest = 1 << 3, 1.4  -- a layer, and how near the camera comes

local function between(low, value, high) return math.max(low, math.min(high, value)) end

function CameraFollow:Awake()
  self.component:SetFollowTarget(self.friend)
  self.distance = self.component.Distance
end

function CameraFollow:Step(delta)
  if self.landed then return end
  local follow = self.component
  follow.Distance = follow.Distance + (self:Room() - follow.Distance) * (1 - math.exp(-6 * delta))
  follow:UpdatePosition()
end

--- Returns how far the camera can be from the avatar before a wall or a tree is in its way.
function CameraFollow:Room()
  local from, to = self.friend.transform.position, self.transform.position
  local blocked, hit = LuaEngineUtility.RaycastOutHitInfo(
    from.x, from.y, from.z, to.x - from.x, to.y - from.y, to.z - from.z, self.distance, walls)
  return blocked and math.max(nearest, hit.distance - 0.3) or self.distance
end

--- Converts pixels to those of a display 720 pixels high. The avatar is always in the middle, so its y is half the real height.
function CameraFollow:Measure(pixels)
  local middle = self.object:GetComponent(Host.Camera):WorldToScreen(self.friend.transform.position)
  return pixels * 360 / middle.y
end

function CameraFollow:Fly(event, landed)
  if self.landed then return end
  self.landed = landed
  event.MainCamera = self.object
  event:Play(function() self:Land() end)
end
function CameraFollow:Land()
  if not self.landed then return end
  Host.Flights.Stop(self.object)
  self.landed()
  self.landed = nil
  local follow, from, to = self.component, self.friend.transform.position, self.transform.position
  local x, y, z = to.x - from.x, to.y - from.y, to.z - from.z
  follow.Distance = math.sqrt(x * x + y * y + z * z)
  follow.RollAngle, follow.RotAngle = math.deg(math.atan(z, x)), math.deg(math.asin(y / follow.Distance))
end

-- ---- fingers

Host.replace(Host.CameraTouchRotation, 'On_Swipe', function(rotation, swipe) rotation.luaClass:Turn(swipe.delta) end)

function CameraTouchRotation:Turn(way)
  local limits, follow = self.component, self.object:GetComponent(Host.CameraFollow)
  local degrees = limits.Speed * follow.luaClass:Measure(1)
  follow.RollAngle = follow.RollAngle - way.x * degrees
  follow.RotAngle = between(limits.AngleDownLimit, follow.RotAngle - way.y * degrees, limits.AngleUpLimit)
end

function CameraTwoFingerScale:On_PinchIn() self:Zoom(1) end
function CameraTwoFingerScale:On_PinchOut() self:Zoom(-1) end
function CameraTwoFingerScale:Zoom(way)
  local limits, camera = self.component, self.object:GetComponent(Host.CameraFollow).luaClass
  local more = way * limits.ScaleSpeed * camera:Measure(Host.Gestures.currentGesture.pinch)
  camera.distance = between(-limits.NearDistance, camera.distance + more, -limits.FarDistance)
end
