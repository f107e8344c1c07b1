// Radio buttons: like tabs, but they only show which one is chosen. In a scene file:
//
//   {"name": "Quality", "components": [{"class": "UIRadioButtonTab"}], "children": [
//     {"name": "Low", "components": [{"class": "UIRadioButtonContents"}], "children": [...]}, ...]}
//
// Scripts ask the group for CurSelected.
#pragma once
#include "ui/choice/choice_group.h"

namespace dance {

class UIRadioButtonTab;

class UIRadioButtonContents : public Choice {
  CLASS(UIRadioButtonContents, Choice)
 public:
  UIRadioButtonContents() { HOTFIX_NEW(); }

  void RefreshChild();
  // These two do nothing while the button is disabled.
  void OnSelectedState();
  void OnNormalState();
  /// A disabled button can't be tapped.
  void OnDisableState(bool bDisable);
  /// Acts as if the button were tapped.
  void click() { owner().send("OnClick"); }

  void Awake() override;

 private:
  void OnClick();

  Handle<UIRadioButtonTab> m_RadioTab;
  bool m_bDisabled = false;
};

class UIRadioButtonTab : public ChoiceGroup<UIRadioButtonContents> {
  CLASS(UIRadioButtonTab, ChoiceGroup)
 public:
  UIRadioButtonTab() { HOTFIX_NEW(); }
  void RefreshChild() override;
  void Select(UIRadioButtonContents* selected) override;
  /// Makes all buttons look normal.
  void Reset();
};

}  // namespace dance
