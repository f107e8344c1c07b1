// Makes the music quieter while something else has to be heard. Callers give a reason, and take it back at the end. When there
// are several reasons, the strongest decides how quiet the music is.
#pragma once
#include "media/sound/sound_players.h"

namespace dance {

struct MusicDucking {
  CLASS(MusicDucking, void)
 public:
  /// The strongest reason comes first.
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
  inline static std::vector<Shared<MusicVolumeData>> m_listMusicVolume;  // the reasons that apply now, the strongest first

  /// Gives a reason to lower the music, or takes it back when `bVolumeDown` is false: for one caller, or with
  /// `bRestoreClearSame` for all callers that gave it.
  static void TweenMusicVolume(EMusicVolumeType eType, bool bVolumeDown, bool bRestoreClearSame = true);
  static void ClearAllTweenVolume();
  /// Applies the volume that the player chose, but doesn't remember it.
  static void SetMusicVolumeBySysSetting(float fVol);

 private:
  static void lower(EMusicVolumeType type);
  static void restore(EMusicVolumeType type, bool all);
};

}  // namespace dance
