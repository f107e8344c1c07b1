#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

class AnimatorHelpers : public testing::Test {
 protected:
  void SetUp() override {
    animator.controller = make<OverrideController>();
    for (const char* name : {"walk", "run"}) {
      auto clip = make<AnimationClip>();
      clip->name = name;
      animator.controller->clips.push_back(clip);
      auto parameter = make<AnimatorParameter>();
      parameter->name = name;
      parameter->value = 3;
      animator.controller->parameters.push_back(parameter);
    }
    setGlobal("animator", &animator);
    setGlobal("run", hashOfName("run"));
  }
  void TearDown() override { Engine::clear(); }
  Animator& animator = SceneObject::create("Figure").add<Animator>();
};

TEST_F(AnimatorHelpers, HandEachFormToTheAnimator) {
  const std::pair<const char*, const char*> cases[] = {
      {"A.Play(animator, run) return A.GetCurrentAnimatorClipInfo(animator, 0)[0].clip.name", "run"},
      {"A.Play1(animator, 'walk') return A.GetCurrentAnimatorClipInfo(animator, 0)[0].clip.name", "walk"},
      {"A.CrossFadeInFixedTime3(animator, 'run', 2, 0) return A.GetNextAnimatorClipInfo(animator, 0)[0].clip.name", "run"},
      {"A.Play4(animator, run) return #A.GetNextAnimatorClipInfo(animator, 0)", "0"},
      {"local l = {1, 2} A.GetCurrentAnimatorClipInfo1(animator, 0, l) return #l, l[1].weight", "1 1.0"},
      {"A.SetInteger1(animator, 'run', 5) return A.GetInteger(animator, run), A.GetFloat1(animator, 'run')", "5 5.0"},
      {"A.SetFloat3(animator, 'run', 9, 0, 1) return A.GetFloat(animator, run)", "9.0"},
      {"A.ResetTrigger(animator, run) "
       "local no = A.GetBool(animator, run) A.SetTrigger(animator, run) return no, A.GetBool(animator, run)", "false true"},
      {"return A.GetFloat(nil, 1), A.GetBool1(nil, 'a'), A.GetCurrentAnimatorClipInfo(nil, 0)", "0.0 false nil"},
      {"local l = {1, 2} A.GetNextAnimatorClipInfo1(nil, 0, l) return #l", "2"},
  };
  for (auto& [code, want] : cases) EXPECT_EQ(lua("local A = AnimatorHelper " + std::string(code)), want) << code;
}

TEST_F(AnimatorHelpers, LeaveOutArgumentsThatHaveDefaults) {
  EXPECT_EQ(lua("local got Host.replace(AnimatorHelper, 'Play4', function(...) got = table.concat({select(2, ...)}, ' ') end)"
                " AnimatorHelper.Play4(animator, 7) Host.replace(AnimatorHelper, 'Play4', nil) return got"), "7 -1 -inf");
}

}  // namespace
}  // namespace dance
