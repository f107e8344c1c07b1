/*
 * Runs a list of timed steps in order. Start refills the times and enters the first step, and
 * Update counts the current one down. MoveToNextEvent enters the next step or, behind the last,
 * sets the state to End and sends Event_FlowCtrEnd through Frame.
 */
#include "foundation/events/event_flow_controller.h"

#include "engine/clock.h"
#include "foundation/events/frame.h"

namespace dance {

void EventFlowController::AddEvent(StepCallback m_EventCallBack, float m_fEventTime) {
  allEventList.push_back({std::move(m_EventCallBack), m_fEventTime, m_fEventTime});
}

void EventFlowController::Start() {
  Break();
  m_iEventIndex = -1;
  m_eCurState = EState::Doing;
  MoveToNextEvent();
}

void EventFlowController::Update() {
  // Time beyond the end isn't carried over: at 0.3 s per frame, a step of 1 s takes four frames.
  if (inStep() && (allEventList[std::size_t(m_iEventIndex)].left -= gameClock.delta) <= 0) MoveToNextEvent();
}

void EventFlowController::MoveToNextEvent() {
  if (m_eCurState != EState::Doing) return;
  ++m_iEventIndex;
  if (inStep()) {
    // Calls a copy, since the callback may change the list with AddEvent or ClearEvent.
    if (const auto callback = allEventList[std::size_t(m_iEventIndex)].callback) callback();
  } else {
    m_eCurState = EState::End;
    End();
  }
}

void EventFlowController::MoveToNextEvent(StepCallback callBack) {
  if (inStep() && allEventList[std::size_t(m_iEventIndex)].callback == callBack) MoveToNextEvent();
}

void EventFlowController::Break() {
  for (auto& step : allEventList) step.left = step.time;
  m_eCurState = EState::None;
}

void EventFlowController::ClearEvent() {
  Break();
  allEventList.clear();
}

void EventFlowController::End() {
  auto event = make<Event_FlowCtrEnd>();
  event->eventCtr = this;
  Frame::Instance().DispatchEvent(event);
}

MEMBERS(Event_FlowCtrEnd) { return {FIELD(eventCtr)}; }
MEMBERS(EventFlowController) {
  return {METHOD(AddEvent), METHOD(Start), METHOD(Update), OVERLOAD(MoveToNextEvent), OVERLOAD(MoveToNextEvent, StepCallback),
          METHOD(Break), METHOD(ClearEvent), METHOD(End), CONSTRUCTOR()};
}

}  // namespace dance
