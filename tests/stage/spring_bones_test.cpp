// Hair that swings after its avatar and keeps out of its body.
#include "engine/drawing/camera.h"
#include "stage/actors/spring/swaylen.h"
#include "ui/script_side.h"

namespace dance {
namespace {

struct SpringBones : ScriptSide {
  Swaylen* hair = nullptr;
  std::vector<Transform*> bones;

  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    // The two fields of the class are set back by hand, because they belong to the class and not
    // to one hair, and would carry a former test's count and answer over. Adding 0 in at turns a
    // negative zero into a plain one, which would otherwise print as -0.00.
    lua(R"(H = Host
      package.preload['Lua.Loader.LuaClassMgr'] = function()
        local p = {IsLowPerformance1 = function() say('asked') if answer then return answer() end return slow or false end}
        LuaClassMgr = {GetPerformance = function() return p end}
      end
      H.replace(H.Swaylen, 'OnValidate')
      H.Swaylen.m_get_lua_LowPFrame, H.Swaylen.m_lua_isLowPerformance = 0, false
      function at(t) local p = t.position return ('%.2f,%.2f,%.2f'):format(p.x + 0, p.y + 0, p.z + 0) end)");
    // Lives until SetUp returns, so it covers the time in which the hair exists but has no root
    // and no joints yet.
    const Engine::Building all;
    auto* object = &SceneObject::create("avatar");
    setGlobal("avatar", object->get_transform());
    hair = &object->add<Swaylen>();
    setGlobal("hair", hair);
    // Three joints to the right, each a metre from the one before.
    for (const char* name : {"one", "two", "three"}) {
      object = &SceneObject::create(name, object);
      object->get_transform()->set_localPosition({1, 0, 0});
      setGlobal(name, object->get_transform());
      bones.push_back(object->get_transform());
    }
    hair->m_Root = bones[0];
  }
  static void frames(int count, double seconds = 0.02) {
    while (count--) Engine::runFrame(seconds);
  }
  static std::string places() { return lua("return at(one), at(two), at(three)"); }
};

// With elasticity and stiffness at 0 nothing pulls the joints back to their built places, so the
// weak force downwards ends with the chain straight below its root, one metre between joints.
TEST_F(SpringBones, HangAndSwingAfterTheirAvatar) {
  hair->m_Elasticity = hair->m_Stiffness = 0;
  hair->m_Force = {0, -0.01f, 0};
  frames(400);
  EXPECT_EQ(places(), "1.00,0.00,0.00 1.00,-1.00,0.00 1.00,-2.00,0.00");
  EXPECT_EQ(lua("local d = one.right return ('%.1f %.1f'):format(d.x, d.y)"), "0.0 -1.0") << "a bone turns to the next joint";
  lua("avatar.position = H.Vector3(0.1, 0, 0)");
  frames(1);
  EXPECT_EQ(lua("return three.position.x < 1.05"), "true") << "they stay behind";
  // A jump of almost 5 metres is more than swinging. The chain has to go along in its built shape,
  // with the last joint near y = 0 again instead of trailing behind.
  lua("avatar.position = H.Vector3(5, 0, 0)");
  frames(1);
  EXPECT_EQ(lua("return three.position.y > -0.1"), "true") << "but not when it was put elsewhere";
  // 0 / 0 is not a number, and such a value would spread through later steps if the joints kept
  // it. After the position and the force are put right, the chain must hang as before.
  lua("avatar.position = H.Vector3(0 / 0, 0, 0)");
  frames(1);
  lua("avatar.position = H.Vector3(0, 0, 0) hair.m_Force = H.Vector3(0, 0 / 0, 0)");
  frames(1);
  lua("hair.m_Force = H.Vector3(0, -0.01, 0)");
  frames(400);
  EXPECT_EQ(places(), "1.00,0.00,0.00 1.00,-1.00,0.00 1.00,-2.00,0.00") << "and a script's mistake passes";
}

// The collider sits at (1, -1), just where the second joint would hang. It lies along z, so in the
// plane of the chain it is a circle of radius 0.5.
TEST_F(SpringBones, KeepOutOfTheBody) {
  auto& body = SceneObject::create("Bip01 Spine", &hair->owner()).add<SwaylenCollider>();
  body.get_transform()->set_localPosition({1, -1, 0});
  body.m_Radius = 0.5f, body.m_Height = 3, body.m_Direction = SwaylenCollider::Direction::Z;
  setGlobal("body", &body);
  // Called twice on purpose: the second call must not enter the same collider again.
  lua("hair:InitColliderBones(avatar) hair:InitColliderBones(avatar)");
  ASSERT_EQ(hair->m_Colliders.size(), 1u);
  hair->m_Elasticity = hair->m_Stiffness = 0;
  // The small push sideways matters. A joint exactly at the collider's centre has no direction in
  // which to be pushed out.
  hair->m_Force = {0.001f, -0.01f, 0};
  frames(400);
  const auto away = [&] { return glm::distance(glm::vec2(bones[1]->get_position().x, bones[1]->get_position().y), glm::vec2(1, -1)); };
  EXPECT_NEAR(away(), 0.5f, 0.05f);
  // A script can replace the collider's work, and may even destroy the hair's bones meanwhile.
  lua("H.replace(H.SwaylenCollider, 'Collide', function(c, place, size) say('c') return place end)");
  frames(200);
  EXPECT_LT(away(), 0.2f);
  // This replacement rebuilds the particles and destroys the root in the middle of the step that
  // called it. The step must get through that and end with an empty list.
  lua("H.replace(H.SwaylenCollider, 'Collide', function(c, place)"
      "  hair:SetupParticles() H.GlobalFunction.DestroyObject(one.sceneObject, true, false) return place end)");
  frames(3);
  EXPECT_EQ(lua("return #hair.m_Particles"), "0");
}

// The long axis is x. A height of 4 with radius 0.5 leaves a core from -1.5 to 1.5: a point at y =
// 0.2 is lifted to 0.5, and one at x = 1.7 goes to the cap's edge at 2. The point's own size adds
// to the radius outside, 1 + 0.25, and is taken off inside, 0.5 - 0.1. One too large to fit inside
// goes to the centre. CollidePlane's second result is the place.
TEST_F(SpringBones, MeetShapesAsTheyAreDescribed) {
  setGlobal("c", &SceneObject::create("bone").add<SwaylenCollider>());
  const struct {
    const char *shape, *call, *moved;
  } cases[] = {
      {"m_Radius = 1", "c:Collide(V(0.5, 0, 0), 0.25)", "1.25,0.00,0.00"},
      {"m_Radius = 1", "c:Collide(V(0, 0, 0), 0.25)", "0.00,0.00,0.00"},
      {"m_Height = 1, m_Radius = 0.5", "c:Collide(V(0.4, 0.3, 0), 0)", "0.40,0.30,0.00"},
      {"m_Height = 4, m_Radius = 0.5", "c:Collide(V(1, 0.2, 0), 0)", "1.00,0.50,0.00"},
      {"m_Height = 4, m_Radius = 0.5", "c:Collide(V(1.7, 0, 0), 0)", "2.00,0.00,0.00"},
      {"m_Height = 4, m_Radius = 0.5, m_Bound = H.SwaylenCollider.Bound.Inside", "c:Collide(V(1, 3, 0), 0.1)", "1.00,0.40,0.00"},
      {"m_Radius = 0.5, m_Bound = H.SwaylenCollider.Bound.Inside", "c:Collide(V(3, 0, 0), 9)", "0.00,0.00,0.00"},
      {"m_Radius = 1", "select(2, c:CollidePlane(V(0, 0.5, 0), 1, 0, V(0, 1, 0)))", "0.00,1.00,0.00"},
      {"m_Radius = 1", "select(2, c:CollidePlane(V(0, 1.5, 0), 1, 0, V(0, 1, 0)))", "0.00,1.50,0.00"},
      {"m_Radius = 1", "select(2, c:CollidePlane(V(0, -0.5, 0), 1, 0, V(0, 1, 0)))", "0.00,1.00,0.00"},
      {"m_Radius = 1, m_Center = H.Vector3(0, 3, 0)", "select(2, c:CollidePlane(V(0, 0, 0), 1, 0, V(0, 1, 0)))", "0.00,1.00,0.00"},
      {"m_Radius = 1", "select(2, c:CollidePlane(V(0, 0.5, 0), 1, 0.25, V(0, 9, 0)))", "0.00,1.25,0.00"},
      {"m_Radius = 1", "select(2, c:CollidePlane(V(0, 0.5, 0), 1, 0, V(0, 0, 0)))", "0.00,0.50,0.00"},
      {"m_Radius = 1, m_Bound = H.SwaylenCollider.Bound.Inside", "select(2, c:CollidePlane(V(0, -0.5, 0), 1, 0, V(0, 1, 0)))",
       "0.00,-0.50,0.00"},
  };
  lua("V = H.Vector3");
  // One collider serves for all cases, so each case first takes the default for the fields it
  // doesn't name. Otherwise a height or centre from the case before would remain.
  for (auto& c : cases)
    EXPECT_EQ(lua("local shape = {m_Radius = 0.5, m_Height = 0, m_Bound = H.SwaylenCollider.Bound.Outside, m_Center = V(0, 0, 0)}"
                  "for k, v in pairs{" + std::string(c.shape) + "} do shape[k] = v end for k, v in pairs(shape) do c[k] = v end "
                  "return at{position = (" + c.call + ")}"), c.moved) << c.shape << " " << c.call;
}

// All three shapes enter a list that belongs to the class. The one at the origin moves a point
// from 0.5 to 1; the inactive one at x = 9 must leave the point at 8.5 alone, though it lies
// within its radius.
TEST_F(SpringBones, SceneCollidersMeetEveryChain) {
  // Held by pointer so that it can end before the test does, as soon as the three shapes have
  // their settings.
  const Engine::Building* all = new Engine::Building;
  for (const char* name : {"gone", "off", "there"}) {
    auto& shape = SceneObject::create(name).add<SwaylenCollider>();
    shape.m_SceneCollider = true, shape.m_Radius = 1;
    if (std::string_view(name) == "off") shape.owner().get_transform()->set_localPosition({9, 0, 0});
  }
  delete all;
  SceneObject::find("off")->SetActive(false);
  // Keeps the destroyed shape from leaving the list by itself. The count is still 3 before the
  // first CollideScene and 2 afterwards, so that call has to drop the dead entry.
  lua("H.replace(H.SwaylenCollider, 'OnDestroy', function() end)");
  SceneObject::destroyAtOnce(SceneObject::find("gone"));
  EXPECT_EQ(lua("local C, V = H.SwaylenCollider, H.Vector3 local n = C.m_listSceneCollider.Count "
                "return n, at{position = C.CollideScene(V(0.5, 0, 0), 0)}, at{position = C.CollideScene(V(8.5, 0, 0), 0)},"
                "C.m_listSceneCollider.Count"),
            "3 1.00,0.00,0.00 8.50,0.00,0.00 2");
  lua("H.replace(H.SwaylenCollider, 'OnDestroy')");
}

// Weight 0 puts the joints back to their built places at once. The scripts are asked in every
// eleventh frame, so 33 frames bring 3 questions, and 11 more are enough for the hair to learn
// that the machine is slow. At the end the reference object is 1 metre from the avatar, beyond the
// allowed 0.5.
TEST_F(SpringBones, StandStillWhereNobodySeesThem) {
  hair->m_Elasticity = hair->m_Stiffness = 0;
  hair->m_Force = {0, -0.01f, 0};
  frames(100);
  const std::string hanging = places(), made = "1.00,0.00,0.00 2.00,0.00,0.00 3.00,0.00,0.00";
  EXPECT_NE(hanging, made);
  lua("hair:SetWeight(0)");
  EXPECT_EQ(places(), made);
  lua("hair:SetWeight(1) heard = {}");
  frames(33);
  EXPECT_EQ(lua("return #heard"), "3") << "the scripts are asked again when ten frames are over";
  lua("slow = true");
  frames(11);
  const std::string left = places();
  lua("avatar.position = H.Vector3(0, 0, 0)");
  frames(5);
  EXPECT_EQ(places(), left);
  lua("slow = false hair.m_ReferenceObject = one hair.m_DistanceToObject = 0.5");
  frames(15);
  EXPECT_EQ(lua("return hair.m_DistantDisabled"), "true");
}

TEST_F(SpringBones, HangOnWhileTheScriptsHaveNoAnswer) {
  hair->m_Elasticity = hair->m_Stiffness = 0;
  hair->m_Force = {0, -0.01f, 0};
  frames(400);
  const std::string hanging = places();
  for (const char* answer : {"function() end", "function() return nil end", "function() error 'no' end"}) {
    lua(std::string("answer = ") + answer);
    // Twelve frames contain at least one question, as the gap between two is eleven. The places
    // are compared after each frame, so a single frame in the built shape would be noticed.
    for (int frame = 0; frame < 12; ++frame) {
      frames(1);
      EXPECT_EQ(places(), hanging) << answer;
    }
  }
}

// A step at this rate lasts 1 / 60, about 0.0167 seconds. The long frame must leave no time over;
// 0.01 seconds are too short for a step and wait in m_Time.
TEST_F(SpringBones, StepAtTheirOwnRate) {
  hair->m_UpdateRate = 60;
  frames(1, 0.1);
  EXPECT_EQ(lua("return hair.m_Time"), "0.0");
  frames(1, 0.01);
  EXPECT_EQ(lua("return ('%.2f'):format(hair.m_Time)"), "0.01");
}

TEST_F(SpringBones, LeaveOutWhatTheyAreToldAndEndInTheAir) {
  // SetupParticles has to run again for a change to count. The changes add up from call to call,
  // since the hair stays the same.
  const auto count = [&](const char* change) { return lua(std::string(change) + " hair:SetupParticles() return hair.m_Particles.Count"); };
  frames(1);
  EXPECT_EQ(count(""), "3");
  EXPECT_EQ(count("hair.m_EndLength = 0.5"), "4");
  // The fourth particle has no joint and hangs 0.5 past the last one. Its m_BoneLength is measured
  // along the chain from the root: 1 + 1 + 0.5 = 2.5.
  EXPECT_EQ(lua("return hair.m_Particles[3].m_EndOffset.x, hair.m_Particles[3].m_BoneLength"), "0.5 2.5");
  // Leaving out the second joint takes the third with it, and no end in the air is added after the
  // first, although m_EndLength is still 0.5.
  EXPECT_EQ(count("hair.m_Exclusions = {two}"), "1") << "with all below";
  EXPECT_EQ(count("hair.m_Exclusions, hair.m_Root = {}, nil"), "0");
}

}  // namespace
}  // namespace dance
