/*
 * Describes the script classes of notes and dance buttons in one table, and gives some of them C++
 * bases with fields and small checks. For a slide, m_StartTouchPos and the direction from
 * SetBeginVector have to be set first; CheckAngle and IsSliderEnd then compare an end position
 * with them. Scripts reach all this through the members() lists.
 */
#include "stage/notes/note_events.h"

#include "engine/drawing/renderer.h"
#include "engine/physics/queries.h"
#include "foundation/log/client_log.h"
#include "foundation/protocol_enums.h"
#include "ui/tools/global_script_instance_mgr.h"

namespace dance {

using MusicCodec::EPetTrackOperationType;

// The two handles are emptied too, so the progress bar and the tween have to be set again before
// the next hold.
void HoldNote::ResetParam() {
  HOTFIX(ResetParam);
  m_bEnable = true;
  m_PressFlag = m_bPressStarted = false;
  m_fPressStartTime = m_fHoldPreScaleTime = m_fStayTime = 0;
  m_HoldProgress = nullptr;
  m_HoldTweenScale = nullptr;
}

// The limits m_MaxDisplacement and m_MaxOffsetAngle keep their values. The direction becomes zero,
// so SetBeginVector has to run again before CheckAngle can compare with it.
void SlideStretch::ResetParam() {
  HOTFIX(ResetParam);
  m_StartTouchPos = m_beginVec2 = {};
  m_Direction = 0;
}
void SlideStretch::SetBeginVector(int angle) {
  HOTFIX(SetBeginVector, angle);
  // Indexed by angle / 45: 90 gives index 2 and so (-1, 0), which is left. Diagonals such as (-1,
  // 1) are longer than 1, but CheckAngle needs only their direction.
  static constexpr int across[] = {0, -1, -1, -1, 0, 1, 1, 1}, up[] = {1, 1, 0, -1, -1, -1, 0, 1};
  m_beginVec2 = {};
  // The range is tested as well as the step, since -45 % 45 is also 0 and would lead to index -1.
  // A full turn of 360 is refused, not wrapped to 0. After an error the direction stays zero.
  if (angle < 0 || angle >= 360 || angle % 45)
    return ClientLog::Instance->LogError("---   Note Direction error!   angle = " + std::to_string(angle));
  m_beginVec2 = {float(across[angle / 45]), float(up[angle / 45])};
}
Vector2 SlideStretch::ScreenPosToWorldPos(Vector2 screenPos) {
  HOTFIX(ScreenPosToWorldPos, screenPos);
  const auto* camera = GlobalScriptInstanceMgr::Instance->get__UI2DCamera();
  // Without a camera every position becomes the origin, so IsSliderEnd then measures a distance of
  // 0.
  if (!camera) return {};
  const Vector3 place = camera->ScreenToWorld({screenPos.x, screenPos.y, 0});
  return {place.x, place.y};
}
bool SlideStretch::IsSliderEnd(Vector2 endPos) {
  HOTFIX(IsSliderEnd, endPos);
  // Both points are converted, as the limit is in world units. If they end up 3 apart across and 4
  // up, the distance is 5, which just meets a limit of 5.
  const Vector2 end = ScreenPosToWorldPos(endPos), start = ScreenPosToWorldPos(m_StartTouchPos);
  return std::hypot(end.x - start.x, end.y - start.y) >= m_MaxDisplacement;
}
bool SlideStretch::CheckAngle(Vector2 endPos) {
  HOTFIX(CheckAngle, endPos);
  // Screen positions will do here, as only the direction counts: from (200, 100) to (100, 100) is
  // (-100, 0), in line with a wanted (-1, 0).
  const Vector3 way(endPos.x - m_StartTouchPos.x, endPos.y - m_StartTouchPos.y, 0), wanted(m_beginVec2.x, m_beginVec2.y, 0);
  return angleBetween(way, wanted) <= m_MaxOffsetAngle;
}

float SpinNote::get_SocringPoint() { HOTFIX(get_SocringPoint); return m_ScoringPoint; }
void SpinNote::set_SocringPoint(float value) { HOTFIX(set_SocringPoint, value); m_ScoringPoint = value; }

namespace {

class LaneButton : public LuaBehaviourUpdate {
  CLASS(LaneButton, LuaBehaviourUpdate)
 public:
  void OnDisable() override { HOTFIX(OnDisable); Super::OnDisable(); }
};
MemberList LaneButton::members() { return {HIDDEN(OnDisable), BASE_CALL(OnDisable)}; }

class KeyButton : public LuaBehaviourUpdate {
  CLASS(KeyButton, LuaBehaviourUpdate)
 public:
  void SimulateKey() {
    HOTFIX(SimulateKey);
    // Sends only the press; no release with false follows.
    receive("OnPress", true);
  }
};
MemberList KeyButton::members() { return {METHOD(SimulateKey)}; }

class TrackButton : public LuaBehaviour {
  CLASS(TrackButton, LuaBehaviour)
 public:
  static constexpr float m_fStayTime = 0.1f;  // in seconds; holding a button for longer is a long press
};
MemberList TrackButton::members() { return {FIELD(m_fStayTime)}; }

}  // namespace

MemberList HoldNote::members() {
  return {FIELD(m_bEnable),        FIELD(m_fPressStartTime),   FIELD(m_bPressStarted), FIELD(m_HoldProgress),
          FIELD(m_HoldTweenScale), FIELD(m_fHoldPreScaleTime), FIELD(m_fStayTime),     FIELD(m_PressFlag),
          METHOD(ResetParam)};
}
MemberList SlideNote::members() { return {FIELD(m_bMaxTouch)}; }
MemberList SlideStretch::members() {
  return {FIELD(m_StartTouchPos),   FIELD(m_beginVec2),      FIELD(m_Direction),  METHOD(ResetParam),
          FIELD(m_MaxDisplacement), FIELD(m_MaxOffsetAngle), METHOD(IsSliderEnd), METHOD(CheckAngle),
          METHOD(SetBeginVector),   METHOD(ScreenPosToWorldPos)};
}
MemberList SpinNote::members() { return {FIELD(m_ScoringPoint), PROPERTY(SocringPoint)}; }

// Has to stay above the table, which uses it while being built: statics in one file are
// initialized in the order of their definitions.
static const ScriptHandler press = on("OnPress").takes(Arg::Bool);

// The default of a field also sets its type, hence 0.f and std::uint8_t(0). PetTrackInputEvent
// alone turns OnPress into a call of OnConfirm without the argument.
static const ScriptClass notes[] = {
    {.name = "DynHitEvent", .handlers = {press}},
    {.name = "DynConsecutiveHitsEvent", .handlers = {press}},
    {.name = "DynHoldEvent", .base = extends<HoldNote>(), .handlers = {press, "TutoUpdate"}, .hooks = {"ProceInput"}},
    {.name = "DynHoldCallBackEvent",
     .fields = {{"m_DynHoldEvent", Handle<HoldNote>()}},
     .handlers = {"OnHoldScaleOnceCallBack"}},
    {.name = "DynSliderEvent", .base = extends<SlideNote>(), .hooks = {"Press", "ResetParam"}},
    {.name = "DynSliderChildEvent",
     .base = extends<SlideStretch>(),
     .fields = {{"m_ParentScript", Handle<SlideNote>()},
                {"Hit", RayHit()},
                {"TheCollider", Handle<BoxCollider>()},
                {"bIndex", std::uint8_t(0)}},
     .handlers = {press}},
    {.name = "DynDJEvent",
     .base = extends<SpinNote>(),
     .fields = {{"m_bIsOver", false}, {"m_vLastTouchPos", Vector3()}, {"m_fRotCounter", 0.f}, {"m_vDots", Vector2()},
                {"m_fPlaySoundRotCounter", 0.f}, {"m_bPlayShortSound", false}, {"m_bLastFlag", false}},
     .handlers = {on("OnHover").takes(Arg::Bool)}},
    {.name = "DynChangeShaderEvent",
     .fields = {{"MyRenderer", Handle<Renderer>()}},
     .handlers = {on("OnTweenColorFinish").takes(Arg::Any)}},
    {.name = "DynNoteMaterialRecord",
     .fields = {{"OpaqueShader", Shared<Shader>()}, {"AlphaMaterial", Shared<List<Shared<Material>>>()}}},
    {.name = "VOSModeEvent",
     .base = extends<LaneButton>(),
     .fields = {{"InputAreaIndex", 0}},
     .handlers = {press}},
    {.name = "TraditionModeEvent",
     .base = extends<KeyButton>(),
     .fields = {{"BtnType", EKeyValue::EKeyType_Max}},
     .handlers = {press}},
    {.name = "PetTrackInputEvent",
     .base = extends<TrackButton>(),
     .fields = {{"BtnType", EPetTrackOperationType::NONE_OPERATION}, {"m_fPressStartTime", 0.f}, {"bIsPressed", false},
                {"isLongPress", false}},
     .handlers = {press.calls("OnConfirm").passesNothing().keptIn("luaOnConfirm")}},
};

}  // namespace dance
