/*
 * Shows a long list with a small set of row objects by rotating them through it as the panel
 * scrolls. follow() works out which entry the first row should show, rotates itemList by the
 * difference, tells the moved rows their new entries and lays the grid out again through before_.
 * Data comes later: waits_ marks rows without it until OnListSpringFinished fills them, called by
 * the drag panel, its spring or Update. Init has to come before ChangeItemType, because it saves
 * the panel's place that the latter restores.
 */
#include "ui/lists/recycled/ui_linked_grid.h"

#include "ui/lists/panel/ui_draggable_panel.h"

namespace dance {

// Walks from `from` up or down to `end`, which is itself left out: (8, -1) visits 8 to 0. It steps
// over a copy of the rows, so a script that changes the list during a call can't invalidate the
// loop.
template <class Step>
bool UILinkedGrid::forRows(int from, int end, const Step& step) {
  const auto list = itemList;
  const auto rows = list->items;
  for (int i = from; i != end; i += from < end ? 1 : -1) {
    guardCallback(*this, [&] { step(rows[std::size_t(i)], i); });
    if (!alive() || itemList != list || list->items.empty()) return false;
  }
  return true;
}

void UILinkedGrid::Init(GetItemShowCount GetShowCount, int maxShowCount) {
  HOTFIX(Init, GetShowCount, maxShowCount);
  this->GetShowCount = std::move(GetShowCount);
  MAX_SHOW_COUNT = maxShowCount;
  if (auto* drag = get_CachedDragPanel()) {
    const auto finished = Callback<void()>::to<&Self::OnListSpringFinished>(this);
    // The rows cover only part of the list, so ChangeItemType works out the bounds for its full
    // length instead.
    drag->SetBoundsCalcManual(true);
    drag->onSpringFinished = drag->onDragFinished = finished;
    drag->onPanelMove = UIDraggablePanel::OnPanelMove::to<&Self::OnListPanelMove>(this);
    auto* spring = drag->owner().component<PanelSpring>();
    if (!spring) {
      spring = &drag->owner().add<PanelSpring>();
      spring->set_enabled(false);  // the spring has no target yet
    }
    // Removing it first keeps a second Init from adding the same call twice.
    spring->finished.remove(finished);
    spring->finished.add(finished);
  }
  SetChildAlwaysShowInView(true);
  tabCtrl = owner().component<UITabCrtl>();
  if (auto* panel = get_CachedPanel()) panel->SavePlace();
}

void UILinkedGrid::ClearMusicList() {
  HOTFIX(ClearMusicList);
  if (!itemList) return;
  // The list is emptied before the first Destroy, so code that runs meanwhile finds no
  // half-destroyed rows in it.
  for (const auto& item : std::exchange(itemList->items, {})) guardCallback(*this, [&] { item.Destroy(); });
}

void UILinkedGrid::ChangeItemType(LinkedItems itemList, int listCount) {
  HOTFIX(ChangeItemType, itemList, listCount);
  ClearMusicList();
  this->itemList = itemList ? itemList : make<List<ILinkedItem>>();
  waits_ = false;
  if (auto* panel = get_CachedPanel()) {
    // Any movement left from the old list would carry the new one away from its beginning, so the
    // place, the spring and the momentum are all reset.
    panel->RestorePlace();
    if (auto* spring = panel->owner().component<PanelSpring>()) spring->set_enabled(false);
  }
  if (auto* drag = get_CachedDragPanel()) {
    drag->set_currentMomentum({});
    SetChildShowInViewLeftCount(listCount, 2);
    Vector3 min, max;
    CalculateVirtualBounds(listCount, 1, min, max, nullptr);
    drag->SetBoundsManual(min, max);
  }
  Reposition(0);
  if (tabCtrl) tabCtrl->RefreshChild();
}

ILinkedItem UILinkedGrid::FindItemByCondition(FindItemHandle handle) {
  HOTFIX(FindItemByCondition, handle);
  if (!handle || !itemList) return {};
  // Searches a copy, because `handle` may change the list.
  for (const auto& item : std::vector(itemList->items))
    if (handle(item)) return item;
  return {};
}

// ---- where the rows stand

glm::vec2 UILinkedGrid::scrolled() {
  const auto* drag = get_CachedDragPanel();
  if (!ChildAlwaysShowInView || !drag || maxPerLine < 1) return {0, 0};
  const glm::vec3 way = glm::vec3(drag->get_transform()->get_localPosition()) - glm::vec3(InitPos);
  // Whole lines that lie before the first row: with 12 entries before it and 3 a line that makes
  // 4, so cells 80 high give an offset of 320.
  const float lines = float(before_ / maxPerLine);
  if (std::abs(way.x) > std::abs(way.y)) return {cellWidth * lines, 0};
  return {0, way.y > 0 ? cellHeight * lines : 0};
}
void UILinkedGrid::Reposition(int leftCount) {
  HOTFIX(Reposition, leftCount);
  before_ = leftCount;
  layOut();
}

// ---- which entries they show

void UILinkedGrid::ResetItemClickState(ILinkedItem item) {
  HOTFIX(ResetItemClickState, item);
  if (item && tabCtrl) tabCtrl->ResetByObject(item.GetClickObj());
}

void UILinkedGrid::follow() {
  const auto list = itemList;
  const int perLine = maxPerLine;
  if (!list || list->items.empty() || perLine < 1) return;
  const ILinkedItem front = list->items.front();
  const int count = list->get_Count(), total = length();
  if (total <= MAX_SHOW_COUNT && before_ == 0) return;  // a list that has only just become so short still moves its rows back
  // Only whole lines move. The last one need not be full.
  const int beyond = std::max(0, total - count), last = beyond + (perLine - beyond % perLine) % perLine,
            first = std::min(GetFirstDisplayIndex(true) / perLine * perLine, last);
  // With 20 entries, 9 rows and 3 a line, `beyond` is 11 and `last` is rounded up to 12. If entry
  // 7 is the first in view, `first` becomes 6; with the front row at entry 3, `way` is 3.
  const std::int64_t way = std::int64_t(first) - front.GetListIndex();
  if (way == 0 || itemList != list || list->get_Count() != count) return;  // a script may have changed it
  auto& items = list->items;
  // After a jump further than the number of rows, all of them get new entries and the rotation
  // changes nothing.
  const int moved = int(std::min<std::int64_t>(std::abs(way), count));
  std::rotate(items.begin(), way > 0 ? items.begin() + moved : items.end() - moved, items.end());
  const auto show = [&](const ILinkedItem& row, int place) {
    guardCallback(*this, [&] { ResetItemClickState(row); });
    row.ClearToInit(first + place);
  };
  // Begins with the row that is next to those which stay.
  if (!(way > 0 ? forRows(count - moved, count, show) : forRows(moved - 1, -1, show))) return;
  // Rows past the end of the list have no entry: with 20 entries and `first` at 12, only 8 of 9
  // rows are needed and the last is disabled.
  if (!forRows(std::clamp(total - first, 0, count), count, [](const ILinkedItem& row, int) { row.Disable(); }))
    return;
  waits_ = true;
  Reposition(first);
}

void UILinkedGrid::OnListPanelMove(Ref<Vector3> offset, int nflag) {
  HOTFIX(OnListPanelMove, offset, nflag);
  guardCallback(*this, [&] { follow(); });  // the panel moves even when the script fails
}
void UILinkedGrid::OnListSpringFinished() {
  HOTFIX(OnListSpringFinished);
  guardCallback(*this, [&] {
    follow();
    if (!itemList || itemList->items.empty() || (length() <= MAX_SHOW_COUNT && !waits_)) return;
    // Cleared before the rows are filled, so that a row which a script moves meanwhile can set it
    // again.
    waits_ = false;
    forRows(0, itemList->get_Count(), [&](const ILinkedItem& row, int) {
      if (row.FillData() && tabCtrl) tabCtrl->PerformClickByObject(row.GetClickObj(), true, true);
    });
  });
}

// Compares the panel's place with that of the last frame. Rows are filled only when it stood still
// and isn't pressed, so a finger that holds the list doesn't count as rest.
void UILinkedGrid::Update() {
  UIGrid::Update();
  auto* drag = get_CachedDragPanel();
  if (!drag) return;
  // Springs and scroll bars move the panel without a message.
  const Vector3 before = std::exchange(panelPlace_, drag->get_transform()->get_localPosition());
  if (panelPlace_ != before)
    follow();
  else if (waits_ && !drag->get_IsPressed())
    OnListSpringFinished();
}

MEMBERS(UILinkedGrid) {
  return {FIELD(itemList), FIELD(GetShowCount), FIELD(MAX_SHOW_COUNT), FIELD(tabCtrl), METHOD(Init), METHOD(ChangeItemType),
          METHOD(ClearMusicList), METHOD(FindItemByCondition), OVERLOAD(Reposition, int), HIDDEN(OnListPanelMove),
          HIDDEN(OnListSpringFinished), HIDDEN(ResetItemClickState), HOST_CONSTRUCTOR};
}

}  // namespace dance
