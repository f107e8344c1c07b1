-- The crowd in front of the stage waves its light sticks to the beat.
Fans = Class(Mono)

local colors = {Color(1, 0.45, 0.75), Color(0.45, 0.85, 1), Color(1, 0.85, 0.45), Color(0.6, 1, 0.75)}

function Fans:Awake()
  self.arms = {}
  for i = 0, self.transform.childCount - 1 do
    local arm, color = self.transform:GetChild(i):Find('Arm'), colors[i % #colors + 1]
    arm:Find('Stick').sceneObject:GetComponent(Host.MeshRenderer).material.color = color
    arm:Find('Glow').sceneObject:GetComponent(Host.Image).color = Color(color.r, color.g, color.b, 0.5)
    table.insert(self.arms, arm)
  end
end

function Fans:Update()
  local beat = DanceStage.song.beat
  for i, arm in ipairs(self.arms) do
    arm.localEulerAngles = Vector3(12, 0, 24 * math.sin((beat + 0.06 * i) * math.pi / 2))
  end
end
