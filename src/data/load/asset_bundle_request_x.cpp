/*
 * Answers isDone and allAssets from the source that isSync selects.
 */
#include "data/load/asset_bundle_request_x.h"

namespace dance {

MEMBERS(AssetBundleRequestX) {
  return {FIELD(assetBundleRequest), FIELD(allSyncAssets), FIELD(isSync), FIELD(isSyncDone), READONLY(isDone),
          READONLY(allAssets), CONSTRUCTOR()};
}

bool AssetBundleRequestX::get_isDone() {
  HOTFIX(get_isDone);
  // With isSync set, assetBundleRequest is ignored. Without it, a missing request counts as not
  // done, and get_allAssets returns null.
  return isSync ? isSyncDone : assetBundleRequest && assetBundleRequest->isDone;
}
Shared<UntypedList> AssetBundleRequestX::get_allAssets() {
  HOTFIX(get_allAssets);
  if (isSync) return allSyncAssets;
  return assetBundleRequest ? assetBundleRequest->allAssets : nullptr;
}

}  // namespace dance
