// Plays a clip of the left arm over one of the whole body. For that the arm's bones get other names, so that the body's clip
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
  Handle<Transform> BlendBone;  // all below it belongs to the second clip
  float BlendBeginTime = 0;     // seconds after the first
  bool RePlay1 = false, RePlay2 = false;  // begin again, without and with a part of the body for each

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
      BlendPlayTime = 100'000'000;  // once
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
    SelfAnimation->set_enabled(false);  // it looks for the bones anew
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
