#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

TEST(LerpUtility, GoesAlongLinesAndCurves) {
  const std::pair<const char*, const char*> cases[] = {
      {"L.LerpWithoutClamp(0.0, 10.0, 1.5)", "15.0"},
      {"L.LerpWithoutClamp(0, 10, 0.35)", "3"},
      {"L.LerpWithoutClamp(10, 0, 0.35)", "6"},
      {"L.LerpWithoutClamp(-2000000000, 2000000000, 3)", "2147483647"},
      {"L.LerpWithoutClamp(Vector3(0, 1, 2), Vector3(2, 1, 0), 2).x", "4.0"},
      {"L.LerpWithoutClamp(Color(0, 0, 0, 0), Color(1, 1, 1, 1), 0.5).a", "0.5"},
      {"L.EvaluateCurrentCurve(0.25, 0)", "0.25"},
      {"L.EvaluateCurrentCurve(0.5, 1) > 0.6", "true"},
      {"L.EvaluateCurrentCurve(1, 1)", "1.0"},
      {"L.EvaluateCurrentCurve(0.5, 2)", "0.5"},
      {"L.EvaluateCurrentCurve(0.25, 3, L.LinearCurve)", "0.25"},
      {"L.EvaluateCurrentCurve(0.25, 3, nil)", "0.0"},
      {"L.EvaluateCurrentCurve(0.25, 4)", "0.0"},
  };
  for (auto& [code, want] : cases) EXPECT_EQ(lua("local L = LerpUtility return " + std::string(code)), want) << code;
}

TEST(TransformEx, ReadsLocalAndWorldValues) {
  SceneObject& parent = SceneObject::create("Parent");
  parent.get_transform()->set_localPosition({1, 0, 0});
  parent.get_transform()->set_localEulerAngles({0, 90, 0});
  SceneObject& child = SceneObject::create("Child", &parent);
  child.get_transform()->set_localPosition({2, 0, 0});
  setGlobal("at", child.get_transform());
  EXPECT_EQ(lua("local T, seven = TransformEx, Vector3(7, 7, 7)"
                " return T.GetPosition(at, true).x, T.GetPosition(at, false).z < -1.9, T.GetRotation(at, true).y,"
                " T.GetScale(at, seven).x, T.GetScale(nil, seven).x, T.GetPosition(nil, true, Vector3(5, 0, 0)).x,"
                " math.floor(T.GetRotation(at, false, Vector3(0, 0, 0)).y + 0.5), pcall(T.GetScale, nil)"),
            "2.0 true 0.0 1.0 7.0 5.0 90 false there is no Transform");
  Engine::clear();
}

}  // namespace
}  // namespace dance
