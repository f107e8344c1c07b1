// The cells of items.
#include "foundation/state/global_value.h"
#include "ui/script_side.h"

namespace dance {
namespace {

struct ItemCells : ScriptSide {
  void TearDown() override {
    GlobalValue::SetLanguageType(0);
    ScriptSide::TearDown();
  }
};

TEST_F(ItemCells, TakeTheSizesOfTheLanguageAndLeaveTheRestToTheScript) {
  lua(R"(
    H = Host
    local add = H.WidgetTools.EnsureComponent
    for _, name in ipairs{'UIItemContent', 'UIItemContentMarker'} do
      _G[name] = function() return {Awake = function(self) say(name) end} end
    end
    H.UILanguageExpand.isSetLanguageType = true
    H.GlobalValue.SetLanguageType(1)
    function text(size)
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
    end)");
  EXPECT_EQ(lua("local c = cell(H.UIItemContent, text(11), text(12)) return c.NameSize, c.CountSize, c.Type == H.UIItemContent.ItemContentType.Horizontal"),
            "11.0 12.0 true");
  EXPECT_EQ(lua("local c = cell(H.UIItemContentDiyIcon, nil, text(13)) c.iconParent = c.sceneObject return c.NameSize, c.CountSize"), "18.0 13.0");
  EXPECT_EQ(lua("H.GlobalValue.SetLanguageType(2) local c = cell(H.UIItemContent, text(11)) return c.NameSize, c.CountSize"), "18.0 20.0");
  EXPECT_EQ(take(), "") << "the script is there once Init is called";
  EXPECT_EQ(lua("cell(H.UIItemContent):Init() cell(H.UIItemContentMarker):Init() return H.UIItemContent.ItemContentTag.Max, H.UIItemContent.ItemCategory.Badge"),
            "Max Badge");
  EXPECT_EQ(take(), "UIItemContent UIItemContentMarker");
  EXPECT_EQ(lua(R"(
    H.replace(H.UIItemContent, {Awake = function(self) self.NameSize = 99 end})
    return cell(H.UIItemContent, text(11)).NameSize)"),
            "99.0");
}

}  // namespace
}  // namespace dance
