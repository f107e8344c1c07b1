-- The light wall and the beams.
StageLights = Class(Mono)

local choices = require 'Lua.Loader.Choices'

-- The lights go from one colour of a pair to the other and back.
local pairsOfColors = {
  {Color(1, 0.3, 1), Color(0.35, 0.6, 1)},
  {Color(1, 0.75, 0.25), Color(1, 0.25, 0.45)},
  {Color(0.3, 1, 0.65), Color(0.3, 0.55, 1)},
}

function StageLights:Awake()
  self.colors, self.brightness = math.min(choices.lights, #pairsOfColors), 1
  self.panels, self.beams = {}, {}
  local wall, beams = self.transform:Find('Wall'), self.transform:Find('Beams')
  for x = 0, wall.childCount - 1 do
    for y = 0, wall:GetChild(x).childCount - 1 do
      table.insert(self.panels, {x = x, y = y, image = wall:GetChild(x):GetChild(y).sceneObject:GetComponent(Host.Image)})
    end
  end
  for i = 0, beams.childCount - 1 do
    local beam = beams:GetChild(i)
    table.insert(self.beams, {transform = beam, material = beam.sceneObject:GetComponent(Host.MeshRenderer).material})
  end
  self:ChangePattern(0)
  Host.EventMgr.Instance:RegisterEvent(EEventType.UpdateMusicPos, function(beat) self:ChangePattern(beat) end)
end

--- Makes the wall look as if it showed how loud each tone is, with a new picture on every beat.
function StageLights:ChangePattern(beat)
  for _, panel in ipairs(self.panels) do panel.tone = 0.5 + 0.5 * math.sin(panel.x * 1.7 + beat * 2.3) end
end

--- Sets the player's colours, which are kept for the next start. While a show plays, it has colours of its own.
function StageLights:Choose(colors) self.colors, choices.lights = colors, colors end
function StageLights:ChangeColors() self:Choose(self.colors % #pairsOfColors + 1) end

--- Mixes the pair's two colours. The mix repeats each time `at` grows by 1.
function StageLights:Glow(at, strength)
  local wave = 0.5 + 0.5 * math.cos(2 * math.pi * at)
  local from, to = table.unpack(pairsOfColors[self.colors])
  local function mix(a, b) return (a * wave + b * (1 - wave)) * strength * self.brightness end
  return mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b)
end

function StageLights:Update()
  local beat = DanceStage.song.beat
  local pulse = 1 - beat % 1  -- full on the beat, then fading
  for _, panel in ipairs(self.panels) do
    local lit = panel.y < panel.tone * (2 + 4 * pulse)
    local r, g, b = self:Glow(panel.x / 17 + beat / 16, lit and 1 or 0.16)
    panel.image.color = Color(r, g, b)
  end
  for i, beam in ipairs(self.beams) do
    beam.transform.localEulerAngles = Vector3(12 * math.sin(beat * 0.7 + i), 0, 26 * math.sin(beat * 0.39 + i * 1.6))
    local r, g, b = self:Glow(i / 4 + beat / 8, 1)
    beam.material.color = Color(r, g, b, 0.55 + 0.45 * pulse)
  end
end
