// Where the editing tools keep the files of a timeline.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct BrovaTransformDataHelper {
  CLASS(BrovaTransformDataHelper, void)
 public:
  static std::string GetStagePath(std::string stageAssetName);
  static std::string GetNewTimelinePath(std::string name);
  static std::string GetPreviewResPath(std::string name);
  static std::string GetTimelineName(std::string path);
};

class BrovaUtility : public Object {
  CLASS(BrovaUtility, Object)
 public:
  BrovaUtility() { HOTFIX_NEW(); }
};

}  // namespace dance
