// Marks a feature that opens later. Buttons on its object explain what the player lacks.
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
