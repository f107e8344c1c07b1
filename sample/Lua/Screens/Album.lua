-- The player's own photos. A tap on one makes it the face that others see; a new one comes from the camera or the gallery.
Album = Class(Screen)

local events = Host.EventMgr.Instance
local largest = 1024  -- pixels
local noPicture, badPhoto = 276, 277

function Album:Awake()
  Screen.Awake(self)
  MonoToScript.functions['Album.Back'] = function() self:ChangeTo 'Lobby' end
  events:RegisterEvent(EEventType.PhotoAlbum_RefreshPhotoList, function() self.changed = true end)
  events:RegisterEvent(EEventType.UserPic_DownloadPicFinished, function() self.changed = true end)
end

function Album:Start()
  self.list, self.changed = self:Get('Middle/Photos', Host.PanelListCtrl).luaClass, true
end

function Album:Show()
  self.changed = false
  self.list:Show(Photos.album, function(row, photo)
    row.name = photo.name
    row:GetComponent(Host.PhotoAlbumSummary).luaClass:Show(photo)
  end)
  self.transform:Find 'Middle/Nothing'.sceneObject:SetActive(#Photos.album == 0)
  Face.ShowOwn(self:Get('Middle/Face', Host.UITexture))
end

function Album:Update()
  Screen.Update(self)
  if self.changed then self:Show() end
  for i in ipairs(Photos.album) do self.list.rows[i]:GetComponent(Host.PhotoAlbumSummary).luaClass:ShowWay() end
end

-- Gets a new photo from the camera or the gallery. The picker passes on whatever the phone answers.
PrePhotoPickerEvent = Class(Mono)

function PrePhotoPickerEvent:Awake()
  local picker = self.picker:GetComponent(Host.ImagePickerAndroid)
  Album.picker, Host.ImagePickerAndroid.IsUseWebCam = picker, true
  picker.onSuccessfulPhoto = function(path)
    Photos.Read(path, function(picture)
      if not picture then return Tips:Tell(badPhoto) end
      FramePhoto.picture = picture
      Screen.current:ChangeTo 'FramePhoto'
    end)
  end
  picker.onNull = function() Tips:Tell(badPhoto) end
  picker.onError = function(why)
    Host.ClientLog.Instance:LogWarning(why)
    Tips:Tell(noPicture)
  end
end

function PrePhotoPickerEvent:OnPrePickFromCamera() Album.picker:GetImageFromCamera('', largest, largest) end
function PrePhotoPickerEvent:OnPrePickFromAlbum() Album.picker:GetImageFromAlbum('', largest, largest) end

-- One of the photos, with a bar while it is sent.
PhotoAlbumSummary = Class(Mono)

function PhotoAlbumSummary:Show(photo)
  self.photo = photo
  self:Get('Picture', Host.UITexture).mainTexture = Photos.Get(photo.name)
  self.transform:Find 'Chosen'.sceneObject:SetActive(photo.name == Photos.face)
  self.transform:Find 'Again'.sceneObject:SetActive(photo.waits and not photo.upload)
  if photo.isNew then self.component.ShowUploadProgress = true end
end

--- Shows how much of the photo is sent. The bar stays for a moment at the end, so that a quick upload is seen, too.
function PhotoAlbumSummary:ShowWay()
  self.transform:Find 'Bar'.sceneObject:SetActive(self.transform:Find 'Sent'.sceneObject.activeSelf)
  if not self.photo.isNew then return end
  local upload = self.photo.upload
  local way = upload and upload:GetUploadProgress() or self.photo.waits and 0 or 1
  self:Get('Bar/Full', Host.FilledSprite).fillAmount = way
  self:Get('Sent', Host.UILabel).text = ('%.0f%%'):format(way * 100)
  if upload then return end
  self.photo.isNew = false
  self.component:ShowUploadProgressDelay(false, 0.8 * way)
end

function PhotoAlbumSummary:OnThumbnailClick()
  Photos.ShowFace(self.photo)
  if self.photo.waits then Photos.Send(self.photo) end
end
