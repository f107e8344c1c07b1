// Timers, each of which calls a handler a number of times at a fixed interval. The script main loop drives them.
#pragma once
#include "foundation/events/event_mgr.h"

namespace dance {

class TimeMgr : public Object {
  CLASS(TimeMgr, Object)
 public:
  class TimeTickData;
  TimeMgr() { HOTFIX_NEW(); }
  static TimeMgr* get_Instance();

  /// The handler gets the number of calls still to come. Returns the timer's id. Scripts know this method as "register".
  int register_(std::int64_t tickNum, float perTime, HandleEvent callHandler, bool immediatelyCallKey);
  void unRegister(int id);
  /// Each timer calls its handler at most once per update, however large `delta` is.
  void update(float delta);
  /// From now on the script main loop updates the timers in every frame.
  void start();

  std::int64_t get_CurrTime() { HOTFIX(get_CurrTime); return m_lCurrTime; }
  void set_CurrTime(std::int64_t value) { HOTFIX(set_CurrTime, value); m_lCurrTime = value; }
  /// The current time as local time in digits: yyMMddHHmm.
  std::int64_t GetFromatTime();

 private:
  const Shared<List<Shared<TimeTickData>>> mTickDataList = make<List<Shared<TimeTickData>>>();
  std::int64_t m_lCurrTime = 0;  // in milliseconds; scripts keep it up to date
  inline static int ID = 0;
};

class TimeMgr::TimeTickData : public Object, public Walked {
  CLASS(TimeTickData, Object)
 public:
  TimeTickData() { HOTFIX_NEW(); }
  HandleEvent mCallHandler;
  std::int64_t mTickNum = 1;      // calls still to come
  float mPerTime = 0, mTime = 0;  // the period, and the seconds since the last call
  int mID = 0;
  const HandleEvent& handler() const { return mCallHandler; }
};

}  // namespace dance
