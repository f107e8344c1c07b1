// Lets scripts start tweens with plain numbers: TweenPositionBegin1 and so on are the forms of TweenPosition.Begin in their
// order, with each vector, rotation and colour split into its numbers.
#include "engine/animation/motion.h"
#include "luahost/facades/scene/flat.h"
#include "ui/motion/tweens/color_tweens.h"
#include "ui/motion/tweens/numbered_forms.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {

FLAT_CLASS(LuaTweenUtility);

namespace {

struct Flat {
  template <Name text>
  static constexpr const char* lasting = text.text;  // exists as long as the program runs
  template <auto Form, Name name>
  static Member member() {
    return flat::member<LuaTweenUtility, Form, name>(lasting<name>);
  }
  template <auto Form>
  static constexpr int arguments = []<class R, class... A>(R (*)(A...)) {
    return (int(flat::Numbers<A> ? sizeof(A) / sizeof(float) : 1) + ...);
  }(Form);
};

void turnTo(SceneObject& object, Vector3 eulerAngles, float seconds) {
  startMotion(object, Motion::Turn, eulerAngles, seconds);
}

}  // namespace

FACADE(LuaTweenUtility) {
  MemberList all{CONSTRUCTOR(), FLAT(TweenRotateTo1, turnTo)};
  addNumbered<TweenPosition, "TweenPositionBegin", Flat, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10>(all);
  addNumbered<TweenRotation, "TweenRotationBegin", Flat, 1, 2, 3, 4, 5, 6, 7>(all);
  addNumbered<TweenScale, "TweenScaleBegin", Flat, 1, 2, 3, 4, 5, 6, 7, 8, 9>(all);
  addNumbered<TweenColor, "TweenColorBegin", Flat, 1, 2, 3, 4, 4>(all);
  return all;
}

}  // namespace dance
