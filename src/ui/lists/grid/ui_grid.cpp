/*
 * Collects the children of an object, filters and sorts them, and gives each a cell in rows or
 * columns. Every layout runs through layOut: it rebuilds the list, works out the shift for
 * centring or scrolling, places the items, then refreshes the scrollbars and lets a pager centre
 * itself again. Requests that come too early are kept in repositionNow, which Awake, OnEnable or
 * Update picks up. The lookups by index or name read the list as the last rebuild left it, and the
 * scroll position is judged against InitPos, which Start records.
 */
#include "ui/lists/grid/ui_grid.h"

#include <cmath>

#include "engine/leaving.h"
#include "foundation/text/culture.h"
#include "foundation/text/encodings.h"
#include "ui/items/list_rows.h"
#include "ui/lists/panel/panel_center.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/tools/sorted_by.h"

namespace dance {

// The count is kept in `test`: how many items stay ahead of the first visible one. Both scrolled
// and GetFirstDisplayIndex read it.
int UIGrid::get_ChildShowInViewLeftCount() {
  HOTFIX(get_ChildShowInViewLeftCount);
  return test;
}
void UIGrid::set_ChildShowInViewLeftCount(int value) {
  HOTFIX(set_ChildShowInViewLeftCount, value);
  test = value;
}
Transform* UIGrid::get_CachedTrans() {
  HOTFIX(get_CachedTrans);
  return get_transform();
}
Panel* UIGrid::get_CachedPanel() {
  HOTFIX(get_CachedPanel);
  // Nothing found means another search at the next call, so a panel that is added above later is
  // still noticed.
  if (!mPanel) mPanel = owner().componentAbove<Panel>();
  return mPanel.get();
}
UIDraggablePanel* UIGrid::get_CachedDragPanel() {
  HOTFIX(get_CachedDragPanel);
  // Code that uses mDragPanel directly relies on having called this first.
  if (!mDragPanel) mDragPanel = owner().componentAbove<UIDraggablePanel>();
  return mDragPanel.get();
}
UIGrid::Items UIGrid::get_TransList() {
  HOTFIX(get_TransList);
  return lstTrans;
}
void UIGrid::SetChildAlwaysShowInView(bool bValue) {
  HOTFIX(SetChildAlwaysShowInView, bValue);
  ChildAlwaysShowInView = bValue;
}
// The two numbers belong together, as scrolled compares the cells passed with both. Nothing moves
// until the next layout.
void UIGrid::SetChildShowInViewLeftCount(int iVirtualTotalCount, int iLeftCount) {
  HOTFIX(SetChildShowInViewLeftCount, iVirtualTotalCount, iLeftCount);
  set_ChildShowInViewLeftCount(iLeftCount);
  VirtualTotalChildCount = iVirtualTotalCount;
}

// ---- which items, in which order

int UIGrid::SortByName(Transform* a, Transform* b) {
  // The names are compared by the rules of a culture; swapping the two arguments is what reverses
  // the order.
  HOTFIX(SortByName, a, b);
  if (reversedOrder) std::swap(a, b);
  return culture::compare(present(a).owner().get_name(), present(b).owner().get_name());
}

// Compares UTF-16 units instead of using a culture, so "item10" comes before "item2". If one name
// begins with the other, the shorter comes first. The setting reversedOrder plays no part here.
int UIGrid::SortByString(Transform* a, Transform* b) {
  HOTFIX_STATIC(SortByString, a, b);
  const auto one = toUtf16(present(a).owner().get_name()), other = toUtf16(present(b).owner().get_name());
  const int order = Compare(one, other, int(std::min(one.size(), other.size())));
  return order ? order : one.size() < other.size() ? -1 : one.size() > other.size();
}
int UIGrid::Compare(std::u16string szA, std::u16string szB, int nLen) {
  HOTFIX_STATIC(Compare, szA, szB, nLen);
  // A negative length counts as 0, which makes any two strings equal. A length beyond the end of a
  // string is harmless, as compare stops at the end.
  const auto length = std::size_t(std::max(nLen, 0));
  const int order = szA.compare(0, length, szB, 0, length);
  return order < 0 ? -1 : order > 0;
}

// Refills the list without moving anything. Children keep their own order unless `sorted` is set.
void UIGrid::ReBuildList() {
  HOTFIX(ReBuildList);
  auto& items = lstTrans->items;
  items.clear();
  // The new list has no destroyed items to watch for; layOut starts the watch again after this
  // call.
  settles_ = 0;
  for (auto* child : stayingChildren(owner())) {
    if (hideInactive && !child->get_activeInHierarchy()) continue;
    // An empty key has to be ruled out first, since find reports it in every name and would drop
    // all the children.
    if (!IgnoreChildNameKey.empty() && child->get_name().find(IgnoreChildNameKey) != std::string::npos)
      continue;
    items.push_back(child->get_transform());
  }
  if (sorted)
    items = sortedBy(items, [&](Transform* a, Transform* b) { return mStringSort ? SortByString(a, b) : SortByName(a, b); });
}

// ---- where they stand

glm::vec2 UIGrid::centered(int inLine, int lines) {
  const bool rows = arrangement == Arrangement::Horizontal;
  const Panel* panel = get_CachedPanel();
  constexpr float endless = 2048;
  const bool clips = panel && panel->clipping != PanelClipping::None;
  // A panel that doesn't clip counts as 2048 wide and high; with no panel the window is 0, so no
  // line fits into it.
  const auto window = [&](float size) { return !panel ? 0 : clips ? size : endless; };
  const float width = window(panel ? panel->clipRange.z : 0), height = window(panel ? panel->clipRange.w : 0);
  const float along = rows ? width : height, across = rows ? height : width, cell = rows ? cellHeight : cellWidth;
  // The number of lines that the window shows, at least 1. The test for a cell size of 0 also
  // avoids the division.
  const float seen = across <= cell || cell == 0 ? 1 : std::nearbyint(across / cell);
  // Half the extent between the first and last line, counted from the lines in view or from all
  // lines: two rows of height 80 give 40, so they stand at 40 and -40.
  const float aside = centerByClip ? (lines < 2 ? 0 : (seen - 1) * cell / 2) : float(lines - 1) * cell / 2;
  if (rows) {
    // A row that is too long starts at the edge of the window instead: 8 cells of 100 in a window
    // of 500 begin at -200, with the first cell reaching to the edge at -250. If 3 such cells fit,
    // they begin at -100 and stand evenly around the middle.
    if (along < cellWidth * float(inLine)) return {cellWidth / 2 - along / 2, 0};
    return {cellWidth / 2 - cellWidth * float(inLine) / 2, aside};
  }
  if (along < cellHeight * float(inLine)) return {0, 0};
  return {aside, float(inLine - 1) * cellHeight / 2};
}

int UIGrid::cellsPassed(float way, float cell) const {
  constexpr float nearly = 0.05f;
  return cell == 0 ? 0 : int(std::floor(std::clamp(std::abs(way / cell), 0.f, 1e6f) + nearly));
}

// Tells how far the items have to follow the panel so that a few of them can serve a much longer
// list. The results are distances, to which layOut gives the sign. It must run before the items
// are placed, because it reads where the first one still stands from the last layout.
glm::vec2 UIGrid::scrolled() {
  if (!ChildAlwaysShowInView || !get_CachedDragPanel()) return {0, 0};
  const Vector3 at = mDragPanel->get_transform()->get_localPosition();
  const int items = lstTrans->get_Count();
  const Transform* first = items > maxPerLine && items > 0 ? lstTrans->items[0].get() : nullptr;
  // With a pager, the items move on by the whole cells that have passed, less those that stay before the first visible one.
  const auto byCells = [&](float way, float cell) {
    // With cells of 100, `test` 2 and a virtual total of 20, a way of 520 has passed 5 cells. That
    // is at least 2 and below 18, so 2 cells are held back and the items move by 300.
    const int passed = cellsPassed(way, cell);
    const bool stays = test != 0 && test <= passed && passed < VirtualTotalChildCount - test;
    return cell * float(passed - (stays ? test : 0));
  };
  // Without a pager, the first item stays at the edge where the list began, or `before` lines ahead of it.
  const int before = maxPerLine >= 1 ? test / maxPerLine : test;
  const auto byWay = [&](float way, float cell, float seenAt) {
    // An item is late once it stands more than one line, and a unit of tolerance, beyond its
    // place. With cells of 100 and `before` 0, a way of 250 past a first item at 0 gives 150,
    // which leaves that item one cell outside the edge.
    const bool isLate = first && std::abs(seenAt) > cell * float(before + 1) + 1;
    return std::max(0.f, way - cell * float(before + isLate));
  };
  const Vector3 begins = first ? first->get_localPosition() : Vector3();
  glm::vec2 moved(0, 0);
  if (mAlign == Alignment::Center || (mAlign == Alignment::LeftOrTop ? at.x < InitPos.x : at.x > InitPos.x))
    moved.x = mCenterChild ? byCells(at.x - InitPos.x, cellWidth)
                           : byWay(mAlign == Alignment::RightOrTop ? at.x : -at.x, cellWidth, at.x + begins.x);
  if (at.y > InitPos.y)
    moved.y = mCenterChild ? byCells(at.y - InitPos.y, cellHeight) : byWay(at.y, cellHeight, at.y + begins.y);
  return moved;
}

/// A row that is still moving into the list is redirected to its cell.
static void put(Transform& item, Vector3 cell) {
  auto* const arriving = item.owner().component<UIListObjectAnimation>();
  if (!arriving || !arriving->redirect(cell)) item.set_localPosition(cell);
}
void UIGrid::Reposition() {
  HOTFIX(Reposition);
  layOut();
}
// Before Awake the request is only noted, since Awake lays out anyway.
void UIGrid::layOut() {
  if (!mStarted) {
    repositionNow = true;
    return;
  }
  ReBuildList();
  repositionNow |= hideInactive && !owner().get_activeInHierarchy();  // again once it appears: hidden items don't count yet
  // Update looks for destroyed items on its next two runs. This has to follow ReBuildList, which
  // sets the count to 0.
  settles_ = 2;
  // The loop runs over a copy, so it stays valid even if placing an item leads to another rebuild.
  const std::vector<Handle<Transform>> items = lstTrans->items;
  // A maxPerLine of 0 puts everything into one line. With 10 items and 4 per line, inLine is 4 and
  // lines is 3.
  const int count = int(items.size()), inLine = maxPerLine == 0 ? count : std::min(count, maxPerLine);
  const int lines = maxPerLine < 1 || count < maxPerLine ? 1 : (count + maxPerLine - 1) / maxPerLine;
  const glm::vec2 center = mAlign == Alignment::Center ? centered(inLine, lines) : glm::vec2(0), moved = scrolled();
  int c = 0, l = 0;
  for (auto& item : items) {
    const float alongX = cellWidth * float(c), alongY = cellHeight * float(c), lineX = cellWidth * float(l),
                lineY = cellHeight * float(l);
    // Columns don't quite mirror the rows, but screens rely on them as they are.
    const bool rows = arrangement == Arrangement::Horizontal;
    // Stays empty if mAlign is none of the three cases, and the items then keep their places.
    std::optional<glm::vec2> place;
    switch (mAlign) {
      case Alignment::LeftOrTop:
        // In rows of 3 with cells of 100 by 80, the fifth item has c 1 and l 1, so it stands at
        // 100, -80 from the start. Scrolling adds to x but takes from y, as lines run downwards.
        place = {mDefalutFirstX + (rows ? alongX : lineX) + moved.x, mDefalutFirstY - (rows ? lineY : alongY) - moved.y};
        break;
      case Alignment::Center:
        place = {mDefalutFirstX + (rows ? alongX : lineX) + center.x, mDefalutFirstY - (rows ? lineY : alongY) + center.y};
        break;
      case Alignment::RightOrTop:
        // Items run to the left and lines downwards for both arrangements; only the sign of
        // mDefalutFirstX depends on the arrangement.
        place = {(rows ? mDefalutFirstX : -mDefalutFirstX) - alongX - moved.x, mDefalutFirstY - lineY - moved.y};
    }
    // An item that is already gone still uses up its cell, and the others keep their depth.
    if (item && place) put(*item, {place->x, place->y, item->get_localPosition().z});
    if (++c == maxPerLine && maxPerLine >= 1) c = 0, ++l;
  }
  if (auto* panel = get_CachedDragPanel()) panel->UpdateScrollbars(true);
  // While the panel is pressed the pager waits, or it would pull the panel away from the player's
  // finger. It is known only from Start on, so the layout in Awake doesn't centre it.
  if (mCenterChild && mCenterChild->get_enabled() && !(mDragPanel && mDragPanel->get_IsPressed()))
    mCenterChild->Recenter(true);
}

// Works out the box that so many cells would fill, without needing the items, in the space of the
// grid's parent. Both corners stay zero if there are no children or if the alignment is Center.
void UIGrid::CalculateVirtualBounds(int iMaxChildCount, int iChildGridCellCount, Out<Vector3> vMin,
                                    Out<Vector3> vMax, UIGrid* ChildGrid) {
  HOTFIX(CalculateVirtualBounds, iMaxChildCount, iChildGridCellCount, vMin, vMax, ChildGrid);
  vMin.value = vMax.value = {};
  if (iMaxChildCount <= 0) return;
  const bool rows = arrangement == Arrangement::Horizontal;
  glm::vec2 origin = glm::vec2(glm::vec3(get_transform()->get_localPosition())) + glm::vec2(mDefalutFirstX, mDefalutFirstY);
  float w = cellWidth, h = cellHeight, freeX = 0, freeY = 0;  // the size of a cell, and the room that the last one leaves free
  if (ChildGrid) {
    origin += glm::vec2(glm::vec3(ChildGrid->get_transform()->get_localPosition()));
    w = ChildGrid->cellWidth, h = ChildGrid->cellHeight;
    const int inLine = std::max(1, ChildGrid->maxPerLine),
              first = std::max(1, std::min(iChildGridCellCount, ChildGrid->maxPerLine));
    const bool childRows = ChildGrid->arrangement == Arrangement::Horizontal;
    // If a cell of 300 holds a child row of 2 items, each 100 wide, 100 remain free, and the box
    // ends that much earlier.
    if (rows) freeX = std::max(0.f, cellWidth - w * float(childRows ? first : iChildGridCellCount / inLine));
    if (!rows)
      freeY = std::max(0.f, cellHeight - h * float(childRows ? iChildGridCellCount / inLine : first));
  }
  int lines = 1, inLine = iMaxChildCount;
  if (maxPerLine >= 1 && maxPerLine < iMaxChildCount)
    lines = (iMaxChildCount - 1) / maxPerLine + 1, inLine = maxPerLine;
  const float width = cellWidth * float(rows ? inLine : lines) - freeX,
              height = cellHeight * float(rows ? lines : inLine) - freeY;
  // Positions mark the middle of a cell, so the box reaches half a cell beyond them. For 10
  // children, 4 per line, with cells of 100 by 80 from 0, it spans -50 to 350 across and -200 to
  // 40 upwards.
  const float top = origin.y + h / 2, bottom = origin.y - (height - h / 2);
  if (mAlign == Alignment::LeftOrTop)
    vMin.value = {origin.x - w / 2, bottom}, vMax.value = {origin.x + width - w / 2, top};
  if (mAlign == Alignment::RightOrTop)
    vMin.value = {origin.x - (width - w / 2), bottom}, vMax.value = {origin.x + w / 2, top};
}

// ---- which one is it

int UIGrid::GetFirstDisplayIndex(bool bFromLeftCount) {
  HOTFIX(GetFirstDisplayIndex, bFromLeftCount);
  if (!get_CachedDragPanel()) return 0;
  const Vector3 at = mDragPanel->get_transform()->get_localPosition();
  const float x = at.x - InitPos.x, y = at.y - InitPos.y;
  constexpr float still = 0.01f;
  if (std::abs(x) < still && std::abs(y) < still) return 0;
  // The axis on which the panel has moved further decides; a panel pulled back beyond its start
  // counts as being at item 0.
  const bool sideways = std::abs(x) > std::abs(y);
  if (sideways ? (mAlign == Alignment::RightOrTop && x <= 0) || (mAlign == Alignment::LeftOrTop && x >= 0) : y <= 0)
    return 0;
  const int perLine = std::max(1, maxPerLine);
  const float cell = sideways ? cellWidth : cellHeight;
  // The way is multiplied by the items per line to count items rather than lines. With 3 per line
  // and cells of 100, a way of 250 gives 7, which the next line brings back to 6, the first item
  // of its line.
  int index = cellsPassed((sideways ? x : y) * float(perLine), cell);
  if (maxPerLine >= 2) index -= index % maxPerLine;
  return bFromLeftCount ? std::max(0, index - test) : index;
}
int UIGrid::GetCurPageIndex(bool startAtZero) {
  HOTFIX(GetCurPageIndex, startAtZero);
  return GetFirstDisplayIndex(false) + !startAtZero;
}
// Counts from 1, as 0 means not found. GetChildTransByIndex counts from 0, so take one off before
// passing the result there.
int UIGrid::GetObjectIndex(std::string ObjectName) {
  HOTFIX(GetObjectIndex, ObjectName);
  const auto& all = lstTrans->items;
  const auto found = std::ranges::find_if(all, [&](auto& item) { return item && item->owner().get_name() == ObjectName; });
  return found == all.end() ? 0 : int(found - all.begin()) + 1;
}
int UIGrid::GetObjectIndex(SceneObject* Obj) {
  HOTFIX(GetObjectIndex, Obj);
  const auto& all = lstTrans->items;
  const auto found = std::ranges::find_if(all, [&](auto& item) { return item && &item->owner() == Obj; });
  return found == all.end() ? 0 : int(found - all.begin()) + 1;
}
Transform* UIGrid::GetChildTransByIndex(int index) {
  HOTFIX(GetChildTransByIndex, index);
  // The result is also null when the item at that index has been destroyed.
  return index >= 0 && index < lstTrans->get_Count() ? lstTrans->items[std::size_t(index)].get() : nullptr;
}

void UIGrid::Awake() {
  HOTFIX(Awake);
  // Has to be set before the layout, which would otherwise only be noted for later.
  mStarted = true;
  Reposition();
}
/// A layout that was requested while the grid was hidden is done at once, as the script may go to one of the items next.
void UIGrid::OnEnable() {
  if (std::exchange(repositionNow, false)) Reposition();
}
void UIGrid::Start() {
  HOTFIX(Start);
  mCenterChild = owner().componentAbove<PanelCenter>();
  // A copy takes begun_ over from its original, so true means that the panel may already stand
  // scrolled. Its scrolled way is then taken off, or the copy would treat that place as the start
  // of the list.
  const bool copied = std::exchange(begun_, true);  // the original may have been scrolled
  if (!get_CachedDragPanel()) return;
  InitPos = glm::vec3(mDragPanel->get_transform()->get_localPosition()) - (copied ? mDragPanel->scrolled() : glm::vec3(0));
}
void UIGrid::Update() {
  HOTFIX(Update);
  // Items that are destroyed after the layout keep their cells until the frame has been drawn.
  if (settles_ > 0) {
    --settles_;
    repositionNow |= std::ranges::any_of(lstTrans->items, [](auto& item) { return !item; });
  }
  // The flag is cleared before the layout and not after it, because layOut may set it again for a
  // hidden grid.
  if (std::exchange(repositionNow, false)) Reposition();
}

MEMBERS(UIGrid) {
  // As repositionNow is an open field, a script can set it several times in a frame and still get
  // a single layout at the next Update.
  return {FIELD(arrangement), FIELD(mAlign), FIELD(maxPerLine), FIELD(cellWidth), FIELD(cellHeight), FIELD(tweenTime),
          FIELD(tweenDelay), FIELD(repositionNow), FIELD(sorted), FIELD(hideInactive), FIELD(mStringSort), FIELD(reversedOrder),
          FIELD(centerByClip), FIELD(maxSizeCenterAlgin), FIELD(IgnoreChildNameKey), FIELD(mDefalutFirstX),
          FIELD(mDefalutFirstY), FIELD(ChildAlwaysShowInView), FIELD(VirtualTotalChildCount), DESIGNED_FIELD(test),
          PROPERTY(ChildShowInViewLeftCount), READONLY(CachedTrans), READONLY(CachedPanel), READONLY(CachedDragPanel),
          READONLY(TransList), METHOD(SetChildAlwaysShowInView), METHOD(SetChildShowInViewLeftCount), OVERLOAD(Reposition),
          METHOD(ReBuildList), METHOD(SortByName), METHOD(SortByString), METHOD(Compare),
          METHOD(CalculateVirtualBounds, nullptr), METHOD(GetFirstDisplayIndex, true), METHOD(GetCurPageIndex, false),
          OVERLOAD(GetObjectIndex, std::string), OVERLOAD(GetObjectIndex, SceneObject*), METHOD(GetChildTransByIndex),
          HIDDEN(Awake), HIDDEN(Start), HIDDEN(Update), HIDDEN_FIELD(mStarted), HIDDEN_FIELD(InitPos), CARRIED(begun_),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
