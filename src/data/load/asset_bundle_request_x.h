// The assets of a bundle, which scripts load either at once or asynchronously: isDone and allAssets work for both.
#pragma once
#include "engine/bundle.h"

namespace dance {

class AssetBundleRequestX : public Object {
  CLASS(AssetBundleRequestX, Object)
 public:
  AssetBundleRequestX() { HOTFIX_NEW(); }
  Shared<AssetRequest> assetBundleRequest;
  Shared<UntypedList> allSyncAssets;
  bool isSync = false, isSyncDone = false;

  bool get_isDone();
  Shared<UntypedList> get_allAssets();
};

}  // namespace dance
