/*
 * Checks how a dancer fades between clips, and how an arm passes from the dance to a microphone
 * clip and back. Both kinds of clip find their bones by name, and those for the microphone look
 * for names that end in _1, so renaming the arm's bones decides which clip moves it. The fixture
 * builds a dancer, a sung song and four clips that lead to different places, so the arm's position
 * shows which clip has it. Tests choose a hand and a dance with start(), let time pass with
 * wait(), which drives the event manager as well as the engine, and then look at the arm.
 */
#include "tools/preview/dancer/preview_dancers.h"

#include "engine/engine.h"
#include "foundation/events/event_mgr.h"
#include "script.h"

namespace dance {
namespace {

/// A preview that loads no clips, and only notes which ones it was asked for.
class TestPreview : public PreviewDancers {
  PLAIN_CLASS(TestPreview, PreviewDancers)
 public:
  std::string asked;
  // The comma notes the request first and then returns 1. A plus marks a clip for the male dancer,
  // a minus one for the female.
  int LoadAnimationAsset(std::string name, int, bool male) override { return asked += name + (male ? "+ " : "- "), 1; }
};
MEMBERS(TestPreview) { return {}; }

Shared<CommonAnimList> clipRow(int id, const char* clip) {
  auto row = make<CommonAnimList>();
  row->set<"M_wId">(id);
  row->set<"M_szMale">(std::string(clip));
  return row;
}

struct PreviewDancersTest : testing::Test {
  SceneObject& body = SceneObject::create("Boy");
  SceneObject& arm = SceneObject::create("Bip01 L Clavicle", &body);
  // The name has _1 in its middle, which matters when the ending is removed again.
  SceneObject& hand = SceneObject::create("Arm_12", &arm);
  SceneObject& left = SceneObject::create("MIC_L_MALE");
  SceneObject& right = SceneObject::create("MIC_R_MALE");
  Animation& animation = body.add<Animation>();
  TestPreview& preview = SceneObject::create("Preview").add<TestPreview>();

  void SetUp() override {
    auto rows = make<List<Any>>();
    // These rows tie the ids 135 and 136 to the microphone clips that LoadMICAnimation is expected
    // to ask for.
    rows->items = {Any(clipRow(135, "mic_l")), Any(clipRow(136, "mic_r"))};
    preview.m_animitionArray = make<CommonAnimListArray>();
    preview.m_animitionArray->set<"VCommonAnimList">(rows);
    preview.m_CurMisicInfo = make<MusicListTabLine>();
    // Songs with PlayType 0 show no microphone at all, whichever hand is chosen.
    preview.m_CurMisicInfo->set<"PlayType">(1);
    auto song = make<DanceEditorInputData>();
    song->vDanceData = make<List<Shared<DanceEditorDance>>>();
    song->vDanceData->Add(make<DanceEditorDance>());
    // Lets the microphone clip take the arm during this dance. With 0 the microphone would show,
    // but the dance would keep the arm.
    song->vDanceData->items[0]->bHoldMIC = 1;
    preview.m_dynInputArr = make<List<Shared<DanceEditorInputData>>>();
    preview.m_dynInputArr->Add(song);

    preview.m_MaleAnimCtr = make<DanceEditorPlayerAnim>(&body, &preview);
    // The dances lead to 1 and 2 and the microphone clips to 9, so the places can't be confused.
    preview.InitPlayerAnim(clip("Bip01 L Clavicle", 1), "dance0", true);
    preview.InitPlayerAnim(clip("Bip01 L Clavicle", 2), "next0", true);
    preview.InitPlayerAnim(clip("Bip01 L Clavicle_1", 9), "mic_l0", true);
    preview.InitPlayerAnim(clip("Bip01 R Clavicle_1", 9), "mic_r0", true);
    // Hides both microphones until a hand is chosen.
    preview.InitMICModel();
  }
  void TearDown() override { Engine::clear(); }

  /// Makes a clip that moves the bone to a place within a second.
  static Shared<AnimationClip> clip(const char* bone, float to) {
    auto made = make<AnimationClip>();
    made->tracks = {make<AnimationTrack>()};
    made->tracks[0]->path = bone;
    // The keys are at 0 and 1 second, so four quarters of wait() reach the end.
    made->tracks[0]->keys = {{0, 0, 0, 0}, {1, to, 0, 0}};
    return made;
  }
  void start(const char* dance, int microphone) {
    // The hand is 0 for none, 1 for left and 2 for right. It has to be set before the check, which
    // shows the microphone and renames the bones by it.
    preview.m_CurMICHand = microphone;
    preview.CheckSingAnimation(true);
    // The arguments after the name are the speed, the seconds of fading and the place to start
    // from.
    preview.m_MaleAnimCtr->CrossFadePlayAnim(dance, 1, 0.5f, 0);
  }
  void wait(int quarters) {
    while (quarters--) EventMgr::get_Instance()->Update(), Engine::runFrame(0.25);
  }
  float x() const { return arm.get_transform()->get_localPosition().x; }
  std::string shown() const { return std::string(left.get_activeSelf() ? "left" : "") + (right.get_activeSelf() ? "right" : ""); }
};

TEST_F(PreviewDancersTest, TheSingingArmFollowsItsMicrophone) {
  EXPECT_EQ(shown(), "");
  start("dance0", 0);
  wait(4);
  EXPECT_NEAR(x(), 1, 1e-4);
  start("next0", 1);
  EXPECT_EQ(shown(), "left");
  // The bones below the arm are renamed with it.
  EXPECT_EQ(arm.get_name() + " " + hand.get_name(), "Bip01 L Clavicle_1 Arm_12_1");
  // A quarter more than the clip's second, so it has surely reached its end.
  wait(5);
  EXPECT_NEAR(x(), 9, 1e-4) << "the dance that began beside it took it away";

  start("next0", 0);
  EXPECT_EQ(shown(), "");
  // Each _1 is cut out, not just the last: Arm_12_1 becomes Arm2, and not Arm_12 as before.
  EXPECT_EQ(arm.get_name() + " " + hand.get_name(), "Bip01 L Clavicle Arm2") << "whatever looks like the ending goes as well";
  wait(5);
  EXPECT_NEAR(x(), 2, 1e-4) << "the dance moves the arm again";
}

TEST_F(PreviewDancersTest, OnlySongsThatAreSungHaveAMicrophone) {
  // The cases share one dancer and run in order. The last repeats the first after the arm was
  // renamed, and so checks that the name is put back. For the right hand the left arm keeps its
  // name.
  const struct {
    int playType, hand, holds;
    const char *shown, *arm;
  } cases[] = {{0, 1, 1, "", "Bip01 L Clavicle"},       {1, 0, 1, "", "Bip01 L Clavicle"},
               {1, 1, 0, "left", "Bip01 L Clavicle"},   {1, 2, 1, "right", "Bip01 L Clavicle"},
               {1, 1, 1, "left", "Bip01 L Clavicle_1"}, {0, 1, 1, "", "Bip01 L Clavicle"}};
  for (auto& c : cases) {
    preview.m_CurMisicInfo->set<"PlayType">(c.playType);
    preview.getDanceByIndex(0)->bHoldMIC = c.holds;
    start("dance0", c.hand);
    EXPECT_EQ(shown(), c.shown) << c.playType << c.hand << c.holds;
    EXPECT_EQ(arm.get_name(), c.arm) << c.playType << c.hand << c.holds;
  }
  preview.LoadMICAnimation();
  EXPECT_EQ(preview.asked, "mic_l+ mic_l- mic_r+ mic_r- ");
}

TEST_F(PreviewDancersTest, ASeekShowsHowTheDancerStands) {
  // The event manager stops the clip. In the first round a frame runs before that, in the second
  // none does, and the dancer must stand the same in both.
  for (const bool stopsFirst : {false, true}) {
    preview.m_MaleAnimCtr->CrossFadePlayAnim("next0", 0.5f, 0.5f, 0.5f);
    if (!stopsFirst) Engine::runFrame(0.25);
    EXPECT_TRUE(animation.get_isPlaying());
    // Half of the way to 2, and a frame of a quarter second doesn't move it on.
    EXPECT_NEAR(x(), 1, 1e-4);
    wait(1);
    EXPECT_FALSE(animation.get_isPlaying());
    EXPECT_NEAR(x(), 1, 1e-4);
    // Puts the arm back, so the second round can't pass with the place left by the first.
    arm.get_transform()->set_localPosition({});
  }
  preview.m_MaleAnimCtr->RefreshPlayAnim("next0");
  wait(2);
  // Begins at the start again, at half speed: after half a second the clip is at 0.25, and 2 *
  // 0.0625 * 2.5 = 0.3125.
  EXPECT_NEAR(x(), 0.3125f, 0.01f) << "at the speed it was given";
}

TEST_F(PreviewDancersTest, ScriptsDriveADancer) {
  setGlobal("preview", &preview);
  setGlobal("boy", &body);
  EXPECT_EQ(lua("driver = Host.DanceEditorPlayerAnim(boy, preview) names = '' driver:Foreach(function(each) names = names .. each.sceneObject.name end)"
                "driver:PlayAnim(4, 'dance0') driver:PlayAnim(1, 'next0') preview:SetFacePos(boy, true, true)"
                "return driver.anims.Count, names, driver.anims[0]:GetState('dance0').speed, driver.anims[0]:GetState('next0').playing"),
            "1 Boy 4.0 false");
  // Half a turn may be given as 180 or -180, hence the absolute value.
  EXPECT_NEAR(std::abs(body.get_transform()->get_eulerAngles().y), 180, 1e-3);
  EXPECT_EQ(lua("preview:SetFacePos(boy, true, false) driver:Stop() return driver.anims[0].isPlaying"), "false");
  EXPECT_NEAR(body.get_transform()->get_eulerAngles().y, 0, 1e-3);
}

}  // namespace
}  // namespace dance
