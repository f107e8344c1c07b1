// Where players create their character, and rename it or their guild.
#include "luahost/script_class.h"

namespace dance {

// Designated initializers must keep the order in which ScriptClass declares its members, here
// name, fields, handlers, hooks. OnConfirmCallBack is a hook in RenameUIEvent but a handler with
// two declared arguments in GuildRenameUIEvent, so the entries are not interchangeable.
static const ScriptClass nameScreens[] = {
    {.name = "RenameUIEvent",
     .handlers = {allHidden("OnConfirmNewName", "OnCancelReName", "OnRandomName")},
     .hooks = {"OnConfirmCallBack"}},
    {.name = "GuildRenameUIEvent",
     .handlers = {allHidden("OnConfirmNewName", "OnCancelReName"),
                  hidden("OnConfirmCallBack").takes(Arg::Bool, Arg::Any).passesNothing()}},
    {.name = "CreatePlayerEvent",
     .handlers = {allHidden("CreatePlayerEvent_OnClickSure", "CreatePlayerEvent_OnClickRandom", "OnClickBack")}},
    {"CreatePlayerDateEvent"},
    {"CreatePlayerModelAnim"},
    {.name = "CrossCardEvent", .fields = {{"ItemIndex", 0}}},
};

}  // namespace dance
