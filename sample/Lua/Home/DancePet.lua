-- The player's pet hops after the avatar, and is glad to be stroked.
DancePet = Class(Mono)

local near, far = 1.1, 1.9  -- how far from the avatar it stops, and starts to follow
local fastest = 3.2

function DancePet:Awake()
  self.body, self.head, self.tail = self.transform:Find 'Body', self.transform:Find 'Body/Head', self.transform:Find 'Body/Tail'
  self.feet = self.object:GetComponent(Host.CharacterController)
  self.stars = self.transform:Find 'Joy'.sceneObject:GetComponent(Host.ParticleSystem)
  self.time, self.joy, self.runs = 0, 0, false
end

function DancePet:Enjoy()
  self.joy = 1
  self.stars:Restart()
end

function DancePet:Step(delta)
  local to, at = self.friend.transform.position, self.transform.position
  local x, z = to.x - at.x, to.z - at.z
  local away = math.sqrt(x * x + z * z)
  self.runs = away > (self.runs and near or far)
  self.time, self.joy = self.time + delta, math.max(0, self.joy - delta)
  if self.runs then
    local speed = math.min(fastest, 1.3 * away) / away
    self.feet:Move(Vector3(x * speed * delta, -delta, z * speed * delta))
  end
  if away > 0.01 then self:Face(math.deg(math.atan(x, z)), delta) end
  self:Play()
end

function DancePet:Face(wanted, delta)
  local now = self.transform.localEulerAngles.y
  local left = (wanted - now + 180) % 360 - 180
  self.transform.localEulerAngles = Vector3(0, now + left * (1 - math.exp(-8 * delta)), 0)
end

--- Poses the pet for the current time.
function DancePet:Play()
  local time, glad = self.time, math.sin(math.pi * self.joy)
  local hop = self.runs and math.abs(math.sin(time * 10)) or 0
  self.body.localPosition = Vector3(0, 0.14 * hop + 0.5 * glad, 0)
  self.body.localEulerAngles = Vector3(self.runs and 12 * math.cos(time * 20) or 0, 360 * self.joy, 0)
  self.head.localEulerAngles = Vector3(self.runs and 0 or -14, 0, 9 * math.sin(time * 1.3))
  self.tail.localEulerAngles = Vector3(0, 0, 26 * math.sin(time * (self.runs and 14 or 4)))
end
