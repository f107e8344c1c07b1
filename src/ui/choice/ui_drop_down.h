// Drop-down lists: a button that opens a box of options. UIDropDownEvent stands on what can be tapped, the button, the box and
// each option, and a message button sends it the names of its methods. In a scene file:
//
//   {"class": "UIDropDownSingle", "checkedLbl": "@Button/Text:UILabel", "dropBoxObj": "@Box",
//   "dropListTrans": "@Box/Options:Transform"}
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
  Handle<UILabel> checkedLbl;  // shows what is chosen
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
  /// Each option's component of a class, with its number.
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

/// One option at a time; the box closes with the choice.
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

/// Any number of them, shown by check boxes.
class UIDropDownMultiple : public UIDropDownBase {
  CLASS(UIDropDownMultiple, UIDropDownBase)
 public:
  using Indexes = Shared<List<int>>;
  UIDropDownMultiple() { HOTFIX_NEW(); }
  Callback<void(Indexes)> OnValueChanged;
  /// Keeps the list itself.
  void InitDropDownState(Indexes checkedIndex);
  /// Ticks the option, or takes its tick away.
  void SetCurCheckIndex(int value) override;

 protected:
  void OnAwake() override;

 private:
  void changed();
  Indexes m_curCheckedIndexs = make<List<int>>();
  bool told_ = false;  // what is ticked; before it woke as well, or as the original of a copy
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
  Handle<MonoToScriptBase> mono_;  // on an option it knows its number
};

}  // namespace dance
