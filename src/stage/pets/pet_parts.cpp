// What surrounds the player's pet: zones that it walks through, the ball it chases, the hand that strokes it. The script
// classes of the same names do the work.
#include "engine/drawing/texture.h"
#include "stage/actors/dance_player.h"

namespace dance {

namespace {

/// A trigger volume, with the id of the player whose pet it is for.
class PetZone : public LuaBehaviour {
  CLASS(PetZone, LuaBehaviour)
 public:
  std::int64_t get_CharId() { HOTFIX(get_CharId); return m_charId; }
  void set_CharId(std::int64_t value) { HOTFIX(set_CharId, value); m_charId = value; }

 private:
  std::int64_t m_charId = 0;
};

class BallThrow : public LuaBehaviourUpdate {
  CLASS(BallThrow, LuaBehaviourUpdate)
 private:
  static constexpr float SLIDER_DIS_SUCCESS = 10;  // a shorter drag throws nothing
};

/// It has no script instance until InitFromLuaGet is called.
class PetTask : public LuaBehaviour {
  CLASS(PetTask, LuaBehaviour)
 public:
  void Awake() override { HOTFIX(Awake); }
  void OnDestroy() override { HOTFIX(OnDestroy); if (scriptEnv) LuaDispose(); }
};

/// Holds a texture for the scripts.
class PetMono : public Component {
  CLASS(PetMono, Component)
 public:
  PetMono() { HOTFIX_NEW(); }
  Shared<Texture> texture2D;
};

const ScriptClass petParts[] = {
    {.name = "PetTriggerEvent",
     .base = extends<PetZone>(),
     .fields = {hidden("m_bIsEnter", false)},
     .handlers = {on("OnTriggerEnter").takes(Arg::Any), on("OnTriggerExit").takes(Arg::Any)}},
    {.name = "PetPlay_ThrowBall",
     .base = extends<BallThrow>(),
     .fields = {hidden("m_bPress", false), hidden("m_PressPos", Vector2()), hidden("m_LasePos", Vector2()),
                hidden("disWithFallPos", 0.f), hidden("time", 0.f)},
     .handlers = {hidden("OnPress").takes(Arg::Bool)}},
    {.name = "TouchPetPress",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"rootObj", Handle<SceneObject>()}, hidden("m_bPress", false), hidden("m_bStartDrag", false),
                hidden("m_bTouching", false), hidden("m_PressPos", Vector2()), hidden("dragDelta", Vector2())},
     .handlers = {on("OnPressPet").takes(Arg::Bool), on("OnReleasePet").takes(Arg::Bool)}},
    {.name = "PetTaskGuideUIItem", .base = extends<PetTask>(), .fields = {{"ItemName", ""}}},
    {.name = "PetFSM", .base = extends<LuaBehaviourUpdate>(), .fields = {hidden("m_CtrlDancePet", Handle<DancePlayer>())}},
};

MemberList PetZone::members() { return {PROPERTY(CharId), HIDDEN_FIELD(m_charId)}; }
MemberList BallThrow::members() { return {HIDDEN_FIELD(SLIDER_DIS_SUCCESS)}; }
MemberList PetTask::members() { return {HIDDEN(Awake), BASE_CALL(Awake), HIDDEN(OnDestroy), BASE_CALL(OnDestroy)}; }
MEMBERS(PetMono) { return {FIELD(texture2D), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
