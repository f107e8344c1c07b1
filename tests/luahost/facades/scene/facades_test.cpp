// What scripts do with scene objects through plain numbers.
#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

class SceneFacades : public testing::Test {
 protected:
  void SetUp() override {
    vm::close();
    auto& a = SceneObject::create("A");
    auto& b = SceneObject::create("B", &a);
    auto& gone = SceneObject::create("Gone");
    setGlobal("a", &a);
    setGlobal("b", &b);
    setGlobal("gone", &gone);
    SceneObject::destroyAtOnce(&gone);
    lua("T, O = LuaTransformUtility, LuaGameObjectUtility\n"
        "function near(...) local t = {} for i, v in ipairs({...}) do t[i] = string.format('%.3f', v):gsub('^%-(0%.0+)$', '%1') end return table.concat(t, ' ') end");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
};

TEST_F(SceneFacades, TransformsAsNumbers) {
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return O.IsNull(nil), O.IsNull(gone), O.IsNull(a), O.Equality(a, a), O.Equality(nil, gone), O.Equality(a, b)", "1 1 0 1 1 0"},
      {"return O.GetWorldRotation(a)", "0.0 0.0 0.0 1.0"},
      {"O.SetLocalPosition(a, 1, 2, 3) O.SetLocalPosition(b, 0, 0, 5) return T.GetWorldPosition(b.transform)", "1.0 2.0 8.0"},
      {"O.SetWorldEulerAngles(a, 0, 90, 0) return near(O.GetWorldPosition(b))", "6.000 2.000 3.000"},
      {"return near(O.Forward(a)), near(O.Right(a)), near(O.Up(b))", "1.000 0.000 0.000 0.000 0.000 -1.000 0.000 1.000 0.000"},
      {"O.Translate2(a, 1, 0, 0, 0) O.Translate1(a, 1, 0, 0) return near(O.GetWorldPosition(a))", "2.000 2.000 2.000"},
      {"O.Translate3(b, 0, 0, 1, a.transform) O.Translate3(b, 0, 1, 0, nil) return near(O.GetLocalPosition(b))", "0.000 1.000 6.000"},
      {"O.SetLocalScale(a, 2, 3, 4) return near(O.LossyScale(a)), O.LossyScale_y(a) == select(2, O.LossyScale(a))", "2.000 3.000 4.000 true"},
      {"return near(O.InverseTransformPoint(b, O.TransformPoint(b, 1, 2, 3))), near(T.InverseTransformVector(b.transform, T.TransformVector(b.transform, 1, 2, 3)))",
       "1.000 2.000 3.000 1.000 2.000 3.000"},
      {"return near(O.TransformDirection(a, 0, 0, 7))", "7.000 0.000 0.000"},
      {"O.SetLocalScale(a, 1, 1, 1) local x, y, z = O.GetWorldPosition(b) T.SetParent(b.transform, nil) return near(O.GetWorldPosition(b)) == near(x, y, z), b.transform.parent",
       "true nil"},
      {"O.SetWorldPosition(b, 0, 0, 0) O.LookAt1(b, 5, 0, 0) return near(O.GetWorldEulerAngles(b)), near(T.GetLocalEulerAnglesY(b.transform))", "0.000 90.000 0.000 90.000"},
      {"O.Rotate3(b, 0, 1, 0, 90) return near(O.GetWorldEulerAngles(b))", "0.000 180.000 0.000"},
      {"O.Rotate1(b, 0, 90, 0) O.Rotate2(b, 0, 0, 90, 0) return near(O.Right(b))", "0.000 0.000 1.000"},
      {"O.SetWorldPosition(b, 2, 0, 0) O.RotateAround(b, 1, 0, 0, 0, 1, 0, 180) return near(O.GetWorldPosition(b))", "0.000 0.000 0.000"},
      {"T.SetForward(b.transform, 0, -3, 0) return near(O.Forward(b))", "0.000 -1.000 0.000"},
      {"return pcall(O.GetWorldPosition, nil)", "false there is no SceneObject"},
      {"return pcall(O.GetWorldPosition, gone)", "false there is no SceneObject"},
      {"return pcall(T.GetWorldPosition, a)", "false Transform expected, got SceneObject"},
      {"O.SetLocalPosition(a, 4) return O.GetLocalPosition(a)", "4.0 0.0 0.0"},  // a missing number reads as 0
      {"return O() ~= nil, T().GetWorldPosition == T.GetWorldPosition", "true true"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

TEST_F(SceneFacades, ReplacementsGetAndGiveNumbers) {
  lua("Host.replace(O, 'GetWorldPosition', function(go, extra) return go == a and 5 or 6, 7, extra end)"
      "Host.replace(O, 'SetLocalPosition', function(go, x, y, z) seen = tostring(go) .. x .. y .. z end)");
  EXPECT_EQ(lua("O.SetLocalPosition(nil, 1, 2) return seen, O.GetWorldPosition(a)"), "nil1.02.00.0 5.0 7.0 0.0");
  EXPECT_EQ(lua("return near(T.GetWorldPosition(a.transform))"), "0.000 0.000 0.000");
}

}  // namespace
}  // namespace dance
