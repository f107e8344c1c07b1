/*
 * Prepares label text with the help of Lua: it replaces tags in a text, looks up emotion data for
 * a symbol, and destroys a label's extra objects. CheckTag and SymbolToEmotionData both begin with
 * initLuaUILabelExt, which fetches the Lua table and its functions and then does nothing while the
 * table is held. The answers from Lua are kept in replacements and emotions for later calls.
 */
#include "ui/controls/text/tags/ui_label_ext.h"

#include "foundation/text/replace.h"
#include "luahost/lua_host.h"

namespace dance {

void UILabelExt::initLuaUILabelExt() {
  HOTFIX_STATIC(initLuaUILabelExt);
  // While the table is missing, each call gets past this line, empties both caches and looks for
  // the table again.
  if (s_UILabelExt) return;
  emotions.clear();  // they belonged to an earlier VM
  replacements.reset();
  s_UILabelExt = LuaHost::Instance().Globals().Get<LuaTableRef>("UILabelExtLua");
  if (!s_UILabelExt) return;
  s_fSymbolToEmotionData = s_UILabelExt.Get<LuaFunctionRef>("SymbolToEmotionData");
  s_fCheckTag = s_UILabelExt.Get<LuaFunctionRef>("CheckTag");
  s_GetCheckTagData = s_UILabelExt.Get<LuaFunctionRef>("GetCheckTagData");
}

void UILabelExt::initLuaWidgetTemMgr() {
  HOTFIX_STATIC(initLuaWidgetTemMgr);
  // The chunk below indexes this global, which is an error in Lua while it is nil, so its presence
  // is tested first.
  if (s_widgetTemplateMgr || !LuaHost::Instance().Globals().Get<Any>("WidgetTemplateMgr")) return;
  const auto results = LuaHost::Instance().RunChunk("return WidgetTemplateMgr:getInstance()");
  if (results.empty() || !results.front()) return;
  s_widgetTemplateMgr = results.front().to<LuaTableRef>();
  for (auto& kind : tagKinds()) factories[kind.type] = s_widgetTemplateMgr.Get<LuaFunctionRef>(kind.factory);
}

// With the pairs a to b and b to c, in that order, the text "a" comes back as "c". A null or empty
// text is returned before any script function is called.
std::optional<std::u16string> UILabelExt::CheckTag(std::optional<std::u16string> text) {
  HOTFIX_STATIC(CheckTag, text);
  initLuaUILabelExt();
  if (!text || text->empty()) return text;
  if (s_fCheckTag) s_fCheckTag();
  // The pairs are requested until Lua returns a table; from then on even an empty list counts as
  // loaded.
  if (!replacements && s_GetCheckTagData) {
    const auto results = s_GetCheckTagData.Call({});
    if (auto* table = results.empty() ? nullptr : results.front().exactly<LuaTableRef>()) {
      replacements.emplace();
      table->ForEach([](const Any& key, const Any& value) {
        auto pair = std::pair(key.as<std::u16string>(), value.as<std::u16string>());
        // An empty key would be found in any text.
        if (!pair.first.empty() && !pair.second.empty()) replacements->push_back(std::move(pair));
      });
    }
  }
  // One after another, so that a replacement may contain what a later one replaces.
  if (replacements)
    for (auto& [key, value] : *replacements)
      if (text->find(key) != text->npos) text = replaced<char16_t>(*text, key, value);
  return text;
}

Shared<UIAnimTextureWidget::AnimTexParam> UILabelExt::SymbolToEmotionData(std::u16string szSymbol) {
  HOTFIX_STATIC(SymbolToEmotionData, szSymbol);
  initLuaUILabelExt();
  auto known = emotions.find(szSymbol);
  // A null object is cached too, so Lua isn't asked again for that symbol. An empty result list
  // isn't cached, and the next call asks again.
  if (known == emotions.end()) {
    if (!s_fSymbolToEmotionData) return nullptr;
    const auto results = s_fSymbolToEmotionData.Call({toUtf8(szSymbol), 0});
    if (results.empty()) return nullptr;
    known = emotions.emplace(szSymbol, results.front().object<UIAnimTextureWidget::AnimTexParam>()).first;
  }
  if (!known->second) return nullptr;
  const auto copy = make<UIAnimTextureWidget::AnimTexParam>();  // it gets a place of its own
  known->second->CopyTo(copy);
  return copy;
}

void UILabelExt::RebuildExtWigets(UILabel* label, SceneObjects oldWidgetList, LabelExtWidgets, Points) {
  RemoveExtWigets(label, oldWidgetList);
}

void UILabelExt::RemoveExtWigets(UILabel*, SceneObjects oldWidgetList) {
  if (!oldWidgetList) return;
  // The list is emptied before the first object is destroyed, so that it never holds destroyed
  // ones.
  for (auto& object : std::exchange(oldWidgetList->items, {}))
    if (object) SceneObject::destroyAtOnce(object);
}

MEMBERS(UILabelExt) {
  return {METHOD(CheckTag),
          METHOD(SymbolToEmotionData),

          METHOD(initLuaWidgetTemMgr),
          METHOD(initLuaUILabelExt),
          HIDDEN_FIELD(s_widgetTemplateMgr),
          HIDDEN_FIELD(s_UILabelExt),
          HIDDEN_FIELD(s_fSymbolToEmotionData),
          HIDDEN_FIELD(s_fCheckTag),
          HIDDEN_FIELD(s_GetCheckTagData)};
}

}  // namespace dance
