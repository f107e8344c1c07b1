// The screens between the lobby and a dance, on which players choose the mode and the song.
#include "data/records/music_rows.h"
#include "foundation/protocol_enums.h"
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"

namespace dance {
namespace {

// The sound flag is static, so all instances share one value, which starts as false and outlives
// any single screen.
class ModeSelectEvevt : public LuaBehaviour {
  CLASS(ModeSelectEvevt, LuaBehaviour)
  inline static bool bPlaySound = false;
};
MemberList ModeSelectEvevt::members() { return {HIDDEN_FIELD(bPlaySound)}; }

// Holds the chosen song's row for the script, which reaches it through the property MusicData.
class SelectMusicEvent : public LuaBehaviour {
  CLASS(SelectMusicEvent, LuaBehaviour)
 public:
  // Hands out a plain pointer while the member keeps its share. It is null until a row has been
  // set.
  MusicListTabLine* get_MusicData() {
    HOTFIX(get_MusicData);
    return mMusicData;
  }
  // Replaces the held row and gives up the share in the previous one. Passing null leaves no song
  // chosen.
  void set_MusicData(MusicListTabLine* value) {
    HOTFIX(set_MusicData, value);
    mMusicData = value;
  }

 private:
  Shared<MusicListTabLine> mMusicData;
};
// PROPERTY covers the get_ and set_ pair under the one name MusicData, so both methods must keep
// that suffix.
MemberList SelectMusicEvent::members() { return {PROPERTY(MusicData), HIDDEN_FIELD(mMusicData)}; }

// The first two entries build on the C++ classes above, and the others on the default base. The
// filter and level of SelectMusicEvent start at the Max values of their enums, while the sorting
// starts at Default. The two click handlers of MusicShowBtnEvent are kept under names that begin
// with Lua, which differ from the handler names.
const ScriptClass songScreens[] = {
    {.name = "ModeSelectEvevt",
     .base = extends<ModeSelectEvevt>(),
     .fields = {{"Mode", EDanceMode::DANCE_MODE_DYNAMIC}, hidden("m_iLastIndex", 0)},
     .handlers = {hidden("OnSelectMode"), "OnReturn", hidden("OnSlider").takes(Arg::Int)}},
    {.name = "SelectMusicEvent",
     .base = extends<SelectMusicEvent>(),
     .fields = {{"mFilter", EMusicType::Max}, {"mLevel", EMusicLevel::EMusicLevel_Max}, {"mSortType", EMusicSort::Default}},
     .handlers = {allHidden("OnSelectMusic", "OnFilter", "OnRankFilter", "OnStartAndDownload", "OnSelectDifficulty",
                            "OnAddDelFavorite", "OnMoveMusicListLeft", "OnMoveMusicListRight", "OnMoveFilterUp",
                            "OnMoveFilterDown", "OnRand", "OnClickSort", "OnOpenSortUI", "OnRandSure", "OnCloseRandMusic",
                            "OnSelectEasy", "OnSelectNormal", "OnSelectHard", "OnContainDownload")},
     .hooks = {"OnSelectRandomMusic", "InverseSelectLev", "OnScrollEnd"}},
    {.name = "MusicPlayerEvent", .handlers = {allHidden("OnStop", "OnNext")}, .hooks = {"OnMax", "OnMin"}},
    {.name = "MusicShowBtnEvent",
     .fields = {{"mSelectShowType", MusicCodec::EMusicShowElementType{}}, {"mSelectSecondType", 0}},
     .handlers = {on("OnClickLv1").keptIn("LuaOnClickLv1"), on("OnClickLv2").keptIn("LuaOnClickLv2")}},
};

}  // namespace
}  // namespace dance
