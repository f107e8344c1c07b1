/*
 * Builds a figure from scene text and drives its Animator by frames of a quarter of a second,
 * through states, transitions, fades, layers and the matching of a body part to a target. The
 * clips "low" and "high" hold the arm at constant places, so its x tells directly how far a fade
 * has come. The second layer has weight 0 and is without effect until a test raises it. The last
 * tests cover wide turns, controllers made by scripts, and wrong input.
 */
#include "engine/animation/animator.h"

#include "engine/engine.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

/// A figure whose clips "low" and "high" hold its arm at x 0 and 10. "rise" lifts its arm and head from 5 to 8.
constexpr const char* figure = R"({"objects": [{"name": "Figure", "components": [{"class": "Animator", "controller":
  {"class": "OverrideController",
   "clips": [
     {"class": "AnimationClip", "name": "low", "loops": true, "tracks": [
       {"class": "AnimationTrack", "path": "Arm", "keys": [[0, 0, 0, 0], [2, 0, 0, 0]]}]},
     {"class": "AnimationClip", "name": "high", "loops": true, "tracks": [
       {"class": "AnimationTrack", "path": "Arm", "keys": [[0, 10, 0, 0], [2, 10, 0, 0]]}]},
     {"class": "AnimationClip", "name": "rise", "tracks": [
       {"class": "AnimationTrack", "path": "Arm", "keys": [[0, 5, 0, 0], [1, 8, 0, 0]]},
       {"class": "AnimationTrack", "path": "Head", "keys": [[0, 5, 0, 0], [1, 8, 0, 0]]}]}],
   "parameters": [
     {"class": "AnimatorParameter", "name": "height", "value": 1},
     {"class": "AnimatorParameter", "name": "drop", "kind": "Trigger"}],
   "layers": [
     {"class": "AnimatorLayer", "states": [
        {"class": "AnimatorState", "name": "Low", "clip": "low"},
        {"class": "AnimatorState", "name": "High", "clip": "high"},
        {"class": "AnimatorState", "name": "Rest"}],
      "transitions": [
        {"class": "AnimatorTransition", "from": "Low", "to": "High", "duration": 1, "conditions": [
          {"class": "AnimatorCondition", "parameter": "height", "test": "Greater", "value": 2}]},
        {"class": "AnimatorTransition", "to": "Low", "exitTime": 0.5, "conditions": [
          {"class": "AnimatorCondition", "parameter": "drop"}]}]},
     {"class": "AnimatorLayer", "weight": 0, "additive": true, "mask": {"class": "AvatarMask", "bones": ["Arm"]}, "states": [
        {"class": "AnimatorState", "name": "Rise", "clip": "rise"}]}]}}],
  "children": [{"name": "Arm", "position": [3, 0, 0]}, {"name": "Head", "position": [0, 7, 0], "children": [{"name": "Eye"}]}]}]})";

class Animators : public testing::Test {
 protected:
  // The scene is built anew for each test, so values and weights that a test changes don't reach
  // the next one, and the pointer is looked up again.
  void SetUp() override {
    gameClock = {};
    buildScene("figure", figure, {});
    animator = SceneObject::find("/Figure")->component<Animator>();
  }
  void TearDown() override { Engine::clear(); }
  static void frames(int count) {
    while (count--) Engine::runFrame(0.25);
  }
  static float x(const char* path = "/Figure/Arm") { return SceneObject::find(path)->get_transform()->get_localPosition().x; }
  Animator* animator = nullptr;
};

TEST_F(Animators, FollowTransitionsWhoseConditionsHold) {
  frames(2);
  EXPECT_EQ(x(), 0);
  animator->SetFloat("height", 3);
  // The frame that finds the condition true begins the fade, with nothing of "high" in it yet. The
  // arm is therefore at 5 after two more frames, not after one.
  frames(1);
  EXPECT_NEAR(x(), 0, 1e-4);
  frames(2);
  EXPECT_NEAR(x(), 5, 1e-4) << "half way";
  EXPECT_EQ((*animator->GetNextAnimatorClipInfo(0)).get_Item(0)->clip->name, "high");
  EXPECT_EQ((*animator->GetCurrentAnimatorClipInfo(0)).get_Item(0)->weight, 0.5f);
  frames(2);
  EXPECT_EQ(x(), 10);
  // Once the fade is over, the next state has become the current one.
  EXPECT_EQ(animator->GetNextAnimatorClipInfo(0)->get_Count(), 0);

  // The transition to Low names no state to come from, so it holds for High too. Its exit time is
  // half of a clip of 2 seconds, which is the fourth frame. Height goes back to 0 so that Low
  // doesn't lead on to High again.
  animator->Play("High", 0, 0);
  animator->SetFloat("height", 0);
  animator->SetTrigger("drop");
  frames(3);
  EXPECT_EQ(x(), 10) << "it is left in the middle of the clip";
  frames(1);
  EXPECT_FALSE(animator->GetBool("drop")) << "used up";
  EXPECT_EQ(x(), 0);
}

TEST_F(Animators, LayersMoveTheirBonesOverOthers) {
  frames(1);
  animator->Play("High");
  // An additive layer adds how far its clip has moved from its first key: 8 - 5 = 3, by half 1.5,
  // on top of 10. Its one state plays without being started.
  animator->controller->layers[1]->weight = 0.5f;
  frames(8);
  EXPECT_NEAR(x(), 11.5, 1e-4) << "three more at the end of the clip, by half";
  EXPECT_EQ(x("/Figure/Head"), 0) << "not in the mask";
}

TEST_F(Animators, WhatNoClipMovesReturnsToWhereItStood) {
  animator->Play("High");
  frames(1);
  // Rest has no clip, so the arm goes back to the x of 3 that the scene gave it. The fade must
  // keep its starting place: taking the blended value of the last frame as the new start would
  // bring the arm there too early.
  animator->CrossFadeInFixedTime("Rest", 1);
  frames(2);
  EXPECT_NEAR(x(), 6.5, 1e-4) << "half way from 10 to 3, in every frame anew";
  frames(3);
  EXPECT_EQ(x(), 3);
  animator->Play("High"), frames(1);
  animator->Play("Rest"), frames(1);
  EXPECT_EQ(x(), 3);
  animator->CrossFadeInFixedTime("Low", 1);
  frames(2);
  EXPECT_LT(x(), 3);
  // Fades that are broken off again and again must not pile up or hold back the last one, which
  // then has time to finish.
  for (int i = 0; i < 100; ++i) animator->CrossFade("High", 1), frames(1);  // each frame starts another fade
  frames(8);
  EXPECT_EQ(x(), 10);
}

TEST_F(Animators, LookForTheirBonesWhenSwitchedOn) {
  animator->Play("High");
  frames(1);
  // The next frame runs with a bone that is gone.
  SceneObject::destroyAtOnce(SceneObject::find("/Figure/Arm"));
  frames(1);
  // The new arm has the right name but stays at 0, because bones are not looked up in each frame.
  // Switching the object off and on makes the animator look again.
  SceneObject::create("Arm", SceneObject::find("/Figure"));
  frames(1);
  EXPECT_EQ(x(), 0);
  animator->owner().SetActive(false);
  animator->owner().SetActive(true);
  frames(1);
  EXPECT_EQ(x(), 10);
}

TEST_F(Animators, BringAPartToItsPlace) {
  // The fifth path is the one that RightHand stands for. The eye starts at x 0, above the figure.
  animator->bodyParts = {"", "", "", "", "Head/Eye"};
  const auto eye = [] { return SceneObject::find("/Figure/Head/Eye")->get_transform(); };
  frames(1);
  // The last two numbers are parts of the clip's 2 seconds, so the match runs from 0.5 to 1
  // second. One frame has passed already: the next reaches the start, and the one after it is half
  // way, at x 2 and 45 degrees. Later frames keep what was reached.
  animator->MatchTarget({4, 7, 0}, Quaternion::fromEuler({0, 90, 0}), AvatarTarget::RightHand, {{1, 1, 0}, 1}, 0.25f, 0.5f);
  frames(1);
  EXPECT_NEAR(eye()->get_position().x, 0, 1e-4);
  frames(1);
  EXPECT_NEAR(eye()->get_position().x, 2, 1e-4);
  EXPECT_NEAR(eye()->get_eulerAngles().y, 45, 1e-2);
  frames(4);
  EXPECT_NEAR(eye()->get_position().x, 4, 1e-4);
  EXPECT_NEAR(eye()->get_eulerAngles().y, 90, 1e-2);
  animator->MatchTarget({0, 0, 0}, {}, AvatarTarget::Root, {{1, 1, 1}, 1}, 0.9f);
  // No frame runs between the two calls, yet the figure must stand at the target.
  animator->InterruptMatchTarget();
  EXPECT_EQ(animator->get_transform()->get_position(), Vector3());
}

TEST_F(Animators, WideTurnsGoAllTheWay) {
  auto track = make<AnimationTrack>();
  track->path = "Arm";
  track->moves = TrackKind::Rotation;
  // Both keys give the same direction, so a turn by the shortest way would not move at all.
  track->keys = {{0, 0, 0, 0}, {4, 0, 720, 0}};
  auto clip = make<AnimationClip>();
  clip->tracks = {track};
  PoseBlender pose;
  // At second 2 the arm has turned once around, which reads as 0 again. Second 1 is the telling
  // one: a quarter of the way along the smooth curve is 0.15625 * 720 = 112.5.
  for (const auto& [time, angle] : {std::pair(0.f, 0.f), {2.f, 0.f}, {4.f, 0.f}, {1.f, 112.5f}}) {
    pose.begin(animator->owner());
    pose.add(*clip, time);
    pose.apply();
    const Vector3 at = SceneObject::find("/Figure/Arm")->get_transform()->get_localEulerAngles();
    // Compares the angles as directions, so that 359 and 1 are 2 degrees apart.
    EXPECT_NEAR(std::remainder(at.y - angle, 360.f), 0, 2) << time;
  }
}

TEST_F(Animators, PlayWhatScriptsMake) {
  setGlobal("animator", animator);
  // The new controller needs no call to Play, since the first state of its layer starts by itself.
  // Half a second between the keys 4 and 8 gives 6.
  EXPECT_EQ(lua(R"(
    local track, clip = Host.AnimationTrack(), AnimationClip()
    track.path, track.keys = 'Arm', {Vector4(0, 4, 0, 0), Vector4(1, 8, 0, 0)}
    clip.name, clip.tracks = 'made', {track}
    local state, layer, controller = Host.AnimatorState(), Host.AnimatorLayer(), OverrideController()
    state.name, state.clip, layer.states = 'Made', 'made', {state}
    controller.clips, controller.layers = {clip}, {layer}
    animator.controller = controller
    return clip.length)"), "1.0");
  frames(2);
  EXPECT_NEAR(x(), 6, 1e-4);
}

TEST_F(Animators, WhatScriptsGetWrongIsLogged) {
  HeardLog log;
  animator->Play("Nothing");
  animator->SetFloat("nothing", 1);
  EXPECT_EQ(animator->GetFloat("nothing"), 0);
  animator->Play("High", 7);
  // The four wrong calls above leave three lines in the log, and none of them throws.
  EXPECT_EQ(std::count(log.lines.begin(), log.lines.end(), '\n'), 3) << log.lines;
  // "high" has the same x at each moment, so the arm must be at 10 whatever time comes of a start
  // that is no number and an endless speed.
  animator->Play("High", 0, NAN);
  animator->speed = INFINITY;
  frames(3);
  EXPECT_EQ(x(), 10);
}

}  // namespace
}  // namespace dance
