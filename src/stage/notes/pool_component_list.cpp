/*
 * Takes a snapshot of an object and all below it: SaveParam adds the component, and record() fills
 * its lists and maps. Each list is made by one walk over the tree, and the same walk can store
 * values in maps keyed by the component. A map entry is written once and not replaced.
 */
#include "stage/notes/pool_component_list.h"

namespace dance {

namespace {

/// Lists the components of a type from the object down, and records values of each.
template <class T, class... Keep>
void list(SceneObject& object, std::vector<Handle<T>>& found, const Keep&... keep) {
  const auto all = object.componentsBelow<T>(true);
  found.assign(all.begin(), all.end());
  // For each component the recorders run in the order given. Types listed without any skip the
  // loop.
  if constexpr (sizeof...(Keep) > 0)
    for (T* each : all) (keep(*each), ...);
}
/// Records a value in the map, unless there is one already.
auto into(const Shared<Map>& map, auto value) {
  // The function refers to the map without owning it, so it must not outlive the map; here it is
  // used up within one call of list().
  return [&map = present(map.get()), value](auto& each) { map.items.try_emplace(Map::keyOf(&each), (each.*value)()); };
}

}  // namespace

void NoteSnapshot::SaveParam(SceneObject* go) {
  HOTFIX_STATIC(SaveParam, go);
  auto* made = present(go).add(*ClassRegistry::find("PoolComponentList"));
  // The cast holds only because the class registered under this name at the end of the file
  // extends NoteSnapshot. Change the name in both places.
  static_cast<NoteSnapshot*>(made)->record();
}

void NoteSnapshot::record() {
  SceneObject& object = owner();
  list(object, TransformList, into(localPositionParamDic, &Transform::get_localPosition),
       into(localRotationParamDic, &Transform::get_localRotation), into(localScaleParamDic, &Transform::get_localScale));
  // Reads TransformList, so it has to come after the transforms are listed. The state is filed
  // under the transform, not under its object.
  for (auto& each : TransformList) ActiveParamDic->items.try_emplace(Map::keyOf(each), each->owner().get_activeInHierarchy());
  list(object, UITweenerList);
  list(object, DynHoldEventList);
  list(object, DynSliderChildEventList);
  list(object, DynSliderEventList);
  list(object, UISliderList, into(UISlider_ValueParamDic, &ValueSlider::get_value));
  list(object, UIFilledSpriteList, into(UIFilledSprite_FillAmountParamDic, &FilledSprite::get_fillAmount));
  list(object, UISpriteList, into(UISprite_ColorParamDic, &Sprite::get_color));
}

MemberList NoteSnapshot::members() {
  return {FIELD(TransformList), FIELD(UITweenerList), FIELD(DynHoldEventList), FIELD(DynSliderChildEventList),
          FIELD(DynSliderEventList), FIELD(UISliderList), FIELD(UIFilledSpriteList), FIELD(UISpriteList), FIELD(UILabelList),
          FIELD(RendererList), FIELD(TweenFinishEventList), FIELD(UIButtonMessageList), FIELD(BoxColliderList),
          FIELD(localPositionParamDic), FIELD(localRotationParamDic), FIELD(localScaleParamDic), FIELD(ActiveParamDic),
          FIELD(UISlider_ValueParamDic), FIELD(UIFilledSprite_FillAmountParamDic), FIELD(UISprite_ColorParamDic),
          METHOD(SaveParam)};
}

static const ScriptClass snapshot{.name = "PoolComponentList", .base = extends<NoteSnapshot>()};

}  // namespace dance
