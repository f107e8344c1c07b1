/*
 * Places box and character colliders in a scene, then compares ray hits and character moves with
 * positions worked out by hand. The helpers create the objects and place them through their
 * transforms. The ray cases are independent of each other, while each character move starts where
 * the previous one ended. The scene is global, so it is cleared after each test.
 */
#include "engine/engine.h"
#include "engine/layers.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/queries.h"
#include "script.h"

namespace dance {
namespace {

class Physics : public testing::Test {
 protected:
  void TearDown() override { Engine::clear(); }

  static BoxCollider& box(Vector3 place, Vector3 size, Vector3 eulerAngles = {}) {
    auto& collider = SceneObject::create("Box").add<BoxCollider>();
    collider.get_transform()->set_localPosition(place);
    collider.get_transform()->set_localEulerAngles(eulerAngles);
    collider.size = size;
    return collider;
  }
  /// Makes a character one metre wide and two metres high, which stands on `place`.
  static CharacterController& walker(Vector3 place) {
    auto& walker = SceneObject::create("Walker").add<CharacterController>();
    walker.center = {0, 1, 0};
    walker.get_transform()->set_localPosition(place);
    return walker;
  }
  // Allows two millimetres of error, so a character may stop slightly short of what blocks it.
  static void expectAt(const Component& c, Vector3 want) {
    const glm::vec3 at = c.get_transform()->get_position();
    EXPECT_LT(glm::distance(at, glm::vec3(want)), 2e-3f) << at.x << " " << at.y << " " << at.z;
  }
};

TEST_F(Physics, RaysMeetTheNearestShape) {
  auto& turned = box({0, 0, 10}, {2, 2, 2}, {0, 45, 0});
  auto& flat = box({0, 0, 20}, {4, 4, 0});
  auto& person = walker({5, -1, 0});
  // Distances are in world units whatever the length of the direction. The first ray has length 5
  // and meets the turned cube's edge at 10 - 1.414 = 8.586, not at a fifth of that.
  const struct {
    Ray ray;
    Collider* meets;
    float distance;
    Vector3 normal;
  } cases[] = {
      {{{0, 0, 0}, {0, 0, 5}}, &turned, 10 - std::sqrt(2.f), {}},
      {{{0, 1.5f, 0}, {0, 0, 1}}, &flat, 20, {0, 0, -1}},
      {{{0, 0, 30}, {0, 0, -1}}, &flat, 10, {0, 0, 1}},
      {{{0, 0, 10}, {0, 0, -1}}, nullptr, 0, {}},  // begins inside the only shape in its way
      {{{0, 0, 0}, {1, 0, 0}}, &person, 4.5f, {-1, 0, 0}},
      {{{5, 9, 0}, {0, -1, 0}}, &person, 8, {0, 1, 0}},
      {{{5.1f, 9, 0.6f}, {0, -1, 0}}, nullptr, 0, {}},
      {{{0, 0, 0}, {0, 0, 0}}, nullptr, 0, {}},
  };
  for (auto& c : cases) {
    // A fresh hit for each ray lets the misses check that the collider stays null and the distance
    // 0.
    RayHit hit;
    EXPECT_EQ(physics::rayCast(c.ray, hit), c.meets != nullptr);
    EXPECT_EQ(hit.collider, c.meets);
    EXPECT_NEAR(hit.distance, c.distance, 1e-4);
    // An empty normal means that none is checked, as for misses and for the ray that meets an
    // edge, where two faces join.
    if (c.normal != Vector3()) {
      EXPECT_LT(glm::distance(glm::vec3(hit.normal), glm::vec3(c.normal)), 1e-4f);
    }
  }
  // The ray passes at y = 1.5, above the turned cube whose top is at 1, so only the disabled box
  // could stop it.
  flat.set_enabled(false);
  RayHit hit;
  EXPECT_FALSE(physics::rayCast({{0, 1.5f, 0}, {0, 0, 1}}, hit));
}

TEST_F(Physics, CharactersSlideAlongWhatStopsThem) {
  box({0, -0.5f, 0}, {20, 1, 20});                       // floor
  box({3, 1, 0}, {1, 4, 20});                            // wall, its face at x = 2.5
  box({0, 3, -5}, {20, 1, 2});                           // beam, its lower side at 2.5
  // This box and the next span the character's way along z but must not stop it: one is a trigger,
  // the other lies on the interface's layer.
  box({0, 1, 5}, {20, 4, 1}).isTrigger = true;
  box({0, 1, 3}, {20, 4, 1}).owner().set_layer(layerByName("UI2DLayer"));
  auto& person = walker({0, 0, 0});
  // The character's radius is 0.5, so the wall at 2.5 stops it at x = 2 while its motion along z
  // goes on. Under the beam its head, 2 above its feet, meets 2.5 when y is 0.5.
  const struct {
    Vector3 motion;
    int contacts;
    Vector3 place;
  } steps[] = {
      {{0, 0, 0}, 0, {0, 0, 0}},
      {{0, -1, 0}, CharacterController::Below, {0, 0, 0}},
      {{5, -0.1f, 1}, CharacterController::Below | CharacterController::Sides, {2, 0, 1}},
      {{-1, 0.1f, 6}, 0, {1, 0.1f, 7}},                    // through the trigger and the interface's box
      {{0, 0, -12}, 0, {1, 0.1f, -5}},
      {{0, 3, 0}, CharacterController::Above, {1, 0.5f, -5}},
      {{200, 0, 0}, CharacterController::Sides, {2, 0.5f, -5}},  // fast, and still not through the wall
  };
  for (auto& s : steps) {
    EXPECT_EQ(person.Move(s.motion), s.contacts);
    expectAt(person, s.place);
  }
  // Characters block each other too: the first stands at x = 2, and two radii of 0.5 keep the
  // second at x = 1.
  auto& other = walker({0, 0.5f, -5});
  EXPECT_EQ(other.Move({1.5f, 0, 0}), CharacterController::Sides);
  expectAt(other, {1, 0.5f, -5});
}

}  // namespace
}  // namespace dance
