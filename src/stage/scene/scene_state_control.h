// Shows the objects that belong to the scene's state, and hides those of its other states. In a scene file:
//
//   {"class": "SceneStateControl", "StateContents": [
//     {"class": "SceneStateControl.SceneStateContent", "State": "ShowTime", "StateGameObject": ["@/Stage/Fireworks"]}]}
#pragma once
#include "engine/scene_object.h"

namespace dance {

ENUM(ESceneState, Normal, RestTime, ShowTime, Begin);

class SceneStateControl : public Component {
  CLASS(SceneStateControl, Component)
 public:
  class SceneStateContent : public Record {
    CLASS(SceneStateContent, Record)
   public:
    SceneStateContent() { HOTFIX_NEW(); }
    ESceneState State = ESceneState::Normal;
    std::vector<Handle<SceneObject>> StateGameObject;
    void ShowAll(bool bShow);
  };

  SceneStateControl() { HOTFIX_NEW(); }
  std::vector<Shared<SceneStateContent>> StateContents;

  /// If several contents have that state, only the last one is shown. The others stay as they are.
  void SwitchState(ESceneState eState);
  void CloseAllContents();

  void Start() override { HOTFIX(Start); SwitchState(ESceneState::Begin); }
};

}  // namespace dance
