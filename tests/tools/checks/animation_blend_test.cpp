/*
 * Checks which of two clips moves which bone when the component AnimationBlendTest plays them on a
 * small skeleton. Each clip holds the bones it names at a fixed x, 1 for the main clip and 5 for
 * the other, so the places read after some frames tell which clip is at work. The clips and the
 * bone are handed over by script, and setting RePlay1 or RePlay2 starts another way of playing.
 */
#include "engine/animation/animation.h"
#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

TEST(AnimationBlendTest, TheArmFollowsItsOwnClipAndTheWholeBodyWithoutParts) {
  auto& dancer = SceneObject::create("Dancer");
  SceneObject *spine = &dancer, *arm = nullptr;
  std::string path;
  for (auto* name : {"Bip01", "Bip01 Pelvis", "Bip01 Spine", "Bip01 Spine1", "Bip01 Neck"}) {
    spine = &SceneObject::create(name, spine);
    path += std::string(name) + "/";
  }
  arm = &SceneObject::create("Bip01 L Clavicle", spine);
  const auto clip = [&](const std::string& arm, float to) {
    auto made = make<AnimationClip>();
    for (auto& bone : {path.substr(0, path.size() - 1), path + arm}) {
      made->tracks.push_back(make<AnimationTrack>());
      made->tracks.back()->path = bone;
      made->tracks.back()->keys = {{0, to, 0, 0}, {100, to, 0, 0}};
    }
    return made;
  };
  dancer.add<Animation>();
  setGlobal("tool", dancer.add(*ClassRegistry::find("AnimationBlendTest")));
  setGlobal("main", clip("Bip01 L Clavicle", 1));
  setGlobal("other", clip("Bip01 L Clavicle1", 5));
  setGlobal("arm", arm->get_transform());
  lua("tool.MainAnim, tool.BlendAnim, tool.BlendBone, tool.BlendBeginTime = main, other, arm, 0.5");
  // Frames last 0.1 seconds, so the first look comes at 0.3, before BlendBeginTime, and the second
  // at 0.8, after it.
  const auto places = [&](int frames) {
    while (frames--) Engine::runFrame(0.1);
    return std::to_string(int(spine->get_transform()->get_localPosition().x)) + " " + std::to_string(int(arm->get_transform()->get_localPosition().x));
  };
  EXPECT_EQ(places(3), "1 0") << "its name is another";
  EXPECT_EQ(places(5), "1 5");
  lua("tool.RePlay1 = true");
  EXPECT_EQ(places(3), "1 1");
  lua("tool.RePlay2 = true");
  EXPECT_EQ(places(10), "1 5");
  Engine::clear();
}

}  // namespace
}  // namespace dance
