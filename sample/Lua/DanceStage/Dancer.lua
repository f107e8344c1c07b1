-- Dances to the song. Its joints are the scene objects below it.
local moves = require 'Lua.DanceStage.Moves'

Dancer = Class(Mono)

local joints = {
  Hips = 'Hips', Chest = 'Hips/Chest', Head = 'Hips/Chest/Head',
  LeftArm = 'Hips/Chest/LeftArm', LeftForearm = 'Hips/Chest/LeftArm/Forearm',
  RightArm = 'Hips/Chest/RightArm', RightForearm = 'Hips/Chest/RightArm/Forearm',
  LeftLeg = 'Hips/LeftLeg', LeftShin = 'Hips/LeftLeg/Shin',
  RightLeg = 'Hips/RightLeg', RightShin = 'Hips/RightLeg/Shin',
}
local routine = {moves.groove, moves.wave, moves.groove, moves.reach}  -- four beats of each
local loose = {0, 0, 0}

-- What the designer can choose; the colours of clothes and hair.
local outfits = {
  Rose = {Color(1, 0.3, 0.6), Color(0.4, 0.25, 0.6)},
  Sky = {Color(0.3, 0.65, 1), Color(0.95, 0.6, 0.35)},
  Lemon = {Color(1, 0.8, 0.25), Color(0.3, 0.3, 0.4)},
}
local clothes = {'Hips/Skirt', 'Hips/LeftLeg/Shin/Shoe', 'Hips/RightLeg/Shin/Shoe'}
local hair = {'Hips/Chest/Head/Hair', 'Hips/Chest/Head/LeftBun', 'Hips/Chest/Head/RightBun'}

function Dancer:Awake()
  self.joints = {}
  for name, path in pairs(joints) do self.joints[name] = self.transform:Find(path) end
  self.height = self.joints.Hips.localPosition.y
  if self.outfit then self:Wear(self.outfit) end
end

function Dancer:Wear(outfit)
  self:Paint(clothes, outfits[outfit][1])
  self:Paint(hair, outfits[outfit][2])
end

function Dancer:Paint(parts, color)
  for _, part in ipairs(parts) do
    self.transform:Find(part).sceneObject:GetComponent(Host.MeshRenderer).material.color = color
  end
end

local function poseAt(beat)
  local move = routine[beat // 4 % #routine + 1]
  return move[beat % #move + 1]
end

function Dancer:Update()
  local beat = DanceStage.song.beat
  local now = math.floor(beat)
  local part = beat - now
  local from, to = poseAt(now), poseAt(now + 1)
  local blend = part * part * (3 - 2 * part)  -- eases in and out of each pose
  for name, joint in pairs(self.joints) do
    local a, b = from[name] or loose, to[name] or loose
    joint.localEulerAngles = Vector3(a[1] + (b[1] - a[1]) * blend, a[2] + (b[2] - a[2]) * blend, a[3] + (b[3] - a[3]) * blend)
  end
  self.joints.Hips.localPosition = Vector3(0, self.height + 0.08 * math.abs(math.sin(beat * math.pi)) - 0.05, 0)
end
