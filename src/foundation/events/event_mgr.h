// The event bus that host components and scripts share. It delivers at once, in its next step, or after a delay. The
// script main loop steps it once per frame.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/events/event_type.h"
#include "foundation/events/walk_timers.h"

namespace dance {

using HandleEvent = Callback<void(const Any&)>;

/// The handlers of one event id.
class EventItem : public Object {
  CLASS(EventItem, Object)
 public:
  EventItem() { HOTFIX_NEW(); }
  Event<void(const Any&)> m_Handle;
};

/// One queued event. It goes to its own handler if it has one, otherwise to the handlers of its id.
class EventPair : public Object {
  CLASS(EventPair, Object)
 public:
  EventPair(EEventType type, Any param) : m_eType(type), m_objParam(std::move(param)) { HOTFIX_NEW(type, m_objParam); }
  EventPair(HandleEvent handle, Any param) : m_objParam(std::move(param)), m_handle(std::move(handle)) {
    HOTFIX_NEW(m_handle, m_objParam);
  }
  EEventType get_Type() { HOTFIX(get_Type); return m_eType; }
  Any get_Param() { HOTFIX(get_Param); return m_objParam; }
  HandleEvent get_Handle() { HOTFIX(get_Handle); return m_handle; }

 private:
  EEventType m_eType = EEventType::Max;
  Any m_objParam;
  HandleEvent m_handle;
};

/// An event that goes to its handler after a delay.
class TimeEventPair : public Object, public Walked {
  CLASS(TimeEventPair, Object)
 public:
  TimeEventPair() { HOTFIX_NEW(); }
  HandleEvent m_Handle;
  Any m_Param;
  int m_iId = 0;
  float m_TimeMS = 0;  // the time that remains
  const HandleEvent& handler() const { return m_Handle; }
};

/// A plain payload for events with several values.
class CommonEventParam : public Object {
  CLASS(CommonEventParam, Object)
 public:
  CommonEventParam() { HOTFIX_NEW(); }
  Any objParam1, objParam2, objParam3, objParam4;
};

class EventMgr : public Object {
  CLASS(EventMgr, Object)
 public:
  EventMgr();
  static EventMgr* get_Instance();

  // These throw for an id that doesn't exist.
  void RegisterEvent(EEventType eType, HandleEvent handle);
  void UnRegisterEvent(EEventType eType, HandleEvent handle);
  void FireEvent(EEventType eType, const Any& obj);
  Shared<EventItem> GetEventItem(EEventType eType);

  void PushEvent(EEventType eType, Any obj);
  void PushEvent(HandleEvent handle, Any obj);
  /// Returns the event's id, or 0 without a handler.
  int PushTimeEvent(HandleEvent handle, Any obj, int timeMS, bool ClearSameEvent);
  void PopTimeEvent(HandleEvent handle);
  void PopTimeEvent(int iId);

  /// Makes one step. If a handler fails, that is logged and the step goes on.
  void Update();

 private:
  const Shared<List<Shared<EventItem>>> m_EventItemArray = make<List<Shared<EventItem>>>();
  const Shared<List<Shared<EventPair>>> m_lstEvent = make<List<Shared<EventPair>>>();
  const Shared<List<Shared<TimeEventPair>>> m_listTimeEvent = make<List<Shared<TimeEventPair>>>();
  int m_iTimeEventId = 0;
};

}  // namespace dance
