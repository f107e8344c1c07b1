// The screens before the game: account, registration, servers and characters.
#include "luahost/script_class.h"

namespace dance {
namespace {

const ScriptClass loginScreens[] = {
    {.name = "LoginEvent",
     .handlers = {"OnClick_ImmediatelyStart",
                  allHidden("OnClick_GotoRegister", "OnClick_GotoLogin", "OnClick_GotoSelectRole", "OnClick_AccountMgr",
                            "OnClick_LoginStart", "OnClick_SelectRoleLogin", "OnClick_SelectServerLogin", "OnClick_Register",
                            "OnClick_GotoQuickStart"),
                  "OnSelectServer", allHidden("OnSelectRole", "OnPrev", "OnNext", "RepositionSrvLst")}},
    {.name = "NewLoginEvent", .fields = {{"m_day", 0}}, .handlers = {"OnClickSetGetBtn", "OnReturnSeventBtn"}},
};

}  // namespace
}  // namespace dance
