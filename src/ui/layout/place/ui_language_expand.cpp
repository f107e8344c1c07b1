/*
 * Adapts an object's layout, or whether it is shown, to the current language. UILanguageExpand
 * keeps a map from language to entry for label, position, rotation, scale and grid, and mirrors
 * each map in two parallel lists of keys and values. Awake settles the language, builds the maps
 * from the lists and applies the matching entries. ApplySelectLanguageParam works the other way:
 * it records the object's present state in the maps and writes them back to the lists.
 * UILanguageHideExpand looks up a flag for the language in its Awake and shows or hides its
 * object.
 */
#include "ui/layout/place/ui_language_expand.h"

#include "engine/preferences.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/text/label/ui_label.h"

namespace dance {

namespace {

using LabelParam = UILanguageExpand::LabelParam;
using GridParam = UILanguageExpand::GridParam;

/// Sets the language that the player has chosen, or else the usual one of this edition.
void settleLanguage() {
  // The -1 means that no choice is stored; a stored value of 0 or more wins over the edition's
  // usual language.
  const int chosen = preferences::integer("TOLV_Language", -1);
  const LanguageType usual = CommonDefines::IsTessaryVersion()  ? LanguageType::ChineseVesk
                             : CommonDefines::IsVietnamVersion() ? LanguageType::Vietnam : LanguageType::Chinese;
  GlobalValue::SetLanguageType(chosen < 0 ? int(usual) : chosen);
}

/// The language whose entry is used: this one or else Chinese. Empty if neither has one.
std::optional<LanguageType> entryFor(const Shared<Map>& entries, LanguageType language) {
  // The order matters: Chinese is only the fallback. Each map is asked separately, so an object
  // can take its own language's position and the Chinese scale.
  for (const LanguageType each : {language, LanguageType::Chinese})
    if (present(entries.get()).ContainsKey(each)) return each;
  return std::nullopt;
}
/// The language's own entry, or null.
template <class T>
T* entryOf(const Shared<Map>& entries, LanguageType language) {
  // There is no fallback to Chinese here, so a caller that wants one must first pass its language
  // through entryFor.
  return present(entries.get()).find(language).object<T>();
}

// Ties a field of LabelParam to the label's getter and setter for it. SetLabel and
// ApplySelectLanguageParam walk the same table, so what is recorded and what is applied can't
// drift apart.
struct LabelValue {
  int LabelParam::*kept;
  int (UILabel::*get)();
  void (UILabel::*set)(int);
};
constexpr LabelValue labelValues[] = {{&LabelParam::FontSize, &UILabel::get_fontSize, &UILabel::set_fontSize},
                                      {&LabelParam::LineWidth, &UILabel::get_lineWidth, &UILabel::set_lineWidth},
                                      {&LabelParam::MaxLineCount, &UILabel::get_maxLineCount, &UILabel::set_maxLineCount},
                                      {&LabelParam::SpaceX, &UILabel::get_spacingX, &UILabel::set_spacingX},
                                      {&LabelParam::SpaceY, &UILabel::get_spacingY, &UILabel::set_spacingY}};

}  // namespace

// ---- layouts by language

template <class Visit>
void UILanguageExpand::eachKind(const Visit& visit) {
  // Each call passes a map with its key list and its value list. The value types differ, so the
  // visitor must be generic; a new kind of entry needs a line here to be loaded and saved.
  visit(LabelParamDic, LabelLanguageKey, LabelParamsValue);
  visit(PosParamDic, PosLanguageKey, PosParamsValue);
  visit(RotParamDic, RotLanguageKey, RotParamsValue);
  visit(ScaleParamDic, ScaleLanguageKey, ScaleParamsValue);
  visit(GridParamDic, GridLanguageKey, GridParamsValue);
}

void UILanguageExpand::Awake() {
  HOTFIX(Awake);
  // The flag is set as it is read, so the language is settled only if the flag was still false.
  if (!std::exchange(isSetLanguageType, true)) settleLanguage();
  // The selection below reads the maps, so they must be filled first.
  GetParamDic();
  SetSelectLanguageParam(LanguageType(GlobalValue::GetLanguageType()));
}

void UILanguageExpand::GetParamDic() {
  HOTFIX(GetParamDic);
  eachKind([](Shared<Map>& entries, const Languages& keys, const auto& values) {
    if (!entries) entries = make<Map>();
    // Clearing drops entries that are no longer in the lists, and with them any change to a map
    // that SaveParamDic has not written back.
    entries->Clear();
    // Stops at the shorter list: three keys with two values make two entries. If a language occurs
    // twice, its later value replaces the earlier one.
    for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i) entries->set_Item(keys[i], values[i]);
  });
}
void UILanguageExpand::SaveParamDic() {
  HOTFIX(SaveParamDic);
  eachKind([]<class T>(const Shared<Map>& entries, Languages& keys, std::vector<T>& values) {
    // The lists are rebuilt from nothing, so languages removed from a map also vanish from them.
    keys.clear();
    values.clear();
    for (auto& [key, value] : present(entries.get()).items)
      if (auto* language = std::get_if<std::int64_t>(&key)) {
        // Value and key are added together, which keeps them at the same index, as GetParamDic
        // expects. Entries whose key is not an integer are left out.
        values.push_back(value.template to<T>());
        keys.push_back(LanguageType(*language));
      }
  });
}

void UILanguageExpand::SetSelectLanguageParam(LanguageType language) {
  HOTFIX(SetSelectLanguageParam, language);
  auto& at = *get_transform();
  // Used only with a language that entryFor has just found in the same map, so the entry exists.
  const auto placeIn = [](const Shared<Map>& entries, LanguageType of) { return entries->get_Item(of).to<Vector3>(); };
  // A property with neither an entry for the language nor a Chinese one keeps its present value.
  if (const auto of = entryFor(PosParamDic, language)) at.set_localPosition(placeIn(PosParamDic, *of));
  if (const auto of = entryFor(RotParamDic, language)) at.set_localEulerAngles(placeIn(RotParamDic, *of));
  if (const auto of = entryFor(ScaleParamDic, language)) at.set_localScale(placeIn(ScaleParamDic, *of));
  if (const auto of = entryFor(LabelParamDic, language)) SetLabel(*of);
  if (const auto of = entryFor(GridParamDic, language)) SetGrid(*of);
}
LabelParam* UILanguageExpand::labelParam(LanguageType language) const { return entryOf<LabelParam>(LabelParamDic, language); }
void UILanguageExpand::SetLabel(LanguageType language) {
  HOTFIX(SetLabel, language);
  auto* label = owner().component<UILabel>();
  const Shared<LabelParam> entry = labelParam(language);  // keeps it alive: a script behind the label's methods may drop it
  if (!label || !entry) return;
  // Every value in the table is overwritten, so an entry has to be complete: a field left at its
  // default is applied too.
  for (auto& value : labelValues) (label->*value.set)(entry->*value.kept);
  label->RefreshLanguageUIFontScale();
}
void UILanguageExpand::SetGrid(LanguageType language) {
  HOTFIX(SetGrid, language);
  auto* grid = owner().component<UIGrid>();
  auto* entry = entryOf<GridParam>(GridParamDic, language);
  if (!grid || !entry) return;
  // This only stores the new measures; nothing in this method asks the grid to arrange its cells
  // again.
  grid->maxPerLine = entry->MaxPreLine;
  grid->cellWidth = entry->CellWidth;
  grid->cellHeight = entry->CellHeight;
}

void UILanguageExpand::ApplySelectLanguageParam(LanguageType language, bool needOverlay) {
  HOTFIX(ApplySelectLanguageParam, language, needOverlay);
  // Without needOverlay only gaps are filled: if the language has a position but no scale, the
  // position stays and the scale is recorded.
  const auto enter = [&](const Shared<Map>& entries, const Any& value) {
    if (needOverlay || !present(entries.get()).ContainsKey(language)) entries->set_Item(language, value);
  };
  if (auto* label = owner().component<UILabel>()) {
    // A new entry is made on each call, so later changes to it don't reach the entry of another
    // language.
    const auto entry = make<LabelParam>();
    for (auto& value : labelValues) (*entry).*value.kept = (label->*value.get)();
    enter(LabelParamDic, entry);
  }
  auto& at = *get_transform();
  // Every object has a transform, so these three are always offered, unlike the entries for a
  // label or a grid.
  enter(PosParamDic, at.get_localPosition());
  enter(RotParamDic, at.get_localEulerAngles());
  enter(ScaleParamDic, at.get_localScale());
  if (auto* grid = owner().component<UIGrid>()) {
    const auto entry = make<GridParam>();
    entry->MaxPreLine = grid->maxPerLine;
    entry->CellWidth = grid->cellWidth;
    entry->CellHeight = grid->cellHeight;
    enter(GridParamDic, entry);
  }
  // The lists must follow the maps, because the next GetParamDic rebuilds the maps from the lists
  // and would lose what was just recorded.
  SaveParamDic();
}

// ---- hidden in some languages

void UILanguageHideExpand::Awake() {
  HOTFIX(Awake);
  if (!std::exchange(isSetLanguageType, true)) settleLanguage();
  const auto language = LanguageType(GlobalValue::GetLanguageType());
  // Takes the first control for exactly this language and passes over empty ones. Unlike the
  // layouts, this has no fallback to Chinese.
  const auto control = std::find_if(HideParamControls.begin(), HideParamControls.end(),
                                    [&](auto& each) { return each && each->Language == language; });
  // With HideParams {false, true}, a ParamIndex of 1 hides the object and 0 shows it. Without a
  // control, or with an index outside the list, negative ones included, the object stays as it is.
  if (control != HideParamControls.end())
    if (const auto index = std::size_t((*control)->ParamIndex); index < HideParams.size())
      owner().SetActive(!HideParams[index]);
  // This comes last so that it overrides a flag that has just shown the object.
  if (IsInitHide) owner().SetActive(false);
}
void UILanguageHideExpand::SetIsInitHide(bool value) {
  HOTFIX(SetIsInitHide, value);
  // Only stores the value. Awake is what reads it, so the call has to come before Awake to have an
  // effect there; the same goes for the two setters below.
  IsInitHide = value;
}
void UILanguageHideExpand::SetHideParams(std::vector<bool> value) {
  HOTFIX(SetHideParams, value);
  HideParams = std::move(value);
}
void UILanguageHideExpand::SetHideParamControls(Controls value) {
  HOTFIX(SetHideParamControls, value);
  HideParamControls = std::move(value);
}

// ---- members

MEMBERS(UILanguageExpand::LabelParam) {
  return {FIELD(FontSize), FIELD(LineWidth), FIELD(MaxLineCount), FIELD(SpaceX), FIELD(SpaceY), CONSTRUCTOR()};
}
MEMBERS(UILanguageExpand::GridParam) { return {FIELD(MaxPreLine), FIELD(CellWidth), FIELD(CellHeight), CONSTRUCTOR()}; }
MEMBERS(UILanguageExpand::ParamControl) { return {FIELD(Language), FIELD(ParamIndex), CONSTRUCTOR()}; }
MEMBERS(UILanguageExpand) {
  return {FIELD(LabelParamDic), FIELD(LabelParamsValue), FIELD(LabelLanguageKey), FIELD(PosParamDic), FIELD(PosParamsValue),
          FIELD(PosLanguageKey), FIELD(RotParamDic), FIELD(RotParamsValue), FIELD(RotLanguageKey), FIELD(ScaleParamDic),
          FIELD(ScaleParamsValue), FIELD(ScaleLanguageKey), FIELD(GridParamDic), FIELD(GridParamsValue), FIELD(GridLanguageKey),
          FIELD(isSetLanguageType), METHOD(GetParamDic), METHOD(SetSelectLanguageParam), METHOD(ApplySelectLanguageParam),
          METHOD(SaveParamDic), HIDDEN(Awake), HIDDEN(Start), HIDDEN(SetLabel), HIDDEN(SetGrid), HOST_CONSTRUCTOR};
}
MEMBERS(UILanguageHideExpand) {
  return {FIELD(IsInitHide), FIELD(HideParams), FIELD(HideParamControls), FIELD(isSetLanguageType), METHOD(SetIsInitHide),
          METHOD(SetHideParams), METHOD(SetHideParamControls), HIDDEN(Awake), HOST_CONSTRUCTOR};
}

}  // namespace dance
