// Small controls that several screens share. What they do is up to their scripts.
#include "engine/routine.h"
#include "foundation/text/date_time.h"
#include "luahost/script_class.h"
#include "ui/input/ui_input.h"
#include "ui/input/ui_input_crtl.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/lists/recycled/draggable_loop_panel.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/motion/tweens/color_tweens.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "widgets/controls/value_slider.h"
#include "widgets/sprites/sliced_sprite.h"

namespace dance {
namespace {

// Ties the year, month and day inputs to script handlers. Start gives each input a focus watch,
// and each watch passes the control, the focus state and the text to the handler that was looked
// up by name. Those handlers are declared in the BirthdayCtrl entry of the table below, so the
// names there and in Start must agree.
class BirthdayCtrl : public LuaBehaviour {
  CLASS(BirthdayCtrl, LuaBehaviour)
 public:
  // The watches are set before the base class starts, so they are already in place for whatever
  // happens during that start.
  void Start() override {
    HOTFIX(Start);
    listen(txtYear, "OnFocusYear");
    listen(txtMonth, "OnFocusMonth");
    listen(txtDay, "OnFocusDay");
    Super::Start();
  }

 private:
  /// A field reports its focus through a callback with two values, as a message carries only one.
  void listen(UIInput* field, const char* handler) {
    // An input that the scene leaves unset is skipped, and the other two still work.
    if (!field) return;
    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    // The result is used without a test, so the name must be one that the class info knows.
    const Member* method = classInfo().find(handler);
    vm::pushFunction(L, *method, method->call);
    // The function just pushed is on top of the stack, at index -1. The reference is taken from
    // there, and the lambda below keeps its own copy for use after this method has returned.
    const LuaFunctionRef call(L, -1);
    // Captures a handle instead of the bare pointer, so a focus change after the control is gone
    // is ignored. The control is passed first and takes the place of self in the handler.
    field->focusWatch = [screen = Handle<BirthdayCtrl>(this), call](bool focus, const std::u16string& text) {
      if (screen) call(screen, focus, text);
    };
  }

  static constexpr int Default_Min_Year = 1900, Default_Min_Month = 1, default_Max_Month = 12;
  Handle<UIInput> txtYear, txtMonth, txtDay;
};
MemberList BirthdayCtrl::members() {
  return {HIDDEN(Start), BASE_CALL(Start), HIDDEN_FIELD(Default_Min_Year), HIDDEN_FIELD(Default_Min_Month),
          HIDDEN_FIELD(default_Max_Month), DESIGNED_FIELD(txtYear), DESIGNED_FIELD(txtMonth), DESIGNED_FIELD(txtDay)};
}

// Describes the small controls to the script host, mostly as fields with starting values. Those
// values also set the type: 30.f makes moveSpeedPixel a float, whereas the plain 0 of padding is
// an int. Empty handles and function references are places to be filled later. Some handlers reach
// a script function of another name: OnSubmitMonth calls SubmitMonth, and OnPress of
// BirthdayCtrlPressWidget calls OnHide. That OnPress takes a bool but passes nothing, so OnHide is
// not told whether the press began or ended. Odd spellings such as functonName are part of the
// names and must match wherever they are used.
const ScriptClass controlScreens[] = {
    {.name = "BirthdayCtrl",
     .base = extends<BirthdayCtrl>(),
     .fields = {hidden("m_curBirthday", DateTime()), hidden("m_ConstellationSpr", Handle<SlicedSprite>()),
                hidden("m_isChanged", false)},
     .handlers = {on("OnSubmitYear").takes(Arg::Text), on("OnSubmitMonth").takes(Arg::Text).calls("SubmitMonth"),
                  on("OnSubmitDay").takes(Arg::Text), hidden("OnFocusYear").takes(Arg::Bool, Arg::Text),
                  hidden("OnFocusMonth").takes(Arg::Bool, Arg::Text), hidden("OnFocusDay").takes(Arg::Bool, Arg::Text)}},
    {.name = "BirthdayCtrlPressWidget",
     .fields = {{"target", Handle<SceneObject>()}, {"functonName", ""}},
     .handlers = {hidden("OnPress").takes(Arg::Bool).passesNothing().calls("OnHide")}},
    {.name = "UIInputCrtlEvent",
     .fields = {{"mAdd", false}, {"mInputCrtl", Handle<UIInputCrtl>()}},
     .handlers = {hidden("OnPress").takes(Arg::Bool)}},
    {.name = "UIMoveDragPanelContents",
     .fields = {{"mPanel", Handle<UIDraggablePanel>()}, {"mLoopPanel", Handle<DraggableLoopPanel>()}, {"mOffset", Vector3()}},
     .handlers = {hidden("OnClick")}},
    {.name = "RedPacketEffectCtrl",
     .fields = {hidden("btnPosition", Handle<TweenPosition>()), hidden("tipColor", Handle<TweenColor>()),
                hidden("vOrigBtnPosition", Vector3()), hidden("cOrigTipColor", Color())},
     .handlers = {hidden("Hide")}},
    {.name = "PresentEffectCtrl", .base = extends<LuaBehaviourUpdate>(), .handlers = {hidden("Hide")}},
    {.name = "PopMenuHandle",
     .fields = {{"popPanel", Handle<TweenScale>()}, {"popAnimation", Handle<UIAnimation>()}, {"popBtn", Handle<Transform>()}}},
    {.name = "BtnTimeCount", .fields = {{"m_lblTimeCount", Handle<UILabel>()}}},
    {.name = "RecordTimeCounter",
     .fields = {hidden("sliderTime", Handle<ValueSlider>()), hidden("objRecordTip", Handle<SceneObject>()),
                hidden("objCancelTip", Handle<SceneObject>())}},
    {.name = "ScrollTextCtrl",
     .fields = {{"onScrollEndCallBack", LuaFunctionRef()}, {"breakWhenAddText", false}, {"moveSpeedPixel", 30.f}}},
    {.name = "MoveInTwoObj",
     .fields = {{"fromObj", Handle<SceneObject>()},
                {"targetObj", Handle<SceneObject>()},
                {"speed", 8.f},
                {"p_angle", 42.f},
                {"p_up", 45.f},
                {"targetDistance", 0.f},
                {"onConditionAttain", LuaFunctionRef()},
                hidden("distanceToTarget", 0.f),
                hidden("move", true),
                hidden("callback", LuaFunctionRef()),
                hidden("moveCor", Shared<Routine>())}},
    {.name = "SizeLimit",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"localSize", Vector3(1, 1, 1)}, hidden("trans", Handle<Transform>())}},
    {.name = "ParticleSystemScaler", .fields = {{"Scale", 1.f}}},
    {.name = "AutoSetCtrlPosByTouchKeyboard", .fields = {{"padding", 0}, {"targetObj", Handle<SceneObject>()}}},
};

}  // namespace
}  // namespace dance
