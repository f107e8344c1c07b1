#include "luahost/time_mgr.h"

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
  const std::int64_t ticks = std::max<std::int64_t>(tickNum, 1);
  const int id = ++ID;
  if (immediatelyCallKey && callHandler) callHandler(ticks);
  mTickDataList.add({std::move(callHandler), ticks, perTime, 0, id});
  return id;
}

void TimeMgr::unRegister(int id) {
  HOTFIX(unRegister, id);
  mTickDataList.remove([=](const TimeTickData& t) { return t.id == id; }, false);
}

void TimeMgr::update(float delta) {
  HOTFIX(update, delta);
  mTickDataList.walk(
      [=](TimeTickData& t, bool mayFire) {
        t.gathered += delta;
        if (t.gathered <= t.period || !mayFire) return false;
        t.gathered -= t.period;
        t.gone = --t.ticks < 1;
        return true;
      },
      [](const TimeTickData& t) {
        if (t.handler) guardHandler([&] { t.handler(t.ticks); });
      });
}

void TimeMgr::start() {
  HOTFIX(start);
  MainLoopScript::AddUpdateHandler(EUpdatePriority::Realtime, [this](float delta) { update(delta); });
}

std::int64_t TimeMgr::GetFromatTime() {
  HOTFIX(GetFromatTime);
  const auto time = MathUtility::TransSrvTimeStampToLocalTime(MathUtility::TimeToInt(get_CurrTime()));
  const std::int64_t day = time.year() % 100 * 10000 + time.month() * 100 + time.day();
  return day * 10000 + time.hour() * 100 + time.minute();
}

MEMBERS(TimeMgr) {
  return {READONLY(Instance), thunks::method<&TimeMgr::register_>("register", true, SLOT_("register")), METHOD(unRegister),
          METHOD(update), METHOD(start), PROPERTY(CurrTime), METHOD(GetFromatTime), HIDDEN_FIELD(m_lCurrTime),
          HIDDEN_FIELD(ID), HOST_CONSTRUCTOR};
}

}  // namespace dance
