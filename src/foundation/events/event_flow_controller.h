// Steps that run one after another. Each begins with its callback and ends after its time, or when MoveToNextEvent is called.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class EventFlowController : public Object {
  PLAIN_CLASS(EventFlowController, Object)
 public:
  using StepCallback = Callback<void()>;
  NESTED_ENUM(EventFlowController, EState, None, Doing, End)

  void AddEvent(StepCallback m_EventCallBack, float m_fEventTime);
  void Start();
  /// The owner calls it once per frame.
  void Update();
  void MoveToNextEvent();
  /// Ends the current step early, if this is its callback.
  void MoveToNextEvent(StepCallback callBack);
  void Break();
  void ClearEvent();
  /// Tells everyone who registered with Frame for Event_FlowCtrEnd.
  void End();

 private:
  struct EventInfo {
    StepCallback callback;
    float time, left;
  };
  bool inStep() const { return m_eCurState == EState::Doing && m_iEventIndex >= 0 && m_iEventIndex < int(allEventList.size()); }

  std::vector<EventInfo> allEventList;
  int m_iEventIndex = -1;
  EState m_eCurState = EState::None;
};

class Event_FlowCtrEnd : public Object {
  PLAIN_CLASS(Event_FlowCtrEnd, Object)
 public:
  Shared<EventFlowController> eventCtr;
};

}  // namespace dance
