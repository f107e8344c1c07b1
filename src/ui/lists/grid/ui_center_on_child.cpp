/*
 * Chooses an item, works out where the panel must stand to show it in the middle, and moves the
 * panel there with a spring or at once. Recenter chooses by distance after a drag or a new layout,
 * while MoveIndex and the page methods choose by number. When the spring ends, FinishSpritePos
 * measures again which item has arrived, updates the page buttons and tells the listeners, so
 * CenterIndex is provisional until then. The panel is looked up only in Recenter, which OnEnable
 * calls; before that, MoveIndex and ImmediateMoveIndex move nothing.
 */
#include "ui/lists/grid/ui_center_on_child.h"

#include "engine/leaving.h"
#include "foundation/log/client_log.h"
#include "luahost/script_messages.h"
#include "ui/buttons/ui_button_message.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/lists/panel/ui_draggable_panel.h"

namespace dance {

// With a grid, its list decides, which is filtered, may be sorted, and can still hold empty
// handles of destroyed items. Callers therefore test a handle before they use it.
std::vector<Handle<Transform>> UICenterOnChild::items() const {
  if (m_Grid) return m_Grid->get_TransList()->items;
  std::vector<Handle<Transform>> all;
  for (auto* child : stayingChildren(owner())) all.emplace_back(child->get_transform());
  return all;
}

/// The item nearest to a point in the world; -1 when there are none. A later item only wins if it is clearly nearer, so that
/// rounding never decides between two that are equally far away.
static int nearest(const std::vector<Handle<Transform>>& all, const glm::vec3& point) {
  // The factor applies to squared distances: after a best of 10000, a later item must come below
  // 9990 to win. Empty handles are skipped but still count, so the result remains a valid place in
  // the list.
  constexpr float clearly = 0.999f;
  int best = -1;
  float least = std::numeric_limits<float>::max();
  for (std::size_t i = 0; i < all.size(); ++i) {
    if (!all[i]) continue;
    const glm::vec3 way = glm::vec3(all[i]->get_position()) - point;
    if (const float far = glm::dot(way, way); far < least * clearly) least = far, best = int(i);
  }
  return best;
}

// The centre of the clip range is relative to the panel, so the panel's own position is added
// before the parent turns the sum into a world point. A panel at x -300 with its clip range at 300
// gives 0, the same as before it scrolled.
glm::vec3 UICenterOnChild::middle() const {
  Panel& panel = present(mDrag->get_panel());
  const Vector3 at = panel.get_transform()->get_localPosition(),
                shown{panel.clipRange.x + at.x, panel.clipRange.y + at.y, at.z};
  const Transform* above = panel.get_transform()->get_parent();
  return above ? above->TransformPoint(shown) : shown;
}

// An axis with scale 0 doesn't scroll and keeps the panel's present coordinate. On the others the
// item's place within the panel is taken from this object's own offset: an item at x 400 with an
// offset of 0 needs the panel at -400. The offset counts as zero if RecenterUseSelfPos is set.
glm::vec3 UICenterOnChild::placeFor(Transform& item, bool alongZ) const {
  const Transform& panel = *mDrag->get_transform();
  const glm::vec3 at = panel.InverseTransformPoint(item.get_position()), now = panel.get_localPosition();
  const Vector3 own = RecenterUseSelfPos ? Vector3() : get_transform()->get_localPosition(), scale = mDrag->scale;
  return {scale.x == 0 ? now.x : own.x - at.x, scale.y == 0 ? now.y : own.y - at.y, !alongZ || scale.z == 0 ? now.z : -at.z};
}

glm::vec3 UICenterOnChild::placeAhead(const Transform& item, int index) const {
  const Transform& panel = *mDrag->get_transform();
  const auto fromMiddle = [&, center = glm::vec3(panel.InverseTransformPoint(middle()))](const Transform& each) {
    return glm::vec3(panel.InverseTransformPoint(each.get_position())) - center;
  };
  const glm::vec3 off = fromMiddle(item);
  const Vector3 scale = mDrag->scale, pulled = mDrag->OffsetMousePos;
  int next = -1;
  // Sideways, a negative pull with the item right of the middle takes the one before it, and any
  // other pull with the item left of the middle takes the one after it. Upright lists count the
  // other way. If both axes scroll, next stays -1 and the item itself is used.
  if (scale.x != 0 && scale.y == 0)
    next = pulled.x < 0 && off.x > 0 ? index - 1 : pulled.x >= 0 && off.x < 0 ? index + 1 : -1;
  if (scale.x == 0 && scale.y != 0)
    next = pulled.y < 0 && off.y > 0 ? index + 1 : pulled.y >= 0 && off.y < 0 ? index - 1 : -1;
  const auto children = stayingChildren(owner());
  const bool has = next >= 0 && std::size_t(next) < children.size();
  // The panel moves against the offset: at x -400, with the chosen item 50 to the right of the
  // middle, it has to go to -450.
  return glm::vec3(panel.get_localPosition()) - (has ? fromMiddle(*children[std::size_t(next)]->get_transform()) : off);
}

void UICenterOnChild::spring(const glm::vec3& place) {
  constexpr float strength = 8;
  mDrag->set_currentMomentum({});  // or the panel's own momentum would disturb the spring
  auto* moves = PanelSpring::Begin(&mDrag->owner(), place, strength);
  // Emptying the list first leaves a single callback, however often a spring is started; otherwise
  // one arrival could be reported several times.
  moves->finished.clear();
  moves->finished.add(Callback<void()>::to<&UICenterOnChild::FinishSpritePos>(this));
}

void UICenterOnChild::tell(const Handle<SceneObject>& whom, const std::string& function, int index) const {
  if (!whom || function.empty()) return;
  whom->send(function, index);
  // The handle is tested again because the receiver of the first message may have destroyed the
  // object.
  if (whom)
    CS2LuaMsgBridge::SendLuaMessage(whom.get(), function, Any(index), SendMessageOptions::DontRequireReceiver);
}

SceneObject* UICenterOnChild::get_centeredObject() {
  HOTFIX(get_centeredObject);
  return mCenteredObject.get();
}

void UICenterOnChild::Recenter(bool bForceStopSpring) {
  HOTFIX(Recenter, bForceStopSpring);
  if (!mDrag) {
    mDrag = owner().componentAbove<UIDraggablePanel>();
    if (!mDrag) {
      ClientLog::Instance->LogWarning("UICenterOnChild requires UIDraggablePanel on a parent object in order to work", this);
      // Without a draggable panel above there is nothing to centre, so the component switches
      // itself off after the warning.
      return set_enabled(false);
    }
    mDrag->onDragFinished = UIDraggablePanel::OnDragFinished::to<&UICenterOnChild::OnDragFinished>(this);
  }
  if (!mDrag->get_panel()) return;
  // A running spring is left alone unless the caller forces it to stop or needPageIndex asks for a
  // new choice on the way.
  if (mDrag->isSpring()) {
    if (bForceStopSpring)
      mDrag->DisableSpring();
    else if (!needPageIndex)
      return;
  }
  constexpr float carries = 0.1f;  // how much the momentum counts, as the panel would still glide on
  // The aim lies ahead of the middle, against the momentum, since items further along come into
  // view as the panel glides. A momentum of x -100 with a momentumAmount of 35 puts the aim 350 to
  // the right.
  const glm::vec3 aim = middle() - glm::vec3(mDrag->get_currentMomentum()) * (mDrag->momentumAmount * carries);
  const auto all = items();
  const int found = nearest(all, aim), index = std::max(0, found);
  if (NeedRecenter) {
    mDrag->set_currentMomentum({});
    mCenteredObject = nullptr;
    if (found >= 0) {
      Transform& item = *all[std::size_t(found)];
      mCenteredObject = &item.owner();
      spring(Forward ? placeAhead(item, index) : placeFor(item, true));
    }
  } else {
    FinishSpritePos();
  }
  // With no items this becomes 0. With Forward the panel may be on its way to the neighbour
  // instead, and FinishSpritePos corrects the number on arrival.
  CenterIndex = index;
}

// Numbers outside the list are brought to its nearest end: 7 among 5 items goes to 4. CenterIndex
// changes at once, but listeners hear of the page only when the spring has finished.
void UICenterOnChild::MoveIndex(int nIndex) {
  HOTFIX(MoveIndex, nIndex);
  if (!mDrag) return;
  const auto all = items();
  mCenteredObject = nullptr;
  if (all.empty()) return;
  const int index = std::clamp(nIndex, 0, int(all.size()) - 1);
  if (Transform* item = all[std::size_t(index)].get()) {
    mCenteredObject = &item->owner();
    spring(placeFor(*item, false));
  }
  CenterIndex = index;
}

void UICenterOnChild::ImmediateMoveIndex(int nIndex) {
  HOTFIX(ImmediateMoveIndex, nIndex);
  const auto all = items();
  mCenteredObject = nullptr;
  // Unlike MoveIndex, a number outside the list is refused here rather than clamped, and then only
  // the centred object is cleared.
  if (!mDrag || nIndex < 0 || std::size_t(nIndex) >= all.size() || !all[std::size_t(nIndex)]) return;
  Transform& item = *all[std::size_t(nIndex)];
  mCenteredObject = &item.owner();
  Transform& at = *mDrag->get_transform();
  const glm::vec3 before = at.get_localPosition(), place = placeFor(item, false);
  at.set_localPosition(place);
  // Whatever still moves the panel, such as a spring from a new layout, would carry it away again.
  mDrag->set_currentMomentum({});
  if (auto* spring = mDrag->owner().component<PanelSpring>()) spring->target = place;
  // The clip range moves against the panel, so that the visible window stays where it is on the
  // screen. A panel that goes from x -100 to -400 has its clip range moved by +300, which is why
  // the old position is read before the new one is set.
  if (auto* panel = mDrag->get_panel())
    panel->clipRange.x -= place.x - before.x, panel->clipRange.y -= place.y - before.y;
  CenterIndex = nIndex;
  tell(MsgTarget, FunName, CenterIndex);
  if (onMoveFinished) onMoveFinished(CenterIndex);
}

void UICenterOnChild::MoveToTargetIndex(int targetIndex) {
  HOTFIX(MoveToTargetIndex, targetIndex);
  // The inner maximum keeps the upper bound at 0 for an empty list, as std::clamp must not get an
  // upper bound below the lower one.
  MoveIndex(std::clamp(targetIndex, 0, std::max(0, int(items().size()) - 1)));
}
void UICenterOnChild::MovePageTop() {
  HOTFIX(MovePageTop);
  MoveIndex(0);
}
void UICenterOnChild::MovePageBottom() {
  HOTFIX(MovePageBottom);
  // An empty list gives -1 here, which does no harm because MoveIndex returns before it clamps.
  MoveIndex(int(items().size()) - 1);
}
void UICenterOnChild::MovePagePrevious() {
  HOTFIX(MovePagePrevious);
  MoveToTargetIndex(beside(-1));
}
void UICenterOnChild::MovePageNext() {
  HOTFIX(MovePageNext);
  MoveToTargetIndex(beside(1));
}

void UICenterOnChild::HitPanel(bool bFront) {
  HOTFIX(HitPanel, bFront);
  // The number is not clamped, so the receiver can tell which end was passed: -1 before the first
  // page, or the number of items after the last.
  tell(MsgHitObj, HitFunName, beside(bFront ? -1 : 1));
}
void UICenterOnChild::OnDragFinished() {
  HOTFIX(OnDragFinished);
  // The panel keeps this callback while the component is disabled, hence the test.
  if (get_enabled()) Recenter(false);
}

void UICenterOnChild::FinishSpritePos() {
  HOTFIX(FinishSpritePos);
  const auto all = items();
  // The page is -1 without a panel or items; the buttons are then still updated, but nobody is
  // told of a page.
  const int page = mDrag && mDrag->get_panel() ? nearest(all, middle()) : -1;
  if (page >= 0 && NeedRecenter) {  // even if the panel was heading for another page
    CenterIndex = page;
    mCenteredObject = &all[std::size_t(page)]->owner();
  }
  UpdateMovePageBtn();
  if (page < 0) return;
  tell(MsgTarget, FunName, page);
  if (onMoveFinished) onMoveFinished(page);
}

void UICenterOnChild::UpdateMovePageBtn() {
  HOTFIX(UpdateMovePageBtn);
  if (!bNotInEditor || !CanHidePageBtn) return;
  const int count = int(stayingChildren(m_Grid ? m_Grid->owner() : owner()).size());
  // Of three pages, the last one hides the bottom button and shows the top one. With one page or
  // none, both are hidden.
  const bool atTop = CenterIndex == 0 && TopPageBtn, atBottom = !atTop && CenterIndex == count - 1 && BottomPageBtn;
  if (TopPageBtn) TopPageBtn->SetActive(count > 1 && !atTop);
  if (BottomPageBtn) BottomPageBtn->SetActive(count > 1 && !atBottom);
}

void UICenterOnChild::Awake() {
  HOTFIX(Awake);
  bNotInEditor = true;
  m_Grid = owner().component<UIGrid>();
  for (const auto& [button, message] : {std::pair(TopPageBtn, "MovePageTop"), std::pair(BottomPageBtn, "MovePageBottom")}) {
    if (!button) continue;
    // The button calls by name, so the text must match a method of UIGridPageEvent, which passes
    // the click on to this object.
    button->add<UIGridPageEvent>().UICenterOnChildScript = this;
    button->add<UIButtonMessage>().functionName = message;
  }
}
void UICenterOnChild::OnEnable() {
  HOTFIX(OnEnable);
  // On the first call this also finds the panel and hooks onto the end of its drags.
  Recenter(false);
}

void UIGridPageEvent::MovePageTop() {
  HOTFIX(MovePageTop);
  if (UICenterOnChildScript) UICenterOnChildScript->MovePageTop();
}
void UIGridPageEvent::MovePageBottom() {
  HOTFIX(MovePageBottom);
  if (UICenterOnChildScript) UICenterOnChildScript->MovePageBottom();
}

/// A copy that is made while the panel springs moves on as well, and centres itself at the end.
void UICenterOnChild::goOn(const UICenterOnChild& original, const CloneMap& map) {
  if (!original.mDrag || !original.mDrag->isSpring()) return;
  const Handle<PanelSpring> moves = original.mDrag->owner().component<PanelSpring>();
  Handle<PanelSpring> copy = moves;
  map.turn(copy);
  // An unchanged handle means that the spring was not copied along; listening to it would tie the
  // copy to the original's panel.
  if (copy != moves) copy->finished.add(Callback<void()>::to<&UICenterOnChild::OnDragFinished>(this));
}

MEMBERS(UICenterOnChild) {
  return {FIELD(Forward), FIELD(CenterIndex), FIELD(OffsetPos), FIELD(MsgTarget), FIELD(FunName), FIELD(MsgHitObj),
          FIELD(HitFunName), FIELD(NeedRecenter), FIELD(TopPageBtn), FIELD(BottomPageBtn), FIELD(CanHidePageBtn),
          FIELD(RecenterUseSelfPos), FIELD(needPageIndex), FIELD(onMoveFinished), READONLY(centeredObject),
          METHOD(Recenter, false), METHOD(HitPanel), METHOD(UpdateMovePageBtn), METHOD(MovePageTop), METHOD(MovePageBottom),
          METHOD(MovePagePrevious), METHOD(MovePageNext), METHOD(MoveIndex), METHOD(ImmediateMoveIndex),
          HIDDEN(MoveToTargetIndex), HIDDEN(OnDragFinished), HIDDEN(FinishSpritePos), HIDDEN(Awake), HIDDEN(OnEnable),
          HIDDEN_FIELD(mDrag), HIDDEN_FIELD(mCenteredObject), HIDDEN_FIELD(m_Grid), CLONED(goOn), HOST_CONSTRUCTOR};
}
MEMBERS(UIGridPageEvent) {
  // Awake names these two methods as text, so a new name here has to be changed there too.
  return {FIELD(UICenterOnChildScript), METHOD(MovePageTop), METHOD(MovePageBottom), HOST_CONSTRUCTOR};
}

}  // namespace dance
