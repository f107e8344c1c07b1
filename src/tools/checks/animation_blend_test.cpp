// Plays a clip for the left arm over one for the whole body. The arm's bones are renamed for that, so that the body's clip
// leaves them alone.
#include "engine/animation/animation.h"
#include "engine/clock.h"
#include "engine/scene_object.h"

namespace dance {
namespace {

constexpr const char* armBones[] = {"Bip01 L Clavicle", "Bip01 L UpperArm", "Bip01 L Forearm", "Bip01 L Hand"};

class AnimationBlendTest : public Component {
  CLASS(AnimationBlendTest, Component)
 public:
  AnimationBlendTest() { HOTFIX_NEW(); }
  Shared<AnimationClip> MainAnim, BlendAnim;
  Handle<Transform> BlendBone;  // the second clip moves this bone and all below it
  float BlendBeginTime = 0;     // seconds from the start of the first clip
  bool RePlay1 = false, RePlay2 = false;  // replay both clips, without and with the arm kept apart

  void Start() override {
    HOTFIX(Start);
    BlendPlayTime = BlendBeginTime;
    SelfAnimation = owner().component<Animation>();
    if (!SelfAnimation || !MainAnim) return;
    std::string path = "Bip01/Bip01 Pelvis/Bip01 Spine/Bip01 Spine1/Bip01 Neck";
    for (std::size_t i = 0; i < std::size(armBones); ++i) bones_[i] = owner().child(path += std::string("/") + armBones[i]);
    nameBones("1");
    SelfAnimation->AddClip(MainAnim, MainAnimName);
    MainAnimState = SelfAnimation->GetState(MainAnimName);
    if (BlendAnim && BlendBone) {
      SelfAnimation->AddClip(BlendAnim, BlendAnimName);
      BlendState = SelfAnimation->GetState(BlendAnimName);
      BlendState->layer = MainAnimState->layer + 1;
      BlendState->mask = blended();
    }
    SelfAnimation->Play(MainAnimName);
  }

  void Update() override {
    HOTFIX(Update);
    BlendPlayTime -= gameClock.delta;
    if (!BlendState || !SelfAnimation) return;
    if (BlendPlayTime < 0) {
      BlendPlayTime = 100'000'000;  // so that the second clip starts only once
      SelfAnimation->Play(BlendAnimName);
    }
    if (std::exchange(RePlay1, false)) replay(false);
    if (std::exchange(RePlay2, false)) replay(true);
  }

 private:
  void nameBones(const std::string& ending) {
    for (std::size_t i = 0; i < std::size(armBones); ++i)
      if (bones_[i]) bones_[i]->set_name(armBones[i] + ending);
  }
  Shared<AvatarMask> blended() const {
    const auto mask = make<AvatarMask>();
    const std::string above = owner().path() + "/", bone = BlendBone ? BlendBone->owner().path() : "";
    if (bone.starts_with(above)) mask->bones = {bone.substr(above.size())};
    return mask;
  }
  void replay(bool inParts) {
    nameBones(inParts ? "1" : "");
    BlendState->mask = inParts ? blended() : nullptr;
    BlendPlayTime = BlendBeginTime;
    SelfAnimation->Stop();
    SelfAnimation->set_enabled(false);  // makes it look for the bones again
    SelfAnimation->set_enabled(true);
    SelfAnimation->Play(MainAnimName);
  }

  Handle<Animation> SelfAnimation;
  Shared<AnimationState> MainAnimState, BlendState;
  float BlendPlayTime = 0;
  Handle<SceneObject> bones_[std::size(armBones)];
  std::string MainAnimName = "MainAnim", BlendAnimName = "BlendAnim";
};

MEMBERS(AnimationBlendTest) {
  return {FIELD(MainAnim), FIELD(BlendAnim), FIELD(BlendBone), FIELD(BlendBeginTime), FIELD(RePlay1), FIELD(RePlay2),
          HIDDEN(Start), HIDDEN(Update), HIDDEN_FIELD(SelfAnimation), HIDDEN_FIELD(MainAnimState), HIDDEN_FIELD(BlendState),
          HIDDEN_FIELD(BlendPlayTime), HIDDEN_FIELD(MainAnimName), HIDDEN_FIELD(BlendAnimName), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
