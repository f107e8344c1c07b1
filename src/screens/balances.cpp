// The player's balances, one widget for each.
#include "luahost/screen_class.h"

namespace dance {
namespace {

const ScreenClass balanceScreens[] = {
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
