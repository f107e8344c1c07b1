#include "foundation/events/event_mgr.h"

#include <cmath>

#include "engine/clock.h"

namespace dance {

namespace {
/// How many events that handlers queue during a step are still delivered in it. The rest waits for the next.
constexpr std::size_t mostQueued = 1000;
}  // namespace

EventMgr::EventMgr() {
  for (int i = 0; i < int(EEventType::Max); ++i) m_EventItemArray.push_back(make<EventItem>());
  HOTFIX_NEW();
}

EventMgr* EventMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<EventMgr>();
  return instance;
}

EventItem* EventMgr::GetEventItem(EEventType eType) {
  HOTFIX(GetEventItem, eType);
  if (eType < EEventType{} || eType >= EEventType::Max) throw std::out_of_range("there is no event " + nameOf(eType));
  return m_EventItemArray[std::size_t(eType)];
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
  m_lstEvent.push_back({eType, {}, std::move(obj)});
}
void EventMgr::PushEvent(HandleEvent handle, Any obj) {
  HOTFIX(PushEvent, handle, obj);
  m_lstEvent.push_back({EEventType::Max, std::move(handle), std::move(obj)});
}

int EventMgr::PushTimeEvent(HandleEvent handle, Any obj, int timeMS, bool ClearSameEvent) {
  HOTFIX(PushTimeEvent, handle, obj, timeMS, ClearSameEvent);
  if (!handle) return 0;
  if (ClearSameEvent) PopTimeEvent(handle);
  m_listTimeEvent.add({std::move(handle), std::move(obj), ++m_iTimeEventId, float(timeMS)});
  return m_iTimeEventId;
}
void EventMgr::PopTimeEvent(HandleEvent handle) {
  HOTFIX(PopTimeEvent, handle);
  m_listTimeEvent.remove([&](const Timed& e) { return e.handler == handle; }, true);
}
void EventMgr::PopTimeEvent(int iId) {
  HOTFIX(PopTimeEvent, iId);
  m_listTimeEvent.remove([&](const Timed& e) { return e.id == iId; }, false);
}

void EventMgr::Update() {
  HOTFIX(Update);
  for (std::size_t left = m_lstEvent.size() + mostQueued; left && !m_lstEvent.empty(); --left) {
    const Queued next = std::move(m_lstEvent.front());
    m_lstEvent.pop_front();
    guardHandler([&] { next.handler ? next.handler(next.param) : FireEvent(next.type, next.param); });
  }
  const float passed = std::trunc(gameClock.delta * 1000);
  m_listTimeEvent.walk([&](Timed& e, bool mayFire) { return (e.milliseconds -= passed) <= 0 && mayFire && (e.gone = true); },
                       [](const Timed& e) { guardHandler([&] { e.handler(e.param); }); });
}

MEMBERS(EventItem) { return {HOST_CONSTRUCTOR}; }
MEMBERS(CommonEventParam) { return {FIELD(objParam1), FIELD(objParam2), FIELD(objParam3), FIELD(objParam4), CONSTRUCTOR()}; }
MEMBERS(EventMgr) {
  return {READONLY(Instance), METHOD(RegisterEvent), METHOD(UnRegisterEvent), METHOD(FireEvent), METHOD(GetEventItem),
          OVERLOAD(PushEvent, EEventType, Any), OVERLOAD(PushEvent, HandleEvent, Any), METHOD(PushTimeEvent),
          OVERLOAD(PopTimeEvent, HandleEvent), OVERLOAD(PopTimeEvent, int), METHOD(Update), HOST_CONSTRUCTOR};
}

}  // namespace dance
