/*
 * Builds the asset paths of stages, timelines and preview resources from their names, and gets a
 * timeline's name back from a path, by text work alone without looking at the disk.
 */
#include "shows/timeline/editing/brova_transform_data_helper.h"

#include "foundation/text/replace.h"

namespace dance {

std::string BrovaTransformDataHelper::GetStagePath(std::string stageAssetName) {
  HOTFIX_STATIC(GetStagePath, stageAssetName);
  constexpr std::size_t prefix = std::string_view("StagePKG").size();
  // Only the length is checked, not the text of the prefix. "StagePKG12" gives
  // "Assets/ResData/ResStage/Stage12/StagePKG12.prefab".
  if (stageAssetName.size() < prefix) throw std::out_of_range("a stage is called StagePKG and its number");
  return "Assets/ResData/ResStage/Stage" + stageAssetName.substr(prefix) + "/" + stageAssetName + ".prefab";
}
std::string BrovaTransformDataHelper::GetNewTimelinePath(std::string name) {
  HOTFIX_STATIC(GetNewTimelinePath, name);
  return "Assets/ResData/ResPlayable/" + name + "_playablepkg.playable";
}
std::string BrovaTransformDataHelper::GetPreviewResPath(std::string name) {
  HOTFIX_STATIC(GetPreviewResPath, name);
  return "Assets/ResData/ResPlayable/PreviewRes/" + name + "_playablerespkg.asset";
}
std::string BrovaTransformDataHelper::GetTimelineName(std::string path) {
  HOTFIX_STATIC(GetTimelineName, path);
  // "a/b/foo_timelinePKG.bytes" gives "foo". A path without '/' is used whole, since npos + 1 is
  // 0. The ending that GetNewTimelinePath adds is not removed here.
  return replaced<char>(replaced<char>(path.substr(path.rfind('/') + 1), "_timelinePKG", ""), ".bytes", "");
}

MEMBERS(BrovaUtility) { return {CONSTRUCTOR()}; }
MEMBERS(BrovaTransformDataHelper) {
  return {METHOD(GetStagePath), METHOD(GetNewTimelinePath), METHOD(GetPreviewResPath), METHOD(GetTimelineName),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
