/*
 * Checks four small scene components by attaching them to objects and, where they work over time,
 * running single frames with a fixed delta. AroundRotate and ParticleTextureAnim are used
 * directly, while GoCtrlListEditor and TransformLocker are found by name in the ClassRegistry and
 * driven from Lua.
 */
#include "engine/drawing/renderer.h"
#include "engine/engine.h"
#include "foundation/scene/around_rotate.h"
#include "foundation/scene/particle_texture_anim.h"
#include "script.h"

namespace dance {
namespace {

class SmallComponents : public testing::Test {
 protected:
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  SceneObject& object = SceneObject::create("A");
};

TEST_F(SmallComponents, FramesOfASheet) {
  object.add<MeshRenderer>().set_material(make<Material>());
  auto& sheet = object.add<ParticleTextureAnim>();
  sheet.xCount = 4, sheet.yCount = 2, sheet.maxCount = 8;
  Engine::runFrame(0.01);
  // With 4 columns and 2 rows, index 5 is column 1 of row 1: x is 1/4, and y is -(1 + 1)/2 = -1.
  // Index 13 wraps round at 8 to the same frame.
  for (const int index : {5, 13}) {
    sheet.SetTextureIndex(index);
    EXPECT_EQ(object.component<MeshRenderer>()->get_material()->offset, Vector2(0.25f, -1)) << index;
  }
  EXPECT_EQ(object.component<MeshRenderer>()->get_material()->scale, Vector2(0.25f, 0.5f));
}

TEST_F(SmallComponents, RotateOnTheSpotAndAroundAnother) {
  object.add<AroundRotate>().rotateSpeed = 900;
  auto& moon = SceneObject::create("Moon");
  moon.get_transform()->set_position({10, 0, 0});
  auto& orbit = moon.add<AroundRotate>();
  orbit.rotateSpeed = 900, orbit.axis = object.get_transform();
  // 900 degrees a second make 90 in a tenth of a second. Without an axis an object turns on the
  // spot; the moon swings around the other object, from x = 10 to z = -10.
  Engine::runFrame(0.1);
  EXPECT_NEAR(object.get_transform()->get_localEulerAngles().y, 90, 0.01);
  EXPECT_NEAR(moon.get_transform()->get_position().x, 0, 0.01);
  EXPECT_NEAR(moon.get_transform()->get_position().z, -10, 0.01);
}

TEST_F(SmallComponents, ListsShowWhatIsAsked) {
  for (const char* name : {"a", "b", "c"}) setGlobal(name, &SceneObject::create(name));
  setGlobal("part", object.add(*ClassRegistry::find("GoCtrlListEditor")));
  lua(R"(part.GoLst = {a, b} list = part:GetGoCtrlList()
    function shown() local all = '' for _, each in ipairs{a, b, c} do all = all .. (each.activeSelf and '+' or '-') end return all end)");
  // The cases build on each other, so their order matters. SetActive switches off the list's other
  // members and leaves c alone until it has been added. Later the list is a, b, c, a, a: Remove(a)
  // takes the first a, Remove(0) takes b, and 9 and -1 do nothing, which leaves c, a, a with a at
  // index 1. GoLst follows each change, as its count shows.
  const struct {
    const char *code, *result;
  } cases[] = {
      {"list:SetActive(1) return shown()", "-++"},
      {"list:SetActive(a) return shown()", "+-+"},
      {"list:SetActive(c) return shown()", "--+"},
      {"list:SetAllActive(true) list:SetActive(-1) return shown()", "--+"},
      {"list:Add(c) list:AddNotContains(c) return list.Count, part.GoLst.Count, list:FindLast() == c", "3 3 true"},
      {"list:AddRange{a, a} list:Remove(a) list:Remove(0) list:Remove(9) list:Remove(-1) return list.Count, list:FindIndex(a)", "3 1"},
      {"return list:FindGo(3), list:FindGo(-1), list:Contains(b)", "nil nil false"},
      {"list:Init(nil) return list:FindLast(), part.GoLst.Count", "nil 0"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.result) << each.code;
}

TEST_F(SmallComponents, LockedTransformsStayWhereTheyAreTold) {
  object.get_transform()->set_localPosition({10, 0, 0});
  auto& held = SceneObject::create("Held", &object);
  setGlobal("part", held.add(*ClassRegistry::find("TransformLocker")));
  // Both places are locked, and the local one wins: 10 from the parent plus 1 gives x = 11, not 7.
  // The rotation is a quaternion with only y set, half a turn about the y axis.
  lua("part.lockLocalPositionInLateUpdate, part.lockPositionInLateUpdate, part.lockRotationInUpdate = true, true, true"
      " part:SetLocalPosition(1, 2, 3) part:SetPosition(7, 7, 7) part:SetRotation(0, 1, 0, 0)");
  Engine::runFrame(0.01);
  EXPECT_EQ(held.get_transform()->get_position(), Vector3(11, 2, 3)) << "the place below the parent counts";
  EXPECT_NEAR(held.get_transform()->get_eulerAngles().y, 180, 0.01);
  const auto moves = held.get_transform()->ownMoves();
  Engine::runFrame(0.01);
  EXPECT_EQ(held.get_transform()->ownMoves(), moves) << "what stands right is left alone";
}

}  // namespace
}  // namespace dance
