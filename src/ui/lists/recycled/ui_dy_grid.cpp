/*
 * Shows a long list with few objects: Reset creates up to fixItemSize of them for maxItemSize
 * entries, and Update reuses them as the panel scrolls. Update turns the panel's distance from its
 * resting place into a number of passed cells, and recycle rotates m_lstItems by the difference,
 * then places and refills the objects. Distances count from what begin records once, on Start or
 * the first Reset. Item callbacks can start a new list or destroy the grid, so tell checks after
 * them whether the loop may go on.
 */
#include "ui/lists/recycled/ui_dy_grid.h"

#include "engine/engine.h"
#include "foundation/scene/tree_tools.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "widgets/events/springs.h"

namespace dance {

// Needs objPanel; callers test it first.
float UIDyGrid::panelPlace() const {
  return glm::vec3(objPanel->get_transform()->get_localPosition())[axis()];
}
Vector3 UIDyGrid::GetGridItemPos(int nIndex) {
  HOTFIX(GetGridItemPos, nIndex);
  glm::vec3 place(0);
  place[axis()] = cell() * float(nIndex);
  return place;
}

void UIDyGrid::begin() {
  if (std::exchange(begun_, true)) return;
  if (objClone) objClone->SetActive(false);
  if (objBoxCollier) m_vBoxColliderPos = objBoxCollier->get_transform()->get_localPosition();
  if (!objPanel) return;
  // scrolled_ differs from zero just in a clone of a scrolled grid. If the panel was copied at
  // -300 with its clip at 300, subtracting -300 from the one and adding it to the other gives 0
  // for both, the unscrolled state.
  m_vPanelPos = glm::vec3(objPanel->get_transform()->get_localPosition()) - glm::vec3(scrolled_);
  m_Panel = objPanel->component<Panel>();
  if (!m_Panel) return;
  m_vPanelClip = m_Panel->clipRange;
  m_vPanelClip.x += scrolled_.x, m_vPanelClip.y += scrolled_.y;
}
void UIDyGrid::Start() {
  HOTFIX(Start);
  begin();
}

// ---- a new list

void UIDyGrid::ClearItems() {
  HOTFIX(ClearItems);
  if (m_Panel) {
    // Whatever still moves the old list would carry the new one away.
    const auto& panel = m_Panel->owner();
    if (auto* spring = panel.component<PanelSpring>()) spring->set_enabled(false);
    if (auto* drag = panel.component<UIDraggablePanel>()) drag->set_currentMomentum({});
    m_Panel->get_transform()->set_localPosition(m_vPanelPos);
    m_Panel->clipRange = m_vPanelClip;
  }
  // The member is emptied before the objects go, so code that runs during their destruction finds
  // no half-destroyed list.
  for (auto& item : std::exchange(m_lstItems, {})) SceneObject::destroyAtOnce(item);
}

void UIDyGrid::stretchCollider() {
  if (!objBoxCollier) return;
  const float length = float(maxItemSize);
  glm::vec3 place = m_vBoxColliderPos, size(widthCell, heightCell, 1);
  // The first cell is centred on 0, so 10 entries with a cell of 100 have their middle at 450 and
  // reach from -50 to 950.
  place[axis()] = cell() * (length - 1) / 2;
  size[axis()] *= length;
  objBoxCollier->get_transform()->set_localPosition(place);
  objBoxCollier->get_transform()->set_localScale(size);
}

template <class Call>
bool UIDyGrid::tell(const Handle<SceneObject>& item, const Call& call) {
  // Reset raises lists_, so a different number after the call means that the callback has started
  // a new list and the caller's loop has to stop. A missing item skips the call but doesn't end
  // the loop.
  const int list = lists_;
  if (item) guardCallback(*this, call);
  return alive() && list == lists_;
}

void UIDyGrid::Reset() {
  HOTFIX(Reset);
  begin();
  ++lists_;
  m_nCurrIndex = m_nLastIndex = 0;
  ClearItems();
  for (int n = 0; n < std::min(fixItemSize, maxItemSize); ++n) {
    auto* item = TreeTools::AddChild(get_sceneObject(), objClone);
    if (!item) break;
    item->get_transform()->set_localPosition(GetGridItemPos(n));
    m_lstItems.emplace_back(item);
    item->SetActive(true);
  }
  stretchCollider();
  // Taken after ClearItems has put the panel back, so that the next Update doesn't count the old
  // list's scrolling.
  if (objPanel) m_fLastPanelPos = panelPlace();
  // If there is an object for each entry, nothing needs recycling and Update stays idle.
  m_bStart = fixItemSize < maxItemSize;

  // Callbacks start when the whole row is in place, and go through a copy because they may change
  // m_lstItems.
  const auto items = m_lstItems;
  for (int n = 0; n < int(items.size()); ++n) {
    const auto& item = items[std::size_t(n)];
    if (onInitItem && !tell(item, [&] { onInitItem(item, n); })) return;
    if (onUpdateData && !tell(item, [&] { onUpdateData(n, n); })) return;
  }
}

// ---- and how it scrolls

void UIDyGrid::MoveIndex(bool bLeft) {
  HOTFIX(MoveIndex, bLeft);
  if (!objPanel) return;
  constexpr float strength = 8;
  // While the panel springs to a cell, the next step counts from that cell, so that the panel never stops between two cells.
  const auto* spring = objPanel->component<PanelSpring>();
  glm::vec3 to = spring && spring->get_enabled() ? spring->target : objPanel->get_transform()->get_localPosition();
  to[axis()] += bLeft ? -cell() : cell();
  PanelSpring::Begin(objPanel, to, strength);
}

void UIDyGrid::recycle(int places) {
  std::erase_if(m_lstItems, [](auto& item) { return !item; });
  if (m_lstItems.empty()) return;
  const int count = int(m_lstItems.size());
  // Brings places into the range from 0 to count - 1, as % keeps the sign: with 5 objects, -1
  // becomes 4 and moves the last object to the front. The test for an empty list above also
  // prevents a division by zero.
  std::rotate(m_lstItems.begin(), m_lstItems.begin() + (places % count + count) % count, m_lstItems.end());
  const auto items = m_lstItems;
  for (int k = 0, first = m_nCurrIndex; k < count; ++k) {
    // Near an end of the list, objects that would lie beyond it are placed at the other end of the row.
    int n = first + k;
    // With 6 objects and 10 entries, a row starting at 7 gets entries 7, 8, 9, 4, 5, 6; one
    // starting at -2 gets 4, 5, 0, 1, 2, 3.
    n += n < 0 ? count : n >= maxItemSize ? -count : 0;
    const auto& item = items[std::size_t(k)];
    if (n < 0 || n >= maxItemSize || !item) continue;
    item->get_transform()->set_localPosition(GetGridItemPos(n));
    item->set_name("item" + std::to_string(n));
    if (onUpdateData && !tell(item, [&] { onUpdateData(n, k); })) return;
  }
}

void UIDyGrid::Update() {
  HOTFIX(Update);
  // The flag is cleared before Reset runs, so a callback that sets it again gets another Reset in
  // the next Update.
  if (std::exchange(reset, false)) return Reset();
  if (!m_bStart || !objPanel || cell() == 0) return;
  const float place = panelPlace(), begin = glm::vec3(m_vPanelPos)[axis()];
  // Shorter moves add up, since m_fLastPanelPos stays unchanged until a full cell is reached.
  if (std::abs(place - m_fLastPanelPos) < std::abs(cell())) return;
  const auto passed = [&](float at) {
    return std::clamp(saturate<int>((begin - at) / cell()), 0, std::max(maxItemSize, 0));
  };
  // With a cell of 100 and a start at 0, a move from -100 to -300 gives last = 1 and cur = 3, so
  // the row rotates by 2. The exchange stores the new place before callbacks run.
  const int cur = passed(place), last = passed(std::exchange(m_fLastPanelPos, place));
  m_nCurrIndex = cur - centerIndex;
  m_nLastIndex = last - centerIndex;
  if (cur != last) recycle(cur - last);
  // Also reported if clamping at an end left cur equal to last. The grid may have been destroyed
  // by a callback in recycle.
  if (alive() && onMoved) onMoved(m_nCurrIndex);
}

/// The copy of a scrolled list begins at the same place as the original.
void UIDyGrid::measure(const UIDyGrid& original, const CloneMap&) {
  // An original that hasn't begun may itself be a clone, so its own offset is handed on. Our begin
  // subtracts the result later.
  scrolled_ = original.scrolled_;
  if (!original.begun_ || !original.objPanel) return;
  scrolled_ = glm::vec3(original.objPanel->get_transform()->get_localPosition()) - glm::vec3(original.m_vPanelPos);
  if (const auto* drag = original.objPanel->component<UIDraggablePanel>()) scrolled_ = drag->scrolled();
}

MEMBERS(UIDyGrid) {
  return {FIELD(onMoved), FIELD(onInitItem), FIELD(onUpdateData), FIELD(reset), FIELD(objClone), FIELD(objPanel),
          FIELD(objBoxCollier), FIELD(fixItemSize), FIELD(maxItemSize), FIELD(centerIndex), FIELD(arrangement),
          FIELD(widthCell), FIELD(heightCell), FIELD(m_lstItems), METHOD(MoveIndex), METHOD(Reset), HIDDEN(Start),
          HIDDEN(Update), HIDDEN(GetGridItemPos), HIDDEN(ClearItems), HIDDEN_FIELD(m_bStart), HIDDEN_FIELD(m_fLastPanelPos),
          HIDDEN_FIELD(m_vBoxColliderPos), HIDDEN_FIELD(m_vPanelPos), CLONED(measure), HIDDEN_FIELD(m_vPanelClip), HIDDEN_FIELD(m_Panel),
          HIDDEN_FIELD(m_nCurrIndex), HIDDEN_FIELD(m_nLastIndex), HOST_CONSTRUCTOR};
}

}  // namespace dance
