/*
 * Connects the phone's voice recorder and player with the script callbacks, the music volume, the
 * voice folder and the upload. StartRecord only prepares a recording, and realStartRecord starts
 * the phone. A loaded voice comes to RecordSoundLoadCallback, which saves it if it was downloaded,
 * ends the voice before it and schedules realStartPlay. StopPlayRecord and OnPlayFinish bring the
 * music back and call the finish callback, which works only while m_bPlaying is set.
 */
#include "media/voice/sound_record.h"

#include <filesystem>

#include "data/downloads/asset_downloader.h"
#include "engine/engine.h"
#include "engine/part_file.h"
#include "engine/requests/form.h"
#include "foundation/bytes/file_io.h"
#include "foundation/bytes/open_file.h"
#include "foundation/calls/script_calls.h"
#include "foundation/device/device_tools.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"
#include "foundation/paths/plain_name.h"
#include "media/sound/sound_tools.h"
#include "platform/android_host.h"
#include "platform/device/game_report.h"
#include "platform/device/permissions.h"

namespace dance {

namespace {

// Registered under the same type that SaveAudioToFile passes to limitFiles.
const bool voicesLimited =
    AssetDownloader::fileLimits().emplace(EAssetType::ASSET_USERSOUND, &SoundRecord::CheckMaxSaveFile).second;
// The name of the scheduled start. Scheduling, cancelling and asking for it must use the same
// name, or a pending start would not be found.
constexpr char startLater[] = "realStartPlay";

std::string voiceFolder() { return AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERSOUND); }
void say(const std::string& line) { ClientLog::Instance->Log(line); }

}  // namespace

// ---- recording

bool SoundRecord::StartRecord(SoundRecordingCallBack recordingCB, SoundRecordFinishedCallBack finishCB, EVOICE_TYPE VoiceType) {
  HOTFIX(StartRecord, recordingCB, finishCB, VoiceType);
  const auto& permission = AndroidPermissionGranter::PERMISSION_MICROPHONE;
  say("StartRecord ---->StartRecord");
  // Permission is checked in two ways, here and through GameReport. Either refusal sends a request
  // and returns false at once, without waiting for the player's answer.
  if (!AndroidPermissionGranter::HasUserAuthorization(permission)) {
    say("StartRecord ---->无权限... return false");
    AndroidPermissionGranter::RequestUserAuthorization(permission);
    return false;
  }
  isHaveMicrophonePermission = callPhone<GameReport>("HasUserAuthorization", {permission}).as<bool>();
  if (!isHaveMicrophonePermission) {
    say("StartRecord ---->No Permission");
    GameReport::RequestUserAuthorization(permission);
    return false;
  }
  // The recording that already runs keeps its own callbacks and type; those passed in now are
  // ignored, although the result is true.
  if (m_bRecording) return say("StartRecord ---->m_bRecording...return true"), true;
  // Has to be done before the music is lowered: StopPlayRecord ends in OnPlayFinish, which raises
  // the volume again, and the recording would then begin with loud music.
  if (isAwaited()) {
    say("StartRecord ---->m_bPlaying ... StopPlayRecord");
    StopPlayRecord();
    guardCallback(*this, [] { ScriptCalls::CSCallLua("GetPlayerChat", "StopRoomVoicePlayList", false, {}); });
  }
  say("StartRecord ---->DownBackVolume");
  SysMusicVolumeDown();
  recordingCallBack = recordingCB;
  recordFinishedCallBack = finishCB;
  m_RecordType = VoiceType;
  // Only marks that a recording may begin. m_bRecording stays false until realStartRecord runs.
  return isRealStartRecord = true;
}

void SoundRecord::realStartRecord() {
  HOTFIX(realStartRecord);
  m_bRecording = true;
  m_fStartRecordTime = float(gameClock.realTime);
  // One channel with 8000 samples per second.
  platformStartRecord(1, 8000);
}

Shared<Routine> SoundRecord::UploadToServer(std::optional<Bytes> bData) {
  HOTFIX(UploadToServer, bData);
  // The routine gets a handle instead of using `this`, because the object may be gone before the
  // server answers.
  return upload(this, std::move(bData));
}
Shared<Routine> SoundRecord::upload(Handle<SoundRecord> service, std::optional<Bytes> bData) {
  say("tembrel --> UploadToServer ...1 ");
  // Without data nothing is sent, and the finish callback is not called.
  if (!bData || bData->empty()) {
    say("tembrel --> UploadToServer ...bData is null || lenght <=0 ");
    co_return;
  }
  say("tembrel --> UploadToServer ...2 ");
  if (!service) co_return;
  // Replaces the type that StartRecord stored, whatever it was.
  service->m_RecordType = EVOICE_TYPE::KEEP;
  WebCall call{.url = ConfigUpdate::get_Instance()->GetUploadURLServer()};
  // Moves the recording out of bData, which must not be read after this.
  setForm(call,
          {.field = "AudioData", .fileName = service->m_szRecordAudioName, .type = "KeepSound", .content = std::move(*bData)});
  // During the upload the player may already record the next voice, for somebody else.
  const std::string key = service->m_szRecordNameKey;
  const auto finished = service->recordFinishedCallBack;
  // The local copy keeps this request reachable even when a later upload overwrites m_UploadWWW.
  const auto request = service->m_UploadWWW = WebRequest::send(std::move(call));
  co_await until([&] { return request->done(); });
  if (!service) co_return;
  // The callback may look at the answer in m_UploadWWW, and has to find its own there, even if another upload runs by now.
  auto latest = std::exchange(service->m_UploadWWW, request);
  // Null when no other upload has begun, so that the field is emptied at the end. If upload B
  // began while A was running, `latest` is B: A stands in the field during its callback, and then
  // B returns.
  if (latest == request) latest = nullptr;
  // A failed upload is only logged; whoever waits for the finish callback hears nothing.
  if (request->succeeded() && finished) {
    say("tembrel --> UploadToServer ...3 ");
    guardCallback(*service, [&] { finished(key); });
  } else {
    say("tembrel --> UploadToServer ...m_UploadWWW.error");
  }
  // The callback may have destroyed the service or begun another upload. In the second case the
  // field no longer holds this request, and the newer one must stay.
  if (service && service->m_UploadWWW == request) service->m_UploadWWW = latest;
}

// ---- files

void SoundRecord::SaveAudioToFile(std::optional<Bytes> DataBytes, int iDataLen, std::string FileName) {
  HOTFIX(SaveAudioToFile, DataBytes, iDataLen, FileName);
  // 1,048,576 bytes; a voice of exactly this size is still saved.
  constexpr std::size_t most = 1 << 20;
  // iDataLen is only compared with the size, and the whole buffer is written: 900 bytes with a
  // length of 1000 are refused, but with a length of 500 all 900 are saved. The signed cast keeps
  // a negative length from turning into a huge number.
  if (!DataBytes || DataBytes->empty() || DataBytes->size() > most || std::int64_t(DataBytes->size()) < iDataLen ||
      !isPlainName(FileName))
    return;
  // Called while the new voice is not yet in the folder.
  AssetDownloader::limitFiles(EAssetType::ASSET_USERSOUND);
  ClientLog::Instance->LogEx("Logcat SoundRecord:" + std::to_string(DataBytes->size()) + "FileName:" + FileName);
  const std::string file = voiceFolder() + "/" + FileName;
  makeFolderFor(file);
  FileIO::get_Instance()->WriteToFile(file, *DataBytes);
}

void SoundRecord::CheckMaxSaveFile() {
  HOTFIX_STATIC(CheckMaxSaveFile);
  namespace fs = std::filesystem;
  const std::string folder = voiceFolder();
  // Iterating over a folder that doesn't exist would throw.
  if (!fs::exists(folder)) return;
  const auto isVoice = [](auto& file) { return file.path().extension() == ".bytes"; };
  const auto voices = std::ranges::count_if(fs::directory_iterator(folder), isVoice);
  // At 20 voices nothing is deleted. At 21 the call gets 11 as the number to keep and 10 as the
  // number to delete. The count and the pattern use the same ending, which RecordSoundLoadCallback
  // appends to each name.
  if (voices > AUDIO_FILE_COUNT_MAX)
    DeviceTools::DeleteOldestFilesInPath(folder, "*.bytes", int(voices) - AUDIO_FILE_DEL_COUNT, AUDIO_FILE_DEL_COUNT);
}

// ---- playing

void SoundRecord::PlayRecordSoundNew(std::string szNameKey) {
  HOTFIX(PlayRecordSoundNew, szNameKey);
  // Voices played this way report their start and end to this object's own two methods.
  PlayRecordSound(szNameKey, SoundPlayCallBack::to<&SoundRecord::OnVoicePlaySoundAll>(this),
                  SoundFinishCallBack::to<&SoundRecord::SoundFinishCallBackAll>(this));
}

void SoundRecord::RecordSoundLoadCallback(WebRequest* www, ParamData* paramData, bool bDownload) {
  HOTFIX(RecordSoundLoadCallback, www, paramData, bDownload);
  if (!www || !www->error().empty()) return ClientLog::Instance->LogError("Sound DownLoad Failed...");
  const std::string name = present(paramData).szAssetName.value_or("") + ".bytes";
  // A voice that was found on the device has its file already, so only a download is written.
  if (bDownload && !www->bytes().empty()) SaveAudioToFile(www->bytes(), int(www->bytes().size()), name);
  if (!isPlainName(name) || !isFile(voiceFolder() + "/" + name)) return;  // the voice was too large to be saved, or is missing
  // Has to come before the new callbacks are stored. OnPlayFinish calls and clears whatever finish
  // callback it finds, so the new one would be called for the old voice and lost. It also raises
  // the music, which is lowered again below.
  if (isAwaited()) StopPlayRecord();
  // With parameters of another type, or none, the callbacks stay as they are.
  if (auto* const callbacks = dynamic_cast<RecordSoundLoadParam*>(paramData->LoadParam.get())) {
    CurSoundPlayCallBack = callbacks->SoundPlayCallBack;
    CurSoundFinishCallBack = callbacks->SoundFinishCallBack;
  }
  SysMusicVolumeDown();
  m_PlayFileName = voiceFolder() + "/" + name;
  // A start that nobody awaits was not cancelled by StopPlayRecord above. Without this it could
  // remain beside the new one.
  Unschedule(startLater);
  RunOnce(startLater, Action::to<&SoundRecord::realStartPlay>(this), 0.1f, false);
}

// Between the scheduling and realStartPlay, m_bPlaying is still false, so the pending start is
// asked for as well. A voice without a finish callback never counts, even while it is heard.
bool SoundRecord::isAwaited() { return (m_bPlaying || IsHaveAction(startLater)) && CurSoundFinishCallBack; }

void SoundRecord::realStartPlay() {
  HOTFIX(realStartPlay);
  say("Sound Begin Play...");
  // Set before the callback below, so that a callback which stops the voice gets the full ending
  // from OnPlayFinish.
  m_bPlaying = true;
  platformStartPlay(m_PlayFileName, 1);
  if (CurSoundPlayCallBack) guardCallback(*this, [&] { CurSoundPlayCallBack(0); });
}

void SoundRecord::StopPlayRecord() {
  HOTFIX(StopPlayRecord);
  if (IsHaveAction(startLater)) {
    Unschedule(startLater);
    m_bPlaying = true;  // so that OnPlayFinish restores the music and calls back
  }
  // Sent even when nothing plays; OnPlayFinish then returns at once.
  platformStopPlay();
  // The finish callback receives true for a voice that was stopped this way.
  OnPlayFinish(true);
}

void SoundRecord::OnPlayFinish(bool pause) {
  HOTFIX(OnPlayFinish, pause);
  // Lets only the first call for a voice through. If the phone's report arrives after
  // StopPlayRecord, a second call finds false, and neither the music nor the callback is touched
  // twice.
  if (!std::exchange(m_bPlaying, false)) return;
  SysMusicVolumeUp();
  CurSoundPlayCallBack = {};
  const std::string ended = get_PlaySoundNameKey();
  // The field is emptied before the call, so a callback that starts the next voice can store a new
  // finish callback there without losing it.
  if (const auto finished = std::exchange(CurSoundFinishCallBack, {})) guardCallback(*this, [&] { finished(pause); });
  // If "a" ended and the callback set "b", "b" stays; if the key is still "a", it is cleared.
  if (get_PlaySoundNameKey() == ended) set_PlaySoundNameKey("");  // the callback may have chosen the next voice
}

void SoundRecord::SysMusicVolumeDown() {
  HOTFIX_STATIC(SysMusicVolumeDown);
  // Lowering and raising have to name the same volume type, so that SysMusicVolumeUp ends what was
  // begun here.
  MusicDucking::TweenMusicVolume(MusicDucking::EMusicVolumeType::SoundRecord, true, true);
}
void SoundRecord::SysMusicVolumeUp() {
  HOTFIX_STATIC(SysMusicVolumeUp);
  MusicDucking::TweenMusicVolume(MusicDucking::EMusicVolumeType::SoundRecord, false, true);
}

// ---- the phone

void SoundRecord::CallAndroidAPI(std::string apiName, AnyList args) {
  HOTFIX_STATIC(CallAndroidAPI, apiName, args);
  // Covers the search for the activity as well as the call itself. Callers get no result, so they
  // go on as if the phone had obeyed.
  try {
    const Any activity = android_host::call(android_host::player, "currentActivity");
    say("Sound Record CallAndroidAPI ..." + apiName);
    android_host::call(activity.as<android_host::JavaObject*>(), apiName, args);
  } catch (const std::exception& failure) {
    say("Sound Record CallAndroidAPI ..." + std::string(failure.what()));
  }
}
void SoundRecord::platformStartRecord(int channels, int samplingRate) {
  HOTFIX_STATIC(platformStartRecord, channels, samplingRate);
  CallAndroidAPI("startRecord", {channels, samplingRate});
}
void SoundRecord::platformStopRecord(std::string fileName) {
  HOTFIX_STATIC(platformStopRecord, fileName);
  CallAndroidAPI("stopRecord", {fileName});
}
void SoundRecord::platformStartPlay(std::string fileName, float voiceSoundMultiple) {
  HOTFIX_STATIC(platformStartPlay, fileName, voiceSoundMultiple);
  CallAndroidAPI("startPlay", {fileName, voiceSoundMultiple});
}
void SoundRecord::platformStopPlay() {
  HOTFIX_STATIC(platformStopPlay);
  CallAndroidAPI("stopPlay", {});
}
void SoundRecord::OnPlatformPlayFinish(std::string msg) {
  HOTFIX(OnPlatformPlayFinish, msg);
  // Only hands the message to the script. This neither clears m_bPlaying nor raises the music;
  // OnPlayFinish has to be called for that.
  if (luaOnPlatformPlayFinish) luaOnPlatformPlayFinish(scriptEnv, msg);
}

void SoundRecord::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  bind(luaOnPlatformPlayFinish, "OnPlatformPlayFinish");
}
void SoundRecord::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  // From here on, a late report from the phone finds no function and is dropped.
  luaOnPlatformPlayFinish = {};
}

// Scripts can set isPlaying, but isRecording is read-only for them.
MEMBERS(SoundRecord) {
  return {PROPERTY(isPlaying), READONLY(isRecording), READONLY(isRunning), PROPERTY(isRoomVoiceAutoPlay),
          PROPERTY(PlaySoundNameKey), METHOD(StartRecord), METHOD(EndRecord), METHOD(SaveAudioToFile), METHOD(CheckMaxSaveFile),
          METHOD(PlayRecordSoundNew), METHOD(PlayRecordSound), METHOD(OnVoicePlaySoundAll), METHOD(SoundFinishCallBackAll),
          METHOD(DelRecordSound), METHOD(StopPlayRecord), METHOD(SysMusicVolumeDown), METHOD(SysMusicVolumeUp),
          METHOD(OnPlayFinish), METHOD(platformInitRecord), METHOD(platformStartRecord), METHOD(platformStopRecord),
          METHOD(platformStartPlay), METHOD(platformStopPlay), METHOD(OnPlatformPlayFinish), HIDDEN(realStartRecord),
          HIDDEN(UploadToServer), HIDDEN(DownloadRecordSoundCallback), HIDDEN(OnDownloadRecordSoundFinished),
          HIDDEN(RecordSoundLoadCallback), HIDDEN(realStartPlay), HIDDEN(CallAndroidAPI), GENERIC(CallAndroidAPIWithReturn),
          HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc), HIDDEN(Dispose),
          BASE_CALL(Dispose), HIDDEN_FIELD(m_szRecordNameKey), HIDDEN_FIELD(m_szRecordAudioName), HIDDEN_FIELD(m_bRecording),
          HIDDEN_FIELD(m_bPlaying), HIDDEN_FIELD(m_UploadWWW), HIDDEN_FIELD(m_fStartRecordTime), HIDDEN_FIELD(m_RecordType),
          HIDDEN_FIELD(mPlaySoundNameKey), HIDDEN_FIELD(m_PlayFileName), HIDDEN_FIELD(isRealStartRecord),
          HIDDEN_FIELD(m_RoomVoiceAutoPlay), HIDDEN_FIELD(recordingCallBack), HIDDEN_FIELD(recordFinishedCallBack),
          HIDDEN_FIELD(CurSoundPlayCallBack), HIDDEN_FIELD(CurSoundFinishCallBack), HIDDEN_FIELD(LastDownloadSound),
          HIDDEN_FIELD(isHaveMicrophonePermission), FIELD(AUDIO_FILE_COUNT_MAX), FIELD(AUDIO_FILE_DEL_COUNT), HOST_CONSTRUCTOR};
}
// RecordSoundLoadCallback recognises this type among the load parameters and takes both callbacks
// from it.
MEMBERS(SoundRecord::RecordSoundLoadParam) {
  return {FIELD(SoundPlayCallBack), FIELD(SoundFinishCallBack), FIELD(SoundName), CONSTRUCTOR()};
}

}  // namespace dance
