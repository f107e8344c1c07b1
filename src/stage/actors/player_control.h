// The local player's own avatar. Only the scripts know it: they replace these methods.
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
