/*
 * Connects labels to Lua: swaps words in a text, looks up emoticon animations and has scripts
 * build the widgets inside a text. The two init methods fetch Lua tables and functions into static
 * members, and the methods that need these call them first. RebuildExtWigets works in two stages:
 * it measures the vertices at once, then leaves calling the factories and removing the old objects
 * to a callback for Panel::afterFilling. Replacements and emoticons are cached in statics that all
 * labels share.
 */
#include "ui/text/tags/ui_label_ext.h"

#include <set>

#include "engine/binding/lua_host.h"
#include "engine/guard_call.h"
#include "foundation/log/client_log.h"
#include "foundation/text/replace.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"

namespace dance {

void UILabelExt::initLuaUILabelExt() {
  HOTFIX_STATIC(initLuaUILabelExt);
  // A held table ends the call here, so the caches are emptied only when the table has to be
  // fetched. If the global is missing, the next call tries again.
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
  // Until scripts have defined the global, the chunk below would index a nil value. The next call
  // tries again.
  if (s_widgetTemplateMgr || !LuaHost::Instance().Globals().Get<Any>("WidgetTemplateMgr")) return;
  const auto results = LuaHost::Instance().RunChunk("return WidgetTemplateMgr:getInstance()");
  if (results.empty() || !results.front()) return;
  s_widgetTemplateMgr = results.front().to<LuaTableRef>();
  for (auto& kind : tagKinds()) factories[kind.type] = s_widgetTemplateMgr.Get<LuaFunctionRef>(kind.factory);
}

std::optional<std::u16string> UILabelExt::CheckTag(std::optional<std::u16string> text) {
  HOTFIX_STATIC(CheckTag, text);
  initLuaUILabelExt();
  if (!text || text->empty()) return text;
  // Runs for each non-empty text, even when the replacements are already cached. Its result is
  // ignored.
  if (s_fCheckTag) s_fCheckTag();
  if (!replacements && s_GetCheckTagData) {
    const auto results = s_GetCheckTagData.Call({});
    // Only a table fills the cache. After any other answer replacements stays unset and the next
    // call asks again, whereas an empty table is kept as the answer.
    if (auto* table = results.empty() ? nullptr : results.front().exactly<LuaTableRef>()) {
      replacements.emplace();
      table->ForEach([](const Any& key, const Any& value) {
        auto pair = std::pair(key.as<std::u16string>(), value.as<std::u16string>());
        // An empty key would be found in every text. A pair with an empty value is dropped too, so
        // a word can't be replaced by nothing.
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
  // A null animation is stored as well, so Lua isn't asked again for that symbol. A missing
  // function or an empty result list isn't stored, and the next call tries again.
  if (known == emotions.end()) {
    if (!s_fSymbolToEmotionData) return nullptr;
    const auto results = s_fSymbolToEmotionData.Call({toUtf8(szSymbol), 0});
    if (results.empty()) return nullptr;
    known = emotions.emplace(szSymbol, results.front().object<UIAnimTextureWidget::AnimTexParam>()).first;
  }
  if (!known->second) return nullptr;
  const auto copy = make<UIAnimTextureWidget::AnimTexParam>();  // the caller sets its place
  known->second->CopyTo(copy);
  return copy;
}

namespace {

/// The box around the record's vertices, if it has any.
std::optional<Bounds> covered(const Points& points, const LabelExtWidget& record) {
  const int first = record.nFirstIndex, last = record.nLastIndex;
  // The last index is inclusive: a record from 4 to 7 covers four vertices and needs at least 8 in
  // the list.
  if (!points || first < 0 || last < first || last >= points->get_Count()) return std::nullopt;
  // Starting from the first vertex, not from zero, keeps the box from stretching to the origin.
  glm::vec3 min = points->items[first], max = min;
  for (int i = first + 1; i <= last; ++i)
    min = glm::min(min, glm::vec3(points->items[i])), max = glm::max(max, glm::vec3(points->items[i]));
  return Bounds::between(min, max);
}

// A voice record gets a new SpeakerParam made from its text. Other records carry their param in
// objUserData: that same object is placed and returned, or null if there is none, and then the
// caller leaves the record out.
Shared<WidgetParam> paramOf(const LabelExtWidget& record, const WidgetPlace& at) {
  if (record.eType != ELabelExtWidgetType::Voice) {
    auto* param = record.objUserData.object<WidgetParam>();
    if (param) param->place(at);
    return param;
  }
  Vector3 left = at.besideLabel();
  // Moves the place left by half the width: x 100 with a width of 60 becomes 70.
  left.x -= at.size.x / 2;
  return make<SpeakerParam>(at.index, at.label.parent(), left, toUtf8(record.szUserData), ESpeakerType::Self);
}

/// Each widget is a scene object that scripts make. Only somebody who wants to hold up other players' games writes so many.
constexpr std::size_t mostWidgets = 500;

/// Logs the error once for each text, not in every frame of a fade.
void complain(const UILabel& label) {
  static std::set<std::string> said;
  const std::string line = "Label Ext Widget Match Error, Label Name = " + label.owner().get_name() +
                           "  Text = " + toUtf8(std::u16string_view(label.shownText()).substr(0, 200));
  // Limits the set to 1001 lines. After it is cleared, an error that was logged before can be
  // logged once more.
  if (said.size() > 1000) said.clear();
  if (said.insert(line).second) ClientLog::Instance->LogError(line);
}

}  // namespace

void UILabelExt::RebuildExtWigets(UILabel* label, SceneObjects oldWidgetList, LabelExtWidgets widgets,
                                  Points verts) {
  HOTFIX_STATIC(RebuildExtWigets, label, oldWidgetList, widgets, verts);
  struct Wanted {
    ELabelExtWidgetType type;
    Shared<WidgetParam> param;
  };
  // The callback works from this list and needs neither the records nor the vertices any more.
  std::vector<Wanted> wanted;
  UILabel& of = present(label);
  bool leftOpen = false;
  const Vector2 pivot = of.get_pivotOffset(), size = widgets && !widgets->items.empty() ? of.get_relativeSize() : Vector2();
  for (int i = 0; widgets && i < widgets->get_Count(); ++i) {
    const auto record = widgets->items[i];
    if (!record) continue;
    // An open record has no end, so there is no range to measure. However many there are, one
    // error is logged after the loop.
    if (record->nLastIndex == LabelExtWidget::open) {
      leftOpen = true;
      continue;
    }
    const auto box = covered(verts, *record);
    const auto kind = std::ranges::find(tagKinds(), record->eType, &TagKind::type);
    if (!box || kind == tagKinds().end()) continue;
    // Shifts the box by the pivot's share of the label's size: center 40, pivot 0.5 and size 100
    // give 90.
    const Vector3 center(box->center.x + pivot.x * size.x, box->center.y + pivot.y * size.y);
    // The index i counts skipped records too, so it remains the position in widgets: if record 0
    // is null, the next one still gets 1.
    if (const auto param = paramOf(*record, {i, of.owner(), box->get_size(), center, kind->closer}))
      wanted.push_back({kind->type, param});
    if (wanted.size() == mostWidgets) break;
  }
  if (leftOpen) complain(of);
  if (wanted.empty() && (!oldWidgetList || oldWidgetList->items.empty())) return;

  // The label may be gone when this runs, so the lambda holds a handle. Inside it, "of" is that
  // handle, but of.fillings() in the capture list still uses the reference outside and notes which
  // filling these widgets belong to.
  Panel::afterFilling([=, of = Handle<UILabel>(label), filling = of.fillings()] {
    for (auto& each : wanted) {
      // This call fills factories, so it has to come before the lookup.
      initLuaWidgetTemMgr();
      const auto factory = factories[each.type];
      if (!factory || !s_widgetTemplateMgr) continue;
      // The factory may call back later, when the label already shows another text.
      const Callback<void(Handle<SceneObject>, int)> made = [=](Handle<SceneObject> object, int number) {
        // Only the filling that asked for the object may take it. Otherwise the object is
        // destroyed, as the label would show a widget of an earlier text.
        if (of && of->fillings() == filling)
          of->OnExtWidgetBuildCallBack(object, ELabelExtWidgetType(number));
        else if (object)
          SceneObject::destroyAtOnce(object);
      };
      // The manager goes first, as in a Lua call with a colon, where the object itself is the
      // first argument.
      guardCall([&] { factory(s_widgetTemplateMgr, each.param, made); });
    }
    // Also reached when wanted is empty, so a text that has lost its widgets still gets rid of the
    // old ones.
    RemoveExtWigets(of, oldWidgetList);
  });
}

void UILabelExt::RemoveExtWigets(UILabel* label, SceneObjects oldWidgetList) {
  HOTFIX_STATIC(RemoveExtWigets, label, oldWidgetList);
  if (!oldWidgetList) return;
  // The caller's list is emptied before the first object is destroyed, so a second call with the
  // same list destroys nothing twice.
  for (auto& object : std::exchange(oldWidgetList->items, {}))
    if (object) SceneObject::destroyAtOnce(object);
}

MEMBERS(UILabelExt) {
  return {METHOD(CheckTag), METHOD(SymbolToEmotionData), METHOD(RebuildExtWigets), METHOD(RemoveExtWigets),
          METHOD(initLuaWidgetTemMgr), METHOD(initLuaUILabelExt), HIDDEN_FIELD(s_widgetTemplateMgr), HIDDEN_FIELD(s_UILabelExt),
          HIDDEN_FIELD(s_fSymbolToEmotionData), HIDDEN_FIELD(s_fCheckTag), HIDDEN_FIELD(s_GetCheckTagData)};
}

}  // namespace dance
