/*
 * Limits the stored pictures of players, through a check registered for their asset type at
 * program start.
 */
#include "media/user_pic_uploader_tools.h"

#include <filesystem>

#include "data/downloads/asset_downloader.h"
#include "engine/clock.h"
#include "foundation/device/device_tools.h"

namespace dance {

static const bool picturesLimited =
    AssetDownloader::fileLimits().emplace(EAssetType::ASSET_USERPIC, &UserPicUploaderTools::CheckMaxSaveFile).second;

void UserPicUploaderTools::CheckMaxSaveFile() {
  HOTFIX_STATIC(CheckMaxSaveFile);
  if (float(gameClock.time) <= m_fPicCheckTime) return;
  // Set before the folder is tested, so a missing folder waits too. After a look at 100, calls up
  // to and including 130 return early.
  m_fPicCheckTime = float(gameClock.time) + 30;
  const std::string folder = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERPIC);
  if (std::filesystem::exists(folder)) DeviceTools::DeleteOldestFilesInPath(folder, "*.bytes", 500, 20);
}

MEMBERS(UserPicUploaderTools) { return {HOST_CONSTRUCTOR, METHOD(CheckMaxSaveFile), HIDDEN_FIELD(m_fPicCheckTime)}; }

}  // namespace dance
