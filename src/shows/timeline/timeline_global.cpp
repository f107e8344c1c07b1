/*
 * Registers the settings and the helper that timelines share, and gives the helper's virtual
 * methods defaults that do no work of their own. A derived helper overrides the ones it needs.
 */
#include "shows/timeline/timeline_global.h"

#include "shows/timeline/play/playable_director.h"
#include "shows/timeline/play/timeline_asset_play_info.h"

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
  // Without an override no object is found, so callers must expect null.
  return nullptr;
}
void BrovaTimelineHelperBase::InitPreviewResOfEditor(TimelineAsset* asset) { HOTFIX(InitPreviewResOfEditor, asset); }
void BrovaTimelineHelperBase::InitTimelineAssetOfEditor(PlayableDirector* director, TimelineAsset* pAsset,
                                                        Callback<void()> cb) {
  // This default leaves cb uncalled, so an override has to call it itself when it is done.
  HOTFIX(InitTimelineAssetOfEditor, director, pAsset, cb);
}

}  // namespace dance
