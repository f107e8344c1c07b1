/*
 * Turns a ring of items along one axis, by finger or by script, and treats the one in the middle
 * cell as current. Init collects the children and their base scales; Reposition lays them out and
 * then acts out a release. A drag moves, wraps and scales the items at once, and the release
 * springs them to whole cells. Moves by script reuse the same press, drag and release, which share
 * pressTime and vDragAccumulate, so the press has to come first. lstTrans and lstScales run in
 * parallel: an index means the same item in both.
 */
#include "ui/lists/recycled/draggable_loop_panel.h"

#include "engine/engine.h"
#include "engine/leaving.h"
#include "foundation/text/culture.h"
#include "luahost/script_class.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "ui/tools/sorted_by.h"
#include "widgets/events/event_camera.h"

namespace dance {

// Place and scale spring for the same time, so that an item reaches its cell and its size
// together.
static constexpr float springTime = 0.2f;

static const ScriptClass contents{.name = "DraggableLoopContents",
                                  .handlers = {on("OnPress").takes(Arg::Bool), on("OnDrag").takes(Arg::Any)}};

// ---- the ring

void DraggableLoopPanel::measureRing() {
  // Five children with cells of 100 give a ring of 500 that reaches from -250 to 250. It has to be
  // measured again when children come or go, as wrapping relies on both values.
  clipRange = cell() * float(stayingChildren(owner()).size());
  clipHalf = clipRange / 2;
}

/// An item that has left the ring at one end comes back in at the other.
float DraggableLoopPanel::wrapped(float place) const {
  const std::int64_t ring = saturate<int>(clipRange);
  // Adding the half turns the whole-number division below into a count of laps. In a ring of 500,
  // 260 gives 510, which is one lap, and ends at -240; -260 ends at 240. A place inside gives 0
  // and stays as it is.
  const float beyond = place > clipHalf ? place + clipHalf : place < -clipHalf ? place - clipHalf : 0;
  return ring ? place - clipRange * float(saturate<int>(beyond) / ring) : place;
}
int DraggableLoopPanel::cellAt(float place) const {
  const float size = cell();
  if (size == 0) return 0;
  float edge = place > 0 ? place + size / 2 : place - size / 2;
  // A place exactly between two cells goes to the higher one. With cells of 100, 50 gives an edge
  // of 100, moved to 101, so cell 1; -50 gives -100, moved to -99, so cell 0. Thus two neighbours
  // at -50 and 50 don't both claim the middle. Cells smaller than 1 skip this, as the remainder
  // would divide by zero.
  if (const auto whole = std::int64_t(size); whole && std::int64_t(saturate<int>(edge)) % whole == 0) edge += 1;
  constexpr float most = 1e9f;  // so that the neighbouring cells still fit into an int
  return saturate<int>(std::clamp(edge / size, -most, most));
}
float DraggableLoopPanel::scaleOf(int index) const {
  const float away = std::abs(float(index));
  if (cellScaleCount < 1) return 1;
  // With a cellScale of 0.2 and a cellScaleCount of 2, the cells 0, 1 and 2 get 1, 0.8 and 0.6,
  // and all cells further out get 0.4.
  if (away <= float(cellScaleCount)) return 1 - cellScale * away;
  const float least = 1 - cellScale * float(cellScaleCount + 1);
  return least <= 0.001f ? 1 : least;
}
float DraggableLoopPanel::scaleAt(float place) const {
  const float size = cell();
  if (size == 0) return 1;
  const int index = cellAt(place);
  const float middle = float(index) * size;
  // Blends the nearest cell's scale with that of the neighbour on the item's side, so that sizes
  // change smoothly in a drag. With cells of 100 and scales of 1 and 0.8, an item at 30 gets 0.94.
  return std::lerp(scaleOf(index), scaleOf(middle < place ? index + 1 : index - 1),
                   std::clamp(std::abs(place - middle) / size, 0.f, 1.f));
}
Vector3 DraggableLoopPanel::baseScale(int item) const {
  return item < lstScales->get_Count() ? lstScales->get_Item(item) : Vector3(1, 1, 1);
}
void DraggableLoopPanel::place(Transform& item, float place) const {
  Vector3 at = item.get_localPosition();
  (across() ? at.x : at.y) = place;
  item.set_localPosition(at);
}

// ---- the items

int DraggableLoopPanel::SortByName(Transform* a, Transform* b) {
  HOTFIX_STATIC(SortByName, a, b);
  return a && b ? culture::compare(a->owner().get_name(), b->owner().get_name()) : -1;
}

void DraggableLoopPanel::Init() {
  HOTFIX(Init);
  measureRing();
  // Known items keep their recorded scales: by now they have shrunk with their distance from the middle.
  const auto known = std::exchange(lstTrans->items, {});
  const auto scales = std::exchange(lstScales->items, {});
  for (auto* child : stayingChildren(owner()))
    if (child->get_activeInHierarchy()) lstTrans->Add(child->get_transform());
  if (sorted) lstTrans->items = sortedBy(lstTrans->items, SortByName);
  for (auto& item : lstTrans->items) {
    const auto at = std::size_t(std::ranges::find(known, item) - known.begin());
    // A new item is not found, so its index equals known.size() and fails this test; its present
    // scale then becomes its base.
    lstScales->Add(at < std::min(known.size(), scales.size()) ? scales[at] : item->get_localScale());
  }
  currIndex = 0;
  objCurrObject = lstTrans->items.empty() ? nullptr : &lstTrans->items.front()->owner();
}

void DraggableLoopPanel::Reposition() {
  HOTFIX(Reposition);
  if (!mStarted) {
    // Before the start the request is only noted; no item moves and no listener is called.
    repositionNow = true;
    return;
  }
  const auto goes = [](auto& item) { return !item || isLeaving(item->owner()); };
  if (int(stayingChildren(owner()).size()) != lstTrans->get_Count() || std::ranges::any_of(lstTrans->items, goes)) Init();
  measureRing();
  const int count = lstTrans->get_Count();
  for (int i = 0; i < count; ++i) {
    Transform* const item = lstTrans->get_Item(i);
    if (!item) continue;
    // Items past the middle of the list go to the other side of the ring: five cells of 100 give
    // 0, 100, 200, -200 and -100.
    const float way = cell() * float(i) - (i > count / 2 ? clipRange : 0);
    const Vector2 at = alongBy(across() ? way : -way);
    item->set_localPosition({at.x, at.y, item->get_localPosition().z});
    item->set_localScale(baseScale(i));
  }
  vDragAccumulate = {};  // the last flick doesn't turn the new layout
  // Acts out a release without speed, which springs the items to the scales of their cells, stores
  // the current one and tells the listeners.
  OnPress(false);
}

void DraggableLoopPanel::StoreCurrIndex(Transform* t) {
  HOTFIX(StoreCurrIndex, t);
  currIndex = lstTrans->IndexOf(t);
  objCurrObject = t ? &t->owner() : nullptr;
}
void DraggableLoopPanel::SendMainIndexMsg() {
  HOTFIX(SendMainIndexMsg);
  if (msgTarget && !funcName.empty()) msgTarget->send(std::string(funcName), get_CurrIndex());
}

// ---- the finger

void DraggableLoopPanel::OnPress(bool pressed) {
  HOTFIX(OnPress, pressed);
  const float now = float(gameClock.realTime);
  if (pressed) {
    pressTime = now;
    vDragAccumulate = {};
    // A press also drops a scripted move that is still noted in dragState.
    dragState = DragState::Invalid;
    return;
  }
  // Without items neither msgTarget nor onDragFinished hears of the release.
  if (lstTrans->items.empty()) return;
  const float way = along(vDragAccumulate);
  // A drag that took no time is a flick. Only one that went nowhere has no speed.
  OnReleaseTween(way == 0 ? 0 : way / (now - pressTime), way);
  SendMainIndexMsg();
  if (onDragFinished) guardCallback(*this, [&] { onDragFinished(); });
}

/// Puts an object at once where its tween was taking it.
template <class Tween>
static void finish(const SceneObject& object) {
  Tween* tween = object.component<Tween>();
  if (!tween || !tween->get_enabled()) return;
  tween->Sample(1, true);
  tween->set_enabled(false);
}

void DraggableLoopPanel::OnDrag(Vector2 delta) {
  HOTFIX(OnDrag, delta);
  vDragAccumulate = {vDragAccumulate.x + delta.x, vDragAccumulate.y + delta.y};
  if (auto* touch = EventCamera::get_currentTouch()) touch->clickMode = ClickMode::ByDistance;
  for (int i = 0; i < lstTrans->get_Count(); ++i) {
    Transform* const item = lstTrans->get_Item(i);
    if (!item) continue;
    // A spring from the last release would go on pulling the item. Ending it first also makes the
    // drag start from the cell the item was heading for.
    finish<TweenPosition>(item->owner());
    finish<TweenScale>(item->owner());
    const Vector3 from = item->get_localPosition();
    const float to = wrapped(along({from.x, from.y}) + along(delta) * moveSpeed);
    if (cellAt(to) == 0) StoreCurrIndex(item);
    place(*item, to);
    // Starts from the recorded scale, since scaling the present one would shrink the item further
    // with each step.
    item->set_localScale(glm::vec3(baseScale(i)) * scaleAt(to));
  }
  // Sent with each step of a drag, even if the index is still the same.
  SendMainIndexMsg();
}

void DraggableLoopPanel::OnReleaseTween(float fSpeed, float delta) {
  HOTFIX(OnReleaseTween, fSpeed, delta);
  const auto& items = lstTrans->items;
  const auto known = std::ranges::find_if(items, [](auto& item) { return bool(item); });
  if (known == items.end()) return;
  const Vector3 there = (*known)->get_localPosition();
  // Finds where item 0 belongs from the first item that still exists, and the loop spaces the
  // others evenly from there, so small errors from dragging don't add up. With cells of 100, item
  // 1 at 130 puts item 0 at 30.
  const float first = along({there.x, there.y}) - float(known - items.begin()) * cell();
  // A quick, short drag turns the ring by one cell, though the nearest cell would still be the old
  // one. A drag of half a cell or more needs no such push, as rounding to the nearest cell
  // decides.
  const bool flick = std::abs(fSpeed) > criticalSpeed && std::abs(delta) < cell() / 2;
  for (int i = 0; i < lstTrans->get_Count(); ++i) {
    Transform* const item = lstTrans->get_Item(i);
    if (!item) continue;
    float from = wrapped(first + float(i) * cell());
    int index = cellAt(from);
    if (flick) index += along(vDragAccumulate) > 0 ? 1 : -1;
    // An item whose cell lies outside of the ring comes back in at the other end.
    const float beyond = float(index) * cell(), inside = wrapped(beyond);
    // In a ring of five cells of 100, an item at 230 that is flicked to cell 3 would end at 300,
    // which wraps to -200. It is first put at -270, so that it slides in from the far end instead
    // of crossing the whole panel.
    if (inside != beyond) from += inside - beyond, index = cellAt(inside);
    place(*item, from);
    const Vector2 to = alongBy(float(index) * cell());
    TweenScale::Begin(&item->owner(), springTime, Vector3(glm::vec3(baseScale(i)) * scaleOf(index)));
    auto* spring = TweenPosition::Begin(&item->owner(), springTime, Vector3(to.x, to.y));
    if (index != 0) continue;
    StoreCurrIndex(item);
    // Only the middle item's spring reports back, so the listener hears of one end and not of one
    // for each item. It has to be set before the release.
    if (onSpringFinished) spring->onFinished = UITweener::OnFinished::to<&Self::OnTweenFinished>(this);
  }
}
void DraggableLoopPanel::OnTweenFinished(UITweener* tween) {
  HOTFIX(OnTweenFinished, tween);
  if (onSpringFinished) onSpringFinished();
}

// ---- moves by script

void DraggableLoopPanel::MoveIndex(int iIndex) {
  HOTFIX(MoveIndex, iIndex);
  if (iIndex == currIndex) return;
  // Turns by a single cell towards iIndex, however far that is: from 2, both 3 and 5 lead to 3.
  // The drag of 1 counts as a flick only because the threshold is lowered for this call, and it
  // must be put back for real drags.
  const float before = std::exchange(criticalSpeed, 1.f);
  MoveIndexInstantImpl(alongBy(currIndex <= iIndex ? -1 : 1));
  criticalSpeed = before;
}
void DraggableLoopPanel::MoveIndexMulti(int iIndex, bool instant) {
  HOTFIX(MoveIndexMulti, iIndex, instant);
  if (iIndex == currIndex || !objCurrObject) return;
  // The items move against the index: from 1 to 3 with cells of 100 is -200. The way follows the
  // list and not the shorter side of the ring, so from 0 to 4 of five is -400, not 100.
  const Vector2 way = alongBy((float(currIndex) - float(iIndex)) * cell());
  instant ? MoveIndexInstant(way) : MoveIndexGradual(way);
}
void DraggableLoopPanel::MoveIndexInstant(Vector2 delta) {
  HOTFIX(MoveIndexInstant, delta);
  // Only notes the move; this call touches no item.
  dragDelta = delta;
  dragState = DragState::Instant;
}
void DraggableLoopPanel::MoveIndexGradual(Vector2 delta) {
  HOTFIX(MoveIndexGradual, delta);
  // Stops half a cell before the item, as letting go does the rest.
  const float way = along(delta), rest = cell() / 2;
  dragDelta = alongBy(way > 0 ? way - (rest - 1) : way + (rest + 1));
  dragState = DragState::Begin;
}
void DraggableLoopPanel::MoveIndexInstantImpl(Vector2 delta) {
  HOTFIX(MoveIndexInstantImpl, delta);
  // The press clears what earlier drags added up, so the release judges this delta alone.
  // Listeners are told just as for a finger.
  OnPress(true);
  OnDrag(delta);
  OnPress(false);
}

int DraggableLoopPanel::get_CurrIndex() {
  HOTFIX(get_CurrIndex);
  return currIndex;
}
void DraggableLoopPanel::set_CurrIndex(int value) {
  HOTFIX(set_CurrIndex, value);
  // Changes the number alone: no item moves and objCurrObject stays. MoveIndex and MoveIndexMulti
  // then reckon from the new number, until a drag or release stores the middle item again.
  currIndex = value;
}
Handle<SceneObject> DraggableLoopPanel::get_CurrObject() {
  HOTFIX(get_CurrObject);
  return objCurrObject;
}
Shared<List<Handle<Transform>>> DraggableLoopPanel::get_TransList() {
  HOTFIX(get_TransList);
  return lstTrans;
}
std::string DraggableLoopPanel::GetLuaScript() {
  HOTFIX(GetLuaScript);
  return "DraggableLoopPanel";
}

MEMBERS(DraggableLoopPanel) {
  return {FIELD(arrangement), FIELD(moveSpeed), FIELD(criticalSpeed), FIELD(sorted), FIELD(cellWidth), FIELD(cellHeight),
          FIELD(cellScaleCount), FIELD(cellScale), FIELD(repositionNow), FIELD(msgTarget), FIELD(funcName), FIELD(currIndex),
          FIELD(objCurrObject), FIELD(onDragFinished), FIELD(onSpringFinished), FIELD(clipRange), FIELD(clipHalf),
          FIELD(pressTime), FIELD(dragSpeed), FIELD(vDragAccumulate), FIELD(dragDelta), FIELD(dragState), FIELD(mStarted),
          FIELD(lstScales), FIELD(lstTrans), PROPERTY(CurrIndex), READONLY(CurrObject), READONLY(TransList), METHOD(Init),
          METHOD(Reposition), METHOD(OnPress), METHOD(OnDrag), METHOD(MoveIndex), METHOD(MoveIndexMulti),
          METHOD(MoveIndexInstant), METHOD(SortByName), HIDDEN(MoveIndexGradual), HIDDEN(MoveIndexInstantImpl),
          HIDDEN(OnReleaseTween), HIDDEN(StoreCurrIndex), HIDDEN(SendMainIndexMsg), HIDDEN(OnTweenFinished),
          HIDDEN(GetLuaScript), BASE_CALL(Init), BASE_CALL(GetLuaScript), HOST_CONSTRUCTOR};
}

}  // namespace dance
