// Rankings of players, couples and guilds.
#include "data/records/music_enums.h"
#include "engine/binding/utf16.h"
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"

namespace dance {

// Counts from 1: Money is 2, Competition 3 and Today 4. A 0 stands for none of them.
ENUM(ERankingParentType, Popular = 1, Money, Competition, Today);
// Also counts from 1, so PopularityWeek, with which RankingTopOneSummary starts below, is 2.
ENUM(ERankingType, PopularityDay = 1, PopularityWeek, PopularityTotal);

// Carries the kind of a ranking for scripts and has no behaviour of its own. A page for which
// nothing is set counts as Popular.
class RankingPage : public Component {
  CLASS(RankingPage, Component)
 public:
  RankingPage() { HOTFIX_NEW(); }
  ERankingParentType ParentType = ERankingParentType::Popular;
};
MEMBERS(RankingPage) { return {FIELD(ParentType), HOST_CONSTRUCTOR}; }

/// A player in a list.
class RankingPlayerInfo : public Object {
  CLASS(RankingPlayerInfo, Object)
 public:
  using Text = std::optional<std::string>;
  RankingPlayerInfo() { HOTFIX_NEW(); }
  std::int64_t charId = 0;
  int rank = 0;
  // Optional, so that a text that is missing can be told from one that is empty.
  Text name, photoId, thumbnail;
  std::int64_t pop = 0, charm = 0, point = 0;
  // A missing thumbnail and an empty one are treated alike. With the photoId "p7", a thumbnail of
  // "" gives "p7" and one of "t1" gives "t1". If the photoId is missing as well, so is the result.
  Text get_Thumbnail() { HOTFIX(get_Thumbnail); return thumbnail.value_or("").empty() ? photoId : thumbnail; }
};
MEMBERS(RankingPlayerInfo) {
  return {FIELD(charId), FIELD(rank), FIELD(name), FIELD(photoId), FIELD(thumbnail), FIELD(pop), FIELD(charm), FIELD(point),
          READONLY(Thumbnail), CONSTRUCTOR()};
}

/// The player at the top of a list.
class RankingTopOnePlayerInfo : public Object {
  CLASS(RankingTopOnePlayerInfo, Object)
 public:
  RankingTopOnePlayerInfo() { HOTFIX_NEW(); }
  std::int64_t charId = 0;
  std::uint8_t sex = 0;
  // A text, although it looks like a number, so it has to be compared with "0" and not with 0.
  std::string headIconId = "0";
  int rankingType = 0;
  // Each object makes its own list, so scripts can add to it at once and players don't share
  // entries.
  Shared<List<Any>> listParam = make<List<Any>>();
  // Another name for the field rankingType, which scripts can also reach directly. Both give the
  // same value, and the setter refuses none.
  int get_RankingType() { HOTFIX(get_RankingType); return rankingType; }
  void set_RankingType(int value) { HOTFIX(set_RankingType, value); rankingType = value; }
};
MEMBERS(RankingTopOnePlayerInfo) {
  return {FIELD(charId), FIELD(sex), FIELD(headIconId), FIELD(rankingType), FIELD(listParam), PROPERTY(RankingType),
          CONSTRUCTOR()};
}

// Shows four texts above a ranking. Scripts can set them but not read them back, since the labels
// are the only place where they are kept.
class RankingPlayerTop : public LuaBehaviour {
  CLASS(RankingPlayerTop, LuaBehaviour)
 public:
// Makes a setter and the label it writes to: TEXT(RankName, txtRankName) gives set_RankName and
// the handle txtRankName. Without a label the value is dropped. The last line brings its own
// semicolon, so the uses below have none.
#define TEXT(name, label)                         \
  void set_##name(std::string value) {            \
    HOTFIX(set_##name, value);                    \
    if (label) label->set_text(toUtf16(value));   \
  }                                               \
  Handle<UILabel> label;
  // The label is passed separately because its name doesn't always follow from the property's:
  // MyRank writes to txtMyRanking, and MusicModelLevel to txtModelLevel.
  TEXT(RankName, txtRankName) TEXT(MyRank, txtMyRanking) TEXT(MusicName, txtMusicName) TEXT(MusicModelLevel, txtModelLevel)
#undef TEXT
};
// The macro doesn't enter anything here. A new text needs both a WRITEONLY and a DESIGNED_FIELD
// entry, or scripts and the designer can't reach it.
MemberList RankingPlayerTop::members() {
  return {WRITEONLY(RankName), WRITEONLY(MyRank), WRITEONLY(MusicName), WRITEONLY(MusicModelLevel), DESIGNED_FIELD(txtRankName),
          DESIGNED_FIELD(txtMyRanking), DESIGNED_FIELD(txtMusicName), DESIGNED_FIELD(txtModelLevel)};
}

/// A couple, or two players who compete.
class RankingDoublePlayerDetailPanel : public LuaBehaviour {
  CLASS(RankingDoublePlayerDetailPanel, LuaBehaviour)
 public:
  // The properties count from 1 and the list from 0. Should the list ever hold fewer than two
  // entries, at throws instead of reading past its end.
  std::int64_t get_CurrDetailCharId1() { HOTFIX(get_CurrDetailCharId1); return currDetailCharId.at(0); }
  void set_CurrDetailCharId1(std::int64_t value) { HOTFIX(set_CurrDetailCharId1, value); currDetailCharId.at(0) = value; }
  std::int64_t get_CurrDetailCharId2() { HOTFIX(get_CurrDetailCharId2); return currDetailCharId.at(1); }
  void set_CurrDetailCharId2(std::int64_t value) { HOTFIX(set_CurrDetailCharId2, value); currDetailCharId.at(1) = value; }

 private:
  // Two zeros, one for each player. The round brackets matter: std::vector<std::int64_t>{2} would
  // be a single entry with the value 2, and at(1) would throw.
  std::vector<std::int64_t> currDetailCharId = std::vector<std::int64_t>(2);
  std::vector<int> currDetailPoseId = std::vector<int>(2);
  Handle<SceneObject> btnChanllenge, FuncBtnGroup;
  Handle<LuaBehaviour> bodyCtrl;
  bool m_Is3DPlayer = false;
};
MemberList RankingDoublePlayerDetailPanel::members() {
  return {PROPERTY(CurrDetailCharId1), PROPERTY(CurrDetailCharId2), HIDDEN_FIELD(currDetailCharId),
          HIDDEN_FIELD(currDetailPoseId), DESIGNED_FIELD(btnChanllenge), DESIGNED_FIELD(FuncBtnGroup), DESIGNED_FIELD(bodyCtrl),
          DESIGNED_FIELD(m_Is3DPlayer)};
}

// In RankingDoublePlayerDetailBtnEvent, a 1 or 2 at the end of a handler's name tells the two
// players apart, as in CurrDetailCharId1 and CurrDetailCharId2; handlers without a number, such as
// OnChallengeButtonClick, aren't tied to one of them. The two classes that extend
// RankingTopOneSummary name it as a text, so renaming that entry means changing both.
static const ScriptClass rankingScreens[] = {
    {.name = "RankingEvent", .handlers = {allHidden("OnReturn", "OpenRankingMain", "OnPrevRank", "OnNextRank")}},
    {"RankingMainPanel"},
    {"RankingGuildSummary"},
    {"RankingAwardInfoPanel"},
    {.name = "RankingPlayerTop", .base = extends<RankingPlayerTop>(), .hooks = {"OnSetMyRank"}},
    {.name = "RankingSinglePlayerDetailBtnEvent",
     .handlers = {"OnAddButtonClick", "OnLikeButtonClick", "OnCardButtonClick", "OnSendPresentClick", "OnBuyButtonClick",
                  "OnChallengeButtonClick", "OnRandomChallengeButtonClick", "OnShowAwardButtonClick",
                  "OnCloseAwardButtonClick"}},
    {"RankingSinglePlayerDetailPanel"},
    {.name = "RankingSinglePlayerListPanel", .base = extends<LuaBehaviourAll>(),
     .handlers = {hidden("ResetPhotoSummary"), hidden("OnDragPanelPress").takes(Arg::Bool).passesNothing(),
                  hidden("DelayNotifyDragPanelLoadTip").takes(Arg::Any).passesNothing()}},
    {.name = "RankingSinglePlayerPhotoSummary", .handlers = {hidden("OnClick")}},
    {.name = "RankingDoublePlayerDetailBtnEvent",
     .handlers = {"OnAddButtonClick1", "OnAddButtonClick2", "OnCardButtonClick1", "OnCardButtonClick2",
                  "OnChallengeButtonClick", "OnBuyButtonClick1", "OnBuyButtonClick2", "OnRandomChallengeButtonClick",
                  "OnShowAwardButtonClick", "OnCloseAwardButtonClick"}},
    {.name = "RankingDoublePlayerDetailPanel", .base = extends<RankingDoublePlayerDetailPanel>(), .hooks = {"SetIs3DPlayer"}},
    {.name = "RankingDoublePlayerListPanel", .base = extends<LuaBehaviourAll>()},
    {.name = "RankingDoublePlayerPhotoSummary", .handlers = {hidden("OnClick")}},
    {.name = "RankingSongListEvent", .handlers = {hidden("ShowRankingUI")}, .hooks = {"OnSpringFinished"}},
    {.name = "RankingSongModeSelectEvent",
     .fields = {{"level", EMusicLevel::EMusicLevel_Easy}},
     .handlers = {hidden("OnDifficultClick")}},
    {.name = "RankingTopOneSummary",
     .fields = {{"rankingType", ERankingType::PopularityWeek}},
     .handlers = {hidden("OnSummaryClick")}},
    {.name = "RankingTopOneBySexSummary", .base = extends("RankingTopOneSummary"), .fields = {{"mSex", 2}}},
    {.name = "RankingTopOneSinglePointsSummary", .base = extends("RankingTopOneSummary"),
     .fields = {{"mMode", EDanceMode::DANCE_MODE_MAX}},
     .handlers = {hidden("OnSummaryClick")}},  // listed again, so that scripts can replace it for this class
};

}  // namespace dance
