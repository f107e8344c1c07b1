// Table rows of songs, and of how far the music is lowered behind other sounds.
#pragma once
#include "data/records/music_enums.h"
#include "data/records/structure.h"

namespace dance {

// Declares the rows of the song table and of the volume table. A song carries five lists of
// levels, one for each way of dancing that has its own, and code elsewhere uses the level's number
// as the index into them. MusicListTabLine is written out as a class because it adds methods to
// its fields, while the plain rows need only the macro. The order matters: a row type comes before
// the lists that hold it.
STRUCTURE(MusicLevelInfo, Row, {1, i32, "m_nStarLevel"}, {2, text, "m_szDisplayTime"});

class MusicListTabLine : public StructureOf<MusicListTabLine> {
  // Fields 26 to 30 are indexed by EMusicLevel, so their items must stay in the order of that
  // enumeration. A list may be short or absent; the levels beyond its end then count as missing.
  FIELDS(MusicListTabLine, Row,
      {1, i16, "m_wId"}, {2, i32, "offlineHideflag"}, {3, i32, "Lock"}, {4, i32, "UnLock"}, {5, i32, "Tariff"},
      {6, i16, "nPri"}, {7, boolean, "m_bNewFlag"}, {8, text, "m_szName"}, {9, text, "m_szSinger"}, {10, text, "m_szAlbum"},
      {11, text, "m_szStyle"}, {12, enumeration<MusicFilterType>, "m_sFilter"}, {13, text, "m_szDisplayBPM"},
      {14, text, "m_PrefabsName"}, {15, text, "m_szCover"}, {16, text, "m_szThumbCoverAtlas"},
      {17, text, "m_szThumbCoverSprite"}, {18, text, "m_szCoverName"}, {19, text, "m_szMusicNameSprite"},
      {20, text, "m_szSingerNameSprite"}, {21, text, "m_szAlbumNameSprite"}, {22, i32, "m_nPreviewOffset"},
      {23, i32, "PlayType"}, {24, i32, "BgMusic"}, {25, i32, "isShow"},
      {26, list(record<MusicLevelInfo>), "m_sTrd2LevelInfo"}, {27, list(record<MusicLevelInfo>), "m_sTrd4LevelInfo"},
      {28, list(record<MusicLevelInfo>), "m_sDynLevelInfo"}, {29, list(record<MusicLevelInfo>), "LvsTraLevelInfo"},
      {30, list(record<MusicLevelInfo>), "LvsDynLevelInfo"}, {31, list(i32), "DanceSoloPreferred"},
      {32, list(i32), "DanceSoloExclude"});

 public:
  MusicListTabLine() { made(); }

  // Only scripts know what a song offers in a mode, so these three are left to them.
  EMusicLevel maxModeLevel(EDanceMode eMode) { HOTFIX(maxModeLevel, eMode); return EMusicLevel::EMusicLevel_Max; }
  // Without a script's replacement, no song has a level in any mode. The methods such as
  // IsTrd2HaveLevel don't ask this one; they look in the song's lists.
  bool IsHaveLevel(EDanceMode eMode, EMusicLevel eLevel) { HOTFIX(IsHaveLevel, eMode, eLevel); return false; }
  bool IsHaveMusicData(EDanceMode eMode) { HOTFIX(IsHaveMusicData, eMode); return false; }
};
STRUCTURE(MusicListTabLineArray, Row, {1, list(record<MusicListTabLine>), "vMusicListTabLine"});

STRUCTURE(MusicVolumeCfg, Row, {1, text, "name"}, {2, real, "time"}, {3, real, "volume"});

}  // namespace dance
