// Competitions, and the small games between them.
#include "luahost/script_class.h"
#include "ui/lists/grid/ui_grid.h"

namespace dance {

ENUM(ETouchHeartType, Horizontal_Slider, Vertical_Slider, Click, Cricle, Shake);

static const ScriptClass athleticsScreens[] = {
    {"AthleticesEvent"},
    {.name = "AthleticsGamePrivityEvent",
     .fields = {{"Index", std::uint8_t(0)}},
     .handlers = {hidden("Answer").keptIn("luaOnClick_Answer")}},
    {.name = "AthleticsGameTouchHeartEvent", .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"m_eType", ETouchHeartType::Click}, {"m_bIndex", std::uint8_t(0)}, {"m_fSliderX", 0.f},
                {"m_vLastTouchPos", Vector3()}, {"m_bTouch", false}, {"m_fSliderY", 0.f}, {"m_ClickTimes", 0},
                {"m_fLastAccelerationX", 0.f}, {"m_fLastAccelerationY", 0.f}, {"m_fShake", 0.f}},
     .handlers = {hidden("OnPress").takes(Arg::Bool).passesNothing()}},
    {.name = "AthleticsPropController",
     .fields = {{"m_Grid", Handle<UIGrid>()}},
     .handlers = {allHidden("OnUseItem0", "OnUseItem1", "OnUseItem2")},
     .hooks = {"UpdateCount"}},
    {.name = "CompetitionUIEvent", .handlers = {hidden("OnClose")}},
    {.name = "QualifyMainUIEvent", .handlers = {hidden("OnMovePage").takes(Arg::Int)}},
    {"ModeCompetitionSummary"},
    {.name = "UIAthleticesListItem", .base = extends("OptListCtrl.OptListSummary")},
};

}  // namespace dance
