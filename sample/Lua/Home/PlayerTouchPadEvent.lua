-- Walks the player's avatar: as the joystick points, or straight to where the ground is tapped. The client turns such a tap
-- into a direction and a time.
PlayerTouchPadEvent = Class(Mono)
ControlPlayer = Class(Mono)  -- the avatar itself: only the client uses it

local Walker = Host.PlayerTouchPadEvent
local State = Walker.EMovingState
local idle, walk = 8, 10  -- the dancer's numbers for these moves
local ground, players = 1 << 0, 1 << 8  -- layers

Host.replace(Walker, 'PlayIdleAnimation', function(walker) walker.luaClass.dancer.luaClass:Act(idle) end)
Host.replace(Walker, 'PlayMoveAnimation', function(walker) walker.luaClass.dancer.luaClass:Act(walk) end)
Host.replace(Walker, 'On_JoystickMove', function(walker, move)
  if move.name == Walker.JoystickObjName then walker.luaClass:Steer(move.axis) end
end)

function PlayerTouchPadEvent:Awake()
  local walker = self.component
  self.mesh, self.body = self.transform:Find 'Mesh', self.transform:Find 'Mesh/Body'
  self.dancer, self.facing = self.body.sceneObject:GetComponent(Host.DancePlayer), 0
  walker.m_DancePlayer = self.object:GetComponent(Host.ControlPlayer)
  walker.m_Character = self.object:GetComponent(Host.CharacterController)
  walker.m_PlayerJoystick = self.joystick:GetComponent(Host.Joystick)
  walker.m_CachedTransform, walker.m_ChildMeshTransform = self.transform, self.mesh
  walker.m_iPlayerLayerMask = players
  self:Heed(true)
  walker:SetClickGroundEffectPrefab(self.marker)
end

--- Sets whether taps on the ground count.
function PlayerTouchPadEvent:Heed(taps) self.component.m_iWalkLayerMask = taps and ground or 0 end
function PlayerTouchPadEvent:Wear(outfit)
  self.dancer.luaClass:Wear(outfit)
  self:Rest()
end
function PlayerTouchPadEvent:Rest() self.component:StopMove(true) end

--- Walks as the joystick points. Up is away from the camera.
function PlayerTouchPadEvent:Steer(axis)
  local walker, length = self.component, math.sqrt(axis.x ^ 2 + axis.y ^ 2)
  if length < 0.15 then
    if walker:IsMoving() then self:Rest() end
    return
  end
  if walker.m_MovingState ~= State.JoystickMove then
    walker.m_MovingState = State.JoystickMove
    walker:EnableCharacter(true)
    walker:PlayMoveAnimation()
  end
  local way = math.atan(axis.x, axis.y) + math.rad(Host.Camera.main.transform.eulerAngles.y)
  local speed = walker.m_PlayerJoystick.speed.x
  self.way = Vector3(speed * math.sin(way), -walker.ClickMoveGravity, speed * math.cos(way))
  self.mesh.localEulerAngles = Vector3(0, math.deg(way) + 180, 0)
end

function PlayerTouchPadEvent:Step(delta)
  local walker = self.component
  self:Turn(delta)
  if walker.m_MovingState == State.JoystickMove then
    self:Walk(self.way, delta)
  elseif walker.m_MovingState == State.ClickMove then
    local time = math.min(delta, walker.m_fClickMoveTime)
    walker.m_fClickMoveTime = walker.m_fClickMoveTime - time
    if not self:Walk(walker.m_ClickMoveDelta, time) or walker.m_fClickMoveTime <= 0 then self:Rest() end
  end
end

--- Walks for `time` seconds, and returns whether the way was free.
function PlayerTouchPadEvent:Walk(way, time)
  local from = self.transform.position
  self.component.m_Character:Move(Vector3(way.x * time, way.y * time, way.z * time))
  local to, wanted = self.transform.position, math.sqrt(way.x ^ 2 + way.z ^ 2) * time
  return math.sqrt((to.x - from.x) ^ 2 + (to.z - from.z) ^ 2) >= 0.2 * wanted
end

--- The client turns the mesh at once, and the body follows gradually.
function PlayerTouchPadEvent:Turn(delta)
  local wanted = self.mesh.localEulerAngles.y
  local left = (wanted - self.facing + 180) % 360 - 180
  self.facing = self.facing + left * (1 - math.exp(-12 * delta))
  self.body.localEulerAngles = Vector3(0, self.facing - wanted + 180, 0)
end
