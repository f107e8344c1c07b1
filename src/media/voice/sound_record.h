// Players' voice messages: the phone records and plays them, and this class sends and keeps them. Scripts end a recording,
// choose what is played, and are told by the phone when it has finished.
#pragma once
#include "data/load/load_param.h"
#include "engine/requests/web_request.h"
#include "engine/routine.h"
#include "foundation/switches/common_defines.h"
#include "luahost/lua_behaviour_update.h"

namespace dance {

class SoundRecord : public LuaBehaviourAll {
  CLASS(SoundRecord, LuaBehaviourAll)
 public:
  using EVOICE_TYPE = CommonHeader::EVOICE_TYPE;
  using SoundRecordingCallBack = Callback<void(float time)>;
  using SoundRecordFinishedCallBack = Callback<void(std::string szSoundKey)>;
  using SoundPlayCallBack = Callback<void(float timePos)>;
  using SoundFinishCallBack = Callback<void(bool pause)>;
  static constexpr int AUDIO_FILE_COUNT_MAX = 20, AUDIO_FILE_DEL_COUNT = 10;

  /// The parameters that go along with the download of a voice.
  class RecordSoundLoadParam : public BaseLoadParam {
    CLASS(RecordSoundLoadParam, BaseLoadParam)
   public:
    RecordSoundLoadParam() { HOTFIX_NEW(); }
    SoundRecord::SoundPlayCallBack SoundPlayCallBack;
    SoundRecord::SoundFinishCallBack SoundFinishCallBack;
    std::string SoundName;
  };

  SoundRecord() { HOTFIX_NEW(); }

  bool get_isPlaying() { HOTFIX(get_isPlaying); return m_bPlaying; }
  void set_isPlaying(bool value) { HOTFIX(set_isPlaying, value); m_bPlaying = value; }
  bool get_isRecording() { HOTFIX(get_isRecording); return m_bRecording; }
  bool get_isRunning() { HOTFIX(get_isRunning); return get_isPlaying() || get_isRecording(); }
  bool get_isRoomVoiceAutoPlay() { HOTFIX(get_isRoomVoiceAutoPlay); return m_RoomVoiceAutoPlay; }
  void set_isRoomVoiceAutoPlay(bool value) { HOTFIX(set_isRoomVoiceAutoPlay, value); m_RoomVoiceAutoPlay = value; }
  std::string get_PlaySoundNameKey() { HOTFIX(get_PlaySoundNameKey); return mPlaySoundNameKey; }
  void set_PlaySoundNameKey(std::string value) { HOTFIX(set_PlaySoundNameKey, value); mPlaySoundNameKey = value; }

  /// Returns whether a recording may begin. If not, the player is asked for permission, and the caller has to try again later.
  bool StartRecord(SoundRecordingCallBack recordingCB, SoundRecordFinishedCallBack finishCB, EVOICE_TYPE VoiceType);
  void EndRecord(bool bStopManual) { HOTFIX(EndRecord, bStopManual); }
  /// Saves a voice of at most 1 MiB. `FileName` must not lead into another folder.
  void SaveAudioToFile(std::optional<Bytes> DataBytes, int iDataLen, std::string FileName);
  /// Once more than 20 voices are kept, deletes the 10 least recently heard ones.
  static void CheckMaxSaveFile();

  void PlayRecordSoundNew(std::string szNameKey);
  void PlayRecordSound(std::string szNameKey, SoundPlayCallBack playCallback, SoundFinishCallBack finishCallBack) {
    HOTFIX(PlayRecordSound, szNameKey, playCallback, finishCallBack);
  }
  void OnVoicePlaySoundAll(float timePos) { HOTFIX(OnVoicePlaySoundAll, timePos); }
  void SoundFinishCallBackAll(bool pause) { HOTFIX(SoundFinishCallBackAll, pause); }
  void DelRecordSound(std::string szNameKey, EVOICE_TYPE VoiceType) { HOTFIX(DelRecordSound, szNameKey, VoiceType); }
  void StopPlayRecord();
  void OnPlayFinish(bool pause);

  static void SysMusicVolumeDown();
  static void SysMusicVolumeUp();

  static void platformInitRecord() { HOTFIX_STATIC(platformInitRecord); }
  static void platformStartRecord(int channels, int samplingRate);
  static void platformStopRecord(std::string fileName);
  static void platformStartPlay(std::string fileName, float voiceSoundMultiple);
  static void platformStopPlay();
  void OnPlatformPlayFinish(std::string msg);
  /// Calls a method of the app's running activity. Failures are only logged.
  static void CallAndroidAPI(std::string apiName, AnyList args);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "SoundRecord"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  void realStartRecord();
  Shared<Routine> UploadToServer(std::optional<Bytes> bData);
  static Shared<Routine> upload(Handle<SoundRecord> service, std::optional<Bytes> bData);
  void DownloadRecordSoundCallback(bool bDownloadError, ParamData* Param) {
    HOTFIX(DownloadRecordSoundCallback, bDownloadError, Param);
  }
  void OnDownloadRecordSoundFinished(Any objParam) { HOTFIX(OnDownloadRecordSoundFinished, objParam); }
  /// Called when a voice has been found on this device or downloaded: keeps it and plays it.
  void RecordSoundLoadCallback(WebRequest* www, ParamData* paramData, bool bDownload);
  void realStartPlay();
  /// Whether a voice is playing, or about to, and somebody waits for its end.
  bool isAwaited();

  LuaFuncParamLuaTable2 luaOnPlatformPlayFinish;
  std::string m_szRecordNameKey, m_szRecordAudioName, mPlaySoundNameKey, m_PlayFileName;
  bool m_bRecording = false, m_bPlaying = false, isRealStartRecord = false, m_RoomVoiceAutoPlay = false,
       isHaveMicrophonePermission = false;
  Shared<WebRequest> m_UploadWWW;
  float m_fStartRecordTime = 0;
  EVOICE_TYPE m_RecordType = EVOICE_TYPE::COMMON;
  SoundRecordingCallBack recordingCallBack;
  SoundRecordFinishedCallBack recordFinishedCallBack;
  SoundPlayCallBack CurSoundPlayCallBack;
  SoundFinishCallBack CurSoundFinishCallBack;
  Shared<RecordSoundLoadParam> LastDownloadSound;
};

}  // namespace dance
