// The mail box.
#include "luahost/script_class.h"
#include "ui/items/count_tip.h"

namespace dance {

// OnMovePage stands outside allHidden because it declares an int argument, for which a bare name
// has no room. Entries with a name alone leave the other members at their defaults.
static const ScriptClass mailScreens[] = {
    {.name = "MailUIEvent",
     .handlers = {allHidden("OnClickMailInfoItems", "OnClickPutMailBtn", "OnClose", "OnMailItemDelClick", "OnClickLeftBtn",
                            "OnClickRightBtn", "OnClickGotoBtn"),
                  hidden("OnMovePage").takes(Arg::Int)}},
    {"MailListPanelCtrl"},
    {"MailSingleItem"},
    {.name = "NewMailCountTip", .base = extends<CountTip>()},
    {.name = "NewMailVisibleTip", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace dance
