/*
 * Looks up clips, target infos and tracks in a stored timeline, and lists the members that scripts
 * find in its records. The first two lookups return bare pointers that give the caller no
 * ownership, or null.
 */
#include "timeline/timeline_asset.h"

#include "foundation/text/culture.h"

namespace dance {

AnimationClip* TlAssetInfo::GetChildRes() {
  HOTFIX(GetChildRes);
  const std::string name = culture::lower(childPkgName);
  // A single object matches whatever its name is, but it still has to be a clip.
  for (auto& object : ResObjects)
    if (auto* clip = object.object<AnimationClip>(); clip && (ResObjects.size() == 1 || culture::lower(clip->name) == name))
      return clip;
  return nullptr;
}

TimelineTargetInfo* TimelineTarget::get_targetInfo() {
  HOTFIX(get_targetInfo);
  return m_ETargetInfoType == ETargetInfoType::ResLoad ? m_ResLoadTargetInfo.get() : nullptr;
}

std::vector<Shared<TimelineTrack>> TimelineAsset::GetAllTracks() const {
  std::vector<Shared<TimelineTrack>> all = tracks;
  // The list grows while it is read: if A holds C, B holds D and C holds E, it becomes A, B, C, D,
  // E. Inserting may move the elements, hence the index and the copied pointer. A track within
  // itself would never end.
  for (std::size_t i = 0; i < all.size(); ++i)
    if (const auto track = all[i]) all.insert(all.end(), track->children.begin(), track->children.end());
  return all;
}

MEMBERS(TlAssetInfo) { return {FIELD(pkgName), FIELD(childPkgName), FIELD(ResObjects), METHOD(GetChildRes), CONSTRUCTOR()}; }
MEMBERS(TimelineTargetInfo) { return {CONSTRUCTOR()}; }
MEMBERS(ResLoadTimelineTargetInfo) { return {FIELD(m_AssetInfo), CONSTRUCTOR()}; }
MEMBERS(TimelineTarget) { return {FIELD(m_ETargetInfoType), FIELD(m_ResLoadTargetInfo), READONLY(targetInfo), CONSTRUCTOR()}; }
MEMBERS(CommonLuaBehaviour) { return {FIELD(targetList), CONSTRUCTOR()}; }
MEMBERS(PlayableAsset) { return {}; }
MEMBERS(CommonLuaClip) { return {FIELD(clipData), CONSTRUCTOR()}; }
MEMBERS(TimelineClip) { return {FIELD(asset)}; }
MEMBERS(TimelineTrack) { return {FIELD(trackType), FIELD(clips), FIELD(children)}; }
MEMBERS(TimelineAsset) { return {FIELD(tracks), METHOD(GetAllTracks)}; }

}  // namespace dance
