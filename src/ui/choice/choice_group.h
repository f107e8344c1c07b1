// A group lets one of the choices below it be selected at a time. The kinds of groups differ in how they report the selection,
// not in how they find, click and disable their choices.
#pragma once
#include <optional>

#include "ui/choice/choice.h"

namespace dance {

/// `Force` is bool for groups whose clicks can be forced, and left out for the others.
template <class T, class... Force>
class ChoiceGroup : public Component {
  CLASS(ChoiceGroup, Component)
 public:
  int MaxChildLevel = 1;  // how many levels below it are searched for choices

  T* get_CurSelected() { HOTFIX(get_CurSelected); return m_currSelected; }
  virtual void RefreshChild() = 0;
  virtual void Select(T* selected) = 0;

  // These find a choice by its name or object. With `bClick` it acts as if it were tapped; otherwise it is just selected.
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
  /// Resets nothing: what scripts have selected since Awake stays selected.
  void Start() override { HOTFIX(Start); }

 protected:
  /// The choices are found when the group wakes. Before that, each call searches again, as a script may still be adding some.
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
  std::optional<std::vector<Handle<T>>> below_;  // what the last call before Awake found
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
