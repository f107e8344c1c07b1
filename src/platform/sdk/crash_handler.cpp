/*
 * Rebuilds a report as objects of the Java crash kit and posts them in one call. PostFile converts
 * the main file first, then the others, and a std::exception at any step ends the attempt with a
 * warning in the log.
 */
#include "platform/sdk/crash_handler.h"

#include "engine/log.h"
#include "platform/android_host.h"

namespace dance {

CrashHandler* CrashHandler::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  // Made by the first call and kept for the rest of the process, so all callers share it.
  static const auto instance = make<CrashHandler>();
  return instance;
}

void CrashHandler::PostFile(Shared<MinorFile> mainFile, std::vector<Shared<MinorFile>> minorFileList, std::string errorType) {
  HOTFIX(PostFile, mainFile, minorFileList, errorType);
  try {
    const Any kit = android_host::call("com.quenby.androidcrashhandler.FerrowKit", "sharedKit");
    const auto ask = [&](std::string_view method, const AnyList& arguments) {
      return android_host::call(kit.object<android_host::JavaObject>(), method, arguments);
    };
    // The kit takes the content before the path, the reverse of MinorFile's constructor.
    const auto fileOf = [&](const MinorFile& file) {
      return ask("initWithFile", {file.minorFileName, file.minorFileContent, file.minorFilePath, nullptr});
    };
    auto others = make<List<Any>>();
    const Any first = fileOf(*mainFile);
    for (auto& file : minorFileList) others->Add(fileOf(*file));
    // Comes after all conversions, so a file that fails to convert means that nothing is posted.
    ask("postFile", {first, others, errorType});
  } catch (const std::exception& failure) {
    engine_log::warning(std::string("no crash report: ") + failure.what());
  }
}

MEMBERS(MinorFile) {
  return {FIELD(minorFileName), FIELD(minorFilePath), FIELD(minorFileContent),
          CONSTRUCTOR(std::string, std::string, std::string)};
}
MEMBERS(CrashHandler) { return {METHOD(GetInstance), METHOD(PostFile), CONSTRUCTOR()}; }

}  // namespace dance
