/*
 * Limits the voices kept on the device, by a function registered for their asset type at program
 * start.
 */
#include "media/sound_record.h"

#include <filesystem>

#include "data/downloads/asset_downloader.h"
#include "foundation/device/device_tools.h"

namespace dance {

// emplace keeps an entry that already exists for this type.
static const bool voicesLimited =
    AssetDownloader::fileLimits().emplace(EAssetType::ASSET_USERSOUND, &SoundRecord::CheckMaxSaveFile).second;

void SoundRecord::CheckMaxSaveFile() {
  HOTFIX_STATIC(CheckMaxSaveFile);
  namespace fs = std::filesystem;
  const std::string folder = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERSOUND);
  if (!fs::exists(folder)) return;
  const auto isVoice = [](auto& file) { return file.path().extension() == ".bytes"; };
  const auto voices = std::ranges::count_if(fs::directory_iterator(folder), isVoice);
  // With 20 voices nothing happens; with 21 it passes 11 and 10, so 11 remain.
  if (voices > 20) DeviceTools::DeleteOldestFilesInPath(folder, "*.bytes", int(voices) - 10, 10);
}

MEMBERS(SoundRecord) { return {HOST_CONSTRUCTOR, METHOD(CheckMaxSaveFile)}; }

}  // namespace dance
