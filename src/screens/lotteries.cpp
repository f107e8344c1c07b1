// Eggs, stars and fruits that may hold a prize.
#include "luahost/script_class.h"
#include "ui/items/count_tip.h"

namespace dance {

// The cast on ItemID matters, because an initial value carries its type: a bare -1 is an int, as
// for EggID. The handlers are plain strings, so the compiler does not notice a misspelt name.
// OnScrollBar is declared in both constellation screens with an int that is not passed on, but
// through hidden in one and through on in the other. LotteryCountTip adds nothing to CountTip
// except a name of its own.
static const ScriptClass lotteryScreens[] = {
    {.name = "LotteryUIEvent",
     .fields = {{"ItemID", std::int64_t(-1)}, {"EggID", -1}},
     .handlers = {"StartBrokeEgg", "ViewLotteryPool", "BuyEgg", "CloseViewGift", "CloseLotteryUI", "OnUsePropClick",
                  "OnSelectPropClick", "CloseViewPool", "EggClick", "PreviewEggAward", "CheckBreakEggCount",
                  "CheckBreakEggCount50", "ShowAvatarLeft", "ShowAvatarRight", "SelectPanelEggClick", "SelectEggOK",
                  "CloseSelectEggPanel", "OpenRecharge"}},
    {.name = "ConstellationLotteryEvent", .base = extends<LuaBehaviourAll>(),
     .fields = {{"ConstellationType", -1}},
     .handlers = {allHidden("OnStartRoll", "CloseLottery", "OpenLotteryUI", "MoveConsIndexUp", "MoveConsIndexDown",
                            "CloseStarAward"),
                  hidden("OnScrollBar").takes(Arg::Int).passesNothing(), "ShowAvatarLeft", "ShowAvatarRight"}},
    {.name = "ConstellationSwapEvent", .base = extends<LuaBehaviourAll>(),
     .fields = {{"StarIndex", 0}, {"StarSize", 0}, {"ItemIndex", 0}},
     .handlers = {allHidden("OpenConsSwapUI", "CloseConsSwapUI"),
                  "OnStarClick", "OnSwapItemClick", "OnStarCoverClick", on("OnScrollBar").takes(Arg::Int).passesNothing(),
                  "OnSexClick", "OnSelectItemClick"}},
    {.name = "FruitSlotsEvent",
     .fields = {{"nIndex", -1}},
     .handlers = {"StartSlotClick", "RandomUseSlotItemOpenUI", "OpenSelectFruit", "OnItemClick"}},
    {.name = "LotteryCountTip", .base = extends<CountTip>()},
};

}  // namespace dance
