/*
 * A tap must pass the tab's checks (time limit, disabled state, drag) and then the group's
 * (IsDisable, repeated selection, CanClickTab). Select then works in a fixed order: the group's
 * effects hear of the old tab, the tabs turn normal, the new one looks selected, the listener is
 * told, and only then is the selection stored and the effects told of it. Each tab records its
 * scale and position once, before its first state, and later states are computed from those
 * values.
 */
#include "ui/choice/ui_tab_crtl.h"

#include "foundation/calls/script_calls.h"
#include "foundation/text/string_format.h"
#include "ui/layout/snapshots/ui_auto_align.h"

namespace dance {

// ---- the group

int UITabCrtl::GetChildCount() {
  HOTFIX(GetChildCount);
  return int(choices().size());
}
UITabcrtlContents* UITabCrtl::GetChildFromIndex(int iIndex) {
  HOTFIX(GetChildFromIndex, iIndex);
  return iIndex >= 0 && iIndex < int(choices().size()) ? m_lstChilds[iIndex].get() : nullptr;
}

void UITabCrtl::RefreshChild() {
  HOTFIX(RefreshChild);
  // This first finds the tabs' own effects too. Each tab then takes its own out, because what
  // stays in this list is called for the selection of any tab.
  m_listEffectBase = make<List<Handle<TabEffectBase>>>(onLevelsBelow<TabEffectBase>(get_sceneObject(), MaxChildLevel));
  m_lstChilds = onLevelsBelow<UITabcrtlContents>(get_sceneObject(), MaxChildLevel);
  forEach(m_lstChilds, [&](UITabcrtlContents& tab) {
    // The tab's list of effects must be renewed before CheckDuplicateTabEffect compares it with
    // the group's.
    tab.RefreshChild();
    tab.CheckDuplicateTabEffect(m_listEffectBase);
  });
}

void UITabCrtl::Reset(bool _clearSelectKey) {
  HOTFIX(Reset, _clearSelectKey);
  // Select passes false here, so the old selection stays stored until the listener has been told
  // of the new one.
  forEach(choices(), [](UITabcrtlContents& tab) { tab.OnNormalState(); });
  if (_clearSelectKey) m_currSelected = nullptr;
}
void UITabCrtl::ResetByObject(SceneObject* Obj) {
  HOTFIX(ResetByObject, Obj);
  auto* tab = find(Obj);
  if (!tab) return;
  // The selection is forgotten even if another tab was the selected one.
  m_currSelected = nullptr;
  tab->OnNormalState();
}

bool UITabCrtl::tell(UITabcrtlContents& changed) {
  // The number shows whether the listener caused a further change. If it is called for change 5
  // and selects another tab, that makes change 6; the outer call then returns false, and Select
  // leaves the newer selection in place.
  const int change = ++changes_;
  // Even if the script fails, the change counts: the tab already looks that way.
  if (onClickCallBack) guardCallback(*this, [&] { onClickCallBack(&changed); });
  return change == changes_;
}

void UITabCrtl::Select(UITabcrtlContents* selected) {
  HOTFIX(Select, selected);
  if (!selected || selected->get_IsDisable()) return;
  // If the selected tab looks normal, for instance because all were disabled for a while, a tap selects it again.
  if (m_currSelected.get() == selected && selected->get_NowState() != UIStateContents::State::Normal) {
    // Ending a selection doesn't ask CanClickTab. The selection is cleared after the listener is
    // told, and only if the listener made no other change.
    if (!AllowNoSelection) return;
    selected->OnNormalState();
    if (tell(*selected)) m_currSelected = nullptr;
    return;
  }
  if (CanClickTab && !CanClickTab(selected)) return;
  if (m_currSelected)
    forEach(m_listEffectBase->items, [&, before = &m_currSelected->owner()](TabEffectBase& effect) {
      effect.OnDeselectTabButton(before);
    });
  Reset(false);
  // This can run a script's targetShowCondition. The guard keeps its failure from stopping the
  // selection halfway, with the old tab already reset.
  guardCallback(*selected, [&] { selected->OnSelectedState(); });
  if (!tell(*selected)) return;
  m_currSelected = selected;
  if (m_currSelected)
    forEach(m_listEffectBase->items, [&](TabEffectBase& effect) { effect.OnSelectTabButton(selected->get_sceneObject()); });
}

void UITabCrtl::PerformClickByIndex(std::int16_t index, bool bClick, bool isForceClick) {
  HOTFIX(PerformClickByIndex, index, bClick, isForceClick);
  // The index is widened to int before the subtraction, so even the lowest value can't overflow.
  // An index of 0 becomes -1, and choose() is given null.
  choose(GetChildFromIndex(index - 1), bClick, isForceClick);
}
void UITabCrtl::SelectDefault(bool bClick, bool isForceClick) {
  HOTFIX(SelectDefault, bClick, isForceClick);
  // A tab below a hidden parent doesn't count as visible. If no tab is visible, nothing is
  // selected.
  if (auto* tab = first([](SceneObject& object) { return object.get_activeInHierarchy(); }))
    PerformClickByObject(tab->get_sceneObject(), bClick, isForceClick);
}

MEMBERS(UITabCrtl) {
  return {FIELD(AllowNoSelection), FIELD(CanClickTab), FIELD(onClickCallBack), METHOD(GetChildCount), METHOD(GetChildFromIndex),
          METHOD(RefreshChild), METHOD(Select), METHOD(Reset), METHOD(ResetByObject), METHOD(PerformClickByIndex),
          METHOD(SelectDefault), HIDDEN_FIELD(m_listEffectBase), HOST_CONSTRUCTOR};
}

// ---- a tab

void UITabcrtlContents::begin(bool early) {
  // A second run would record a scale and position that a state has already changed, and later
  // states would build on them.
  if (std::exchange(begun_, true)) return;
  // Alignment has to come before the position is read below, as that position is the base of later
  // offsets.
  if (early) UIAutoAlign::applyTo(owner());
  if (!AnimTarget) AnimTarget = get_sceneObject();
  if (VisableTarget) VisableTarget->SetActive(false);
  if (!m_BtnMsg) m_BtnMsg = owner().component<UIButtonMessage>();
  OldScale = get_transform()->get_localScale();
  OldPos = get_transform()->get_localPosition();
  RefreshChild();
}
void UITabcrtlContents::Awake() {
  HOTFIX(Awake);
  begin(false);
}
void UITabcrtlContents::Start() {
  HOTFIX(Start);
  startLimit();
  // The second search picks up a group, looks and effects added since Awake. It comes before
  // DefaultDisable so that the disabled state reaches those looks too.
  RefreshChild();
  if (DefaultDisable) OnDisableState(true);
}

void UITabcrtlContents::RefreshChild() {
  HOTFIX(RefreshChild);
  m_TabCrtl = owner().componentAbove<UITabCrtl>();
  // The search starts one level higher, so it goes one level deeper: 3 levels become 4. The sum is
  // made in double and then limited, so the largest int doesn't overflow. The tab's own components
  // lie below the parent and needn't be added separately.
  if (SelfLevelIsChild && owner().parent()) return findBelow(owner().parent(), saturate<int>(MaxChildLevel + 1.0));
  findBelow(get_sceneObject(), MaxChildLevel);
  if (auto* own = owner().component<TabEffectBase>()) m_listEffectBase->Add(own);
  if (auto* own = owner().component<UIStateContents>()) m_listChildStates.emplace_back(own);
}
void UITabcrtlContents::CheckDuplicateTabEffect(Ref<TabEffects> ParentEffectList) {
  HOTFIX(CheckDuplicateTabEffect, ParentEffectList);
  if (ParentEffectList.value)
    std::erase_if(ParentEffectList.value->items, [&](auto& effect) { return m_listEffectBase->Contains(effect); });
}

// What a finger does.

void UITabcrtlContents::OnPress(bool isPressed) {
  HOTFIX(OnPress, isPressed);
  // The flag lasts from one press to the next, so OnClick can still see whether the finger moved
  // in between.
  if (isPressed) mThisTimeDrag = false;
}
void UITabcrtlContents::OnDrag(Vector2 delta) {
  HOTFIX(OnDrag, delta);
  mThisTimeDrag = true;
}
void UITabcrtlContents::OnClick() {
  HOTFIX(OnClick);
  // The limit comes before the disabled state, so quick taps on a disabled tab don't each show a
  // tip. A forced click doesn't call takeClick() at all.
  if (!isForceClick && !takeClick()) return;
  if (nowState == State::Disable) return explainDisabled();
  if (m_TabCrtl && (isForceClick || !mThisTimeDrag || !NoSendClickAfterDrag)) m_TabCrtl->Select(this);
}
void UITabcrtlContents::click(bool force) {
  // An unforced click leaves the flag alone, since a script or scene may have set it.
  if (force) isForceClick = true;
  owner().send("OnClick");
  if (force) isForceClick = false;
}

void UITabcrtlContents::explainDisabled() {
  if (!DisableMsgId) return;
  // With parameters, even an empty list, the finished text is passed on; without them, just its
  // id.
  if (disableMsgParams) {
    const auto& given = disableMsgParams->items;
    const std::string text = StringFormat::Format(DisableMsgId, Rest(given.begin(), given.end()));
    ScriptCalls::CSCallLua("GetMessageBox", "CreateTipBox", false, {text});
  } else {
    ScriptCalls::CSCallLua("GetMessageBox", "CreateTipIdBox", false, {DisableMsgId, 2.f});
  }
}

// How it looks.

void UITabcrtlContents::change(State to) {
  const bool selected = to == State::Selected;
  nowState = to;
  if (m_BtnMsg) m_BtnMsg->set_enabled(true);
  show(selected, false);
  // The condition is asked only when selecting. If it returns false the target is left as it is,
  // while losing the selection hides the target without asking.
  if (VisableTarget && (!selected || !targetShowCondition || targetShowCondition(this)))
    VisableTarget->SetActive(selected);
  const Vector3 offset = selected ? SelectedPos : NormalPos;
  // Working from OldScale keeps repeated states from adding up: with a scale of 2 and a
  // SelectedScale of 1.5, each selection gives 3.
  get_transform()->set_localScale(glm::vec3(OldScale) * (selected ? SelectedScale : NormalScale));
  if (offset != Vector3()) get_transform()->set_localPosition(glm::vec3(OldPos) + glm::vec3(offset));
}
void UITabcrtlContents::OnSelectedState() {
  HOTFIX(OnSelectedState);
  begin();
  if (nowState != State::Disable) change(State::Selected);
}
void UITabcrtlContents::OnNormalState() {
  HOTFIX(OnNormalState);
  begin();
  if (nowState != State::Disable) change(State::Normal);
}
void UITabcrtlContents::OnDisableState(bool bDisable) {
  HOTFIX(OnDisableState, bDisable);
  begin();
  // Enabling changes the state only if the tab was disabled, so a selected tab stays selected. The
  // group's m_currSelected isn't touched, which is why Select also looks at the state.
  if (bDisable)
    nowState = State::Disable;
  else if (nowState == State::Disable)
    nowState = State::Normal;
  forEach(m_listChildStates, [&](UIStateContents& look) {
    // When enabling, a look that is still selected is left alone.
    const bool stays = !bDisable && look.get_NowState() == State::Selected;
    if (!look.manualControl && !stays) look.OnDisableState(bDisable);
  });
  if (m_BtnMsg) m_BtnMsg->set_enabled(!bDisable);
  if (VisableTarget) VisableTarget->SetActive(false);
  get_transform()->set_localScale(OldScale);
  // Without offsets, the states never moved the tab, so a position set by other code is kept.
  if (SelectedPos != Vector3() || NormalPos != Vector3()) get_transform()->set_localPosition(OldPos);
}

UITabcrtlContents::State UITabcrtlContents::get_NowState() {
  HOTFIX(get_NowState);
  return nowState;
}
bool UITabcrtlContents::get_IsDisable() {
  HOTFIX(get_IsDisable);
  return m_IsDisable;
}
void UITabcrtlContents::set_IsDisable(bool value) {
  HOTFIX(set_IsDisable, value);
  m_IsDisable = value;
}

/// A copy starts without the scale and offset of its original's state. Otherwise they would be applied twice.
void UITabcrtlContents::beginAs(const UITabcrtlContents& original, const CloneMap&) {
  if (!original.begun_) return;
  const bool selected = original.nowState == State::Selected;
  // A normal tab with a NormalScale of 1 already has its recorded scale.
  if (selected || original.NormalScale != 1) get_transform()->set_localScale(original.OldScale);
  // A normal tab without an offset keeps the place that it had while selected, so both offsets are tried.
  const Vector3 place = get_transform()->get_localPosition();
  // With OldPos (10, 0, 0) and SelectedPos (0, 5, 0), a copy at (10, 5, 0) goes back to (10, 0,
  // 0). A place that fits neither offset was set by something else and is kept.
  for (const auto& offset : {original.SelectedPos, original.NormalPos})
    if (place == Vector3(glm::vec3(original.OldPos) + glm::vec3(offset))) get_transform()->set_localPosition(original.OldPos);
}

MEMBERS(UITabcrtlContents) {
  return {HIDDEN_FIELD(OldScale), CLONED(beginAs), FIELD(m_BtnMsg), FIELD(DefaultDisable), FIELD(DisableMsgId), FIELD(disableMsgParams), FIELD(SelfLevelIsChild),
          FIELD(NoSendClickAfterDrag), FIELD(isForceClick), FIELD(SelectedPos), FIELD(NormalPos), FIELD(SelectedScale),
          FIELD(NormalScale), FIELD(AnimTarget), FIELD(VisableTarget), FIELD(targetShowCondition), READONLY(NowState),
          PROPERTY(IsDisable), METHOD(RefreshChild), METHOD(CheckDuplicateTabEffect), METHOD(OnSelectedState),
          METHOD(OnNormalState), METHOD(OnDisableState), HIDDEN(Awake), HIDDEN(Start), HIDDEN(OnClick), HIDDEN(OnPress),
          HIDDEN(OnDrag), HIDDEN_FIELD(m_TabCrtl), HIDDEN_FIELD(nowState), HIDDEN_FIELD(OldPos),
          HIDDEN_FIELD(mThisTimeDrag), DESIGNED_FIELD(m_IsDisable), HOST_CONSTRUCTOR};
}

}  // namespace dance
