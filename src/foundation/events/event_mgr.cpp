/*
 * Delivers events by id at once, from a queue, or after a delay in milliseconds. The handlers of
 * an id sit in one EventItem, found by the id's value. Update first works through the queue from
 * the front and then walks the timers. So a timer that a queued handler adds is already counted
 * down in the same step, while an event that a timer's handler pushes waits for the next one.
 */
#include "foundation/events/event_mgr.h"

#include <cmath>

#include "engine/binding/script_event.h"
#include "engine/binding/short_overload.h"
#include "engine/clock.h"
#include "engine/guard_call.h"
#include "engine/next_number.h"

namespace dance {

namespace {
/// Handlers may queue events during a step. At most this many of those are delivered in the same step, the rest in the next.
constexpr int mostQueued = 1000;
}  // namespace

EventMgr::EventMgr() {
  // One item per id, in ascending order, because GetEventItem uses the id as the index.
  for (int i = 0; i < int(EEventType::Max); ++i) m_EventItemArray->Add(make<EventItem>());
  HOTFIX_NEW();
}

EventMgr* EventMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<EventMgr>();
  return instance;
}

Shared<EventItem> EventMgr::GetEventItem(EEventType eType) {
  HOTFIX(GetEventItem, eType);
  if (eType < EEventType{} || eType >= EEventType::Max) throw std::out_of_range("there is no event " + nameOf(eType));
  return m_EventItemArray->get_Item(int(eType));
}

void EventMgr::RegisterEvent(EEventType eType, HandleEvent handle) {
  HOTFIX(RegisterEvent, eType, handle);
  GetEventItem(eType)->m_Handle.add(std::move(handle));
}
void EventMgr::UnRegisterEvent(EEventType eType, HandleEvent handle) {
  HOTFIX(UnRegisterEvent, eType, handle);
  GetEventItem(eType)->m_Handle.remove(handle);
}
void EventMgr::FireEvent(EEventType eType, const Any& obj) {
  HOTFIX(FireEvent, eType, obj);
  GetEventItem(eType)->m_Handle(obj);
}

void EventMgr::PushEvent(EEventType eType, Any obj) {
  HOTFIX(PushEvent, eType, obj);
  m_lstEvent->Add(make<EventPair>(eType, std::move(obj)));
}
void EventMgr::PushEvent(HandleEvent handle, Any obj) {
  HOTFIX(PushEvent, handle, obj);
  m_lstEvent->Add(make<EventPair>(std::move(handle), std::move(obj)));
}

int EventMgr::PushTimeEvent(HandleEvent handle, Any obj, int timeMS, bool ClearSameEvent) {
  HOTFIX(PushTimeEvent, handle, obj, timeMS, ClearSameEvent);
  if (!handle) return 0;
  // Must come before the handler is moved away below. It drops all waiting events of this handler,
  // so a repeated call starts the delay again instead of adding a second delivery.
  if (ClearSameEvent) PopTimeEvent(handle);
  const auto event = make<TimeEventPair>();
  event->m_Handle = std::move(handle);
  event->m_Param = std::move(obj);
  event->m_iId = m_iTimeEventId = nextNumber(m_iTimeEventId);
  event->m_TimeMS = float(timeMS);
  m_listTimeEvent->Add(event);
  return event->m_iId;
}
void EventMgr::PopTimeEvent(HandleEvent handle) {
  HOTFIX(PopTimeEvent, handle);
  // An empty handler matches nothing, so timers without a handler stay.
  std::erase_if(m_listTimeEvent->items,
                [&](auto& event) { return handle && event && event->m_Handle == handle; });
}
void EventMgr::PopTimeEvent(int iId) {
  HOTFIX(PopTimeEvent, iId);
  removeFirst(m_listTimeEvent->items, [=](auto& event) { return event.m_iId == iId; });
}

void EventMgr::Update() {
  HOTFIX(Update);
  // With 3 events waiting, at most 1003 are delivered. Without the limit, a handler that pushes
  // its own event again would keep the step from ending.
  for (int left = m_lstEvent->get_Count() + mostQueued; left && m_lstEvent->get_Count(); --left) {
    const auto next = m_lstEvent->get_Item(0);
    // Removed before delivery, so that an event whose handler throws isn't at the front again.
    m_lstEvent->RemoveAt(0);
    const auto deliver = [&] {
      const HandleEvent handler = next->get_Handle();
      handler ? handler(next->get_Param()) : FireEvent(next->get_Type(), next->get_Param());
    };
    guardCall(deliver, "event handler");
  }
  // Only whole milliseconds count: a frame of 0.0167 s takes 16 from each timer.
  const float passed = std::trunc(gameClock.delta * 1000);
  walkTimers(
      m_listTimeEvent->items,
      [&](TimeEventPair& event, bool mayFire) {
        // The time is taken off even if the timer may not fire yet, so it is due in the next step.
        // One that fires leaves the list before its handler is called, so the handler can add
        // itself again.
        return (event.m_TimeMS -= passed) <= 0 && mayFire ? Due::ForTheLastTime : Due::NotYet;
      },
      [](const TimeEventPair& event) {
        if (event.m_Handle) guardCall([&] { event.m_Handle(event.m_Param); }, "event handler");
      });
}

MEMBERS(EventItem) { return {HIDDEN_FIELD(m_Handle), HOST_CONSTRUCTOR}; }
MEMBERS(EventPair) {
  return {READONLY(Type), READONLY(Param), READONLY(Handle), HIDDEN_FIELD(m_eType), HIDDEN_FIELD(m_objParam),
          HIDDEN_FIELD(m_handle), CONSTRUCTOR(EEventType, Any), CONSTRUCTOR(HandleEvent, Any)};
}
MEMBERS(TimeEventPair) { return {FIELD(m_Handle), FIELD(m_Param), FIELD(m_iId), FIELD(m_TimeMS), CONSTRUCTOR()}; }
MEMBERS(CommonEventParam) { return {FIELD(objParam1), FIELD(objParam2), FIELD(objParam3), FIELD(objParam4), CONSTRUCTOR()}; }
MEMBERS(EventMgr) {
  return {READONLY(Instance), METHOD(RegisterEvent), METHOD(UnRegisterEvent), METHOD(FireEvent), METHOD(GetEventItem),
          SHORT_OVERLOAD((Any()), PushEvent, EEventType, Any), SHORT_OVERLOAD((Any()), PushEvent, HandleEvent, Any),
          METHOD(PushTimeEvent), OVERLOAD(PopTimeEvent, HandleEvent), OVERLOAD(PopTimeEvent, int), METHOD(Update),
          HIDDEN_FIELD(m_EventItemArray), HIDDEN_FIELD(m_lstEvent), HIDDEN_FIELD(m_listTimeEvent), HIDDEN_FIELD(m_iTimeEventId),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
