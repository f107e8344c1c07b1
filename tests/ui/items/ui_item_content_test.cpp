// The cells of items.
#include "foundation/state/global_value.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Checks how cells of items take their font sizes from the current language, and when their script
// side comes to life. The Lua helpers build each cell on an inactive object, fill in its labels
// and only then activate it, so that waking finds the labels in place. Both classes get a script
// whose Awake says the class name, which a test collects with take().
struct ItemCells : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    lua(R"(
      H = Host
      local add = H.WidgetTools.EnsureComponent
      for _, name in ipairs{'UIItemContent', 'UIItemContentMarker'} do
        _G[name] = function() return {Awake = function(self) say(name) end} end
      end
      H.UILanguageExpand.isSetLanguageType = true
      H.GlobalValue.SetLanguageType(1)
      function text(size)  -- in English it has a size of its own
        local o = H.WidgetTools.AddChild(nil)
        local label, layouts, entry = add(o, H.UILabel), add(o, H.UILanguageExpand), H.UILanguageExpand.LabelParam()
        entry.FontSize = size
        layouts.LabelLanguageKey, layouts.LabelParamsValue = {H.LanguageType.English}, {entry}
        return label
      end
      function cell(class, name, count)
        local o = H.WidgetTools.AddChild(nil)
        o:SetActive(false)
        local c = add(o, class)
        c.Name, c.Count = name, count
        o:SetActive(true)
        return c
      end
      function sizes(cell) return cell.NameSize, cell.CountSize end)");
  }
  void TearDown() override {
    // The language is global to the process and would otherwise leak into later tests.
    GlobalValue::SetLanguageType(0);
    ScriptSide::TearDown();
  }
};

TEST_F(ItemCells, TakeTheSizesOfTheLanguage) {
  const struct {
    const char *cell, *sizes;
  } cases[] = {{"cell(H.UIItemContent, text(11), text(12))", "11.0 12.0"},
               {"cell(H.UIItemContentDiyIcon, nil, text(13))", "18.0 13.0"},
               {"(H.GlobalValue.SetLanguageType(2) or cell(H.UIItemContent, text(11)))", "18.0 20.0"}};
  // The order of the cases counts: the last one switches to language 2, for which text(11) has no
  // entry, so both sizes fall back to 18 and 20.
  for (auto& c : cases) EXPECT_EQ(lua(std::string("return sizes(") + c.cell + ")"), c.sizes) << c.cell;
  // Back to English, where the label alone would give 11; the 99 shows that a replaced Awake has
  // the last word.
  lua("H.replace(H.UIItemContent, {Awake = function(self) self.NameSize = 99 end}) H.GlobalValue.SetLanguageType(1)");
  EXPECT_EQ(lua("return cell(H.UIItemContent, text(11)).NameSize"), "99.0");
  lua("H.replace(H.UIItemContent, 'Awake')");
}

TEST_F(ItemCells, LeaveTheRestToTheScript) {
  EXPECT_EQ(lua("content, marker = cell(H.UIItemContent), cell(H.UIItemContentMarker) return content.Type"), "Horizontal");
  EXPECT_EQ(take(), "") << "the script is there once Init is called";
  lua("content:Init() marker:Init()");
  EXPECT_EQ(take(), "UIItemContent UIItemContentMarker");
  EXPECT_EQ(lua("return H.UIItemContent.ItemContentTag.Max, H.UIItemContent.ItemCategory.Badge"), "Max Badge");
}

}  // namespace
}  // namespace dance
