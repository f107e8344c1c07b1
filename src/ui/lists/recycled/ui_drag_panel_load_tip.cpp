/*
 * Turns the press, move and release reports of a draggable list into the states of a tip. While
 * the finger is down, UpdateTipPos measures the pull, goes at most one state forward or back, and
 * puts the tip beside the content. A release either hides the tip or attaches it to the list and
 * calls OnWatingLoadCallBack. OnDataLoadFinished, OnDragPanelFinished and Deattach hide it and
 * return it to its own parent, which Awake must have recorded before.
 */
#include "ui/lists/recycled/ui_drag_panel_load_tip.h"

#include "foundation/log/client_log.h"
#include "widgets/events/bounds.h"

namespace dance {

bool UIDragPanelLoadTip::get_CanWaiting() {
  HOTFIX(get_CanWaiting);
  return bCanWaiting;
}
void UIDragPanelLoadTip::set_CanWaiting(bool value) {
  HOTFIX(set_CanWaiting, value);
  // While this is false, UpdateTipPos doesn't go on from the text to the waiting sign, so
  // releasing the list there just hides the tip.
  bCanWaiting = value;
}
void UIDragPanelLoadTip::set_TipText(std::optional<std::u16string> value) {
  HOTFIX(set_TipText, value);
  if (txtTip) txtTip->set_text(value);
}
void UIDragPanelLoadTip::SetPosOffset(Vector3 offset) {
  HOTFIX(SetPosOffset, offset);
  m_posOffset = offset;
}

UIDragPanelLoadTip::TipState UIDragPanelLoadTip::get_CurrState() {
  HOTFIX(get_CurrState);
  return currState;
}
void UIDragPanelLoadTip::set_CurrState(TipState value) {
  HOTFIX(set_CurrState, value);
  if (currState == value) return;
  currState = value;
  if (value < TipState::Hide || value > TipState::Waiting)
    return ClientLog::Instance->LogErrorEx("Invliad TipState...");
  if (txtTip) txtTip->owner().SetActive(value == TipState::ShowTxtTip);
  // Relies on the order of TipState: the sign is on from ShowWaiting upwards, so it stays on when
  // a release leads to Waiting.
  if (spWating) spWating->owner().SetActive(value >= TipState::ShowWaiting);
}

// ---- what the list tells

void UIDragPanelLoadTip::OnDragPanelPress(bool pressed) {
  HOTFIX(OnDragPanelPress, pressed);
  isPanelPressed = pressed;
  if (pressed) {
    if (currState != TipState::Waiting) stick(false);
  } else if (currState == TipState::ShowTxtTip) {
    set_CurrState(TipState::Hide);
  } else if (currState == TipState::ShowWaiting || currState == TipState::Waiting) {
    // The callback comes last because it may deliver the data at once. OnDataLoadFinished then
    // hides and detaches the tip, and nothing after it may undo that.
    stick(true);
    set_CurrState(TipState::Waiting);
    if (OnWatingLoadCallBack) OnWatingLoadCallBack();
  }
}
void UIDragPanelLoadTip::OnDragPanelMove(Vector3 offset, int nFlag) {
  HOTFIX(OnDragPanelMove, offset, nFlag);
  UpdateTipPos();
}
void UIDragPanelLoadTip::OnDragPanelFinished() {
  HOTFIX(OnDragPanelFinished);
  set_CurrState(TipState::Hide);
  stick(false);
}
void UIDragPanelLoadTip::OnDataLoadFinished(UIDraggablePanel* param) {
  HOTFIX(OnDataLoadFinished, param);
  // A null param matches an empty dragPanel and gets past this check, which is why the handle is
  // tested again below.
  if (dragPanel.get() != param) return;
  set_CurrState(TipState::Hide);
  stick(false);
  // The tip has left the list by now, so it doesn't count as content when the list is brought back
  // within its bounds.
  if (dragPanel) dragPanel->RestrictWithinBounds(false, true);
}
void UIDragPanelLoadTip::Deattach() {
  HOTFIX(Deattach);
  OnDataLoadFinished(dragPanel);
}

// ---- where it is

void UIDragPanelLoadTip::stick(bool toList) {
  if (!panel || !dragPanel) return;
  auto* to = toList ? dragPanel->get_transform() : cacheParentTransform.get();
  // A null target makes the tip a root object, as it was if Awake found no parent.
  if (get_transform()->get_parent() != to) owner().setParent(to ? &to->owner() : nullptr);
}

UIDragPanelLoadTip::Pull UIDragPanelLoadTip::pull() {
  // The way back points against the pull. A row dragged 50 past its end has to go back by +50 in
  // x; a column has to go down, by -50 in y, hence the changed sign. If both axes scroll, x
  // decides.
  const glm::vec3 back = dragPanel->wayInside();
  if (dragPanel->scale.x > 0) return {0, back.x};
  if (dragPanel->scale.y > 0) return {1, -back.y};
  return {};
}

void UIDragPanelLoadTip::place(const Pull& pull) {
  auto* list = dragPanel->get_transform();
  // A tip attached to the list moves along with it and needs no placing.
  if (!cacheTransform || !dragPanel->get_panel() || cacheTransform->get_parent() == list) return;
  if (pull.way == 0 || (pull.way < 0 && !showForward)) return;
  const Bounds content = dragPanel->get_bounds();
  const glm::vec3 from = list->get_localPosition(), size = tipBound.get_size();
  glm::vec3 at = cacheTransform->get_localPosition();
  // Adding the list's position converts the content's edge to the coordinates of the list's
  // parent. With a right edge at 600, the list at -450 and a tip 80 wide, x becomes 600 - 450 + 40
  // = 190.
  const int axis = pull.axis;
  // A row ends on the right, a column at the bottom.
  if ((pull.way > 0) == (axis == 0))
    at[axis] = glm::vec3(content.get_max())[axis] + from[axis] + size[axis] / 2;
  else
    at[axis] = glm::vec3(content.get_min())[axis] + from[axis] - size[axis] / 2;
  cacheTransform->set_localPosition(at);
}

void UIDragPanelLoadTip::UpdateTipPos() {
  HOTFIX(UpdateTipPos);
  if (!isPanelPressed || !dragPanel || !panel) return;
  constexpr float nothing = 0.001f, far = 3;  // `far` is in multiples of the tip's size
  const Pull now = pull();
  const float way = showForward ? std::abs(now.way) : now.way;
  // For a tip 40 high, a column has to be pulled more than 120.
  const bool isFar = way > far * glm::vec3(tipBound.get_size())[now.axis];
  switch (currState) {
    case TipState::Hide:
      // The limit uses the signed pull: with minPos at -500, a column pulled 300 past its end
      // shows the tip and one pulled 520 doesn't, while a pull beyond the beginning passes.
      if (way > nothing && (now.axis == 0 || now.way < -minPos)) set_CurrState(TipState::ShowTxtTip);
      break;
    case TipState::ShowTxtTip:
      if (bCanWaiting && isFar) set_CurrState(TipState::ShowWaiting);
      break;
    case TipState::ShowWaiting:
      // Dragging back below the limit before the release takes the request back.
      if (!isFar) set_CurrState(TipState::ShowTxtTip);
      break;
    case TipState::Waiting:
      return;
    default:
      ClientLog::Instance->LogErrorEx("CurrState =  " + nameOf(currState) + "   , Invalid TipState...");
  }
  // Comes after the switch, which may just have made the text visible. The next call can then
  // compare the pull with a real size.
  if (tipBound.get_size() == Vector3())  // measured only now, as a hidden tip has no size
    tipBound = widgetBounds(cacheParentTransform ? *cacheParentTransform : *get_transform(), owner());
  place(now);
}

// ---- its script

void UIDragPanelLoadTip::Awake() {
  // Recorded while the tip is still under its own parent, since stick returns it there, and before
  // the base class goes on with its own part.
  cacheTransform = get_transform();
  cacheParentTransform = get_transform()->get_parent();
  if (!panel) panel = Panel::find(owner());
  Super::Awake();
}
std::string UIDragPanelLoadTip::GetLuaScript() {
  HOTFIX(GetLuaScript);
  return "UIDragPanelLoadTip";
}
void UIDragPanelLoadTip::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  bind(luaOnDragPanelMove, "OnDragPanelMove");
  bind(luaOnDragPanelFinished, "OnDragPanelFinished");
  bind(luaDeattach, "Deattach");
}
void UIDragPanelLoadTip::Dispose() {
  HOTFIX(Dispose);
  // References bound in InitLuaFunc are dropped here, before the base class disposes of its own; a
  // newly bound one belongs in this line too.
  luaOnDragPanelMove = luaOnDragPanelFinished = luaDeattach = {};
  Super::Dispose();
}

MEMBERS(UIDragPanelLoadTip) {
  return {FIELD(showForward), FIELD(minPos), FIELD(dragPanel), FIELD(OnWatingLoadCallBack), PROPERTY(CanWaiting),
          PROPERTY(CurrState), WRITEONLY(TipText), METHOD(SetPosOffset), METHOD(OnDragPanelPress), METHOD(OnDragPanelMove),
          METHOD(OnDragPanelFinished), METHOD(OnDataLoadFinished), METHOD(Deattach), HIDDEN(UpdateTipPos), HIDDEN(GetLuaScript),
          HIDDEN(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(GetLuaScript), BASE_CALL(InitLuaFunc), BASE_CALL(Dispose),
          DESIGNED_FIELD(bCanWaiting), DESIGNED_FIELD(txtTip), DESIGNED_FIELD(spWating), DESIGNED_FIELD(panel),
          DESIGNED_FIELD(tipBound), HIDDEN_FIELD(currState), HIDDEN_FIELD(isPanelPressed), HIDDEN_FIELD(cacheTransform),
          HIDDEN_FIELD(cacheParentTransform), HIDDEN_FIELD(m_posOffset), HIDDEN_FIELD(luaOnDragPanelMove),
          HIDDEN_FIELD(luaOnDragPanelFinished), HIDDEN_FIELD(luaDeattach), HOST_CONSTRUCTOR};
}

}  // namespace dance
