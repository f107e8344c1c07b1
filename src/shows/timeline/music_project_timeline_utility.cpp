/*
 * Answers a script's question whether a timeline's animation loops. The query walks the animator
 * tracks and resolves each clip through its asset, first target and target info to an animation; a
 * null on that path makes the clip count as having none.
 */
#include "shows/timeline/music_project_timeline_utility.h"

#include "engine/animation/animation_clip.h"
#include "shows/timeline/scripts/common_lua_clip.h"

namespace dance {

namespace {

/// Returns the animation that the clip's first target stands for, or null if the target is something else.
AnimationClip* animationOf(TimelineClip* clip) {
  auto* asset = clip ? clip->asset.get() : nullptr;
  // Classes are compared for identity, which the static_cast below relies on; an asset of a
  // derived class is passed over.
  if (!asset || &asset->classInfo() != &classOf<CommonLuaClip>()) return nullptr;
  auto* data = static_cast<CommonLuaClip*>(asset)->clipData.get();
  if (!data || !data->targetList || data->targetList->items.empty() || !data->targetList->items[0]) return nullptr;
  auto* info = Any(data->targetList->items[0]->get_targetInfo()).object<ResLoadTimelineTargetInfo>();
  return info && info->m_AssetInfo ? info->m_AssetInfo->GetChildRes() : nullptr;
}

}  // namespace

bool MusicProjectTimelineUtility::GetFirstClipLoopByTimelineasset(TimelineAsset* timelineAsset) {
  HOTFIX_STATIC(GetFirstClipLoopByTimelineasset, timelineAsset);
  // Stays false for a null timeline or one without an animation.
  bool loops = false;
  if (!timelineAsset) return loops;
  for (auto& track : timelineAsset->GetAllTracks())
    if (track && track->trackType == "AnimatorAnimTrack")
      for (auto& clip : track->clips)
        if (auto* animation = animationOf(clip)) loops = animation->loops;
  return loops;
}

FACADE(MusicProjectTimelineUtility) { return {HOST_CONSTRUCTOR, METHOD(GetFirstClipLoopByTimelineasset)}; }

}  // namespace dance
