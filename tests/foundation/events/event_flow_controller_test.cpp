/*
 * Runs an EventFlowController through timed steps by setting gameClock.delta and calling Update by
 * hand, and listens for Event_FlowCtrEnd through the shared Frame.
 */
#include "foundation/events/event_flow_controller.h"

#include "engine/clock.h"
#include "foundation/events/frame.h"
#include "script.h"

namespace dance {
namespace {

TEST(EventFlow, RunsStepsInTheirTime) {
  std::string seen;
  auto flow = make<EventFlowController>();
  Frame::EventCallback<Event_FlowCtrEnd> ended = [&](Event_FlowCtrEnd* e) {
    if (e->eventCtr == flow) seen += "end";
    Frame::Instance().UnRegisterEventCallBack(ended);
  };
  // Although registered twice, ended adds only one "end" to the first run.
  for (int i = 0; i < 2; ++i) Frame::Instance().RegisterEvent(ended);
  EventFlowController::StepCallback short_ = [&] { seen += "0", flow->MoveToNextEvent(short_); };
  flow->AddEvent(short_, 9);
  flow->AddEvent([&] { seen += "1"; }, 0.5f);
  flow->AddEvent({}, 1);
  gameClock.delta = 0.125f;
  flow->Start();
  EXPECT_EQ(seen, "01");
  flow->MoveToNextEvent(short_);  // does nothing, as it isn't the current event
  // At 0.125 an update, 0.5 takes 4 updates and the empty step's 1 takes 8, so 11 leave the flow
  // running and the 12th ends it.
  for (int i = 0; i < 11; ++i) flow->Update();
  EXPECT_EQ(seen, "01");
  flow->Update();
  EXPECT_EQ(seen, "01end");
  flow->Update();
  Frame::Instance().RegisterEvent(ended);
  // With no steps left, Start itself ends the flow.
  flow->ClearEvent();
  flow->Start();
  EXPECT_EQ(seen, "01endend");
}

}  // namespace
}  // namespace dance
