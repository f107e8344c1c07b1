// Widgets that show players and their tags. Their scripts load the avatars.
#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"
#include "ui/textures/ui_texture.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

// The native base of the script class with the same name in the table below. It adds nothing but
// the number of players, which the table needs when it sizes the lists.
class PlayerAvatarBodyDoubleCtrl : public LuaBehaviourUpdate {
  CLASS(PlayerAvatarBodyDoubleCtrl, LuaBehaviourUpdate)
 public:
  // DownloadingRoot and DownloadingTips get this many empty handles each, so scripts can fill
  // entries 0 and 1 without adding them first. The two lists stay equally long because both use
  // this number.
  static constexpr int PLAYER_COUNT = 2;
};
MemberList PlayerAvatarBodyDoubleCtrl::members() { return {FIELD(PLAYER_COUNT)}; }

/// Keeps a dancer's head at its own scale, or all heads at a common one, whatever the dancer's moves do to it.
class HeadBoneScale : public Component {
  CLASS(HeadBoneScale, Component)
 public:
  HeadBoneScale() { HOTFIX_NEW(); }
  float ScaleValue = 1;
  // Shows from the next LateUpdate on. While the common scale is in use, the value is kept but has
  // no effect.
  void SetScaleValue(float fValue) { HOTFIX(SetScaleValue, fValue); ScaleValue = fValue; }
  // Switches every head to the common scale. No method here switches back, and passing 1 doesn't
  // do so either: a head whose ScaleValue is 1.2 is then shown at 1.
  static void SetGlobalScale(float fScale) {
    HOTFIX_STATIC(SetGlobalScale, fScale);
    m_bUseGlobalScale = true;
    m_fGlobalScaleValue = fScale;
  }
  void Awake() override { HOTFIX(Awake); m_CachedTransform = get_transform(); }
  // The scale is written again in each frame, after the moves have been applied. Written once, or
  // earlier in the frame, it would be lost to the animation.
  void LateUpdate() override {
    HOTFIX(LateUpdate);
    // The common scale replaces a head's own and isn't multiplied with it: 0.8 for all and 1.2 for
    // this head give 0.8.
    const float scale = m_bUseGlobalScale ? m_fGlobalScaleValue : ScaleValue;
    // This is the local scale, so whatever scales the bones above the head still counts. The
    // handle is empty until Awake has run.
    if (m_CachedTransform) m_CachedTransform->set_localScale({scale, scale, scale});
  }

 private:
  Handle<Transform> m_CachedTransform;
  // Shared by all instances, so a dancer who appears after SetGlobalScale gets the common scale
  // too.
  inline static bool m_bUseGlobalScale = false;
  inline static float m_fGlobalScaleValue = 1;
};
MEMBERS(HeadBoneScale) {
  return {FIELD(ScaleValue), METHOD(SetScaleValue), METHOD(SetGlobalScale), HIDDEN(Awake), HIDDEN(LateUpdate),
          HIDDEN_FIELD(m_CachedTransform), HIDDEN_FIELD(m_bUseGlobalScale), HIDDEN_FIELD(m_fGlobalScaleValue),
          HOST_CONSTRUCTOR};
}

/// Scripts replace both methods.
class BodyPartSlider : public Component {
  CLASS(BodyPartSlider, Component)
 public:
  BodyPartSlider() { HOTFIX_NEW(); }
  // Does nothing by itself, but has to stay, as it is the place where a script's replacement is
  // called.
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }
};
MEMBERS(BodyPartSlider) { return {HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR}; }

// A field's default also carries its type. That is why charId starts as std::int64_t(0), as a
// plain 0 would be an int, and why the widgets are typed empty handles. The entry
// PlayerAvatarBodyDoubleCtrl extends the native class above, while most others have no native code
// here.
const ScriptClass playerScreens[] = {
    {"UI3DPlayerCamera"},
    {.name = "AutoGetCameraRender", .base = extends<LuaBehaviourUpdate>()},
    {.name = "PlayerAvatarBodyCtrl",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"waitLoading", Handle<SceneObject>()},
                {"avtParent", Handle<SceneObject>()},
                {"DownloadingRoot", Handle<SceneObject>()},
                {"PlayerTexture", Handle<UITexture>()},
                {"PlayerTexturePos", Vector3()},
                {"UseCustomPosAndScale", false},
                {"DownloadingTips", Handle<UILabel>()}},
     .hooks = {"UpdateAvtRelaxActionGroup"}},
    {.name = "PlayerAvatarBodyDoubleCtrl",
     .base = extends<PlayerAvatarBodyDoubleCtrl>(),
     .fields = {{"DownloadingRoot", std::vector<Handle<SceneObject>>(PlayerAvatarBodyDoubleCtrl::PLAYER_COUNT)},
                {"DownloadingTips", std::vector<Handle<UILabel>>(PlayerAvatarBodyDoubleCtrl::PLAYER_COUNT)},
                hidden("m_Is3DPlayer", false)}},
    {.name = "PetAvatarBodyCtrl",
     .fields = {{"waitLoading", Handle<SceneObject>()}, {"avtParent", Handle<SceneObject>()}, {"UseCustomPosAndScale", false}}},
    {.name = "PlayerBodyTouchCtrl",
     .fields = {{"bodyPartId", 0},
                {"touchPartId", 0},
                {"isDragTouch", false},
                {"dragTimeOut", false},
                {"isPress", false},
                {"is3DTouch", false}}},
    {.name = "PlayerBaseInfoSummay",
     .fields = {hidden("charId", std::int64_t(0)), hidden("txtName", Handle<UILabel>()),
                hidden("texHeadIcon", Handle<UITexture>())}},
    {.name = "PlayerTagSummary",
     .fields = {hidden("txtTitle", Handle<UILabel>()), hidden("spBackGround", Handle<Sprite>()), hidden("nTag", 0)},
     .handlers = {hidden("OnClick")}},
    {.name = "PlayerTagTypeSummary",
     .fields = {{"type", 0}, hidden("txtName", Handle<UILabel>()), hidden("spBack", Handle<Sprite>())},
     .handlers = {"OnClick"}},
    {.name = "PlayerTagSelectPanel", .fields = {{"linePerPage", 4}}},
};

}  // namespace
}  // namespace dance
