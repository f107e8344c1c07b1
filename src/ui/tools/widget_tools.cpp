/*
 * Sorts lists for scripts, finds or adds components by group, and connects button sounds to the
 * functions that play them. The sort copies the items out and hands them to `sortedBy`. The member
 * list at the end joins these functions with the other families into the one class that scripts
 * see.
 */
#include "ui/tools/widget_tools.h"

#include "media/sound/sound_tools.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/tools/sorted_by.h"

namespace dance {

void WidgetTools::InsertionSort(Shared<UntypedList> list, Callback<int(Any, Any)> comparison) {
  HOTFIX_STATIC(InsertionSort, list, comparison);
  if (!list || !comparison) return;
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  // The list is written only after the whole sort, so an exception from the comparison leaves its
  // order unchanged.
  std::vector<Any> items;
  for (int i = 0; i < list->get_Count(); ++i) {
    list->pushItem(L, i);
    items.emplace_back(L, lua_gettop(L));
    lua_pop(L, 1);
  }
  items = sortedBy(items, comparison);
  push(L, list);
  for (std::size_t i = 0; i < items.size(); ++i) {
    items[i].push(L);
    // Indices start at 0 here, as in the reading loop. lua_seti pops the value, which leaves the
    // list on top for the next round.
    lua_seti(L, -2, lua_Integer(i));
  }
}

UITweener* WidgetTools::GetTweener(SceneObject* object, int Group, const ClassInfo* type) {
  HOTFIX_STATIC(GetTweener, object, Group, type);
  if (!object || !named(type).is(classOf<UITweener>()) || !object->component(*type)) return nullptr;
  if (auto* known = UITweener::find(*object, *type, Group)) return known;
  // The cast holds because the type was checked above to be a kind of UITweener.
  auto* tween = static_cast<UITweener*>(object->add(*type));
  tween->tweenGroup = Group;
  return tween;
}

ButtonSound* WidgetTools::GetPlaySound(SceneObject* object, int Group) {
  HOTFIX_STATIC(GetPlaySound, object, Group);
  if (!object || !object->component<ButtonSound>()) return nullptr;
  // An object can carry several sounds with different groups, so all its components are checked,
  // not just the first sound.
  for (auto* component : object->components())
    if (component->alive() && component->classInfo().is(classOf<ButtonSound>()) &&
        static_cast<ButtonSound*>(component)->Group == Group)
      return static_cast<ButtonSound*>(component);
  auto& sound = object->add<ButtonSound>();
  sound.Group = Group;
  return &sound;
}

UIAnimation* WidgetTools::GetUIAnimation(SceneObject* object, int Group, bool bIncludeChild, bool Add) {
  HOTFIX_STATIC(GetUIAnimation, object, Group, bIncludeChild, Add);
  if (!object) return nullptr;
  // An animation that is found is returned whatever `Add` says. The search may include children,
  // but a new animation goes on the object itself.
  if (auto* known = UIAnimation::find(*object, Group, bIncludeChild); known || !Add) return known;
  auto& animation = object->add<UIAnimation>();
  animation.Group = Group;
  return &animation;
}

// Initialising this constant sets both players as a side effect. ButtonSound can thus play sounds
// without including this code.
static const bool buttonsSound = (
    ButtonSound::player = [](AudioClip* clip, float volume, float pitch) { WidgetTools::PlaySound(clip, volume, pitch); },
    ButtonSound::playerByName = [](const std::string& name, float volume) { SoundTools::PlaySound(name, volume, false); },
    true);

FACADE(WidgetTools) {
  return joined<Markup, FontTools, InterfaceAssets, TreeTools, WidgetMaking>(
      {METHOD(InsertionSort), METHOD(GetTweener), METHOD(GetPlaySound), METHOD(GetUIAnimation, false)});
}

}  // namespace dance
