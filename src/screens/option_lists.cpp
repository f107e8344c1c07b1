// Lists in pages, notices, and the badges that show what is new.
#include "ui/items/count_tip.h"
#include "ui/motion/tweens/color_tweens.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {
namespace {

class NoticePanel : public LuaBehaviour {
  CLASS(NoticePanel, LuaBehaviour)
 public:
  // Not a constant, although it is written like one: members() lists it as a field, and one value
  // serves all panels.
  inline static float MAX_DYNAMIC_RECORD_DAY = 10;
};
MemberList NoticePanel::members() { return {FIELD(MAX_DYNAMIC_RECORD_DAY)}; }

class NewNoticeCountTip : public CountTip {
  CLASS(NewNoticeCountTip, CountTip)
 public:
  // Counts nothing until a script replaces it.
  void CheckNewMsgCount() { HOTFIX(CheckNewMsgCount); }
  void OnUpdateNewNoticeCount(Any param) {
    HOTFIX(OnUpdateNewNoticeCount, param);
    // The parameter is not read as a count; the call only triggers a new check. It goes through
    // CheckNewMsgCount, so a script that replaces that method is reached from here too.
    CheckNewMsgCount();
  }
};
MemberList NewNoticeCountTip::members() { return {HIDDEN(CheckNewMsgCount), HIDDEN(OnUpdateNewNoticeCount)}; }

// OptListCtrl.OptListSummary has no C++ class, so the entries built on it name their base by a
// string, which must match its name exactly. Its script is given separately because it lacks the
// prefix before the dot.
const ScriptClass optionScreens[] = {
    {.name = "OptListCtrl", .base = extends<LuaBehaviourAll>(), .handlers = {"MoveNextPage", "MoveToTop"}},
    {.name = "OptListCtrl.OptListSummary", .script = "OptListSummary"},
    {.name = "NoticeSummary",
     .base = extends("OptListCtrl.OptListSummary"),
     .handlers = {allHidden("OnBtnClick", "OnBtnOkClick", "OnBtnRefuseClick", "OnClick")}},
    {.name = "SimpleIconCtrlOptSummary", .base = extends("OptListCtrl.OptListSummary")},
    {.name = "TargetItem", .base = extends("OptListCtrl.OptListSummary")},
    {"SimpleIconCtrl"},
    {.name = "NoticePanel",
     .base = extends<NoticePanel>(),
     .fields = {hidden("noticeList", Handle<LuaBehaviour>()), hidden("panelTweenScale", Handle<TweenScale>())}},
    {.name = "NoticeUIEvent", .handlers = {hidden("OnClose")}},
    {.name = "NewNoticeCountTip", .base = extends<NewNoticeCountTip>()},
    {.name = "NewCollegeInfoTips", .base = extends<CountTip>(), .hooks = {"Evt_RefreshCollegeRedTips"}},
    {.name = "NewNoticeVisibleTip", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace
}  // namespace dance
