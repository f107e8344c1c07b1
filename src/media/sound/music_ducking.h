// Makes the music quieter while something else is to be heard. The caller gives a reason, and takes it back at the end. Of
// several reasons at a time the strongest decides how quiet the music is.
#pragma once
#include "media/sound/sound_players.h"

namespace dance {

struct MusicDucking {
  CLASS(MusicDucking, void)
 public:
  /// The stronger come first.
  NESTED_ENUM(SoundTools, EMusicVolumeType, SoundRecord, PlayStory, Dancing, ScreenUIEffect, TouchPlayer, Common, Max)

  class MusicVolumeData : public Object {
    CLASS(MusicVolumeData, Object)
   public:
    MusicVolumeData() { HOTFIX_NEW(); }
    EMusicVolumeType eType = EMusicVolumeType::Common;
    int iRefCount = 1;
    float fVolume = 0.5f;
    float fTweenTime = 0.2f;
  };
  inline static std::vector<Shared<MusicVolumeData>> m_listMusicVolume;  // one for each reason, the strongest first

  /// With `bVolumeDown` for a reason, else for its end: of all who gave it, or of one.
  static void TweenMusicVolume(EMusicVolumeType eType, bool bVolumeDown, bool bRestoreClearSame = true);
  static void ClearAllTweenVolume();
  /// What the player chose. It is not kept.
  static void SetMusicVolumeBySysSetting(float fVol);

 private:
  static void lower(EMusicVolumeType type);
  static void restore(EMusicVolumeType type, bool all);
};

}  // namespace dance
