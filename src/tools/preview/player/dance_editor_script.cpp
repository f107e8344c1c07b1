#include "tools/preview/player/dance_editor_script.h"

namespace dance {

int DanceEditorScript::LoadAnimationAsset(std::string name, int index, bool male) {
  HOTFIX(LoadAnimationAsset, name, index, male);
  return 0;
}

MEMBERS(DanceEditorScript) { return {METHOD(LoadAnimationAsset), HOST_CONSTRUCTOR}; }

}  // namespace dance
