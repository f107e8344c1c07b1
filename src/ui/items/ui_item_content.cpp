/*
 * Takes the font sizes of an item cell's name and count from their labels' layouts for the current
 * language, and declares the script classes that build on the component. Awake changes only
 * NameSize and CountSize, not the labels themselves.
 */
#include "ui/items/ui_item_content.h"

#include "foundation/state/global_value.h"
#include "ui/layout/place/ui_language_expand.h"

namespace dance {

void ItemContent::Awake() {
  HOTFIX(Awake);
  const auto language = LanguageType(GlobalValue::GetLanguageType());
  // A label that is missing, has no UILanguageExpand or has no entry for the language keeps its
  // size, for example 18 for the name.
  for (auto [label, size] : {std::pair(Name.get(), &NameSize), {Count.get(), &CountSize}})
    if (auto* layouts = label ? label->owner().component<UILanguageExpand>() : nullptr) {
      layouts->GetParamDic();
      if (auto* own = layouts->labelParam(language)) *size = float(own->FontSize);
    }
}

MemberList ItemContent::members() {
  return {FIELD(Type), FIELD(Back), FIELD(NameBack), FIELD(IconBack), FIELD(IconDecal), FIELD(Icon), FIELD(MaterialIcon),
          FIELD(Name), FIELD(Count), FIELD(CountPivot), FIELD(Bonus), FIELD(Size), FIELD(NameSize), FIELD(NameOffsetY),
          FIELD(CountSize), FIELD(CountOffsetX), FIELD(CountOffsetY), FIELD(IconScale), FIELD(IconOffsetY), FIELD(Depth),
          FIELD(SetFontPos), FIELD(SetFontColor), FIELD(SetBack), HIDDEN(Awake), BASE_CALL(Awake)};
}

// Both variants name UIItemContent as their base, so they get ItemContent's fields through it.
static const ScriptClass itemContents[] = {
    {.name = "UIItemContent", .base = extends<ItemContent>()},
    {.name = "UIItemContentDiyIcon", .base = extends("UIItemContent"), .fields = {{"iconParent", Handle<SceneObject>()}}},
    {.name = "UIItemContentMarker", .base = extends("UIItemContent"), .fields = {{"markerObj", Handle<SceneObject>()}}},
};

}  // namespace dance
