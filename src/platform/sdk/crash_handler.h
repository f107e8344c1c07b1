// Hands crash reports to the publisher's crash kit.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// One file of a report.
class MinorFile : public Object {
  CLASS(MinorFile, Object)
 public:
  MinorFile(std::string name, std::string path, std::string content)
      : minorFileName(std::move(name)), minorFilePath(std::move(path)), minorFileContent(std::move(content)) {
    HOTFIX_NEW(minorFileName, minorFilePath, minorFileContent);
  }
  std::string minorFileName, minorFilePath, minorFileContent;
};

class CrashHandler : public Object {
  CLASS(CrashHandler, Object)
 public:
  CrashHandler() { HOTFIX_NEW(); }
  static CrashHandler* GetInstance();
  /// A report that can not be sent is a log line: it must not fail whoever reports a failure.
  void PostFile(Shared<MinorFile> mainFile, std::vector<Shared<MinorFile>> minorFileList, std::string errorType);
};

}  // namespace dance
