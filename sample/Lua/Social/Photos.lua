-- Photos of the players. The player's own are in the album. Each has a name, under which this device and the server keep it.
-- The event bus says what changes:
--
--   PhotoAlbum_RefreshPhotoList  the album, whether the server has a photo, or the player's own face
--   UserPic_DownloadPicFinished  a photo that was asked for has come, or can't be had
Photos = {
  -- The newest first. A photo has an `upload` while it is sent; it `waits` until the server has it, and `isNew` until the
  -- player has seen that.
  album = {},
  face = '',  -- the name of the photo that others see of the player
  patience = 10,  -- seconds before a photo that has not come is asked for again
}

local events, kept, paths = Host.EventMgr.Instance, Host.Preferences, Host.AssetPath.GetInstance()
local clock = Host.GameClock
local most, quality, largest = 12, 85, 1024  -- `largest` is in pixels: no photo that players frame is larger
local pictures, asked = {}, {}  -- by the photos' names; the second are the times until which nobody asks again
local shown, mostShown = {}, 100  -- when each photo was last shown, and how many stay in memory
local albums = {}  -- by their owners
local wish  -- the photo that becomes the player's face, until the server knows it
local notSent, phoneIsFull = 278, 283

local function fetch(address)
  local file = Host.WidgetTools.OpenURL(address)
  while not file:done() do coroutine.yield() end
  return file:succeeded() and file:bytes() or nil
end
local function onDevice(name) return paths:GetAssetDownloadWWWPath(name, EAssetType.ASSET_USERPIC) end

--- Returns nothing if the bytes are no picture, or one that is too large.
local function decode(bytes, limit)
  if not bytes then return end
  local picture = Picture(1, 1)
  Host.EngineEx.LoadImage(picture, bytes)
  if picture.width > 1 and math.max(picture.width, picture.height) <= limit then return picture end
  picture:Resize(1, 1)  -- or its pixels would stay until the scripts' garbage is collected
end

--- Calls back with the picture of a file, or with nothing.
function Photos.Read(path, done)
  Photos.tools:startRoutine(function() done(decode(fetch('file://' .. path), math.huge)) end)
end

--- Forgets the photo that was shown longest ago when there are too many: each takes a megabyte. A screen shows all its photos
--- in one frame, and these stay, however many they are.
local function makeRoom()
  local count, oldest = 0, nil
  for name, time in pairs(shown) do
    count = count + 1
    if not oldest or time < shown[oldest] then oldest = name end
  end
  if count > mostShown and shown[oldest] < clock.realTime then Photos.Forget(oldest) end
end

--- Returns the photo's picture, or nil until it has come from this device, or else from the server.
function Photos.Get(name)
  if name ~= '' then shown[name] = clock.realTime end
  if pictures[name] or name == '' or (asked[name] or 0) > os.time() then return pictures[name] end
  asked[name] = math.huge
  Photos.tools:startRoutine(function()
    local picture = decode(fetch(onDevice(name)), largest)
    if not picture then
      local bytes = fetch(paths:GetAssetDownloadServer(name, EAssetType.ASSET_USERPIC))
      picture = decode(bytes, largest)
      if picture then Host.UserPicUploaderTools.SaveUserPicToFile(name, bytes) end
    end
    if picture then picture:DropPixels() end  -- nobody reads them
    if asked[name] then pictures[name], asked[name] = picture, os.time() + Photos.patience end  -- else it has been forgotten
    events:FireEvent(EEventType.UserPic_DownloadPicFinished, name)
    makeRoom()
  end)
end

--- Takes another player's photo out of memory. The album keeps its own.
function Photos.Forget(name)
  shown[name] = nil
  for _, photo in ipairs(Photos.album) do
    if photo.name == name then return end
  end
  pictures[name], asked[name] = nil, nil
end

local function tell()
  for owner, album in pairs(albums) do
    local names = {}
    for i, photo in ipairs(album) do names[i] = photo.name .. (photo.waits and '?' or '') end
    local text = table.concat(names, ',')
    if kept.Get('Photos.' .. owner, '') ~= text then kept.Set('Photos.' .. owner, text) end
  end
  events:FireEvent(EEventType.PhotoAlbum_RefreshPhotoList, nil)
end

--- Opens the current player's album. Earlier versions had one for all players of the phone: it goes to the first who comes.
function Photos.Open()
  local owner = ClientLogin.instance:Owner()
  local album = albums[owner]
  if not album then
    album = {}
    for name, mark in kept.Get('Photos.' .. owner, kept.Get('Photos', '')):gmatch '([^,?]+)(%??)' do
      table.insert(album, {name = name, waits = mark == '?'})
    end
    albums[owner] = album
    kept.Set('Photos', '')
  end
  Photos.album = album
  tell()
end

--- Returns a name for a new photo. Its address is made from the day and the server in the name.
local function newName()
  local player = ClientNetwork.player
  return ('%s_%d_1_%s'):format(os.date '%Y%m%d_%H%M%S', player and player.Id or 0, GlobalValue.PictureUploadServerId)
end

--- Adds a new photo, which becomes the player's face.
function Photos.Add(picture)
  local data = Host.UserPicData()
  data.name, data.texture2D, data.quality = newName(), picture, quality
  Photos.tools:SaveTextureCoroutine(data)
  local file = io.open(paths:GetAssetDownloadSavePath(data.name, EAssetType.ASSET_USERPIC))
  if file then file:close() else Tips:Tell(phoneIsFull) end
  local photo = {name = data.name, waits = true}
  pictures[photo.name] = picture
  table.insert(Photos.album, 1, photo)
  local oldest = Photos.album[most + 1]
  Photos.album[most + 1] = nil
  if oldest then Photos.Forget(oldest.name) end
  Photos.ShowFace(photo)
  Photos.Send(photo, data)
end

--- Renames a photo whose name has an old id: the server takes a photo only from the player whose id is in its name. The id is 0
--- until the player is in, and guests get another once the server has forgotten them.
local function claim(photo, bytes)
  local player = ClientNetwork.player
  local name = player and photo.name:gsub('^(%d+_%d+_)%d+', '%1' .. player.Id) or photo.name
  if name == photo.name then return end
  Host.UserPicUploaderTools.SaveUserPicToFile(name, bytes)
  pictures[name], pictures[photo.name] = pictures[photo.name], nil
  if Photos.face == photo.name then Photos.face = name end
  photo.name = name
end

--- Sends a photo to the server. Without `data`, it is read from this device again.
function Photos.Send(photo, data)
  if photo.upload then return end
  photo.waits, photo.isNew, photo.upload = true, true, data and data.UploadWWW or Host.PictureUploadWWW()
  Photos.tools:startRoutine(function()
    if not data then
      data = Host.UserPicData()
      data.data, data.UploadWWW = fetch(onDevice(photo.name)) or '', photo.upload
      claim(photo, data.data)
    end
    data.name = ClientNetwork.Prove(photo.name)
    Photos.tools:startRoutine(Photos.tools:UploadToServer(data))
    -- The request itself allows for slow connections. The limit of `CheckTimeOut` is too short for them, so that isn't called.
    while not photo.upload:IsUploadDone() do coroutine.yield() end
    -- The server's answer is empty. If there is a page, something between the phone and the server has sent it.
    photo.waits = photo.upload:IsUploadError() or photo.upload:GetWWW():text() ~= ''
    photo.upload:ReleaseWWW()
    photo.upload = nil
    if photo.waits then Tips:Tell(notSent) elseif photo.name == Photos.face then Photos.ShowFace(photo) end
    tell()
  end)
  tell()
end

--- Makes a photo the player's face. Others see it once the server has the photo.
function Photos.ShowFace(photo)
  Photos.face, wish = photo.name, photo
  if not photo.waits then ClientNetwork.Send('ShowFace', {Picture = photo.name}) end
  tell()
end

ClientNetwork.Hear('Welcome', function(welcome)
  if welcome.Refusal ~= 0 then return end
  asked = {}  -- asks for missing photos again: the server may have been away
  Photos.face = welcome.You.Picture
  Photos.Open()
  if welcome.IsNewcomer then wish = nil end
  if wish then Photos.ShowFace(wish) end
end)
ClientNetwork.Hear('PlayerChanged', function(message)
  if wish and message.Who.Picture == wish.name then wish = nil end
end)

UserPicUploaderTools = Class(Mono)
function UserPicUploaderTools:Awake() Photos.tools = self.component end
Host.replace(Host.UserPicUploaderTools, 'OnUploadPicFinished', function() end)  -- also gives access to the private functions
