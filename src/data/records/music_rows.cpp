/*
 * Answers questions about one level of a song: its stars, its display time and whether it exists.
 * A single table describes all these methods by name, answering function, level list and mode.
 * MEMBERS registers each entry with the same Lua function, which gets the entry back at the call
 * and passes it to answer. That picks the level out of the list and hands it, or null, to the
 * answering function.
 */
#include "data/records/music_rows.h"

namespace dance {

namespace {

using Song = MusicListTabLine;

// Each answers a question about one level of a song. `level` is null when the song's list doesn't reach that far.
Any starLevel(const MusicLevelInfo* level) { return level ? level->get<"M_nStarLevel">() : 0; }
Any displayTime(const MusicLevelInfo* level) {
  return level ? level->value(MusicLevelInfo::layout.named("M_szDisplayTime")) : "";
}
// A display time of "0" marks a level that the song lacks. Any other text counts as a level, even
// an empty one.
Any haveLevel(const MusicLevelInfo* level) { return level && level->get<"M_szDisplayTime">() != "0"; }

// One row of the method table. The table is constant except for the slot, which holds a script's
// replacement and is therefore mutable.
struct LevelMethod {
  const char* name;
  Any (*answer)(const MusicLevelInfo*);
  const Field& list;
  EDanceMode mode = EDanceMode::DANCE_MODE_DEFAULT;
  mutable Slot slot{};
};

// These names are looked up at compile time and need the capital first letter of the property: the
// field m_sTrd2LevelInfo is found as M_sTrd2LevelInfo.
constexpr auto &trd2 = Song::layout.named("M_sTrd2LevelInfo"), &trd4 = Song::layout.named("M_sTrd4LevelInfo"),
               &dyn = Song::layout.named("M_sDynLevelInfo"), &lvsTrd = Song::layout.named("LvsTraLevelInfo"),
               &lvsDyn = Song::layout.named("LvsDynLevelInfo");
using enum EDanceMode;

// The mode serves only to resolve EMusicLevel_Max, so the rows with haveLevel leave it out. Trd2
// and Trd4 share a mode and thus get the same highest level, but look it up in different lists.
constexpr LevelMethod levelMethods[] = {
    {"GetTrd2StarLevel", starLevel, trd2, DANCE_MODE_TRADITIONAL},
    {"GetTrd4StarLevel", starLevel, trd4, DANCE_MODE_TRADITIONAL},
    {"GetDynStarLevel", starLevel, dyn, DANCE_MODE_DYNAMIC},
    {"GetLvsTrdStarLevel", starLevel, lvsTrd, DANCE_MODE_LOVERS_TRADITIONAL},
    {"GetLvsDynStarLevel", starLevel, lvsDyn, DANCE_MODE_LOVERS_DYNAMIC},
    {"GetTrd2DisplayTime", displayTime, trd2, DANCE_MODE_TRADITIONAL},
    {"GetTrd4DisplayTime", displayTime, trd4, DANCE_MODE_TRADITIONAL},
    {"GetDynDisplayTime", displayTime, dyn, DANCE_MODE_DYNAMIC},
    {"GetLvsTrdDisplayTime", displayTime, lvsTrd, DANCE_MODE_LOVERS_TRADITIONAL},
    {"GetLvsDynDisplayTime", displayTime, lvsDyn, DANCE_MODE_LOVERS_DYNAMIC},
    {"IsTrd2HaveLevel", haveLevel, trd2},
    {"IsTrd4HaveLevel", haveLevel, trd4},
    {"IsDynHaveLevel", haveLevel, dyn},
    {"IsLvsTrdHaveLevel", haveLevel, lvsTrd},
    {"IsLvsDynHaveLevel", haveLevel, lvsDyn},
    // The street dances have no lists of their own, and use the lovers' dances'.
    {"IsStreetDanceTrdHaveLevel", haveLevel, lvsTrd},
    {"IsStreetDanceDynHaveLevel", haveLevel, lvsDyn},
};

Any answer(Song& song, const LevelMethod& method, EMusicLevel level) {
  // A replacement gets the level as the caller gave it, before Max is resolved or the range is
  // checked.
  if (method.slot) return method.slot.call<Any>(&song, level);
  // Unless a script replaces maxModeLevel, it returns Max again, and Max is then looked up like
  // any other index.
  if (level == EMusicLevel::EMusicLevel_Max && method.answer != haveLevel) level = song.maxModeLevel(method.mode);
  // A negative level would pass the comparison with the count below and then become a huge index.
  if (int(level) < 0) throw std::out_of_range("a level below zero");
  // Held in a variable so that the value outlives the pointer taken from it.
  const Any levels = song.value(method.list);
  auto* list = levels.object<List<Any>>();
  // With three levels in the list, index 2 is found, while index 3 gives null and so 0, "" or
  // false.
  const bool has = list && int(level) < list->get_Count();
  return method.answer(has ? list->items[std::size_t(level)].object<MusicLevelInfo>() : nullptr);
}

// Serves every row of the table; the first upvalue tells which one was called. The song is the Lua
// call's self, and the level is argument 2.
int callLevelMethod(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& method = *static_cast<const LevelMethod*>(lua_touserdata(L, lua_upvalueindex(1)));
    answer(*vm::self<Song>(L), method, get<EMusicLevel>(L, 2)).push(L);
    return 1;
  });
}

}  // namespace

MEMBERS(MusicListTabLine) {
  MemberList own{METHOD(maxModeLevel), METHOD(IsHaveLevel), METHOD(IsHaveMusicData)};
  // By reference, because the member keeps pointers to the row and its slot; a copy would be gone
  // after the loop.
  for (auto& method : levelMethods)
    own.push_back({.name = method.name, .call = callLevelMethod, .slot = &method.slot, .data = &method});
  return layout.members(classOf<Self>(), own);
}

}  // namespace dance
