/*
 * Exercises an EventMgr on its three ways of delivery: at once by id, queued until the next
 * Update, and after a delay in milliseconds. Handlers made by note write what they receive into
 * seen, and step moves the clock, runs one Update and hands back that text. Scripts reach the same
 * bus through the global "bus", with Lua functions as handlers.
 */
#include "foundation/events/event_mgr.h"

#include "engine/clock.h"
#include "script.h"

namespace dance {
namespace {

class Events : public testing::Test {
 protected:
  void SetUp() override { gameClock = {}; }
  HandleEvent note(const std::string& name) {
    return [=, this](const Any& v) { seen += name + v.toText() + " "; };
  }
  // Empties seen as it returns it, so each call shows only what arrived since the last one.
  std::string step(float delta = 0.0167f) {
    gameClock.delta = delta;
    bus->Update();
    return std::exchange(seen, {});
  }
  std::string seen;
  Shared<EventMgr> bus = make<EventMgr>();
};

TEST_F(Events, ReachTheHandlersOfTheirId) {
  const auto a = note("a");
  bus->RegisterEvent(EEventType::OpenCamera, a);
  bus->RegisterEvent(EEventType::OpenCamera, note("b"));
  bus->RegisterEvent(EEventType::OpenCamera, a);
  // One UnRegisterEvent drops one of a's two registrations, the later one: the second fire still
  // gives a2, and gives it before b2.
  bus->RegisterEvent(EEventType::OpenCamera, [&](const Any&) { bus->UnRegisterEvent(EEventType::OpenCamera, a); });
  bus->FireEvent(EEventType::OpenCamera, 1);
  bus->FireEvent(EEventType::OpenCamera, 2);
  bus->FireEvent(EEventType::CloseCamera, 3);
  EXPECT_EQ(seen, "a1 b1 a1 a2 b2 ");
  // Valid ids run from 0 to 864, so these two lie just outside at either end.
  for (const int id : {-1, 865}) EXPECT_THROW(bus->FireEvent(EEventType(id), 0), std::out_of_range);
  EXPECT_EQ(int(EEventType::Ground_Task_Award), 864);
}

TEST_F(Events, QueuedOnesArriveInTheNextStep) {
  bus->RegisterEvent(EEventType::OpenCamera, note("open"));
  bus->PushEvent(EEventType::OpenCamera, 1);
  // The handler queues another and then throws; neither may stop direct2, and inner3 still arrives
  // in the same Update.
  bus->PushEvent([&](const Any&) { bus->PushEvent(note("inner"), 3), throw std::runtime_error("broken"); }, {});
  // Id 900 is out of range, but in the queue it neither throws out of Update nor holds up what
  // follows.
  bus->PushEvent(EEventType(900), 2);
  bus->PushEvent(note("direct"), 2);
  EXPECT_EQ(seen, "");
  EXPECT_EQ(step(), "open1 direct2 inner3 ");
  EXPECT_EQ(step(), "");
  int count = 0;
  HandleEvent again = [&](const Any&) { ++count, bus->PushEvent(again, {}); };
  bus->PushEvent(again, {});
  step();
  EXPECT_LT(count, 2000) << "a handler that queues itself does not hold the step";
}

TEST_F(Events, ScriptsMayLeaveOutTheValue) {
  setGlobal("bus", bus);
  // One nil comes from the handler registered under the plain number 5, the other from the
  // function pushed directly.
  EXPECT_EQ(lua("local seen = '' local function note(value) seen = seen .. tostring(value) end bus:RegisterEvent(5, note) "
                "bus:PushEvent(EEventType.UpdateSoundText) bus:PushEvent(note) bus:Update() return seen"),
            "nilnil");
}

TEST_F(Events, TimedOnesWait) {
  const auto h = note("h");
  EXPECT_EQ(bus->PushTimeEvent(h, 1, 100, false), 1);
  EXPECT_EQ(bus->PushTimeEvent(note("x"), 1, 10, false), 2);
  // An empty handler gets no timer, and 0 is returned in place of a number.
  EXPECT_EQ(bus->PushTimeEvent({}, 1, 100, false), 0);
  bus->PopTimeEvent(2);
  for (int i = 0; i < 6; ++i) EXPECT_EQ(step(), "");  // 16 whole milliseconds each
  // Six steps make 96 milliseconds, short of 100; the seventh makes 112.
  EXPECT_EQ(step(), "h1 ");
  bus->PushTimeEvent(h, "now", 0, false);
  bus->PushTimeEvent(h, "later", 1, false);
  // A delay of 0 is due even when no time passes, while a delay of 1 has to wait for the clock.
  EXPECT_EQ(step(0), "hnow ") << "while the game's time stands still";
  EXPECT_EQ(step(), "hlater ");
  bus->PushTimeEvent(h, 1, 5, false);
  // With true as the last argument the handler's waiting event is replaced, so h1 never arrives.
  bus->PushTimeEvent(h, 2, 5, true);
  EXPECT_EQ(step(), "h2 ");
}

TEST_F(Events, AHandlerThatArmsItselfFiresOncePerStep) {
  int count = 0;
  // The new delay of 1 is shorter than the 16 milliseconds of a step, yet it must wait for the
  // next Update, or the handler would run again within the same one.
  HandleEvent again = [&](const Any&) { ++count, bus->PushTimeEvent(again, {}, 1, true); };
  bus->PushTimeEvent(again, {}, 1, false);
  for (int i = 1; i < 4; ++i) {
    step();
    EXPECT_EQ(count, i);
  }
}

TEST_F(Events, ServeScripts) {
  setGlobal("bus", bus);
  // FireEvent gives a, the queue gives nil and 5; the timer is taken back by its function, and the
  // last fire finds no handler.
  EXPECT_EQ(lua("got = '' function f(v) got = got .. tostring(v) end"
                " bus:RegisterEvent(EEventType.OpenCamera, f) bus:FireEvent(838, 'a') bus:PushEvent(EEventType.OpenCamera, nil) "
                "bus:PushEvent(f, 5)"
                " bus:PushTimeEvent(f, 'x', 1000, false) bus:PopTimeEvent(f) bus:Update()"
                " bus:UnRegisterEvent(EEventType.OpenCamera, f) bus:FireEvent(838) return got"),
            "anil5");
  EXPECT_EQ(lua("Host.replace(Host.EventMgr, 'GetEventItem', function() end) return pcall(bus.FireEvent, bus, 838)"),
            "false there is no EventItem");
  lua("Host.replace(Host.EventMgr, 'GetEventItem')");
}

}  // namespace
}  // namespace dance
