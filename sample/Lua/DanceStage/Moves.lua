-- Dance moves: one pose a beat. A pose turns joints by degrees about x, y and z; joints that it leaves out hang loose.
local function mirrored(pose)
  local other = {}
  for joint, turn in pairs(pose) do
    local name = joint:gsub('Left', '#'):gsub('Right', 'Left'):gsub('#', 'Right')
    other[name] = {turn[1], -turn[2], -turn[3]}
  end
  return other
end
local function bothSides(pose) return {pose, mirrored(pose)} end

return {
  groove = bothSides {
    Hips = {0, 14, 6}, Chest = {0, -10, -8}, Head = {6, 0, 6},
    LeftArm = {-30, 0, -24}, LeftForearm = {-80, 0, 0}, RightArm = {20, 0, 18}, RightForearm = {-60, 0, 0},
    LeftLeg = {-14, 0, -8}, LeftShin = {26, 0, 0}, RightLeg = {4, 0, 8},
  },
  reach = bothSides {
    Hips = {0, -20, 4}, Chest = {-6, 16, 10}, Head = {-14, 0, -8},
    LeftArm = {0, 0, -160}, LeftForearm = {0, 0, -10}, RightArm = {0, 0, 40}, RightForearm = {-100, 0, 0},
    LeftLeg = {0, 0, -14}, RightLeg = {-24, 0, 12}, RightShin = {44, 0, 0},
  },
  wave = bothSides {
    Chest = {0, 0, 12}, Head = {0, 0, -10},
    LeftArm = {0, 0, -100}, LeftForearm = {0, 0, -50}, RightArm = {0, 0, 70}, RightForearm = {0, 0, -30},
    RightLeg = {0, 0, 12},
  },
}
