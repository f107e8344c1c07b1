// Parts of the main screen, and lists that load page by page.
#include "luahost/script_class.h"
#include "ui/items/count_tip.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "widgets/panel.h"

namespace dance {

ENUM(OPEN_URL_TYPE, TAVRIL, INSET, SELF_EXPLORER);

// In CommonExplorerFunc the IsAdd flags start as false, so each addition has to be switched on,
// while encrypt starts as true and has to be switched off. Android, iOS and PC have separate
// addresses, all empty at first. The empty handles in PanelListCtrl say which type of object each
// field accepts, which is what the panel and grid headers are included for. RequestNextTime is
// written 5.f to make it a float.
static const ScriptClass mainScreens[] = {
    {.name = "GameMainUILogic", .base = extends<LuaBehaviourUpdate>(), .handlers = {"OpenFriend"}},
    {"GameMainExpandEvent"},
    {.name = "CommonExplorerFunc",
     .fields = {{"openType", OPEN_URL_TYPE::SELF_EXPLORER}, {"encrypt", true}, {"IsAddcharId", false}, {"IsAddserverId", false},
                {"IsAddsex", false}, {"IsAddvip", false}, {"IsAddlv", false}, {"IsAddmarried", false}, {"IsAddgid", false},
                {"IsAddsysTime", false}, {"IsAddnick", false}, {"IsAddgnick", false}, {"IsAddUserId", false},
                {"openURLAndroid", ""}, {"openURLIos", ""}, {"openURLPc", ""}}},
    {.name = "DailyTaskCountTip", .base = extends<CountTip>()},
    {.name = "AchievementCountTip", .base = extends<CountTip>()},
    {.name = "GuideUIItem", .fields = {{"ItemName", ""}}},
    {.name = "MainTaskLvPageCtrl", .fields = {{"LvRootList", std::vector<Handle<SceneObject>>()}}},
    {"FiledSpriteController"},
    {.name = "LoadModel2TexEvent", .base = extends<LuaBehaviourUpdate>()},
    {.name = "PanelListCtrl",
     .fields = {{"mPanel", Handle<Panel>()}, {"mDragPanel", Handle<UIDraggablePanel>()}, {"mGrid", Handle<UIGrid>()},
                {"mCloneObj", Handle<SceneObject>()}, {"RequestNextTime", 5.f}, {"isFirst", true}}},
};

}  // namespace dance
