-- The player moves, zooms and turns a photo behind a frame. What the frame shows becomes his new picture.
FramePhoto = Class(Screen)

local side, kept = 400, 512  -- pixels of the frame, and of the picture that is kept
local step, most = 1.25, 3  -- how much one tap enlarges the photo, and how much it can be enlarged in all
local badPhoto = 277

-- A photo at its smallest still fills the frame.
Host.replace(Host.MathUtility, 'GetPhotoSizeToAspectScale', function(size, _, wide, high)
  return math.max(wide / size.x, high / size.y)
end)

function FramePhoto:Awake()
  Screen.Awake(self)
  self.crop, self.frame = self:Get('Middle', Host.PhotoPickHandleCtrl), self:Get('Middle/Frame', Host.Panel)
  self.drag = self:Get('Middle/Frame', Host.UIDraggablePanel)
  local functions = MonoToScript.functions
  functions['FramePhoto.Back'] = function() self:Back() end
  functions['FramePhoto.Turn'] = function() self.crop.Rotate = (math.floor(self.crop.Rotate / 90 + 0.5) + 1) % 4 * 90 end
  functions['FramePhoto.Nearer'] = function() self:Zoom(step) end
  functions['FramePhoto.Farther'] = function() self:Zoom(1 / step) end
  functions['FramePhoto.Keep'] = function() self:Keep() end
end

function FramePhoto:OnEnable()
  Screen.OnEnable(self)
  self.crop.photoSource = FramePhoto.picture
  self.frame.transform.localPosition, self.frame.clipRange = Vector3(0, 0, 0), Vector4(0, 0, side, side)
  self.crop.Rotate = 0
end

function FramePhoto:Width() return self.crop.photoTextureWidget.transform.localScale.x end

--- Zooms the photo by `factor`. What is in the middle of the frame stays there.
function FramePhoto:Zoom(factor, from)
  local now = self:Width()
  local least = self.crop.GetShowHeadIconMinSize(FramePhoto.picture, math.floor(self.crop.Rotate + 0.5), side, side).x
  local width = math.max(least, math.min(most * least, (from or now) * factor))
  self.crop:OnDragScale(Vector2(width - now, 0))
  local place, more = self.frame.transform.localPosition, width / now - 1
  self.drag:MoveRelative(Vector3(place.x * more, place.y * more, 0))
end

--- Keeps what the frame shows. A photo that was flung over the edge may still be sliding back, so it is put in its place first.
function FramePhoto:Keep()
  self.drag:RestrictWithinBounds(true, true)
  self.crop.recordHeadClipRange = true
  local picture = self.crop:getClipHeadTexture(kept, kept)
  if not picture then return Tips:Tell(badPhoto) end
  Photos.Add(picture)
  self:ChangeTo 'Album'
end

PhotoPickHandleCtrl, TextureTrandformRender = Class(Mono), Class(Mono)

-- Zooms the photo with two fingers or the mouse's wheel.
PickerHandleEvent = Class(Mono)

function PickerHandleEvent:New() self.fingers = {} end

function PickerHandleEvent:OnPress(pressed)
  local touch = Host.EventCamera.currentTouch
  self.fingers[touch.finger], self.apart = pressed and touch or nil, nil  -- the fingers that stay are measured again
end

function PickerHandleEvent:OnScroll(turn) Screen.current:Zoom(step ^ turn) end

--- Enlarges the photo as two fingers move apart.
function PickerHandleEvent:Update()
  local first, one = next(self.fingers)
  local _, other = next(self.fingers, first)
  if not other then return end
  local apart = math.sqrt((one.position.x - other.position.x) ^ 2 + (one.position.y - other.position.y) ^ 2)
  if not self.apart then self.apart, self.width = math.max(apart, 1), Screen.current:Width() end
  Screen.current:Zoom(apart / self.apart, self.width)
end
