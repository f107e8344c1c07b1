/*
 * Lists the avatar members that scripts can reach and declares the script components that build on
 * the C++ classes.
 */
#include "stage/actors/dance_player.h"

#include "engine/binding/hook.h"

namespace dance {

MEMBERS(DancePlayer) {
  return {FIELD(PlayerSex), FIELD(mSexMaleKey), PROPERTY(PlayerLayer), HOOK(InitPlayerBones), METHOD(IsControlPlayer),
          HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HOST_CONSTRUCTOR};
}
MemberList ControlledPlayer::members() { return {METHOD(IsControlPlayer), BASE_CALL(IsControlPlayer)}; }

static const ScriptClass actors[] = {
    {.name = "DancePet", .base = extends<DancePlayer>()},
    {.name = "ControlPlayer",
     .base = extends<ControlledPlayer>(),
     .handlers = {on("OnTriggerEnter").takes(Arg::Any), on("OnTriggerExit").takes(Arg::Any)}},
    {.name = "PlayerMoveEvent", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace dance
