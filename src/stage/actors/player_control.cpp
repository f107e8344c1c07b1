/*
 * Keeps one PlayerControl for the whole program, made by the first call of GetInstance.
 */
#include "stage/actors/player_control.h"

namespace dance {

PlayerControl* PlayerControl::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<PlayerControl>();
  return instance;
}

MEMBERS(PlayerControl) {
  return {METHOD(GetInstance), READONLY(ControlPlayer), METHOD(GetControlPlayerCharId), HOST_CONSTRUCTOR};
}

}  // namespace dance
