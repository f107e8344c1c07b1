/*
 * Names the members of the clip register and of its counted entries for the script binding.
 */
#include "stage/actors/animation_clip_manager.h"

namespace dance {

MEMBERS(AnimationClipManager::AnimClipRef) { return {FIELD(clip), FIELD(szName), FIELD(iRef), CONSTRUCTOR()}; }
MEMBERS(AnimationClipManager) {
  return {READONLY(Instance), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(s_Instance), HIDDEN_FIELD(m_AnimList),
          HIDDEN_FIELD(m_Animation), HOST_CONSTRUCTOR};
}

}  // namespace dance
