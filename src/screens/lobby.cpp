// The parts of the lobby. Scripts decide what its buttons open.
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"

namespace dance {
namespace {

const ScriptClass lobbyScreens[] = {
    {.name = "MainUIButtonEvent",
     .handlers = {allHidden("OnOpenImpromptu", "MainUI_StartClick", "OnWeekLogin", "OnRecharge", "OnChangeCloth",
                            "OnOpenFriend", "OnOpenShop", "OnOpenRanking", "OpenMatch", "OnOpenBusinessCardUI",
                            "OnOpenAnnounceUI", "OnClickHeadIcon", "OnClickMail", "OnClickNotice", "OnShow",
                            "OnClickAchievementBtn", "OnClickSynthBtn", "OnClickBadgeBtn", "OnClickTrainingBtn",
                            "OnClickTitleBtn", "OnClickCorpsBtn", "OnClickCollegeBtn")},
     .hooks = {"OnClickGMAward", "OnOpenActiveChild", "OnCompose", "OnClickBuyActionPowerBtn",
               "OnClickTakeAcitonPowerRewardBtn"}},
    {.name = "StatusUIButtonEvent", .handlers = {allHidden("StatusUI_OnAddFriend", "MoveNext", "MovePrevious")}},
    {.name = "ActivityBtnState",
     .fields = {{"m_goNew", Handle<SceneObject>()},
                {"m_goHot", Handle<SceneObject>()},
                {"m_goTip", Handle<SceneObject>()},
                {"m_btnTimeCount", Handle<LuaBehaviour>()}}},
    {"MainUIRightBtnBarRedTipCtrl"},
    {.name = "HeadIconClickEvent",
     .handlers = {allHidden("OnFriendInfoSummaryHeadIcon", "OnFriendDetailHeadIcon", "OnFriendSearchSummaryHeadIcon",
                            "OnNoticeHeadIcon", "OnCloseFriendHeadIcon", "OnLoverHeadIcon")}},
    {.name = "UICollegeEvent",
     .fields = {hidden("m_tempPageNum", -1)},
     .handlers = {hidden("OnStudentPageMove").takes(Arg::Int).passesNothing()}},
    {"CollegeSearchUIItem"},
    {"CollegeStudentUIItem"},
    {.name = "FunctionalModuleTarget", .fields = {{"ModuleType", MusicCodec::SmallSecretaryEffectTargetType::TOUR}}},
};

}  // namespace
}  // namespace dance
