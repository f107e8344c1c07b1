/*
 * Registers two timeline classes for scripts and gives the helper its default behaviour. Its
 * methods first offer the call to a script through HOTFIX; without one, GetBindObject answers null
 * and the two Init methods do nothing.
 */
#include "timeline/core/timeline_global.h"

#include "timeline/core/play/playable_director.h"
#include "timeline/core/play/timeline_asset_play_info.h"

namespace dance {

MEMBERS(BrovaTimelineHelperBase) {
  return {METHOD(GetBindObject), METHOD(InitPreviewResOfEditor), METHOD(InitTimelineAssetOfEditor), CONSTRUCTOR()};
}
MEMBERS(BrovaTimelineGlobal) {
  return {FIELD(IsTimelineEditor), FIELD(Helper), FIELD(SaveError), FIELD(IsBrovaTimeline), HOST_CONSTRUCTOR};
}

Object* BrovaTimelineHelperBase::GetBindObject(ETargetInfoType kind, TimelineTargetInfo* targetInfo,
                                               TimelineAssetPlayInfo* playInfo) {
  HOTFIX(GetBindObject, kind, targetInfo, playInfo);
  return nullptr;
}
void BrovaTimelineHelperBase::InitPreviewResOfEditor(TimelineAsset* asset) { HOTFIX(InitPreviewResOfEditor, asset); }
// Without a script `cb` isn't called here, so a caller can't rely on it to continue.
void BrovaTimelineHelperBase::InitTimelineAssetOfEditor(PlayableDirector* director, TimelineAsset* pAsset, Callback<void()> cb) {
  HOTFIX(InitTimelineAssetOfEditor, director, pAsset, cb);
}

}  // namespace dance
