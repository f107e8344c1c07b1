/*
 * Checks the three steps of a flight along a path: the easing curves that shape its time, the
 * splines that lead through its points, and the flights that scripts start with a table of
 * settings. The flight tests put a bird at a known place, run some frames and compare its
 * position, its direction or the messages it has heard. A place that has not changed means that no
 * flight began.
 */
#include "engine/animation/flights.h"

#include "engine/animation/motion.h"
#include "engine/animation/path_ease.h"
#include "engine/animation/spline.h"
#include "engine/engine.h"
#include "ui/script_side.h"

namespace dance {
namespace {

TEST(PathEases, LeadFromTheStartToTheEnd) {
  // Goes through the enum's own entries, so a new curve is tested as soon as it is added. Punch
  // swings out and comes back, so it ends at 0.
  for (auto& [name, value] : enumInfo(PathEase{}).entries()) {
    const auto curve = PathEase(value);
    EXPECT_NEAR(ease(curve, 0), 0, 1e-3) << name;
    EXPECT_NEAR(ease(curve, 1), curve == PathEase::punch ? 0 : 1, 1e-3) << name;
    if (name.starts_with("easeInOut")) {
      EXPECT_NEAR(ease(curve, 0.5f), 0.5f, 1e-3) << name;
      // This relies on the order of the enum, where the "In" and "Out" curves of a family stand
      // right before its "InOut". The first half is the "In" curve at half size, so 0.2 there is
      // 0.4 here, and the second half is the "Out" curve.
      EXPECT_NEAR(ease(curve, 0.2f), ease(PathEase(value - 2), 0.4f) / 2, 1e-5) << name;
      EXPECT_NEAR(ease(curve, 0.8f), 0.5f + ease(PathEase(value - 1), 0.6f) / 2, 1e-5) << name;
    }
  }
  EXPECT_FLOAT_EQ(ease(PathEase::easeInCubic, 0.5f), 0.125f);
  EXPECT_FLOAT_EQ(ease(PathEase::easeOutBounce, 0.5f), 0.71875f);
  // A value outside the enum leaves the time as it is.
  EXPECT_EQ(ease(PathEase(99), 0.3f), 0.3f);
}

TEST(Splines, GoThroughTheirPoints) {
  const std::vector<Vector3> open{{0, 0, 0}, {1, 0, 0}, {1, 0, 5}}, closed{{0, 0, 0}, {2, 0, 0}, {1, 0, 2}, {0, 0, 0}};
  for (auto& points : {open, closed})
    for (std::size_t i = 0; i < points.size(); ++i) {
      const Vector3 at = splineAt(splineControls(points), float(i) / float(points.size() - 1));
      EXPECT_NEAR(glm::distance(glm::vec3(at), glm::vec3(points[i])), 0, 1e-5) << i;
    }
  // A curve through the first and last points needs a neighbour beyond each. An open path mirrors
  // the next point: 2 * 0 - 1 = -1 at the start and 2 * 5 - 0 = 10 at the end. A closed one takes
  // the points from its other side, so that it passes smoothly through the join.
  EXPECT_EQ(splineControls(open).front(), Vector3(-1, 0, 0));
  EXPECT_EQ(splineControls(open).back(), Vector3(1, 0, 10));
  EXPECT_EQ(splineControls(closed).front(), closed[2]);
  EXPECT_EQ(splineControls(closed).back(), closed[1]);
  EXPECT_TRUE(splineControls(std::span(open).first(1)).empty());
  EXPECT_EQ(splineAt({}, 0.5f), Vector3());
  for (const float odd : {-1.f, 2.f, std::nanf("")}) splineAt(splineControls(open), odd);  // must not read beyond the points
}

/// Scripts start the bird with fly(settings), and at() tells where it is.
struct FlyingObjects : ScriptSide {
  SceneObject* bird = nullptr;
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    bird = &SceneObject::create("Bird");
    bird->add<TestHearer>();
    setGlobal("bird", bird);
    setGlobal("tree", &SceneObject::create("Tree"));
    auto& path = SceneObject::create("Path").add<ScenePath>();
    path.pathName = "To The Tree";
    path.points = {{0, 0, 0}, {8, 0, 0}};
    // The bird is put at (0, 2, 0) before each start. The paths below that begin elsewhere show by
    // this whether the flight has taken hold of it.
    lua("V = Vector3"
        " function fly(how) bird.transform.position = V(0, 2, 0) Host.Flights.Start(bird, how) end"
        " function at() local p = bird.transform.position return ('%.3g,%.3g,%.3g'):format(p.x, p.y, p.z) end");
  }
};

TEST_F(FlyingObjects, KeepAnEvenPaceThroughUnevenPoints) {
  lua("fly{path = {V(0, 0, 0), V(2, 0, 0), V(5, 0, 6), V(14, 3, 9)}, time = 4, orienttopath = true}");
  // Read after the start, when the bird is already at the path's first point. Otherwise the first
  // step would include the jump down from height 2 and spoil the comparison.
  glm::vec3 before = bird->get_transform()->get_position();
  float least = 1000, most = 0;
  // 256 frames of 1/64 second are the whole 4 seconds. The stretches are about 2, 6.7 and 9.9
  // long, so giving each the same time would make the steps very uneven.
  for (int i = 0; i < 256; ++i) {
    Engine::runFrame(1 / 64.0);
    const glm::vec3 now = bird->get_transform()->get_position(), step = now - before;
    least = std::min(least, glm::length(step)), most = std::max(most, glm::length(step));
    EXPECT_GT(glm::dot(glm::normalize(step), glm::vec3(bird->get_transform()->get_forward())), 0.95f) << i;
    before = now;
  }
  EXPECT_NEAR(least / most, 1, 0.08);
  EXPECT_EQ(lua("return at()"), "14,3,9");
}

TEST_F(FlyingObjects, TakeSettingsOfManyKinds) {
  // The scene's path is 8 long, and its name is found whatever the case. A speed goes before a
  // time: 8 / 16 is half a second, though the time says 9. With easeInQuad a quarter of the time
  // gives 0.25² * 8 = 0.5. A missing or negative time puts the bird at the end at once. With
  // movetopath the bird's own place becomes the first point, so a single point is enough for a
  // flight.
  const struct {
    const char *settings, *after;  // where the bird is after a quarter and after half a second
  } cases[] = {
      {"path = 'to the tree', time = 1", "2,0,0 4,0,0"},
      {"path = 'to the tree', speed = 16, time = 9", "4,0,0 8,0,0"},
      {"path = 'to the tree', time = 1, easetype = 'easeInQuad'", "0.5,0,0 2,0,0"},
      {"path = 'to the tree', time = 1, easetype = Host.PathEase.easeInQuad", "0.5,0,0 2,0,0"},
      {"path = 'to the tree', time = 1, easetype = 1", "3.5,0,0 6,0,0"},
      {"path = 'to the tree', time = 1, easetype = 'none'", "2,0,0 4,0,0"},
      {"path = 'to the tree', time = -1", "8,0,0 8,0,0"},
      {"path = 'to the tree'", "8,0,0 8,0,0"},
      {"path = 'elsewhere', time = 1", "0,2,0 0,2,0"},
      {"path = {}, time = 1", "0,2,0 0,2,0"},
      {"time = 1", "0,2,0 0,2,0"},
      {"path = {tree, tree.transform, V(0, 0, 4)}, time = 0.5", "0,0,2 0,0,4"},  // the same place twice in a row counts once
      {"path = {V(4, 2, 0)}, movetopath = true, time = 1", "1,2,0 2,2,0"},
      {"path = {V(4, 2, 0)}, time = 1", "4,2,0 4,2,0"},
  };
  for (auto& c : cases) {
    lua("fly{" + std::string(c.settings) + "}");
    std::string after;
    for (int i = 0; i < 2; ++i) Engine::runFrame(0.25), after += (i ? " " : "") + lua("return at()");
    EXPECT_EQ(after, c.after) << c.settings;
    // Many of these flights last a second and are only half done here. One that went on would move
    // the bird in the cases that expect it to stay.
    Flights::Stop(bird);
  }
  lua("fly{path = 'to the tree', time = 1, looktarget = V(4, 0, 4)}");
  wait(4);
  // Rounded and folded, so that an angle just below 360 counts as 0.
  EXPECT_EQ(lua("return math.floor(bird.transform.eulerAngles.y + 0.5) % 360"), "0") << "from the middle of its way";
}

TEST_F(FlyingObjects, TellWhenTheyAreThere) {
  // The message comes with a later frame and not from within the start, even if the flight takes
  // no time, as below.
  EXPECT_EQ(lua("fly{path = 'to the tree', time = 0.25, oncomplete = 'Landed', oncompleteparams = true} return #heard"), "0");
  wait(1);
  EXPECT_EQ(take(), "");
  wait(2);
  EXPECT_EQ(take(), "BirdLanded+");
  lua("fly{path = 'to the tree', oncomplete = 'Landed'}");
  EXPECT_EQ(lua("return at()"), "8,0,0") << "without a time it is there at once";
  wait(1);
  EXPECT_EQ(take(), "BirdLanded");

  lua("fly{path = 'to the tree', time = 1, oncomplete = 'First'} fly{path = 'to the tree', time = 1, oncomplete = 'Second'}");
  wait(9);
  EXPECT_EQ(take(), "BirdSecond") << "one takes the other's place";
  lua("fly{path = 'to the tree', time = 1, oncomplete = 'Landed'}");
  // A plain move takes the flight's place as well, and a flight that is cut short sends no
  // message.
  startMotion(*bird, Motion::Move, {1, 1, 1}, 0.125f);
  wait(9);
  EXPECT_EQ(take() + lua("return at()"), "1,1,1");
  lua("fly{path = 'to the tree', time = 1, oncomplete = 'Landed'}");
  // The pointer is dead from here on, so this has to stay the last part of the test.
  SceneObject::destroyAtOnce(bird);
  wait(9);
  EXPECT_EQ(take(), "");
}

}  // namespace
}  // namespace dance
