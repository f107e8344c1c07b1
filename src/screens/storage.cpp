// The storage box, recharging, and orders.
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"
#include "screens/categories.h"

namespace dance {

// Declares the storage, recharge and order screens. The tab hooks answer from fields, and their
// names do not follow one pattern: GetmthirdTab reads thirdTab, without the m. The whole handler
// list of RechargeEvent is wrapped in executed, so a handler added inside it gets the same
// treatment. OnClickRecrod calls the script function OnOnClickRecrod, and the doubled On is part
// of that name.
static const ScriptClass storageScreens[] = {
    {.name = "StorageBoxUIEvent",
     .fields = {{"secondTab", ESecondCategory::ALL}, {"thirdTab", EThirdCategory::ALL}, hidden("temp_Bag", -1),
                hidden("temp_Box", -1)},
     .handlers = {allHidden("OnClickAllBtn", "OnClickSecondTabBtn", "OnClickThirdTabBtn", "OnClickTakeBtn", "OnClickSaveBtn",
                            "OnClickCancelBtn"),
                  hidden("OnBagMove").takes(Arg::Int), hidden("OnBoxMove").takes(Arg::Int)},
     .hooks = {hook("GetsecondTab").answersField("secondTab"), hook("GetmthirdTab").answersField("thirdTab")}},
    {.name = "RechargeEvent",
     .fields = {{"ListSelectIndex", -1}},
     .handlers = executed({allHidden("OnClose", "OnWebRecharge", "OnUserRecharge", "OnClickVipPrivilege", "OnCheck",
                                     "OnCopyOrder", "OnCloseRecord"),
                           hidden("OnClickRecrod").calls("OnOnClickRecrod")})},
    {.name = "OrederCheckEvent", .handlers = {allHidden("OnClose", "OnStatus")}},
    {.name = "UIOrderCheckInfo", .base = extends("OptListCtrl.OptListSummary")},
    {"StoreKitEventListener"},
    {"StoreKitManager"},
};

}  // namespace dance
