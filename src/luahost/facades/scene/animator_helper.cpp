/*
 * Builds the table of animator functions that scripts call by name. An entry ties a name to one
 * operation of the animator and one fixed list of argument types, and the generated run function
 * gives a replacement in the slot of that name the first chance before it forwards the call.
 * Operations on states and parameters mostly come in pairs, one taking a number and one taking a
 * name. The clip queries also come in a version that fills a list supplied by the script, through
 * fill, instead of returning one.
 */
#include "luahost/facades/scene/animator_helper.h"

#include "engine/animation/animator.h"

namespace dance {

namespace {

using Clips = Shared<List<Shared<AnimatorClipInfo>>>;

/// A member that passes its arguments on to an operation of the animator.
template <Name name, auto Operation, class Takes>
struct Form;
// The function type only carries the argument types. Its void isn't the result type, which R
// deduces from what Operation returns for these arguments.
template <Name name, auto Operation, class... A>
struct Form<name, Operation, void(A...)> {
  using R = std::invoke_result_t<decltype(Operation), Animator&, A&...>;
  // The arguments are passed on as lvalues, which is why R is deduced from A&. Without an animator
  // the result is R(), such as 0, false or null, and this expression is also valid when R is void.
  static R run(Animator* animator, A... a) {
    REPLACED_((slot<AnimatorHelper, name>), R, nullptr, animator, a...);
    return animator ? Operation(*animator, a...) : R();
  }
};

/// Fills the script's list, which is either one of the host's or a table.
void fill(const Any& list, const Clips& clips) {
  // A host list gets its whole contents replaced in place, so whoever holds the list sees the new
  // clips. A value that is neither such a list nor a table is left alone without an error.
  if (auto* const known = list.object<List<Shared<AnimatorClipInfo>>>()) {
    known->items = clips->items;
  } else if (auto* const given = list.exactly<LuaTableRef>()) {
    LuaTableRef table = *given;
    // Surplus entries go first, from the end down, so that the table never has a hole in the
    // middle. With 5 old entries and 2 clips, this clears 5, 4 and 3.
    for (int i = table.Length(); i > clips->get_Count(); --i) table.Set(i, Any());
    // Lua counts from 1 and the host's list from 0, so clip 0 goes to entry 1.
    for (int i = 0; i < clips->get_Count(); ++i) table.Set(i + 1, clips->get_Item(i));
  }
}
void currentClips(Animator& animator, int layer, const Any& clips) { fill(clips, animator.GetCurrentAnimatorClipInfo(layer)); }
void nextClips(Animator& animator, int layer, const Any& clips) { fill(clips, animator.GetNextAnimatorClipInfo(layer)); }

using StateName = std::string;
using Target = AvatarTarget;
using Weights = MatchTargetWeightMask;
// Default layer of the Play and PlayInFixedTime forms that take both a layer and a time. A script
// can thus call Play4 with the state alone.
constexpr int anyLayer = -1;

}  // namespace

/// FORM(name, operation, void(types), default values of the last arguments)
#define FORM(name, operation, takes, ...)                                                                                      \
  thunks::method<&Form<#name, [](Animator & animator, auto&... a) { return animator.operation(a...); }, takes>::run,           \
                 DEFAULTS_(__VA_ARGS__)>(#name, true, SLOT_(#name))
/// Two forms: `name` takes the number of a state or parameter, `numbered` (such as CrossFade1) takes its name.
#define FORMS(name, numbered, operation, ...) \
  FORM(name, operation, void(int __VA_OPT__(, ) __VA_ARGS__)), FORM(numbered, operation, void(StateName __VA_OPT__(, ) __VA_ARGS__))

// The two types are the layer and the script's list. These forms return nothing, as the clips come
// back through the list.
#define FILL(name, operation) thunks::method<&Form<#name, &operation, void(int, Any)>::run>(#name, true, SLOT_(#name))

// Defaults belong to the last arguments. SetLookAtWeight4 takes five floats and has four defaults,
// so only the first must be given. In the paired forms the even suffix, or none, takes a number
// and the odd one a name.
FACADE(AnimatorHelper) {
  return {
      FORMS(CrossFade, CrossFade1, CrossFade, float),
      FORMS(CrossFade2, CrossFade3, CrossFade, float, int),
      FORMS(CrossFade4, CrossFade5, CrossFade, float, int, float),
      FORMS(CrossFadeInFixedTime, CrossFadeInFixedTime1, CrossFadeInFixedTime, float),
      FORMS(CrossFadeInFixedTime2, CrossFadeInFixedTime3, CrossFadeInFixedTime, float, int),
      FORMS(CrossFadeInFixedTime4, CrossFadeInFixedTime5, CrossFadeInFixedTime, float, int, float),
      FORMS(Play, Play1, Play),
      FORMS(Play2, Play3, Play, int),
      FORM(Play4, Play, void(int, int, float), anyLayer, Animator::goOn),
      FORM(Play5, Play, void(StateName, int, float), anyLayer, Animator::goOn),
      FORMS(PlayInFixedTime, PlayInFixedTime1, PlayInFixedTime),
      FORMS(PlayInFixedTime2, PlayInFixedTime3, PlayInFixedTime, int),
      FORM(PlayInFixedTime4, PlayInFixedTime, void(int, int, float), anyLayer, Animator::goOn),
      FORM(PlayInFixedTime5, PlayInFixedTime, void(StateName, int, float), anyLayer, Animator::goOn),

      FORMS(GetBool, GetBool1, GetBool),
      FORMS(GetFloat, GetFloat1, GetFloat),
      FORMS(GetInteger, GetInteger1, GetInteger),
      FORMS(IsParameterControlledByCurve, IsParameterControlledByCurve1, IsParameterControlledByCurve),
      FORMS(SetBool, SetBool1, SetBool, bool),
      FORMS(SetFloat, SetFloat1, SetFloat, float),
      FORMS(SetFloat2, SetFloat3, SetFloat, float, float, float),
      FORMS(SetInteger, SetInteger1, SetInteger, int),
      FORMS(SetTrigger, SetTrigger1, SetTrigger),
      FORMS(ResetTrigger, ResetTrigger1, ResetTrigger),

      FORM(GetCurrentAnimatorClipInfo, GetCurrentAnimatorClipInfo, void(int)),
      FORM(GetNextAnimatorClipInfo, GetNextAnimatorClipInfo, void(int)),
      FILL(GetCurrentAnimatorClipInfo1, currentClips),
      FILL(GetNextAnimatorClipInfo1, nextClips),

      FORM(MatchTarget, MatchTarget, void(Vector3, Quaternion, Target, Weights, float)),
      FORM(MatchTarget1, MatchTarget, void(Vector3, Quaternion, Target, Weights, float, float), 1.f),
      FORM(MatchTarget2, MatchTarget, void(Vector3, Quaternion, Target, Weights, float, float, bool), 1.f, true),
      FORM(InterruptMatchTarget, InterruptMatchTarget, void()),
      FORM(InterruptMatchTarget1, InterruptMatchTarget, void(bool), true),
      FORM(SetLookAtWeight, SetLookAtWeight, void(float)),
      FORM(SetLookAtWeight1, SetLookAtWeight, void(float, float)),
      FORM(SetLookAtWeight2, SetLookAtWeight, void(float, float, float)),
      FORM(SetLookAtWeight3, SetLookAtWeight, void(float, float, float, float)),
      FORM(SetLookAtWeight4, SetLookAtWeight, void(float, float, float, float, float), 0.f, 1.f, 0.f, 0.5f),
  };
}

}  // namespace dance
