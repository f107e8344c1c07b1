// Drop-down lists: a button that opens a box of options. The button, the box and each option have a UIDropDownEvent, and beside
// it a UIButtonMessage that calls one of its methods. In a scene file:
//
//   {"class": "UIDropDownSingle", "checkedLbl": "@/Quality/Button/Text:UILabel", "dropBoxObj": "@/Quality/Box",
//    "dropListTrans": "@/Quality/Box/Options:Transform"}
//
// Options are numbered from 0.
#pragma once
#include "engine/leaving.h"
#include "luahost/mono_to_script.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class UIDropDownBase : public Component {
  CLASS(UIDropDownBase, Component)
 public:
  UIDropDownBase() { HOTFIX_NEW(); }
  Handle<UILabel> checkedLbl;  // shows what is chosen, if only one option can be
  Handle<SceneObject> dropBoxObj;
  Handle<Transform> dropListTrans;  // has the options as its children

  /// Opens the box, or closes it.
  void OnClickCheckedBtn();
  void ShowDropBox();
  void HideDropBox();
  virtual void SetCurCheckIndex(int value) { HOTFIX(SetCurCheckIndex, value); }
  void Awake() override;

 protected:
  virtual void OnAwake() { HOTFIX(OnAwake); }
  /// Calls the step with each option's component of class T and the option's number.
  template <class T, class Step>
  void eachOption(const Step& step) {
    if (!dropListTrans) return;
    const auto options = stayingChildren(dropListTrans->owner());
    for (std::size_t i = 0; i < options.size(); ++i)
      if (T* found = options[i]->component<T>()) step(*found, int(i));
  }

 private:
  void open(bool down);
  bool isDown = false;
};

/// One option can be chosen at a time. Choosing one closes the box.
class UIDropDownSingle : public UIDropDownBase {
  CLASS(UIDropDownSingle, UIDropDownBase)
 public:
  UIDropDownSingle() { HOTFIX_NEW(); }
  Callback<void(int)> OnValueChanged;
  void InitDropDownState(int checkedIndex);
  void SetCurCheckIndex(int value) override;

 private:
  void choose(int value);
  int m_curCheckedIndex = 0;
};

/// Any number of options can be chosen; check boxes show which.
class UIDropDownMultiple : public UIDropDownBase {
  CLASS(UIDropDownMultiple, UIDropDownBase)
 public:
  using Indexes = Shared<List<int>>;
  UIDropDownMultiple() { HOTFIX_NEW(); }
  Callback<void(Indexes)> OnValueChanged;
  /// Keeps the given list itself, not a copy.
  void InitDropDownState(Indexes checkedIndex);
  /// Ticks the option, or takes its tick away.
  void SetCurCheckIndex(int value) override;

 protected:
  void OnAwake() override;

 private:
  void changed();
  Indexes m_curCheckedIndexs = make<List<int>>();
  bool told_ = false;  // options have been chosen, here or in the original of this copy, so Awake doesn't set any
};

class UIDropDownEvent : public Component {
  CLASS(UIDropDownEvent, Component)
 public:
  UIDropDownEvent() { HOTFIX_NEW(); }
  Handle<UIDropDownBase> uiDropDown;
  void OnClickCheckedBtn();
  void OnClickDropBox();
  void OnClickDropBoxItem();
  void Awake() override;

 private:
  Handle<MonoToScriptBase> mono_;  // on an option, it holds the option's number
};

}  // namespace dance
