/*
 * Checks what a timeline's data says of its animations and how that data holds scene objects. One
 * test builds a timeline by hand, from the track down to the animation, and asks whether it loops,
 * then asks again with another track type and with null. The other has Lua put a scene object into
 * a resource list and empty the list, which must leave the object alive.
 */
#include "shows/timeline/music_project_timeline_utility.h"

#include "engine/animation/animation_clip.h"
#include "engine/engine.h"
#include "script.h"
#include "shows/timeline/scripts/common_lua_clip.h"

namespace dance {
namespace {

TEST(TimelineUtility, TheLastAnimationDecides) {
  const auto clip = [](bool loops) {
    auto animation = make<AnimationClip>();
    animation->name = "Wave", animation->loops = loops;
    auto info = make<ResLoadTimelineTargetInfo>();
    info->m_AssetInfo = make<TlAssetInfo>();
    info->m_AssetInfo->ResObjects = {animation, make<AnimationClip>()};
    info->m_AssetInfo->childPkgName = "wave";
    auto target = make<TimelineTarget>();
    target->m_ETargetInfoType = ETargetInfoType::ResLoad;
    target->m_ResLoadTargetInfo = info;
    auto asset = make<CommonLuaClip>();
    asset->clipData = make<CommonLuaBehaviour>();
    asset->clipData->targetList->items = {target};
    auto made = make<TimelineClip>();
    made->asset = asset;
    return made;
  };
  auto track = make<TimelineTrack>();
  track->trackType = "AnimatorAnimTrack";
  // The first clip does not loop and the third does, so true means that the later one wins, and
  // that a null entry and a clip without an asset do no harm.
  track->clips = {clip(false), nullptr, clip(true), make<TimelineClip>()};
  auto timeline = make<TimelineAsset>();
  timeline->tracks = {track};
  EXPECT_TRUE(MusicProjectTimelineUtility::GetFirstClipLoopByTimelineasset(timeline));
  track->trackType = "Other";
  EXPECT_FALSE(MusicProjectTimelineUtility::GetFirstClipLoopByTimelineasset(timeline));
  EXPECT_FALSE(MusicProjectTimelineUtility::GetFirstClipLoopByTimelineasset(nullptr));
}

TEST(TimelineUtility, WhatIsLoadedMayBelongToTheScene) {
  setGlobal("object", &SceneObject::create("loaded"));
  EXPECT_EQ(lua(R"(
    local info = Host.TlAssetInfo()
    info.ResObjects = {object}
    local same = info.ResObjects[0] == object
    info.ResObjects = {}
    return same, object.name)"),
            "true loaded");
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
