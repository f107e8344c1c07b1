// The player's balances, one widget for each.
#include "luahost/script_class.h"

namespace dance {
namespace {

const ScriptClass balanceScreens[] = {
    {"ControlPlayerGold"},
    {"ControlPlayerGoldTicket"},
    {"ControlPlayerMoney"},
    {"ControlPlayerScore"},
    {.name = "ControlPlayerDiamond", .fields = {{"color", Color()}}, .handlers = {allHidden("OnBig", "OnSmall")}},
    {"ControlPlayerBindDiamond"},
    {"ControlPlayerIBPoint"},
    {"ControlPlayerBindIBPoint"},
};

}  // namespace
}  // namespace dance
