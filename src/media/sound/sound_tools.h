// Sounds and music. Scripts decide what is played, and their sound tools do the work. When a file has been loaded,
// PlaySoundCallBack2 or PlayMusicCallBack2 makes a clip of it and gives it to a player.
#pragma once
#include "data/load/load_param.h"
#include "engine/requests/web_request.h"
#include "foundation/switches/game_ids.h"
#include "media/sound/music_ducking.h"

namespace dance {

struct SoundTools : SoundPlayers, MusicDucking {
  CLASS(SoundTools, void)
 public:
  using Param = Shared<BaseLoadParam>;
  // For the scripts that replace something here: how a WAV file begins, and the music before the login.
  static constexpr int WAV_SOUND_START0 = 'R', WAV_SOUND_START1 = 'I', WAV_SOUND_START2 = 'F', WAV_SOUND_START3 = 'F';
  inline static const std::string szInitMusicName = "login_musicpkg";

  static void PlaySound(SOUND_ID ID, float fVolume = 1, bool bLoop = false, Param param = nullptr);
  static void PlaySound(int ID, float fVolume = 1, bool bLoop = false, Param param = nullptr);
  static void PlaySound(std::string szName, float fVolume = 1, bool bLoop = false, Param param = nullptr);
  static void PlaySound3(int ID, float fVolume, bool bLoop);
  static void StopSound(SOUND_ID ID);
  static void StopSound(int ID);
  static void StopSound(std::string szName);

  static void PlayMusic(int iMusicId, float fTime, bool bLoop, EMusicPlayType ePlayType, bool bReplaySame);
  static void PlayGameMusic(SOUND_ID iMusicId, float fTime, bool bLoop, EMusicPlayType ePlayType);
  static void PlayInitLoginMusic();
  static void MusicPause(bool isPause);
  static void StopMusic();
  /// On phones, starts looped music again when it is over.
  static void UpdateLoopMusic();

  static void PlaySoundCallBack2(Shared<WebRequest> request, Shared<ParamData> paramData, bool bDownload);
  /// In `paramData`, iParam2 is 2 to play the music now, or 3 to let it wait as the next one. If iParam3 is 1, the next one
  /// starts at once, too. iParam is the second from which the music plays.
  static void PlayMusicCallBack2(Shared<WebRequest> request, Shared<ParamData> paramData, bool bDownload);

  // Scripts may replace these.
  static void PlayMusic(std::string szName, float fTime, bool bLoop, bool bReplaySame);
  static void PlaySoundInternal(Shared<SoundPlayInfo> pInfo, Shared<AudioClip> clip, std::string szAssetName, bool bLoop,
                                float fVolume);
  static void DoPlaySoundFromCallback(Shared<AudioClip> clip, Shared<ParamData> paramData);
  static void DoPlayMusicFromCallBack(Shared<AudioClip> clip, Shared<ParamData> paramData);
};

}  // namespace dance
