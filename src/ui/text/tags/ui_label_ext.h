// What labels get from scripts: replacements for words in their texts, the looks of emoticons, and the widgets inside texts.
// The scripts' side is the global table UILabelExtLua and the factory WidgetTemplateMgr:getInstance().
#pragma once
#include <map>

#include "ui/text/tags/markup.h"
#include "ui/text/tags/tag_params.h"

namespace dance {

class UILabel;

class UILabelExt {
  CLASS(UILabelExt, void)
 public:
  /// The text after the scripts' replacements. A missing text stays missing.
  static std::optional<std::u16string> CheckTag(std::optional<std::u16string> text);
  /// The animation that is shown instead of a symbol, as the caller's own copy, or null.
  static Shared<UIAnimTextureWidget::AnimTexParam> SymbolToEmotionData(std::u16string szSymbol);

  using SceneObjects = Shared<List<Handle<SceneObject>>>;
  /// Has scripts make the widgets that were found while a label was printed, and destroys the previous ones. It is called while
  /// the label is being filled: the places come from the new vertices, but the objects are only made once all labels are done.
  static void RebuildExtWigets(UILabel* label, SceneObjects oldWidgetList, LabelExtWidgets widgets, Points verts);
  static void RemoveExtWigets(UILabel* label, SceneObjects oldWidgetList);

  /// These look up the scripts' tables and functions, unless they have been found before.
  static void initLuaWidgetTemMgr();
  static void initLuaUILabelExt();

 private:
  inline static LuaTableRef s_widgetTemplateMgr, s_UILabelExt;
  inline static LuaFunctionRef s_fSymbolToEmotionData, s_fCheckTag, s_GetCheckTagData;
  inline static std::map<ELabelExtWidgetType, LuaFunctionRef> factories;
  inline static std::map<std::u16string, Shared<UIAnimTextureWidget::AnimTexParam>>
      emotions;  // null for a symbol without an animation
  inline static std::optional<std::vector<std::pair<std::u16string, std::u16string>>> replacements;
};

}  // namespace dance
