// When a file was asked for, for those who measure how long it takes.
#pragma once
#include "engine/clock.h"

namespace dance {

class ABInfo : public Object {
  CLASS(ABInfo, Object)
 public:
  explicit ABInfo(std::string name) : mName(std::move(name)), mTime(float(gameClock.realTime)) { HOTFIX_NEW(mName); }
  std::string mName;
  float mTime;  // real seconds since the start
};

}  // namespace dance
