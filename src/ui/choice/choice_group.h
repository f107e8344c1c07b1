// Of the choices below a group one is selected at a time. Groups differ in what they tell of it, not in how they find, click
// and disable them.
#pragma once
#include <optional>

#include "ui/choice/choice.h"

namespace dance {

/// `Force` is bool where a click can be forced.
template <class T, class... Force>
class ChoiceGroup : public Component {
  CLASS(ChoiceGroup, Component)
 public:
  int MaxChildLevel = 1;  // so deep below it its choices are

  T* get_CurSelected() { HOTFIX(get_CurSelected); return m_currSelected; }
  virtual void RefreshChild() = 0;
  virtual void Select(T* selected) = 0;

  // By name or object. A clicked one does what it does when a finger taps it; otherwise it is just selected.
  void PerformClickByName(std::string szName, bool bClick, Force... isForceClick) {
    HOTFIX(PerformClickByName, szName, bClick, isForceClick...);
    choose(find(szName), bClick, isForceClick...);
  }
  void PerformClickByObject(SceneObject* ClickObj, bool bClick, Force... isForceClick) {
    HOTFIX(PerformClickByObject, ClickObj, bClick, isForceClick...);
    choose(find(ClickObj), bClick, isForceClick...);
  }
  void DisableByName(std::string szName, bool bDisable) {
    HOTFIX(DisableByName, szName, bDisable);
    if (T* choice = find(szName)) choice->OnDisableState(bDisable);
  }
  void DisableByObject(SceneObject* Obj, bool bDisable) {
    HOTFIX(DisableByObject, Obj, bDisable);
    if (T* choice = find(Obj)) choice->OnDisableState(bDisable);
  }
  void DisableAll(bool bDisable) {
    HOTFIX(DisableAll, bDisable);
    forEach(choices(), [&](T& choice) { choice.OnDisableState(bDisable); });
  }

  void Awake() override { HOTFIX(Awake); found_ = true; RefreshChild(); }
  /// What the scripts have selected since it woke stays selected.
  void Start() override { HOTFIX(Start); }

 protected:
  /// They are found when it wakes, or is asked for one before that: a script may still be filling it.
  const std::vector<Handle<T>>& choices() {
    if (found_) return m_lstChilds;
    const auto below = onLevelsBelow<T>(get_sceneObject(), MaxChildLevel);
    if (std::exchange(below_, below) != below) RefreshChild();
    return m_lstChilds;
  }
  template <class Test>
  T* first(const Test& test) {
    for (auto& each : choices())
      if (each && test(each->owner())) return each;
    return nullptr;
  }
  T* find(const std::string& name) { return first([&](SceneObject& object) { return object.get_name() == name; }); }
  T* find(const SceneObject* object) { return first([&](SceneObject& each) { return &each == object; }); }
  void choose(T* choice, bool click, Force... force) {
    if (choice) click ? choice->click(force...) : Select(choice);
  }

  Handle<T> m_currSelected;
  std::vector<Handle<T>> m_lstChilds;

 private:
  bool found_ = false;
  std::optional<std::vector<Handle<T>>> below_;  // when it was asked before it woke
};

template <class T, class... Force>
MemberList ChoiceGroup<T, Force...>::members() {
  return {FIELD(MaxChildLevel),
          READONLY(CurSelected),
          METHOD(PerformClickByName),
          METHOD(PerformClickByObject),
          METHOD(DisableByName),
          METHOD(DisableByObject),
          METHOD(DisableAll),
          HIDDEN(Awake),
          HIDDEN(Start),
          HIDDEN_FIELD(m_currSelected),
          HIDDEN_FIELD(m_lstChilds)};
}

}  // namespace dance
