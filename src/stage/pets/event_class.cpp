// The data that some events carry. Scripts make and fill these objects.
#include "stage/actors/dance_player.h"

namespace dance {

// Serves only as a scope for the event types, which is why its own member list is empty. Each
// nested class has its own list below, and a new one needs the same.
struct EventClass {
  CLASS(EventClass, void)
 public:
  class Pet_Touch_AnimEnd : public Object {
    CLASS(Pet_Touch_AnimEnd, Object)
   public:
    Pet_Touch_AnimEnd() { HOTFIX_NEW(); }
    // A handle and not a Shared, so the event doesn't own the pet; test it before use, as it
    // starts out empty.
    Handle<DancePlayer> pet;
  };
  class Pet_PlayBall_SliderPanel : public Object {
    CLASS(Pet_PlayBall_SliderPanel, Object)
   public:
    Pet_PlayBall_SliderPanel() { HOTFIX_NEW(); }
    float dirX = 0, dirY = 0, speed = 0;
  };
  class EvtCls_VRDrag : public Object {
    CLASS(EvtCls_VRDrag, Object)
   public:
    EvtCls_VRDrag() { HOTFIX_NEW(); }
    bool isLeft = false;
  };
};
MEMBERS(EventClass) { return {}; }
MEMBERS(EventClass::Pet_Touch_AnimEnd) { return {FIELD(pet), CONSTRUCTOR()}; }
MEMBERS(EventClass::Pet_PlayBall_SliderPanel) { return {FIELD(dirX), FIELD(dirY), FIELD(speed), CONSTRUCTOR()}; }
MEMBERS(EventClass::EvtCls_VRDrag) { return {FIELD(isLeft), CONSTRUCTOR()}; }

}  // namespace dance
