// Tabs. The group belongs on one object, and a tab on each object below it that can be tapped. In a scene file:
//
//   {"name": "Levels", "components": [{"class": "UITabCrtl"}], "children": [
//     {"name": "Easy", "components": [{"class": "UITabcrtlContents", "VisableTarget": "@/Songs/Easy"}]},
//     {"name": "Hard", "components": [{"class": "UITabcrtlContents", "DefaultDisable": true}]}]}
//
// The group tells scripts of each change through onClickCallBack, and they can refuse a selection in CanClickTab.
#pragma once
#include "ui/buttons/ui_button_message.h"
#include "ui/choice/choice_group.h"

namespace dance {

class UITabCrtl;

class UITabcrtlContents : public Choice {
  CLASS(UITabcrtlContents, Choice)
 public:
  using CtrlObjShowCondition = Callback<bool(UITabcrtlContents*)>;
  using State = UIStateContents::State;
  UITabcrtlContents() { HOTFIX_NEW(); }

  Handle<UIButtonMessage> m_BtnMsg;  // when not set, the one on the same object
  bool DefaultDisable = false;
  int DisableMsgId = 47101;            // the text of the tip that a disabled tab shows when tapped; 0 for none
  Shared<List<Any>> disableMsgParams;  // what replaces the placeholders in that text
  bool SelfLevelIsChild = false;       // looks and effects on its siblings, and below them, count as its own
  bool NoSendClickAfterDrag = false;
  bool isForceClick = false;  // true during a forced click, which ignores the time limit and drags
  // Offsets from the position that the tab had when it woke, and factors for its scale. A zero offset leaves it where it is.
  Vector3 SelectedPos, NormalPos;
  float SelectedScale = 1, NormalScale = 1;
  Handle<SceneObject> AnimTarget;            // used by scripts only
  Handle<SceneObject> VisableTarget;         // visible while the tab is selected
  CtrlObjShowCondition targetShowCondition;  // if set, the target only appears when this returns true

  State get_NowState();
  /// When set, the group doesn't select the tab, which looks as before and whose UIButtonMessage still sends.
  bool get_IsDisable();
  void set_IsDisable(bool value);

  void RefreshChild();
  /// Removes this tab's own effects from the group's list.
  void CheckDuplicateTabEffect(Ref<TabEffects> ParentEffectList);
  // These two do nothing while the tab is disabled.
  void OnSelectedState();
  void OnNormalState();
  void OnDisableState(bool bDisable);
  /// Acts as if the tab were tapped.
  void click(bool force);

  void Awake() override;
  void Start() override;

 private:
  void OnClick();
  void OnPress(bool isPressed);
  void OnDrag(Vector2 delta);
  /// Remembers the tab's place and scale. Runs in Awake, or earlier if a state is set before that.
  void begin(bool early = true);
  void beginAs(const UITabcrtlContents& original, const CloneMap& map);
  void change(State to);
  void explainDisabled();

  Handle<UITabCrtl> m_TabCrtl;
  State nowState = State::Normal;
  Vector3 OldScale{1, 1, 1}, OldPos;
  bool m_IsDisable = false, mThisTimeDrag = false, begun_ = false;
};

class UITabCrtl : public ChoiceGroup<UITabcrtlContents, bool> {
  CLASS(UITabCrtl, ChoiceGroup)
 public:
  using CheckCanClickTab = Callback<bool(UITabcrtlContents*)>;
  UITabCrtl() { HOTFIX_NEW(); }

  bool AllowNoSelection = false;  // a tap on the selected tab ends its selection
  CheckCanClickTab CanClickTab;
  Callback<void(UITabcrtlContents*)> onClickCallBack;

  int GetChildCount();
  /// `iIndex` counts from 0.
  UITabcrtlContents* GetChildFromIndex(int iIndex);
  void RefreshChild() override;
  void Select(UITabcrtlContents* selected) override;
  /// Makes all tabs look normal. `_clearSelectKey` also forgets which one is selected.
  void Reset(bool _clearSelectKey);
  void ResetByObject(SceneObject* Obj);
  /// `index` counts from 1.
  void PerformClickByIndex(std::int16_t index, bool bClick, bool isForceClick);
  /// Selects the first visible tab.
  void SelectDefault(bool bClick, bool isForceClick);

 private:
  /// Tells the listener of a change. Returns whether the change still holds: the listener may have selected another tab.
  bool tell(UITabcrtlContents& changed);

  TabEffects m_listEffectBase = make<List<Handle<TabEffectBase>>>();  // the effects that belong to no tab
  int changes_ = 0;
};

}  // namespace dance
