/*
 * Gives the URL of the folder with the installed assets for the current platform, with a slash at
 * its end.
 */
#include "foundation/paths/installed_assets.h"

#include "engine/system_facts.h"
#include "foundation/state/global_value.h"

namespace dance {

std::string installedAssets() {
  switch (systemFacts.platform) {
    // The assets stay inside the package, a zip archive; "!" separates the archive's path from the
    // path within it.
    case RunningPlatform::Android: return "jar:file://" + systemFacts.dataPath + "!/assets/AssetBundlesAndroid/";
    case RunningPlatform::IPhone: return "file://" + systemFacts.dataPath + "/Raw/AssetBundlesiOS/";
    case RunningPlatform::Editor: return "file://" + GlobalValue::GetRunDataPath() + "/AssetBundlesWeb/";
    default: return "file://" + systemFacts.dataPath + "/StreamingAssets/AssetBundlesWeb/";
  }
}

}  // namespace dance
