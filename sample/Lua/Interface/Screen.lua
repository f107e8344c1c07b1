-- A screen of the interface, listed in `scenes/interface.json`. Each child is a part that finds its edge or corner of the
-- display by its name: 'TopLeft', 'Bottom'. The parts slide in when the screen opens, and out when another one does. A child
-- called 'Veil' covers the stage behind them.
Screen = Class(Mono)

local Align = Host.UIAutoAlignRoot
local gently = Host.AnimationCurve {Vector4(0, 0, 0, 2.6), Vector4(1, 1, 0, 0)}
local time, apart, way = 0.45, 0.06, 440  -- seconds, seconds between two parts, pixels
local away = Vector3(0, 5000, 0)
local doesNotOpen = 144
local openers = {}  -- for each screen, the name of the one that it was opened from

function Screen.Find(name)
  local found = Host.GlobalScriptInstanceMgr.Instance._UIRoot.transform:Find('UICamera/Anchor/UIRootPanel/' .. name)
  return found and found.sceneObject or error('interface.json has no ' .. name, 2)
end
function Screen.Open(name) Screen.Find(name):SetActive(true) end

--- Notes in `isBroken` whether Awake or OnEnable has failed, since failures are only logged. Awake is called once, so its
--- failure lasts.
function Screen:New()
  local failed = {}
  for _, step in ipairs {'Awake', 'OnEnable'} do
    self[step] = function()
      failed[step], self.isBroken = true, true
      getmetatable(self)[step](self)
      failed[step] = nil
      self.isBroken = next(failed) ~= nil
    end
  end
end

--- Returns half the visible width, in pixels of the design. If no design fits the display's shape, masks cover its sides.
local function reach()
  local half = Host.UIRoot.ScreenSize.x / 2
  return Align.PerfectMatchAlign and half or math.min(half, Align.ManualWidths[Align.GetMatchAlignIndex()] / 2)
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
      local align = Host.WidgetTools.EnsureComponent(object, Host.UISelfAlign)
      align.enabled = false  -- it only moves to its edge when `DoUpdateAlign` is called
      if x ~= 0 or y ~= 0 then align.side = Host.UISelfAlign.Side[object.name] end
      table.insert(self.parts, {object = object, align = align, x = x, y = y})
    end
  end
end

--- Finds the place of each part, clear of a notch.
function Screen:FindPlaces()
  local size, half = Host.UIRoot.ScreenSize, reach()
  self.width, self.height = size.x, size.y
  for _, part in ipairs(self.parts) do
    part.align:DoUpdateAlign()
    local place = part.object.transform.localPosition
    part.place = Vector3(math.max(-half, math.min(half, place.x)), place.y, 0)
  end
end

--- The parts come in with the first frame, when the interface has its size.
function Screen:OnEnable()
  Screen.current, self.opens, self.leaves = self, true, false
  for _, part in ipairs(self.parts) do part.object.transform.localPosition = away end
  self:Shade(true)
end

function Screen:Shade(covers)
  if not self.veil then return end
  local shade = self.shade
  local clear = Color(shade.r, shade.g, shade.b, 0)
  Host.TweenColor.Begin(self.veil, time, covers and clear or shade, covers and shade or clear)
end

--- Slides a part in or out. Parts at the left or right use that side, the others the top or the bottom, and those in the middle
--- the bottom.
function Screen:Move(part, comes, delay)
  local there = part.place
  local outside = Vector3(there.x + part.x * way, there.y + (part.x == 0 and part.y * way or 0), 0)
  if part.x == 0 and part.y == 0 then outside = Vector3(0, -self.height, 0) end
  if comes then part.object.transform.localPosition = outside end
  local tween = Host.TweenPosition.Begin(part.object, time, delay, comes and outside or there, comes and there or outside)
  tween.animationCurve = gently
end

--- Changes to another screen. Only the first tap counts. If the other screen doesn't open, the player comes back to this one.
function Screen:ChangeTo(name)
  if self.leaves then return end
  local opener = self.object.name
  while opener and opener ~= name do opener = openers[opener] end
  if not opener then openers[name] = self.object.name end
  local follower = Screen.Find(name)
  self.leaves = true
  for _, part in ipairs(self.parts) do self:Move(part, false, 0) end
  self:Shade(false)
  self.component:RunOnce('change', function()
    self.object:SetActive(false)
    follower:SetActive(true)
    local script = follower:GetComponent(Host.LuaBehaviourAll)
    if script and script.luaClass and not script.luaClass.isBroken then return end
    follower:SetActive(false)
    self.object:SetActive(true)
    Tips:Tell(doesNotOpen)
  end, time, true)
end

--- Goes back to the screen that this one was opened from.
function Screen:Back() self:ChangeTo(openers[self.object.name]) end

--- Keeps the parts in their places when the display changes.
function Screen:Update()
  local size, opens = Host.UIRoot.ScreenSize, self.opens
  if not opens and size.x == self.width and size.y == self.height then return end
  self:FindPlaces()
  self.opens = false
  for i, part in ipairs(self.parts) do
    if opens then self:Move(part, true, i * apart) else Host.TweenPosition.Begin(part.object, 0, part.place) end
  end
end
