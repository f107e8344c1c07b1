// Finds the objects of a timeline by asking the scripts' managers. At launch, these functions become the resolvers for their
// kinds of targets.
#pragma once
#include "shows/timeline/targets/timeline_target_info.h"

namespace dance {

struct TimelineTargetHandles {
  CLASS(TimelineTargetHandles, void)
 public:
  static Transform* SceneBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);
  static Transform* CameraBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);
  static Transform* LightBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);
  static Transform* PostEffectBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);
  static Transform* UIBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);
  static Transform* DancePlayerBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);
  static Transform* DialogStageBindingHandle(ETargetInfoType kind, TimelineTargetInfo* info);

  // For the editing tools.
  static void EditorInitStageHandle(std::string szAssetName, SceneObject* obj);
  static void EditorCreateUIHande(int uiId, Any type);
  static void EditorDestroyUIHandle(int uiId);
  static Transform* EditorCreatePlayerHandle(std::vector<Shared<CharaAvatarPart>> avatarInfos);
  static void EditorDeletePlayerHandle(Transform* trans);
};

}  // namespace dance
