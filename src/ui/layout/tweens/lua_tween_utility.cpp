// Scripts start tweens with plain numbers: TweenPositionBegin1 and so on are the forms of TweenPosition.Begin
// in their order, with each vector, rotation and colour taken apart.
#include "engine/animation/motion.h"
#include "luahost/facades/scene/flat.h"
#include "ui/layout/tweens/color_tweens.h"
#include "ui/layout/tweens/transform_tweens.h"

namespace dance {

FLAT_CLASS(LuaTweenUtility);

namespace {

template <Name text, int number>
consteval auto numbered() {
  constexpr int length = sizeof text.text - 1, digits = number < 10 ? 1 : 2;
  char all[length + digits + 1] = {};
  std::copy_n(text.text, length, all);
  for (int i = digits, rest = number; i > 0; rest /= 10) all[length + --i] = char('0' + rest % 10);
  return Name(all);
}
template <Name text>
constexpr const char* lasting = text.text;  // as long as the program

/// Forms that share a name are told apart by how many arguments the script gives.
template <auto Form>
int fitCount(lua_State* L, int first) {
  constexpr int count = []<class R, class... A>(R (*)(A...)) {
    return (int(flat::Numbers<A> ? sizeof(A) / sizeof(float) : 1) + ...);
  }(Form);
  return lua_gettop(L) - first + 1 == count;
}

template <class Tween, Name text, int... number>
void add(MemberList& all) {
  constexpr auto shared = [](int one) { return ((one == number) + ...) > 1; };
  [&]<std::size_t... row>(std::index_sequence<row...>) {
    const auto member = [&]<auto Form, int n>() {
      constexpr Name name = numbered<text, n>();
      all.push_back(flat::member<LuaTweenUtility, Form, name>(lasting<name>));
      if constexpr (shared(n)) all.back().fit = &fitCount<Form>;
    };
    (member.template operator()<Tween::template form<row>, number>(), ...);
  }
  (std::make_index_sequence<sizeof...(number)>());
}

void turnTo(SceneObject& object, Vector3 eulerAngles, float seconds) {
  startMotion(object, Motion::Turn, eulerAngles, seconds);
}

}  // namespace

FACADE(LuaTweenUtility) {
  MemberList all{CONSTRUCTOR(), FLAT(TweenRotateTo1, turnTo)};
  add<TweenPosition, "TweenPositionBegin", 1, 2, 3, 4, 5, 6, 7, 8, 9, 10>(all);
  add<TweenRotation, "TweenRotationBegin", 1, 2, 3, 4, 5, 6, 7>(all);
  add<TweenScale, "TweenScaleBegin", 1, 2, 3, 4, 5, 6, 7, 8, 9>(all);
  add<TweenColor, "TweenColorBegin", 1, 2, 3, 4, 4>(all);
  return all;
}

}  // namespace dance
