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

function Dancer:Awake()
  self.joints = {}
  for name, path in pairs(joints) do self.joints[name] = self.transform:Find(path) end
  self.height = self.joints.Hips.localPosition.y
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
