// Enumerations of the music tables, which stage and screens share.
#pragma once
#include "engine/binding/enum_info.h"

namespace dance {

// Declares the enumerations by which songs are filtered, graded by difficulty and matched to a
// kind of dance, each closed by a Max entry. EMusicLevel_Max is also passed as a level: the star
// and display time methods of songs then ask for the mode's highest.
ENUM(MusicFilterType, MusicFilter_Chn, MusicFilter_EurUsa, MusicFiltere_JpKor, MusicFiltere_Ele, MusicFilter_Max);
ENUM(EMusicLevel, EMusicLevel_Easy, EMusicLevel_Normal, EMusicLevel_Hard, EMusicLevel_Crazy, EMusicLevel_Max);
ENUM(EDanceMode,
    DANCE_MODE_DEFAULT, DANCE_MODE_DYNAMIC, DANCE_MODE_TRADITIONAL, DANCE_MODE_BATTLE, DANCE_MODE_LOVERS_DYNAMIC,
    DANCE_MODE_LOVERS_TRADITIONAL, DANCE_MODE_TOUCHBEAT, DANCE_MODE_REVERSEGESTURE, DANCE_MODE_QUESTION,
    DANCE_MODE_PHOTO_DYNAMIC, DANCE_MODE_PHOTO_TRADITIONAL, DANCE_MODE_TSHOW_DYNAMIC, DANCE_MODE_TSHOW_TRADITIONAL,
    DANCE_MODE_TRYST_DYNAMIC, DANCE_MODE_TRYST_TRADITIONAL, DANCE_MODE_STREET_DYNAMIC, DANCE_MODE_STREET_TRADITIONAL,
    DANCE_MODE_GUESS, DANCE_MODE_VOS, DANCE_MODE_MAX);

}  // namespace dance
