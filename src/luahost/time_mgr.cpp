/*
 * Keeps a list of timers and counts each one down. register_ adds a timer, start hooks update into
 * the main loop, and update adds the frame's time to each timer and calls the handlers that are
 * due. The current time kept here is a separate value that the timers don't use.
 */
#include "luahost/time_mgr.h"

#include "engine/guard_call.h"
#include "engine/next_number.h"
#include "foundation/math_utility.h"
#include "luahost/main_loop_script.h"

namespace dance {

TimeMgr* TimeMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<TimeMgr>();
  return instance;
}

int TimeMgr::register_(std::int64_t tickNum, float perTime, HandleEvent callHandler, bool immediatelyCallKey) {
  REPLACED_((slot<TimeMgr, "register">), int, this, tickNum, perTime, callHandler, immediatelyCallKey);
  const auto timer = make<TimeTickData>();
  timer->mCallHandler = std::move(callHandler);
  // A count of zero or less becomes one call.
  timer->mTickNum = std::max<std::int64_t>(tickNum, 1);
  timer->mPerTime = perTime;
  timer->mID = ID = nextNumber(ID);
  // This call comes on top of the counted ones: with a tickNum of 3 the handler gets 3 now, then
  // 2, 1 and 0. The timer isn't in the list yet.
  if (immediatelyCallKey && timer->mCallHandler) timer->mCallHandler(timer->mTickNum);
  mTickDataList->Add(timer);
  return timer->mID;
}

void TimeMgr::unRegister(int id) {
  HOTFIX(unRegister, id);
  if (id > 0) removeFirst(mTickDataList->items, [=](auto& timer) { return timer.mID == id; });
}

void TimeMgr::update(float delta) {
  HOTFIX(update, delta);
  walkTimers(
      mTickDataList->items,
      [=](TimeTickData& timer, bool mayFire) {
        timer.mTime += delta;
        // Time adds up even while the timer may not fire. A timer exactly at its period waits for
        // the next update.
        if (timer.mTime <= timer.mPerTime || !mayFire) return Due::NotYet;
        // The rest is carried over, so the rhythm doesn't drift: with a period of 1, a time of
        // 1.25 leaves 0.25.
        timer.mTime -= timer.mPerTime;
        // Counted down before the handler runs, which therefore gets 0 in its last call.
        return --timer.mTickNum < 1 ? Due::ForTheLastTime : Due::Now;
      },
      [](const TimeTickData& timer) {
        if (timer.mCallHandler) guardCall([&] { timer.mCallHandler(timer.mTickNum); }, "timer");
      });
}

void TimeMgr::start() {
  HOTFIX(start);
  MainLoopScript::AddUpdateHandler(EUpdatePriority::Realtime, [this](float delta) { update(delta); });
}

std::int64_t TimeMgr::GetFromatTime() {
  HOTFIX(GetFromatTime);
  const auto time = MathUtility::TransSrvTimeStampToLocalTime(MathUtility::TimeToInt(get_CurrTime()));
  // 5 March 2024, 14:07 gives 240305 here and 2403051407 in the end, which needs more than 32
  // bits.
  const std::int64_t day = time.year() % 100 * 10000 + time.month() * 100 + time.day();
  return day * 10000 + time.hour() * 100 + time.minute();
}

MEMBERS(TimeMgr::TimeTickData) {
  return {FIELD(mCallHandler), FIELD(mTickNum), FIELD(mPerTime), FIELD(mTime), FIELD(mID), CONSTRUCTOR()};
}
MEMBERS(TimeMgr) {
  return {READONLY(Instance), thunks::method<&TimeMgr::register_>("register", true, SLOT_("register")),
          METHOD(unRegister), METHOD(update), METHOD(start), PROPERTY(CurrTime), METHOD(GetFromatTime),
          HIDDEN_FIELD(m_lCurrTime), HIDDEN_FIELD(ID), HIDDEN_FIELD(mTickDataList), HOST_CONSTRUCTOR};
}

}  // namespace dance
