// A timer that calls a handler a number of times at a fixed period. The script main loop steps it.
#pragma once
#include "foundation/events/event_mgr.h"

namespace dance {

class TimeMgr : public Object {
  CLASS(TimeMgr, Object)
 public:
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
  struct TimeTickData {
    HandleEvent handler;
    std::int64_t ticks;  // calls still to come
    float period, gathered;
    int id;
    bool gone = false;
  };
  WalkedList<TimeTickData> mTickDataList;
  std::int64_t m_lCurrTime = 0;  // milliseconds; the scripts keep it
  inline static int ID = 0;
};

}  // namespace dance
