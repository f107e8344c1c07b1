// The player's wardrobe, and the pets.
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"
#include "screens/categories.h"
#include "widgets/gestures/joystick.h"

namespace dance {

/// Aims an arrow with the joystick on the screen, relative to the camera's direction. Scripts set the arrow, the joystick and
/// the camera, and decide when the player can aim.
class AvtSkillEasyTouchEvent : public LuaBehaviour {
  CLASS(AvtSkillEasyTouchEvent, LuaBehaviour)
 public:
  inline static std::string JoystickObjName = "AvtSkillJoystick";

  void SetCameraEnable(bool isEnabled) {
    HOTFIX(SetCameraEnable, isEnabled);
    // The braces copy the handles, not the components, so the real cameras are switched. Those
    // that scripts left unset are skipped.
    for (auto& camera : {m_CameraFollow, m_CameraTouchRot, m_CameraScale})
      if (camera) camera->set_enabled(isEnabled);
  }

 private:
  void On_JoystickMove(Shared<JoystickMove> move) {
    HOTFIX(On_JoystickMove, move);
    // JoystickObjName is static, so changing it affects all objects of this class. m_skillJoystick
    // only has to be set; the name decides which joystick counts.
    if (!m_CanUse || !m_skillJoystick || !move || move->name != JoystickObjName || !m_CameraAxis) return;
    const glm::vec2 up = m_Up, to = move->axis;
    // The product of both lengths, which turns the dot product into a cosine. It is 0 with the
    // stick at its centre, where the next line must not divide.
    const float length = std::sqrt(glm::dot(up, up) * glm::dot(to, to));
    // Rounding can push the cosine just past 1, where acos gives NaN, so it is clamped. The factor
    // turns radians into degrees.
    const float angle = length < 1e-15f ? 0 : std::acos(std::clamp(glm::dot(up, to) / length, -1.f, 1.f)) * 57.29578f;
    // acos yields only 0 to 180, so the sign of x picks the side: (1, 0) gives 90 and (-1, 0)
    // gives 270. Straight up gives 360, the same direction as 0. This relies on m_Up being (0, 1).
    m_Rotation.y = to.x > 0 ? angle : 360 - angle;
    // Only the turn about y is taken, or a camera looking down would tilt the arrow.
    m_CamDirAngle = Vector3(0, m_CameraAxis->get_eulerAngles().y, 0);
    if (!m_attackArrow) return;
    // Sets the angles afresh before Rotate adds to them; otherwise the turns would pile up with
    // each move. A camera at 30 and a stick at 90 leave the arrow at 120.
    m_attackArrow->get_transform()->set_eulerAngles(m_CamDirAngle);
    m_attackArrow->get_transform()->Rotate(m_Rotation);
  }

  bool m_CanUse = false, m_isJoyPressed = false;
  Handle<SceneObject> m_attackArrow;
  Handle<Transform> m_CameraAxis, m_meshTrans;
  Handle<Joystick> m_skillJoystick;
  Handle<Component> m_CameraFollow, m_CameraTouchRot, m_CameraScale;
  Vector2 m_Up{0, 1};
  Vector3 m_Rotation;  // degrees; how far to the right of the camera's direction
  Vector3 m_CamDirAngle;
};
MemberList AvtSkillEasyTouchEvent::members() {
  return {FIELD(JoystickObjName), METHOD(SetCameraEnable), HIDDEN(On_JoystickMove), HIDDEN_FIELD(m_CanUse),
          HIDDEN_FIELD(m_isJoyPressed), HIDDEN_FIELD(m_attackArrow), HIDDEN_FIELD(m_CameraAxis), HIDDEN_FIELD(m_meshTrans),
          HIDDEN_FIELD(m_skillJoystick), HIDDEN_FIELD(m_CameraFollow), HIDDEN_FIELD(m_CameraTouchRot),
          HIDDEN_FIELD(m_CameraScale), HIDDEN_FIELD(m_Up), HIDDEN_FIELD(m_Rotation), HIDDEN_FIELD(m_CamDirAngle)};
}

// answersField refers to a field of the same entry by its name, so renaming mLv1 means changing
// both places.
static const ScriptClass wardrobeScreens[] = {
    {.name = "WardrobeBtnEvent",
     .fields = {{"mUpShow", false}, {"mLv1", EWardrobeFirstCategory::All}, {"mLv2", EWardrobeSecondCategory::All},
                {"mLv3", EThirdCategory::ALL}},
     .handlers = {allHidden("OnMoveLeft", "OnMoveRight", "OnReturnLv2", "OnClickLv1", "OnClickLv2", "OnClickLv3",
                            "OnEffectPreview", "OnDel", "OnSell", "OnDecomposeBtnClick", "OnReset", "OnClickSendGiftBtn",
                            "OnSlot", "OnMall", "OnOpenRenew", "UseItem", "OnSuitBtn", "OnActionBtn", "OnFashionBtn",
                            "OnRecharge", "OnSetSellCount", "OnClickStorageBoxBtn"),
                  hidden("OnMovePage").takes(Arg::Int)},
     .hooks = {hook("GetmLv1").answersField("mLv1"), hook("GetmLv2").answersField("mLv2"), hook("GetmLv3").answersField("mLv3"),
               "OnOK", "OnPutOn", "TakeOut"}},
    {.name = "GUIPetWardrobe", .script = nullptr},
    {.name = "AvtSkillEasyTouchEvent", .base = extends<AvtSkillEasyTouchEvent>(), .hooks = {hook("CheckCanUse").answers(true)}},
};

}  // namespace dance
