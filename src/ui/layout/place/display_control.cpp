/*
 * Places a column of items according to a swipe value and draws a dot for each. Init copies the
 * designer's items into the working list once and derives the swipe range from the count; adding
 * or deleting an item runs it again. On each OnGUI the smoothed scroll goes first to drawDots,
 * which updates the first visible index, and then to placeItems, which uses that index for the
 * spacing.
 */
#include "ui/layout/place/display_control.h"

#include <imgui.h>

#include "engine/drawing/gui.h"
#include "engine/drawing/input.h"
#include "engine/system_facts.h"
#include "foundation/text/number_text.h"

namespace dance {

void DisplayControl::Awake() {
  HOTFIX(Awake);
  Init();
}
void DisplayControl::Init() {
  HOTFIX(Init);
  if (!m_SwipControlXY) m_SwipControlXY = owner().component<SwipeValues>();
  // Later calls must not append the designer's items again. Objects that a script adds before the
  // first Init stand ahead of them.
  if (!std::exchange(begun_, true)) m_lstItema.insert(m_lstItema.end(), ItemObjs.begin(), ItemObjs.end());
  if (!m_SwipControlXY) return;
  const int count = get_Count();
  // The drag for one step shrinks as the list grows: with a distance of 100, ItemSpace 5 and 4
  // items it is 100 - 15 = 85.
  m_SwipControlXY->pxDistBetweenValues = {ItemBackSize.x, ItemBackSize.y - ItemSpace * float(count - 1)};
  // Scrolling ends when the last items fill the view: 10 items with ShowCount 3 stop at 7, and
  // with ShowCount 0 at 9.
  m_SwipControlXY->maxValue = {0, float(ShowCount ? std::max(count - ShowCount, 0) : count - 1)};
  m_SwipControlXY->Setup();
}

// ---- the items

int DisplayControl::get_Count() {
  HOTFIX(get_Count);
  return int(m_lstItema.size());
}
int DisplayControl::get_FirstIndex() {
  HOTFIX(get_FirstIndex);
  return m_nFirstIndex;
}
void DisplayControl::SetPress(bool pressed) {
  HOTFIX(SetPress, pressed);
  m_bPressed = pressed;
  if (m_SwipControlXY) m_SwipControlXY->SetPress(pressed);
}
void DisplayControl::SetSelect(int index) {
  HOTFIX(SetSelect, index);
  // An index outside the list keeps the former selection.
  if (index >= 0 && index < get_Count()) m_nSelectIndex = index;
}
void DisplayControl::AddItemObj(SceneObject* object) {
  HOTFIX(AddItemObj, object);
  m_lstItema.emplace_back(object);
  Init();
}
void DisplayControl::DelItemByIndex(int index) {
  HOTFIX(DelItemByIndex, index);
  // A negative index becomes a huge one here and so erases nothing.
  if (std::size_t(index) < m_lstItema.size()) m_lstItema.erase(m_lstItema.begin() + index);
  Init();
}
void DisplayControl::DelItemObj(SceneObject* object) {
  HOTFIX(DelItemObj, object);
  // If the object is in the list twice, only its first entry goes.
  if (const auto at = std::find(m_lstItema.begin(), m_lstItema.end(), object); at != m_lstItema.end()) m_lstItema.erase(at);
  Init();
}
void DisplayControl::ClearObjItem() {
  HOTFIX(ClearObjItem);
  m_lstItema.clear();
}

// ---- what is visible

void DisplayControl::OnGUI() {
  HOTFIX(OnGUI);
  needGui();
  if (BackObj && m_nSelectIndex == -1) BackObj->SetActive(false);
  if (BackObj && m_nSelectIndex >= 1 && m_nSelectIndex <= get_Count()) BackObj->SetActive(true);
  const float scrolled = m_SwipControlXY ? m_SwipControlXY->get_smoothValue().y : 0;
  if (!Dot.empty()) drawDots(int(std::nearbyint(scrolled)));
  placeItems(scrolled);
  if (!DebugShow) return;
  // The pointer's y is flipped because the drawing below counts from the top of the screen.
  const float x = input.pointer.x, y = float(systemFacts.screenHeight) - input.pointer.y;
  const std::string place = "(" + Number(x).toText() + "," + Number(y).toText() + ")";
  ImGui::GetForegroundDrawList()->AddText({x + 15, y + 15}, IM_COL32_WHITE, place.c_str());
}

void DisplayControl::drawDots(int front) {
  const int count = get_Count();
  // When the scroll overshoots either end, the last valid index stays. This comes before the check
  // for pictures, so the index also follows the scroll without them.
  if (front >= 0 && front < count) m_nFirstIndex = front;
  if (Dot.size() < 2 || !Dot[0] || !Dot[1]) return;
  const float width = float(Dot[0]->get_width()), height = float(Dot[0]->get_height());
  // Centres the column on the given point: 4 dots of height 20 around y = 300 start at 260.
  const float x = std::nearbyint(DotRelativeCenterPos.x - width / 2), top = DotRelativeCenterPos.y - float(count) * height / 2;
  for (int i = 0; i < count; ++i) {
    const float y = top + float(i) * height;
    drawGuiPicture(*Dot[i == front], {x, i == front ? std::nearbyint(y) : y, width, height});
  }
}

void DisplayControl::placeItems(float scrolled) {
  for (int i = 0; i < int(m_lstItema.size()); ++i) {
    const auto& item = m_lstItema[std::size_t(i)];
    // An empty handle still takes up its index, so the items after it keep their places.
    if (!item) continue;
    auto& at = *item->get_transform();
    const Vector3 place = at.get_localPosition();
    // With FirstOffsetY 0, a distance of 100, ItemSpace 5, and both scroll and first index at 1,
    // item 1 is at 0 and item 2 at -100 - 5 = -105.
    at.set_localPosition(
        {place.x, FirstOffsetY + (scrolled - float(i)) * ItemBackSize.y - ItemSpace * float(i - m_nFirstIndex), place.z});
    if (BackObj && i == m_nSelectIndex) BackObj->get_transform()->set_localPosition(at.get_localPosition());
  }
}

MEMBERS(DisplayControl) {
  return {FIELD(ItemObjs), FIELD(BackObj), FIELD(ItemBackSize), FIELD(Dot), FIELD(DotRelativeCenterPos), FIELD(FirstOffsetY),
          FIELD(ItemSpace), FIELD(CanSelect), FIELD(DebugShow), FIELD(m_nFirstIndex), FIELD(ShowCount), FIELD(m_bPressed),
          HIDDEN_FIELD(m_SwipControlXY), HIDDEN_FIELD(m_lstItema), HIDDEN_FIELD(m_nSelectIndex), READONLY(Count),
          READONLY(FirstIndex), METHOD(SetPress), METHOD(SetSelect), METHOD(AddItemObj), METHOD(DelItemByIndex),
          METHOD(DelItemObj), METHOD(ClearObjItem), HIDDEN(Awake), HIDDEN(Init), HIDDEN(OnGUI), HOST_CONSTRUCTOR};
}

}  // namespace dance
