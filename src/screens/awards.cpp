// Awards, and the bar at the top of most screens.
#include "luahost/script_class.h"

namespace dance {

class PublicUIEvent : public LuaBehaviour {
  CLASS(PublicUIEvent, LuaBehaviour)
  inline static float m_fReturnTime = 0;  // used by scripts only
};
MemberList PublicUIEvent::members() { return {HIDDEN_FIELD(m_fReturnTime)}; }

static const ScriptClass awardScreens[] = {
    {.name = "AwardBagEvent", .handlers = {allHidden("OnSure", "OnClose")}},
    {.name = "AwardExchangeUIEvent", .handlers = {hidden("OnMovePage").takes(Arg::Int)}},
    {.name = "ItemRewardEventScript", .handlers = executed({hidden("OnReward")})},
    {.name = "PublicUIEvent", .base = extends<PublicUIEvent>(),
     .handlers = {allHidden("OnRecharge", "ReturnToRecharge", "OnReturn", "OnHelp", "OnClickSelfInfo", "OnClosePresentEffect",
                            "OnCloseLevelUpTip", "OnScreenButtonClick")},
     .hooks = {hook("CheckCanOpenRecharge").answers(true)}},
    {.name = "CardNumberItemCopyClass", .base = extends("OptListCtrl.OptListSummary")},
    {.name = "SelectPhoneCopyCalss", .base = extends("OptListCtrl.OptListSummary")},
};

}  // namespace dance
