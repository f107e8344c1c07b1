// Tabs. The group stands on an object, and a tab on each of those below it that can be tapped. In a scene file:
//
//   {"name": "Levels", "components": [{"class": "UITabCrtl"}], "children": [
//     {"name": "Easy", "components": [{"class": "UITabcrtlContents", "VisableTarget": "@/Songs/Easy"}]},
//     {"name": "Hard", "components": [{"class": "UITabcrtlContents", "DefaultDisable": true}]}]}
//
// Scripts hear of each change through the group's onClickCallBack, and may refuse one by CanClickTab.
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

  Handle<UIButtonMessage> m_BtnMsg;  // that of its object without one
  bool DefaultDisable = false;
  int DisableMsgId = 47101;            // of the tip that a disabled one shows when it is tapped; 0 for none
  Shared<List<Any>> disableMsgParams;  // for that text
  bool SelfLevelIsChild = false;       // its looks are those of its neighbours as well
  bool NoSendClickAfterDrag = false;
  bool isForceClick = false;  // just now; it counts whatever was before
  // Added to the place where it woke, and times its scale. No offset leaves it where it is.
  Vector3 SelectedPos, NormalPos;
  float SelectedScale = 1, NormalScale = 1;
  Handle<SceneObject> AnimTarget;            // for the scripts
  Handle<SceneObject> VisableTarget;         // seen while it is selected
  CtrlObjShowCondition targetShowCondition;  // if there is one, and this answers so

  State get_NowState();
  /// A disabled tab can't be selected, and nobody is told of a tap on it. Its looks stay.
  bool get_IsDisable();
  void set_IsDisable(bool value);

  void RefreshChild();
  /// Takes this tab's effects out of its group's.
  void CheckDuplicateTabEffect(Ref<TabEffects> ParentEffectList);
  // These two do nothing while it is disabled.
  void OnSelectedState();
  void OnNormalState();
  void OnDisableState(bool bDisable);
  /// As a finger does.
  void click(bool force);

  void Awake() override;
  void Start() override;

 private:
  void OnClick();
  void OnPress(bool isPressed);
  void OnDrag(Vector2 delta);
  /// Remembers how it stands: when it wakes, or before that when it is told a state.
  void begin();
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
  /// From 0.
  UITabcrtlContents* GetChildFromIndex(int iIndex);
  void RefreshChild() override;
  void Select(UITabcrtlContents* selected) override;
  /// All look normal.
  void Reset(bool _clearSelectKey);
  void ResetByObject(SceneObject* Obj);
  /// From 1.
  void PerformClickByIndex(std::int16_t index, bool bClick, bool isForceClick);
  /// The first that is seen.
  void SelectDefault(bool bClick, bool isForceClick);

 private:
  /// Answers whether the change still holds: a listener may select another tab.
  bool tell(UITabcrtlContents& changed);

  TabEffects m_listEffectBase = make<List<Handle<TabEffectBase>>>();  // those that no tab has
  int changes_ = 0;
};

}  // namespace dance
