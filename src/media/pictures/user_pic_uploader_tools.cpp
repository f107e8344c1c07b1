/*
 * Encodes a player's picture, keeps a copy in the folder for user pictures and posts it to the
 * upload server. The request sends the picture's `data`, so that has to be filled before the
 * upload, as SaveTextureCoroutine does. The upload is a coroutine, which hands its request to the
 * picture's UploadWWW and then waits for the end. A check that is registered with AssetDownloader
 * limits the number of kept files.
 */
#include "media/pictures/user_pic_uploader_tools.h"

#include <filesystem>

#include "data/downloads/asset_downloader.h"
#include "engine/drawing/picture_files.h"
#include "engine/part_file.h"
#include "engine/requests/form.h"
#include "foundation/bytes/file_io.h"
#include "foundation/device/device_tools.h"
#include "foundation/paths/config_update.h"
#include "foundation/paths/plain_name.h"
#include "foundation/switches/common_defines.h"

namespace dance {

namespace {

// Registers the check as a side effect of initialising this constant. emplace leaves an entry that
// is already there, and the constant is then false.
const bool picturesLimited =
    AssetDownloader::fileLimits().emplace(EAssetType::ASSET_USERPIC, &UserPicUploaderTools::CheckMaxSaveFile).second;

std::string pictureFolder() { return AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_USERPIC); }

// Takes a Shared by value, so the coroutine's frame keeps the picture while it waits.
Shared<Routine> posted(Shared<UserPicData> picture) {
  WebCall call{.url = ConfigUpdate::get_Instance()->GetPicUploadURLServer()};
  setForm(call,
          {.field = "PictureData", .fileName = picture->name + ".bytes", .type = "UserPicture", .content = picture->data});
  const auto request = WebRequest::send(std::move(call));
  picture->UploadWWW->SetWWW(request);
  co_await until([&] { return request->done(); });
}

}  // namespace

void UserPicUploaderTools::CheckMaxSaveFile() {
  HOTFIX_STATIC(CheckMaxSaveFile);
  // A check at game time 100 sets the limit to 130, and calls up to and including 130 return here.
  if (float(gameClock.time) <= m_fPicCheckTime) return;
  m_fPicCheckTime = float(gameClock.time) + CHECK_PIC_TIME;
  if (const auto folder = pictureFolder(); std::filesystem::exists(folder))
    DeviceTools::DeleteOldestFilesInPath(folder, "*.bytes", USER_PIC_FILE_COUNT_MAX, USER_PIC_FILE_DEL_COUNT);
}

void UserPicUploaderTools::SaveUserPicToFile(std::string FileName, std::optional<Bytes> DataBytes) {
  HOTFIX_STATIC(SaveUserPicToFile, FileName, DataBytes);
  // Exactly 1048576 bytes still pass. The name becomes part of a path, so it has to be a plain
  // one.
  if (!isPlainName(FileName) || !DataBytes || DataBytes->empty() || DataBytes->size() > 1 << 20) return;
  AssetDownloader::limitFiles(EAssetType::ASSET_USERPIC);
  const std::string file = pictureFolder() + "/" + FileName + ".bytes";
  if (isFile(file)) return;
  makeFolderFor(file);
  FileIO::get_Instance()->WriteToFile(file, *DataBytes);
}

void UserPicUploaderTools::SaveTextureCoroutine(UserPicData* uploadData) {
  HOTFIX(SaveTextureCoroutine, uploadData);
  if (!uploadData || !uploadData->texture2D) return;
  // The data stays in the picture even when SaveUserPicToFile declines it, for instance because it
  // is too large.
  uploadData->data = encodeJpeg(*uploadData->texture2D, uploadData->quality);
  SaveUserPicToFile(uploadData->name, uploadData->data);
}

void UserPicUploaderTools::processTextureImpl(UserPicData* uploadData) {
  HOTFIX(processTextureImpl, uploadData);
  if (!uploadData) return;
  if (CommonDefines::UseQuenbyFilePickerSolution())
    present(uploadData->UploadWWW.get()).InitTimeOut();
  else
    startRoutine(UploadToServer(uploadData));
}

Shared<Routine> UserPicUploaderTools::UploadToServer(UserPicData* uploadData) {
  HOTFIX(UploadToServer, uploadData);
  // posted() uses both pointers without a test, so they go through present() before the coroutine
  // is created.
  present(present(uploadData).UploadWWW.get());
  return posted(uploadData);
}

MEMBERS(UserPicUploaderTools) {
  return {METHOD(SaveUserPicToFile), METHOD(CheckMaxSaveFile), HIDDEN(SaveTextureCoroutine), HIDDEN(processTextureImpl),
          HIDDEN(UploadToServer), HIDDEN(OnUploadPicFinished), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript),
          HIDDEN_FIELD(listUploadCoroutine), HIDDEN_FIELD(tempAddUploadCoroutine), HIDDEN_FIELD(m_fPicCheckTime),
          FIELD(USER_PIC_FILE_COUNT_MAX), FIELD(USER_PIC_FILE_DEL_COUNT), FIELD(CHECK_PIC_TIME), HOST_CONSTRUCTOR};
}
MEMBERS(UserPicUploaderTools::UploadCoroutine) { return {FIELD(uploadSuccessCounter), FIELD(listUserPicData), CONSTRUCTOR()}; }

}  // namespace dance
