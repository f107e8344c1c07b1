-- A screen of the interface. Each child is a part that stands at an edge or in a corner of what the player sees, by its name:
-- 'TopLeft', 'Bottom'. The parts slide in when the screen opens, and out when another does. One called 'Veil' covers the
-- stage behind them.
Screen = Class(Mono)

local Align = Host.UIAutoAlignRoot
local gently = Host.AnimationCurve {Vector4(0, 0, 0, 2.6), Vector4(1, 1, 0, 0)}
local time, apart, way = 0.45, 0.06, 440  -- seconds, seconds between two parts, pixels

function Screen.Find(name)
  return Host.GlobalScriptInstanceMgr.Instance._UIRoot.transform:Find('UICamera/Anchor/UIRootPanel/' .. name).sceneObject
end
function Screen.Open(name) Screen.Find(name):SetActive(true) end

--- What is seen, in pixels of the design. Where no design fits the display, masks cover its sides.
local function seen()
  local size = Host.UIRoot.ScreenSize
  local design = Align.ManualWidths[Align.GetMatchAlignIndex()]
  return Align.PerfectMatchAlign and size.x or math.min(size.x, design), size.y
end

local function side(name, low, high) return name:find(low) and -1 or name:find(high) and 1 or 0 end

function Screen:Awake()
  self.parts = {}
  for i = 0, self.transform.childCount - 1 do
    local object = self.transform:GetChild(i).sceneObject
    if object.name == 'Veil' then
      self.veil, self.shade = object, object:GetComponent(Host.Sprite).color
    else
      local x, y = side(object.name, 'Left', 'Right'), side(object.name, 'Bottom', 'Top')
      table.insert(self.parts, {object = object, x = x, y = y})
    end
  end
end

function Screen:Get(path, class) return self.transform:Find(path).sceneObject:GetComponent(class) end

function Screen:OnEnable()
  self.width, self.height = seen()
  for i, part in ipairs(self.parts) do self:Move(part, true, i * apart) end
  self:Shade(true)
end

function Screen:Shade(covers)
  if not self.veil then return end
  local shade = self.shade
  local clear = Color(shade.r, shade.g, shade.b, 0)
  Host.TweenColor.Begin(self.veil, time, covers and clear or shade, covers and shade or clear)
end

--- Parts at a side leave by that side, the others upward or downward, and those in the middle downward.
function Screen:Move(part, comes, delay)
  local x, y = part.x * self.width / 2, part.y * self.height / 2
  local there = Vector3(x, y, 0)
  local outside = Vector3(x + part.x * way, y + (part.x == 0 and part.y * way or 0), 0)
  if part.x == 0 and part.y == 0 then outside = Vector3(0, -self.height, 0) end
  if comes then part.object.transform.localPosition = outside end
  local tween = Host.TweenPosition.Begin(part.object, time, delay, comes and outside or there, comes and there or outside)
  tween.animationCurve = gently
end

function Screen:ChangeTo(name)
  for _, part in ipairs(self.parts) do self:Move(part, false, 0) end
  self:Shade(false)
  self.component:RunOnce('change', function()
    self.object:SetActive(false)
    Screen.Open(name)
  end, time, true)
end

--- Keeps the parts in their places when the display changes.
function Screen:Update()
  local width, height = seen()
  if width == self.width and height == self.height then return end
  self.width, self.height = width, height
  for _, part in ipairs(self.parts) do
    Host.TweenPosition.Begin(part.object, 0, Vector3(part.x * width / 2, part.y * height / 2, 0))
  end
end
