/*
 * Asks a song row, through scripts, for the stars, times and presence of its levels. One global
 * song is filled first and then shared by the cases, which run in order: a later one sees the
 * level added and the functions replaced before it.
 */
#include "script.h"

namespace dance {
namespace {

// Levels count from 0 in their list. A time of '0' means the level is absent, while a nil time
// still counts as present. Past the end of a list, or without a list, there are 0 stars and no
// level.
TEST(MusicRows, SongsAnswerForTheirLevels) {
  lua(R"(song = Host.MusicListTabLine()
    function level(stars, time) local l = Host.MusicLevelInfo() l.M_nStarLevel = stars l.M_szDisplayTime = time return l end
    song.M_sDynLevelInfo = {level(1, '1:30'), level(2, '0'), level(3, nil), level(4, '')}
    song.LvsTraLevelInfo = {level(5, '0'), level(6, '2:00')})");
  // The results of a script are compared as one text, parted by spaces. In the last case level 4
  // gives 2 stars, those of entry 1, and no longer the 9 added earlier, because the replaced
  // maxModeLevel now sets the limit.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return song:GetDynStarLevel(EMusicLevel.EMusicLevel_Normal), song:GetDynDisplayTime(0), song:GetDynDisplayTime(2)",
       "2 1:30 nil"},
      {"return song:IsDynHaveLevel(0), song:IsDynHaveLevel(1), song:IsDynHaveLevel(2), song:IsDynHaveLevel(4)",
       "true false true false"},
      {"return song:IsStreetDanceTrdHaveLevel(0), song:IsStreetDanceTrdHaveLevel(1), song:IsTrd2HaveLevel(0)",
       "false true false"},
      {"return song:GetDynStarLevel(4), song:GetTrd2DisplayTime(0) == ''", "0 true"},
      {"song.M_sDynLevelInfo:Add(level(9, '9')) return song:GetDynStarLevel(4), song:IsDynHaveLevel(4)", "9 true"},
      {"return pcall(song.GetTrd4StarLevel, song, -1)", "false a level below zero"},
      {"return song:maxModeLevel(1), song:IsHaveLevel(1, 1), song:IsHaveMusicData(1)", "EMusicLevel_Max false false"},
      {"Host.replace(Host.MusicListTabLine, {maxModeLevel = function(self, mode) return mode.value end, "
       "IsTrd4HaveLevel = function(self, l) return l end}) return song:GetDynStarLevel(4), song:IsTrd4HaveLevel(3)",
       "2 EMusicLevel_Crazy"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  vm::close();
}

}  // namespace
}  // namespace dance
