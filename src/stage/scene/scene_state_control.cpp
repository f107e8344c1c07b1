#include "stage/scene/scene_state_control.h"

namespace dance {

// The loops go through copies of the lists, as objects that are switched on or off may change them.

void SceneStateControl::SceneStateContent::ShowAll(bool bShow) {
  HOTFIX(ShowAll, bShow);
  for (auto& object : std::vector(StateGameObject))
    if (object) object->SetActive(bShow);
}

void SceneStateControl::SwitchState(ESceneState eState) {
  HOTFIX(SwitchState, eState);
  Shared<SceneStateContent> shown;
  for (auto& content : std::vector(StateContents)) {
    if (!content) continue;
    if (content->State == eState)
      shown = content;
    else
      content->ShowAll(false);
  }
  if (shown) shown->ShowAll(true);
}
void SceneStateControl::CloseAllContents() {
  HOTFIX(CloseAllContents);
  for (auto& content : std::vector(StateContents))
    if (content) content->ShowAll(false);
}

MEMBERS(SceneStateControl::SceneStateContent) { return {FIELD(State), FIELD(StateGameObject), METHOD(ShowAll), CONSTRUCTOR()}; }
MEMBERS(SceneStateControl) {
  return {FIELD(StateContents), METHOD(SwitchState), METHOD(CloseAllContents), HIDDEN(Start), HOST_CONSTRUCTOR};
}

}  // namespace dance
