-- What the camera sees. The player takes a photo, and keeps it or takes another.
TakePhoto = Class(Screen)

local width, height = 560, 420  -- pixels that the picture has at most
local noPicture = 276

function TakePhoto:Awake()
  Screen.Awake(self)
  self.seen = self:Get('Middle/Picture', Host.UITexture)
  MonoToScript.functions['TakePhoto.Shoot'] = function()
    if not self.seen.mainTexture then return Tips:Tell(noPicture) end
    Album.picker:Photograph()
    self:Offer(true)
  end
end

function TakePhoto:OnEnable()
  Screen.OnEnable(self)
  self.seen.mainTexture = nil
  Album.picker:OpenWebCam(640, 480, self.seen)
  self:Offer(false)
end

--- Shows the buttons to keep a photo that was taken, or the one to take it.
function TakePhoto:Offer(taken)
  for _, name in ipairs {'Keep', 'Again'} do self.transform:Find('Bottom/' .. name).sceneObject:SetActive(taken) end
  self.transform:Find 'Bottom/Shoot'.sceneObject:SetActive(not taken)
end

--- Fits the camera's picture, which may lie on its side, into its space.
function TakePhoto:Update()
  Screen.Update(self)
  local picture = self.seen.mainTexture
  if not picture then return end
  local lies = math.floor(self.seen.transform.localEulerAngles.z / 90 + 0.5) % 2 == 1
  local size = math.min(width / (lies and picture.height or picture.width), height / (lies and picture.width or picture.height))
  self.seen.transform.localScale = Vector3(picture.width * size, picture.height * size, 1)
end

-- The screen's buttons.
PhotoPickerEvent = Class(Mono)

function PhotoPickerEvent:OnConfirm() Album.picker:SavePhoto() end
function PhotoPickerEvent:OnReTake()
  Album.picker:ReOpenWebCam()
  Screen.current:Offer(false)
end
function PhotoPickerEvent:OnCancel()
  Album.picker:ClosePhoto()
  Screen.current:Back()
end
