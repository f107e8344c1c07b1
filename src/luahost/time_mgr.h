// A timer that calls a handler a number of times at a fixed period. The script main loop steps it.
#pragma once
#include "foundation/events/event_mgr.h"

namespace dance {

class TimeMgr : public Object {
  CLASS(TimeMgr, Object)
 public:
  class TimeTickData;
  TimeMgr() { HOTFIX_NEW(); }
  static TimeMgr* get_Instance();

  /// Hands the number of calls still to come to the handler. Answers the timer's id. Scripts know it as "register".
  int register_(std::int64_t tickNum, float perTime, HandleEvent callHandler, bool immediatelyCallKey);
  void unRegister(int id);
  /// A timer calls at most once per step, however long the step was.
  void update(float delta);
  /// From now on the script main loop steps the timer in every frame.
  void start();

  std::int64_t get_CurrTime() { HOTFIX(get_CurrTime); return m_lCurrTime; }
  void set_CurrTime(std::int64_t value) { HOTFIX(set_CurrTime, value); m_lCurrTime = value; }
  /// The current time as local time in digits: yyMMddHHmm.
  std::int64_t GetFromatTime();

 private:
  const Shared<List<Shared<TimeTickData>>> mTickDataList = make<List<Shared<TimeTickData>>>();
  std::int64_t m_lCurrTime = 0;  // milliseconds; the scripts keep it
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
