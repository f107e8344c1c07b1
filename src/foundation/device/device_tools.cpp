#include "foundation/device/device_tools.h"

#include <fnmatch.h>
#include <sys/stat.h>

#include <algorithm>
#include <filesystem>

#include "engine/sound/audio_output.h"
#include "engine/preferences.h"
#include "engine/system_facts.h"
#include "foundation/log/client_log.h"

namespace dance {

namespace fs = std::filesystem;

namespace {
/// Patterns only know "*" and "?".
bool matches(const std::string& name, const std::string& pattern) {
  if (pattern == "*.*") return true;
  std::string plain;
  for (const char c : pattern) {
    if (c == '[' || c == '\\') plain += '\\';
    plain += c;
  }
  return ::fnmatch(plain.c_str(), name.c_str(), 0) == 0;
}
}  // namespace

bool DeviceTools::ReadForceNotchScreenSwitch() {
  HOTFIX_STATIC(ReadForceNotchScreenSwitch);
  return preferences::integer("TOLV_Force_Notch_Screen_Switch") == 1;
}
float DeviceTools::ReadForceNotchScreenSize() {
  HOTFIX_STATIC(ReadForceNotchScreenSize);
  return preferences::number("TOLV_Force_Notch_Screen_Size");
}

void DeviceTools::DeleteOldestFilesInPath(std::string path, std::string pattern, int keepCount, int minDeleteCount) {
  HOTFIX_STATIC(DeleteOldestFilesInPath, path, pattern, keepCount, minDeleteCount);
  std::vector<std::pair<std::int64_t, fs::path>> files;  // with the time of their last use
  for (auto& entry : fs::directory_iterator(path)) {
    struct stat facts;
    if (!entry.is_directory() && matches(entry.path().filename(), pattern) && ::stat(entry.path().c_str(), &facts) == 0)
      files.emplace_back(facts.st_atim.tv_sec * 1'000'000'000 + facts.st_atim.tv_nsec, entry.path());
  }
  const int count = int(files.size());
  if (keepCount >= count) return;
  std::ranges::stable_sort(files, {}, [](auto& file) { return file.first; });
  files.resize(std::size_t(std::min(std::max(count - std::max(keepCount, 0), minDeleteCount), count)));
  for (auto& [used, file] : files) fs::remove(file);
}

void DeviceTools::DownloadFileAsync2(Shared<WebClient> web, std::string address, std::string fileName, Any userToken) {
  HOTFIX_STATIC(DownloadFileAsync2, web, address, fileName, userToken);
  if (web)
    web->DownloadFileAsync(address, fileName, userToken);
  else
    ClientLog::Instance->LogError("DownloadFileAsync ,But WebDownload web is null !");
}

void DeviceTools::LuaCallCS_SetDSPBufferSize(int bufferLength, int numBuffers) {
  HOTFIX_STATIC(LuaCallCS_SetDSPBufferSize, bufferLength, numBuffers);
  AudioOutput::bufferLength = bufferLength;
}

std::vector<std::string> DeviceTools::GetAllResData_UpdateDir() {
  HOTFIX_STATIC(GetAllResData_UpdateDir);
  std::vector<std::string> names;
  for (auto& entry : fs::directory_iterator(systemFacts.dataPath + "/ResData"))
    if (const std::string name = entry.path().filename(); entry.is_directory() && name.starts_with("Update"))
      names.push_back(name);
  return names;
}

MemberList DeviceTools::members() {
  return {METHOD(ReadForceNotchScreenSwitch),
          METHOD(ReadForceNotchScreenSize),
          METHOD(DeleteOldestFilesInPath),
          METHOD(DownloadFileAsync2),
          METHOD(LuaCallCS_SetDSPBufferSize),
          METHOD(CheckAVCaptureDeviceStatus),
          METHOD(GrantAVCaptureDeviceStatus),
          METHOD(CheckPHPhotoLibraryStatus),
          METHOD(CheckPHPhotoLibraryStatusForAccessLevel),
          METHOD(GrantPHPhotoLibraryStatus),
          METHOD(GrantPHPhotoLibraryStatusForAccessLevel),
          METHOD(PresentLimitedLibraryPicker),
          METHOD(CheckCLLocationStatus),
          METHOD(GrantCLLocationStatus),
          METHOD(CheckCTCellularDataStatus),
          METHOD(OpenApplicationSetting),
          HIDDEN(GetAllResData_UpdateDir)};
}

}  // namespace dance
