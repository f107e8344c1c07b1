// Labels and the scripts: which words of a text stand for others, what an emoticon looks like, and who makes the widgets inside
// texts. The scripts' side is the global table UILabelExtLua and the factory WidgetTemplateMgr:getInstance().
#pragma once
#include <map>

#include "ui/text/tags/markup.h"
#include "ui/text/tags/tag_params.h"

namespace dance {

class UILabel;

class UILabelExt {
  CLASS(UILabelExt, void)
 public:
  /// The text with what the scripts replace in it. A missing one stays missing.
  static std::optional<std::u16string> CheckTag(std::optional<std::u16string> text);
  /// What moves in the place of a symbol, the caller's own copy, or null.
  static Shared<UIAnimTextureWidget::AnimTexParam> SymbolToEmotionData(std::u16string szSymbol);

  using SceneObjects = Shared<List<Handle<SceneObject>>>;
  /// Has the widgets made that printing a label found, and destroys those of the time before. Called while the label is filled:
  /// places are those of its fresh vertices, and the objects are made once all labels are done.
  static void RebuildExtWigets(UILabel* label, SceneObjects oldWidgetList, LabelExtWidgets widgets, Points verts);
  static void RemoveExtWigets(UILabel* label, SceneObjects oldWidgetList);

  /// Look for the scripts' side as long as it is missing.
  static void initLuaWidgetTemMgr();
  static void initLuaUILabelExt();

 private:
  inline static LuaTableRef s_widgetTemplateMgr, s_UILabelExt;
  inline static LuaFunctionRef s_fSymbolToEmotionData, s_fCheckTag, s_GetCheckTagData;
  inline static std::map<ELabelExtWidgetType, LuaFunctionRef> factories;
  inline static std::map<std::u16string, Shared<UIAnimTextureWidget::AnimTexParam>>
      emotions;  // null where nothing moves
  inline static std::optional<std::vector<std::pair<std::u16string, std::u16string>>> replacements;
};

}  // namespace dance
