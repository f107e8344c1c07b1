/*
 * Runs the engine in fixed steps and checks where clips, layers, controllers and motions put a
 * small figure, a body with an arm. Clips act on the arm through its name, and x() reads the arm's
 * local position after a frame. Since positions depend on the time that has passed, the clock
 * starts from zero in each test, and the number of frames before a check is part of the expected
 * value.
 */
#include "engine/animation/animation.h"
#include "engine/animation/animator.h"
#include "engine/animation/motion.h"
#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

/// Makes a clip that moves the child "Arm" along x: to `far` within a second, and back to 0 within another.
Shared<AnimationClip> clip(std::string name, bool loops, float far = 1) {
  auto track = make<AnimationTrack>();
  track->path = "Arm";
  track->keys = {{0, 0, 0, 0}, {1, far, 0, 0}, {2, 0, 0, 0}};
  auto clip = make<AnimationClip>();
  clip->name = std::move(name);
  clip->loops = loops;
  clip->tracks = {track};
  return clip;
}

class Animations : public testing::Test {
 protected:
  // This runs after the members below have made their objects. The body has to be declared before
  // the arm, which takes it as its parent.
  void SetUp() override { gameClock = {}; }
  void TearDown() override { Engine::clear(); }
  SceneObject& body = SceneObject::create("Body");
  SceneObject& arm = SceneObject::create("Arm", &body);
  float x() const { return arm.get_transform()->get_localPosition().x; }
};

TEST_F(Animations, PlayClipsByName) {
  auto& animation = body.add<Animation>();
  animation.clips = {clip("once", false), clip("again", true)};
  animation.playing = "again";
  // The curve is level at both keys, so after a quarter of a second it is at 3 * 0.25² - 2 * 0.25³
  // = 0.156.
  for (const float want : {0.156f, 0.5f, 0.844f, 1.f}) {
    Engine::runFrame(0.25);
    EXPECT_NEAR(x(), want, 0.01) << "a smooth curve through the keys";
  }
  // Nine frames make 2.25 seconds. The clip lasts 2, so it is a quarter of a second into its
  // second round.
  Engine::runFrame(0.25), Engine::runFrame(0.25), Engine::runFrame(0.25), Engine::runFrame(0.25), Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 0.156f, 0.01) << "begun again";
  EXPECT_TRUE(animation.Play("once"));
  EXPECT_FALSE(animation.Play("none"));
  // At fourfold speed one frame covers a whole second, up to the key at 1. The next frame reaches
  // the end, where a clip that doesn't loop stops.
  animation.GetState("once")->speed = 4;
  Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 1, 1e-4);
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.25);
  EXPECT_EQ(x(), 0);
  EXPECT_FALSE(animation.GetState("once")->playing);
}

TEST_F(Animations, ChangeSoftlyFromOneClipToAnother) {
  // Makes a clip that holds the arm at one place for a second, so that what x() shows between two
  // such places comes from the fade alone.
  const auto still = [](const char* name, float far) {
    auto made = clip(name, false, far);
    made->tracks[0]->keys = {{0, far, 0, 0}, {1, far, 0, 0}};
    return made;
  };
  auto& animation = body.add<Animation>();
  animation.clips = {still("low", 2), still("high", 10)};
  animation.playing = "low";
  // Two seconds are twice the clip's length, so it has stopped by itself before the fade begins.
  for (int i = 0; i < 8; ++i) Engine::runFrame(0.25);
  EXPECT_FALSE(animation.GetState("low")->playing);
  EXPECT_TRUE(animation.CrossFade("high", 0.5f));
  Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 6, 1e-4) << "from where the last clip ended";
  // This breaks off a fade that is half done. The new one starts from the blended 6, not from 10,
  // and half way to 2 that gives 4.
  animation.CrossFade("low", 0.5f);
  Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 4, 1e-4) << "half way from where it stood";
  Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 2, 1e-4);
  EXPECT_FALSE(animation.GetState("high")->playing);

  auto pose = still("pose", 20);
  // With a single key the clip has no length. It must hold its place until the fade is done: half
  // way from 2 to 20 is 11.
  pose->tracks[0]->keys = {{0, 20, 0, 0}};
  animation.clips.push_back(pose);
  animation.CrossFade("pose", 1);
  for (int i = 0; i < 2; ++i) Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 11, 1e-4) << "a clip that is over before it is faded in";
  for (int i = 0; i < 2; ++i) Engine::runFrame(0.25);
  EXPECT_EQ(x(), 20);
}

TEST_F(Animations, LayersLieOverEachOther) {
  SceneObject& leg = SceneObject::create("Leg", &body);
  const auto step = clip("step", true);
  step->tracks.push_back(make<AnimationTrack>());
  step->tracks[1]->path = "Leg";
  step->tracks[1]->keys = {{0, 7, 0, 0}, {2, 7, 0, 0}};
  const auto still = clip("still", true);
  still->tracks[0]->keys = {{0, 5, 0, 0}, {2, 5, 0, 0}};

  auto& animation = body.add<Animation>();
  EXPECT_FALSE(animation.get_isPlaying());
  // One clip under two names gives two states, each with its own layer and fade.
  EXPECT_TRUE(animation.AddClip(still, "still0"));
  EXPECT_TRUE(animation.AddClip(still, "still1"));
  EXPECT_TRUE(animation.AddClip(step, "step0"));
  EXPECT_FALSE(animation.AddClip(still, "step0")) << "the name is taken";
  // "step0" stays in layer 0.
  animation.GetState("still0")->layer = animation.GetState("still1")->layer = 1;
  animation.Play("still0");
  animation.Play("step0");
  Engine::runFrame(0.25);
  EXPECT_EQ(x(), 5) << "the higher layer, though the lower one began later";
  EXPECT_EQ(leg.get_transform()->get_localPosition().x, 7);

  // The fade is over after the first of these frames, and then the state it replaces stops.
  animation.CrossFade("still1", 0.25f);
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.25);
  EXPECT_FALSE(animation.GetState("still0")->playing);
  EXPECT_TRUE(animation.GetState("step0")->playing) << "only what is in the same layer fades";

  animation.GetState("still1")->mask = make<AvatarMask>();
  // The mask leaves out the arm, so the clip no longer covers it. The lower layer has gone on all
  // the while and is at 1.25 seconds, on its way back from 1 to 0.
  animation.GetState("still1")->mask->bones = {"Leg"};
  Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 0.844f, 0.01) << "the arm is the lower layer's again";
  animation.Stop();
  EXPECT_FALSE(animation.get_isPlaying());
}

TEST_F(Animations, ControllersPlayWhatStandsForAName) {
  auto& animator = body.add<Animator>();
  animator.controller = make<OverrideController>();
  animator.controller->clips = {clip("AnimState0_0", true)};
  animator.Play("AnimState0_0");
  for (int i = 0; i < 4; ++i) Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 1, 1e-4);
  // The new clip is found under the old name, not under its own. It also starts from its
  // beginning: four frames later it is at its peak of 5, whereas going on from second 1 would have
  // brought it to 0.
  animator.controller->SetClip("AnimState0_0", clip("jump", true, 5));
  // A name that the controller doesn't have is not added.
  animator.controller->SetClip("AnimState9_9", clip("jump", true, 5));
  EXPECT_FALSE(animator.controller->GetClip("AnimState9_9"));
  for (int i = 0; i < 4; ++i) Engine::runFrame(0.25);
  EXPECT_NEAR(x(), 5, 1e-4);
}

TEST_F(Animations, ShakesEndWhereTheyBegan) {
  arm.get_transform()->set_localPosition({1, 2, 3});
  startMotion(arm, Motion::Shake, {0.5f, 0, 0}, 0.3f);
  float most = 0;
  for (int i = 0; i < 10; ++i) {
    // Measured before the frame, so the first round sees the arm at rest. The shake ends after 0.3
    // of the 0.5 seconds, and the rest shows that it stays still.
    most = std::max(most, std::abs(x() - 1));
    EXPECT_LE(most, 0.5f);
    Engine::runFrame(0.05);
  }
  EXPECT_GT(most, 0);
  EXPECT_NEAR(x(), 1, 1e-5);
  EXPECT_EQ(arm.get_transform()->get_localPosition().y, 2);

  startMotion(arm, Motion::Shake, {1, 1, 1}, 0.5f);
  // The two kinds run side by side. When the shake ends, it must not put back the place from
  // before the move.
  startMotion(arm, Motion::Move, {7, 0, 0}, 0.3f);
  for (int i = 0; i < 12; ++i) Engine::runFrame(0.05);
  EXPECT_EQ(x(), 7) << "or where they were moved meanwhile";
}

TEST_F(Animations, MotionsOfAKindTakeEachOthersPlace) {
  // The body is moved so that world and local positions differ: the arm starts at 5 in the world,
  // and half way to 1 is 3.
  body.get_transform()->set_localPosition({5, 0, 0});
  Transform& at = *arm.get_transform();
  const auto near = [](Vector3 a, Vector3 b) { return glm::distance(glm::vec3(a), glm::vec3(b)) < 1e-3f; };
  startMotion(arm, Motion::Move, {9, 9, 9}, 1);
  startMotion(arm, Motion::Move, {1, 0, 0}, 1);
  startMotion(arm, Motion::Turn, {0, 0, 270}, 1);
  startMotion(arm, Motion::Scale, {3, 3, 3}, 1);
  Engine::runFrame(0.25), Engine::runFrame(0.25);
  EXPECT_TRUE(near(at.get_position(), {3, 0, 0}));
  EXPECT_TRUE(near(at.get_eulerAngles(), {0, 0, 315})) << "the short way";
  EXPECT_TRUE(near(at.get_localScale(), {2, 2, 2}));
  // Stopping leaves the scale at the 2 it has reached, whereas a stopped shake, further down, goes
  // back to where the arm stood.
  stopMotion(arm, Motion::Scale);
  for (int i = 0; i < 3; ++i) Engine::runFrame(0.25);
  EXPECT_TRUE(near(at.get_position(), {1, 0, 0}));
  EXPECT_TRUE(near(at.get_eulerAngles(), {0, 0, 270}));
  EXPECT_TRUE(near(at.get_localScale(), {2, 2, 2}));

  startMotion(arm, Motion::Shake, {1, 1, 1}, 1);
  Engine::runFrame(0.25);
  stopMotion(arm, Motion::Shake);
  EXPECT_TRUE(near(at.get_position(), {1, 0, 0})) << "where it stood";
}

}  // namespace
}  // namespace dance
