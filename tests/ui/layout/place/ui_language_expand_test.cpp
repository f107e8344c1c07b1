// Objects whose place, text or visibility depends on the language of the interface.
#include "ui/layout/place/ui_language_expand.h"

#include "engine/preferences.h"
#include "foundation/state/global_value.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/script_side.h"
#include "ui/text/label/ui_label.h"

namespace dance {
namespace {

// Checks how the language of the interface is settled and how it changes an object's label, grid,
// place and visibility. The fixture gives one object a label and a grid and hands it to Lua. It
// clears the isSetLanguageType flags of both classes, because the first component to wake settles
// the language for the whole process and sets the flag. The stored preference and the language
// itself outlive a test, so both are put back at the end.
struct Languages : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    setGlobal("o", &object);
    object.add<UILabel>();
    object.add<UIGrid>();
    lua(R"(
      H, V, L = Host, Host.Vector3, Host.LanguageType
      H.UILanguageExpand.isSetLanguageType, H.UILanguageHideExpand.isSetLanguageType = false, false
      label, grid = o:GetComponent(H.UILabel), o:GetComponent(H.UIGrid)
      add = H.WidgetTools.EnsureComponent)");
  }
  void TearDown() override {
    preferences::remove("TOLV_Language");
    GlobalValue::SetLanguageType(0);
    ScriptSide::TearDown();
  }
  // Made together with the fixture, hence before SetUp adds components to it.
  SceneObject& object = SceneObject::create("o");
};

// A stored language wins, even 9, and -1 stands for none. Without one the two version checks
// decide: neither gives 0, the Vietnamese one alone 2, and 3 comes out when both say yes, so the
// aggregated one goes first.
TEST_F(Languages, TheFirstObjectSettlesTheLanguageOfTheProcess) {
  const struct {
    const char *aggregated, *vietnamese;
    int stored, language;
  } cases[] = {{"false", "false", -1, 0}, {"false", "true", -1, 2}, {"true", "true", -1, 3}, {"true", "true", 1, 1}, {"false", "false", 9, 9}};
  for (auto& c : cases)
    for (const std::string type : {"UILanguageExpand", "UILanguageHideExpand"}) {
      // Must be stored before the component is added, since waking is what reads it.
      preferences::set("TOLV_Language", c.stored);
      // Language 5 is set first so that the expected number can only come from the new component.
      EXPECT_EQ(lua("local function says(answer) return function() return answer end end "
                    "H.replace(H.CommonDefines, {IsTessaryVersion = says(" + std::string(c.aggregated) +
                    "), IsVietnamVersion = says(" + c.vietnamese + ")}) "
                    "H.GlobalValue.SetLanguageType(5) H." + type + ".isSetLanguageType = false add(H.WidgetTools.AddChild(o), H." + type + ") "
                    "return H.GlobalValue.GetLanguageType()"),
                std::to_string(c.language));
    }
  // The flag is set by now, so a further object leaves language 1 alone although 9 is stored.
  EXPECT_EQ(lua("H.GlobalValue.SetLanguageType(1) add(H.WidgetTools.AddChild(o), H.UILanguageExpand) return H.GlobalValue.GetLanguageType()"), "1");
}

// Vietnam has a label key without a value and there is no Chinese label entry, so the font stays
// 30, while the place falls back to the Chinese 1. English is listed twice for the place, and the
// later entry, 3, wins. The line width 80.9 is cut to 80. The dictionary fetched before
// GetParamDic still answers afterwards.
TEST_F(Languages, ObjectsAreLaidOutByTheirOwnEntriesOrTheChineseOnes) {
  EXPECT_EQ(lua(R"(
    c = add(o, H.UILanguageExpand)
    local small = H.UILanguageExpand.LabelParam()
    small.FontSize, small.LineWidth, small.SpaceX = 12, 80.9, 3
    c.LabelLanguageKey, c.LabelParamsValue = {L.English, L.Vietnam}, {small}
    c.PosLanguageKey, c.PosParamsValue = {L.Chinese, L.English, L.English}, {V(1, 0, 0), V(2, 0, 0), V(3, 0, 0)}
    local places = c.PosParamDic
    c:GetParamDic()
    label.fontSize = 30
    c:SetSelectLanguageParam(L.Vietnam)
    local first = label.fontSize .. ' ' .. o.transform.localPosition.x
    c:SetSelectLanguageParam(1)
    return first, label.fontSize, label.lineWidth, label.spacingX, o.transform.localPosition.x, places[L.English].x)"),
            "30 1.0 12 80 3 3.0 3.0");
}

// With false, an entry is recorded only if the language has none: the second English call keeps 21
// and z 9, although the object has changed. With true the entry is overwritten in place, so the
// font becomes 50 and there are still two values.
TEST_F(Languages, ADesignerRecordsWhatTheObjectLooksLike) {
  EXPECT_EQ(lua(R"(
    c = add(o, H.UILanguageExpand)
    label.fontSize, grid.cellWidth, o.transform.localPosition = 21, 64.5, V(7, 8, 9)
    c:ApplySelectLanguageParam(L.English, false)
    label.fontSize, o.transform.localPosition = 40, V()
    c:ApplySelectLanguageParam(L.English, false)
    c:ApplySelectLanguageParam(L.Chinese, false)
    c:SetSelectLanguageParam(L.English)
    local kept = label.fontSize .. ' ' .. o.transform.localPosition.z .. ' ' .. #c.PosLanguageKey
    label.fontSize = 50
    c:ApplySelectLanguageParam(L.English, true)
    return kept, c.LabelParamDic[L.English].FontSize, c.GridParamDic[1].CellWidth, #c.LabelParamsValue)"),
            "21 9.0 2 50 64.5 2");
  // A clone has entries of its own.
  EXPECT_EQ(lua(R"(
    local other = H.WidgetTools.AddChild(nil, o):GetComponent(H.UILanguageExpand)
    other:ApplySelectLanguageParam(L.Vietnam, true)
    return #other.PosLanguageKey, #c.PosLanguageKey, c.PosParamDic:ContainsKey(L.Vietnam))"),
            "3 2 false");
}

// A control pairs a language with an index, counted from zero, into the hide parameters {true,
// false}. The first control for language 1 decides alone: index 1 shows the object even if a later
// control would hide it, and an index outside the list, 7 or -1, shows it too. Hiding from the
// start overrides the controls.
TEST_F(Languages, OnlyTheFirstControlOfTheLanguageHides) {
  const struct {
    const char* controls;
    bool always, shown;
  } cases[] = {{"{1, 0}, {1, 1}", false, false}, {"{1, 1}, {1, 0}", false, true}, {"{1, 7}, {1, 0}", false, true},
               {"{1, -1}", false, true},         {"{2, 0}", false, true},         {"{1, 1}", true, false},
               {"", false, true}};
  // The set-up has cleared the flags, so the first component to wake takes language 1 from here.
  preferences::set("TOLV_Language", 1);
  // The parent is inactive while the controls are filled in; activating it wakes the component
  // with all of them present.
  for (auto& c : cases)
    EXPECT_EQ(lua("o:SetActive(false) local it, all = H.WidgetTools.AddChild(o), {} local c = add(it, H.UILanguageHideExpand) "
                  "for _, each in ipairs{" + std::string(c.controls) + "} do "
                  "  local control = H.UILanguageExpand.ParamControl() "
                  "  control.Language, control.ParamIndex = each[1], each[2] all[#all + 1] = control "
                  "end "
                  "c:SetHideParams({true, false}) c:SetHideParamControls(all) c:SetIsInitHide(" + (c.always ? "true" : "false") + ") "
                  "o:SetActive(true) return it.activeSelf"),
              c.shown ? "true" : "false")
        << c.controls;
}

}  // namespace
}  // namespace dance
