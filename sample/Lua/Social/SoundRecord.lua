-- Records the player's voice, sends it to the server, and plays what others have said.
SoundRecord = Class(Mono)

local texts = require 'Lua.Loader.DataLoader'
local Service, Speaker, Files = Host.SoundRecord, Host.SpeakerData, Host.FileIO.Instance
local paths, voices, kind = Host.AssetPath.GetInstance(), EAssetType.ASSET_USERSOUND, Host.CommonHeader.EVOICE_TYPE.KEEP
local shortest, longest = 0.8, 15  -- seconds
local says = {holdToTalk = 67, nothingHeard = 68, tryAgain = 69, unheard = 70}
local untold = {}  -- voices that the server has, but hasn't passed on yet
local recorded = paths:GetAssetDownloadSaveDirectoryRoot() .. '/recorded.wav'

local function now() return GlobalValue.ServerSysTime_F end

function SoundRecord:Awake() SoundRecord.instance = self end

--- Returns whether the recording has begun. `progressed` gets the seconds that are left, and `heard` the voice's key once the
--- server has it. `heard` asks the server to tell others; it is called again when the connection breaks before the answer.
function SoundRecord:Begin(progressed, heard)
  self:StopPlaying()
  if not self.component:StartRecord(progressed, nil, kind) then return false end
  self.component:realStartRecord()
  self.began, self.progressed, self.heard = now(), progressed, heard
  return true
end

function SoundRecord:Update()
  if not self.component.isRecording then return end
  local left = self.began + longest - now()
  self.progressed(math.max(left, 0))
  if left <= 0 then self.component:EndRecord(false) end
end

--- Stops recording. Returns what was recorded, or nothing.
function SoundRecord:Stop()
  if not self.component.isRecording then return end
  self.component.m_bRecording, self.component.isRealStartRecord = false, false
  Service.SysMusicVolumeUp()
  Service.platformStopRecord(recorded)
  local sound = Files:ReadFromFile(recorded)
  os.remove(recorded)
  return sound
end

Host.replace(Service, 'EndRecord', function(voice)
  local self = voice.luaClass
  if not voice.isRecording then return end
  local length, sound = math.min(now() - self.began, longest), self:Stop()  -- the phone may have slept meanwhile
  if length < shortest then return Tips:Tell(says.holdToTalk) end
  if not sound then return Tips:Tell(says.nothingHeard) end
  self:Send(Speaker.MakeSoundNameKey(length, kind), sound, self.heard)
end)

--- Sends the sound, and keeps it until the server has it, or the player gives up or leaves. The player may have recorded it
--- offline, so its key gets his current id.
function SoundRecord:Send(key, sound, heard)
  local player, owner = ClientNetwork.player, ClientLogin.instance:Owner()
  if player then key = Speaker.ReplaceSoundNameKey(key, tostring(player.Id), Speaker.SOUND_NAME_KEY.ACCOUNTID_KEY) end
  local voice, file, isThere = self.component, Speaker.MakeAudioFileName(key), false
  voice.m_szRecordNameKey, voice.m_szRecordAudioName = key, Speaker.MakeAudioFileName(ClientNetwork.Prove(key))
  -- The server's answer is empty. If there is a page, something between the phone and the server has sent it.
  voice.recordFinishedCallBack = function() isThere = voice.m_UploadWWW:text() == '' end
  voice:startRoutine(function()
    coroutine.yield(voice:UploadToServer(sound))
    if isThere then voice:SaveAudioToFile(sound, #sound, file) end
    local function isHere() return owner == ClientLogin.instance:Owner() end
    if not isHere() then return end
    if isThere then
      table.insert(untold, {key = key, heard = heard, isHere = isHere})
      return heard(key)
    end
    Host.MessageBox.Instance:CreateMsgBox(texts:GetMessageTxt(says.tryAgain), function(agreed)
      if agreed and isHere() then self:Send(key, sound, heard) end
    end, nil)
  end)
end

ClientNetwork.Hear('Welcome', function(welcome)
  if welcome.Refusal ~= 0 then return end
  for i = #untold, 1, -1 do
    if not untold[i].isHere() then table.remove(untold, i) end
  end
  for _, voice in ipairs(untold) do voice.heard(voice.key) end
end)
ClientNetwork.Hear('Said', function(said)
  for i, voice in ipairs(untold) do
    if voice.key == said.Voice then return table.remove(untold, i) end
  end
end)

--- Loads a voice from this phone, or else from the server. Returns the request, and whether the server was asked.
local function load(key)
  if Speaker.MakeAudioFileName(key) == '' then return end
  local isKept = io.open(paths:GetAssetDownloadSavePath(key, voices))
  if isKept then isKept:close() end
  local from = isKept and paths.GetAssetDownloadWWWPath or paths.GetAssetDownloadServer
  local file = Host.WidgetTools.OpenURL(from(paths, key, voices))
  while file and not file:done() do coroutine.yield() end
  return file, not isKept
end

--- Plays one voice at a time: whoever listened to another one, or still waits for it, is told that it has ended.
Host.replace(Service, 'PlayRecordSound', function(voice, key, began, ended)
  local self = voice.luaClass
  self:StopPlaying(ended)
  if voice.isRecording then return self:StopPlaying() end
  voice:startRoutine(function()
    local file, isNew = load(key)
    if self.waits ~= ended then return end
    self.waits = nil
    local how = Host.ParamData.Empty
    how.szAssetName, how.LoadParam = key, Service.RecordSoundLoadParam()
    how.LoadParam.SoundPlayCallBack, how.LoadParam.SoundFinishCallBack = began, ended
    voice:RecordSoundLoadCallback(file, how, isNew)
    if voice:IsHaveAction 'realStartPlay' then return end
    ended(true)
    Tips:Tell(says.unheard)
  end)
end)

--- Stops the voice that plays or is being loaded. `next` is the `ended` callback of the voice that follows. It is stored before
--- the stopped voice's callback is called, because that may begin yet another voice.
function SoundRecord:StopPlaying(next)
  local waits = self.waits
  self.waits = next
  if waits then waits(true) end
  self.component:StopPlayRecord()
end

--- Called when the phone has played the file to its end.
function SoundRecord:OnPlatformPlayFinish(file)
  if file == self.component.m_PlayFileName then self.component:OnPlayFinish(false) end
end
