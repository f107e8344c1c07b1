/*
 * Keeps the lists of the style sheet at one entry for each label style and looks values up by
 * style number. style_sheet.inc is included with different meanings of VALUE and STYLES, so the
 * refreshing, the getters and the member table follow one list of fields. Refresh repairs lists of
 * another length, and the getters also cope with a list that hasn't been repaired.
 */
#include "ui/text/label/global_ui_params.h"

namespace dance {

namespace {

// A null list, a negative number or a number past the end gives `otherwise`.
template <class T>
T styleAt(const Shared<List<T>>& list, int style, T otherwise) {
  return list && style >= 0 && style < list->get_Count() ? list->get_Item(style) : otherwise;
}

}  // namespace

template <class T>
Shared<List<T>> GlobalUIParams::fitting(const Shared<List<T>>& old) {
  std::vector<T> entries;
  if (old) entries = old->items;
  // Resizing also cuts a list that is too long. New colours start as transparent black.
  if constexpr (std::is_same_v<T, Color>)
    entries.resize(styles, Color(0, 0, 0, 0));
  else
    entries.resize(styles);
  return make<List<T>>(std::move(entries));
}

GlobalUIParams::GlobalUIParams() { HOTFIX_NEW(); }

void GlobalUIParams::Refresh() {
  HOTFIX(Refresh);
  const auto refresh = [](auto& list, std::string_view name) {
    const int count = list ? list->get_Count() : 0;
    if (list && count == styles) return;
    list = fitting(list);
    engine_log::info(std::string(name) + " Refresh, From " + std::to_string(count) + "To " + std::to_string(styles));
  };
#define VALUE(type, name, first)
#define STYLES(type, name, otherwise) \
  refresh(Label##name, #name == std::string_view("FontSize") ? #name : "Label" #name);
#include "ui/text/label/style_sheet.inc"
#undef VALUE
#undef STYLES
}

#define VALUE(type, name, first)
#define STYLES(type, name, otherwise)                      \
  type GlobalUIParams::GetLabel##name(int InStyle) {       \
    HOTFIX(GetLabel##name, InStyle);                       \
    return styleAt<type>(Label##name, InStyle, otherwise); \
  }
#include "ui/text/label/style_sheet.inc"
#undef VALUE
#undef STYLES

MEMBERS(GlobalUIParams) {
  return {METHOD(Refresh),
#define VALUE(type, name, first) FIELD(name),
#define STYLES(type, name, otherwise) FIELD(Label##name), METHOD(GetLabel##name),
#include "ui/text/label/style_sheet.inc"
#undef VALUE
#undef STYLES
          HOST_CONSTRUCTOR};
}

}  // namespace dance
