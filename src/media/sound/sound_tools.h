// Sounds and music. What is played, the scripts decide: their sound tools do the work.
#pragma once
#include "data/load/load_param.h"
#include "foundation/switches/game_ids.h"

namespace dance {

struct SoundTools {
  CLASS(SoundTools, void)
 public:
  NESTED_ENUM(SoundTools, EMusicPlayType, Login, Athletics, Traditional, Background, Max);
  using Param = Shared<BaseLoadParam>;

  static void PlaySound(SOUND_ID ID, float fVolume, bool bLoop, Param param = nullptr);
  static void PlaySound(int ID, float fVolume, bool bLoop, Param param = nullptr);
  static void PlaySound(std::string szName, float fVolume, bool bLoop, Param param = nullptr);
  static void PlaySound3(int ID, float fVolume, bool bLoop);
  static void StopSound(SOUND_ID ID);
  static void StopSound(int ID);
  static void StopSound(std::string szName);

  static void PlayMusic(int iMusicId, float fTime, bool bLoop, EMusicPlayType ePlayType, bool bReplaySame);
  static void PlayGameMusic(SOUND_ID iMusicId, float fTime, bool bLoop, EMusicPlayType ePlayType);
  static void PlayInitLoginMusic();
  static void MusicPause(bool isPause);
};

}  // namespace dance
