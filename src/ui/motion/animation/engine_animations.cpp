// The part of EngineEx that starts tweens by the number of their form (see tweens/numbered_forms.h), and plays tweens and
// animations that a designer has set up. UIPanelEx tells whether a panel shows something.
#include "engine/binding/operation.h"
#include "luahost/facades/engine_ex.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/motion/tweens/color_tweens.h"
#include "ui/motion/tweens/numbered_forms.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "widgets/panel.h"

namespace dance {

namespace {

// Has no state. It is the class in whose name the operations below are made, before the extension
// adds them to EngineEx.
struct EngineAnimations {
  using Self = EngineAnimations;
  static constexpr bool replaceable = true;
};

// Tells addNumbered how to turn a form into a member, and how many parameters the form has: a
// function that takes an object and a float counts as 2.
struct Plain {
  template <auto Form, Name name>
  static Member member() {
    return thunks::Operation<EngineAnimations, name, Form>::row(Form);
  }
  template <auto Form>
  static constexpr int arguments = []<class R, class... A>(R (*)(A...)) { return int(sizeof...(A)); }(Form);
};

/// Plays the tween. `function` is called at the end; anything but a function is ignored.
template <class Tween>
void play(Tween& tween, bool isshow, const Any& function) {
  const auto* told = function.exactly<LuaFunctionRef>();
  tween.Play(isshow, told ? UITweener::OnFinished(*told) : nullptr);
}
// UIAnimation::Play is overloaded, so each script name gets a function of its own that picks one
// overload by its parameter types.
void playWithSound(UIAnimation& animation, bool forward, int sound) { animation.Play(forward, sound); }
void playLater(UIAnimation& animation, bool forward, bool disappears, float delay) {
  animation.Play(forward, disappears, delay);
}
void playLaterFrom(UIAnimation& animation, bool forward, bool disappears, bool fromStart, float delay) {
  animation.Play(forward, disappears, fromStart, delay);
}
void playAsSetUp(UIAnimation& animation, bool forward) { animation.Play(forward); }

// Nothing refers to this object by name: its constructor does the work, during static
// initialisation.
const Extension ofEngine(classOf<EngineEx>(), [] {
  using Self = EngineAnimations;
  MemberList all{OPERATION(TweenPlay, &play<TweenPosition>),   OPERATION(TweenRotPlay, &play<TweenRotation>),
                 OPERATION(UIAnimationPlay, &playWithSound),   OPERATION(UIAnimationPlay1, &playLater),
                 OPERATION(UIAnimationPlay2, &playLaterFrom), OPERATION(UIAnimationPlay3, &playAsSetUp)};
  // Only the numbers listed here are passed on, so a new form of a tween needs its number added.
  addNumbered<TweenPosition, "TweenPositionBegin", Plain, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10>(all);
  addNumbered<TweenRotation, "TweenRotationBegin", Plain, 1, 2, 3, 4, 5, 6, 7>(all);
  addNumbered<TweenScale, "TweenScaleBegin", Plain, 1, 2, 3, 4, 5, 6, 7, 8, 9>(all);
  addNumbered<TweenColor, "TweenColorBegin", Plain, 1, 2, 3, 4, 4>(all);
  return all;
});

// Without clipping the answer is true before the widget is looked at, even if that is null. A null
// panel shows nothing.
bool showsWidget(Panel* panel, Widget* widget) {
  return panel && (panel->clipping == PanelClipping::None || panel->IsVisible(&present(widget)));
}
// Has no shortcut for a panel without clipping; IsVisible decides.
bool showsPoint(Panel* panel, Vector3 point) { return panel && panel->IsVisible(point); }

}  // namespace

struct UIPanelEx {
  CLASS(UIPanelEx, void)
};
// Scripts see only these two names; the class itself has no state.
FACADE(UIPanelEx) { return {OPERATION(IsUIWidgetInClipRange, &showsWidget), OPERATION(IsVector3InClipRange, &showsPoint)}; }

}  // namespace dance
