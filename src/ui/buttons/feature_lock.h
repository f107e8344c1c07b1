// Marks a button whose feature isn't open yet, and holds what the button tells players who tap it.
#pragma once
#include "luahost/script_class.h"

namespace dance {

class NoviceNewModule : public LuaBehaviour {
  CLASS(NoviceNewModule, LuaBehaviour)
 public:
  std::string LockMessage;
  void setLockMessage(std::string szMsg) { HOTFIX(setLockMessage, szMsg); LockMessage = szMsg; }
};

}  // namespace dance
