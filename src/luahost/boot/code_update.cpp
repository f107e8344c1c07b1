// The update of the script code at start, step by step.
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"
#include "foundation/switches/common_defines.h"
#include "luahost/boot/pack_download.h"
#include "luahost/boot/stored_packs.h"

namespace dance {

namespace {

// The loader and the screen are taken by value because a coroutine keeps its parameters in its
// frame: `kept` holds the loader across all the waits, so the plain reference below stays valid
// until the end.
Shared<Routine> load(Shared<LuaCodeLoader> kept, LuaCodeLoader::LoadLuaFinishCB finished, UpdateScreen screen, bool editor) {
  LuaCodeLoader& loader = *kept;
  screen.hideError();
  ClientLog::Instance->Log("==> Load Lua Asset...");
  markStep("0-2");
  screen.advance(0);
  if (!editor) {
    // The folder comes first, since the extraction copies packs to the device. An editor run skips
    // both and reads what is already stored.
    loader.CreateLuaAssetPath();
    co_await loader.ExtractLuaFromInstall();
  }
  // A build without updates has just had its installed packs copied again, so unpacking the stored
  // ones is enough and no server is asked.
  if (editor || CommonDefines::IsNoUpdateVersion()) {
    co_await unpackAll(loader, screen);
  } else {
    co_await loader.DownloadVersionFile(screen.errorBox, screen.errorMessage, screen.errorCode);
    screen.hideError();
    co_await loader.DownloadLuaVersionFile(screen.errorBox, screen.errorMessage, screen.errorCode);
    screen.hideError();
    std::vector<CurrentPack> current;
    PackFiles outdated;
    co_await readCurrent(loader, screen, current, outdated);
    if (outdated.empty()) {
      markStep("0-6", "NoUpdate");
      // Only this branch stores `current` here; downloadPacks does it itself once its downloads
      // are good.
      storeAll(loader, std::move(current));
    } else {
      co_await downloadPacks(loader, std::move(current), outdated, screen);
    }
  }
  // All three branches come here with the store filled, so scripts may be started from the
  // callback, which may also be empty.
  if (finished) finished();
}

}  // namespace

Shared<Routine> LuaCodeLoader::LoadLuaAsset(LoadLuaFinishCB callback, Slider* LoadingProgress, SceneObject* UpdateErrorTip,
                                            Label* UpdateMsgText, Label* UpdateErrorText, bool bEditor) {
  HOTFIX(LoadLuaAsset, callback, LoadingProgress, UpdateErrorTip, UpdateMsgText, UpdateErrorText, bEditor);
  return load(this, std::move(callback), {UpdateErrorTip, UpdateMsgText, UpdateErrorText, LoadingProgress}, bEditor);
}

void LuaCodeLoader::CreateLuaAssetPath() {
  HOTFIX(CreateLuaAssetPath);
  try {
    FileIO::get_Instance()->CheckOrCreateDirectory(
        AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_TXTDATA));
  } catch (const std::exception& failure) {
    engine_log::error(failure.what());  // the code can run without being stored
  }
}

}  // namespace dance
