// Tells which avatar is the local player's own. Only scripts know that, so they replace these methods.
#pragma once
#include "stage/actors/dance_player.h"

namespace dance {

class PlayerControl : public Object {
  CLASS(PlayerControl, Object)
 public:
  PlayerControl() { HOTFIX_NEW(); }
  static PlayerControl* GetInstance();
  Handle<DancePlayer> get_ControlPlayer() {
    HOTFIX(get_ControlPlayer);
    return nullptr;
  }
  std::int64_t GetControlPlayerCharId() {
    HOTFIX(GetControlPlayerCharId);
    return 0;
  }
};

}  // namespace dance
