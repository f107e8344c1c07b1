// Help from an assistant, and the screen on which a player picks other players.
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"
#include "ui/input/ui_input.h"

namespace dance {

// Mixes two kinds of handlers: OnReturn and OnSwitchType are listed plainly, the others as hidden.
// GetType answers from the field Type, which starts at ERelationType::Max until a script sets
// another relation. RandomRangeLeveaMessageEvent alone names a base here, LuaBehaviourUpdate.
static const ScriptClass targetScreens[] = {
    {.name = "AssistEvent", .handlers = {hidden("OnCloseAssist")}},
    {.name = "AssistHelperEvent", .fields = {{"nHelpId", 0}}, .handlers = {allHidden("OnClick", "CloseAssist")}},
    {.name = "AssistLogicMain", .handlers = {hidden("OnHideOK")}},
    {.name = "SelectTargetEventScript",
     .fields = {{"Type", ERelationType::Max}},
     .handlers = {"OnReturn", "OnSwitchType", allHidden("OnOK", "OnShoppingCartIsOpenExit")},
     .hooks = {hook("GetType").answersField("Type")}},
    {.name = "RandomRangeLeveaMessageEvent", .base = extends<LuaBehaviourUpdate>(),
     .fields = {hidden("mMessageInput", Handle<UIInput>())},
     .handlers = {hidden("OnSendRaandomLsBtnClick")}},
};

}  // namespace dance
