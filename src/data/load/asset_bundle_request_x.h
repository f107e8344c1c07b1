// The assets of a bundle, whether scripts load them at once or ask for them and go on: both look the same from here.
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
