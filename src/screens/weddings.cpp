// Weddings and wishes.
#include "data/records/feature_rows.h"
#include "luahost/mono_to_script.h"
#include "luahost/script_class.h"
#include "ui/items/ui_item_content.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "widgets/controls/drag_contents.h"
#include "widgets/table_layout.h"

namespace dance {

// Counts from 1, so Saturday is 7. The C library's tm_wday counts Sunday as 0 and needs 1 added
// before it fits here.
ENUM(EWeek, Sunday = 1, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday);

// Adds nothing to Component but its own name and a constructor for the host.
class WishingUIEvent : public Component {
  CLASS(WishingUIEvent, Component)
 public:
  WishingUIEvent() { HOTFIX_NEW(); }
};
MEMBERS(WishingUIEvent) { return {HOST_CONSTRUCTOR}; }

// EWeek{} is 0, which is no day, so a week that nobody has set differs from Sunday. Likewise, the
// handles start empty and the list of summaries starts with no entries, so scripts must fill or
// test them before use.
static const ScriptClass weddingScreens[] = {
    {.name = "WeddingAgeBtnEvent", .handlers = {allHidden("OnTakeClick", "OnClose")}},
    {"WeddingAgeItemSummary"},
    {"WeddingAgeListPanel"},
    {.name = "WeekEnumForGameObject", .fields = {{"week", EWeek{}}}},
    {.name = "MarryFashionCenterItem",
     .fields = {{"itemContent", Handle<ItemContent>()}, {"lockObj", Handle<SceneObject>()},
                {"thisItem", Handle<MonoToScriptBase>()}, {"applyMono", Handle<MonoToScriptBase>()},
                {"applyBtn", Handle<SceneObject>()}, {"info", Shared<FashionCenter>()}}},
    {.name = "WishingListPanel",
     .fields = {{"dragBack", Handle<DragContents>()}, hidden("tableWish", Handle<TableLayout>()),
                hidden("dragPanel", Handle<UIDraggablePanel>()), hidden("cboWishingListSummayTemplate", Handle<LuaBehaviour>()),
                hidden("listWishingListSummay", std::vector<Handle<LuaBehaviour>>())}},
    {.name = "WishingListSummay", .fields = {{"cboWishingItemSummayTemplate", Handle<LuaBehaviour>()}}},
    {"WishingItemSummay"},
};

}  // namespace dance
