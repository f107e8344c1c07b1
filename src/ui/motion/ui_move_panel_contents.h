// Slides what a clipping panel shows through its window, which stays where it is. In scripts: list:Play(true)
#pragma once
#include "engine/scene_object.h"
#include "widgets/panel.h"

namespace dance {

class UIMovePanelContents : public Component {
  CLASS(UIMovePanelContents, Component)
 public:
  UIMovePanelContents() { HOTFIX_NEW(); }
  Handle<dance::Panel> Panel;
  float Delay = 0, Interval = 0.25f;
  Vector3 MoveToPos;     // of the panel's object
  bool InitFrom = true;  // begins at the start of the way, wherever it is

  void Play(bool Forword);
  void Awake() override;
  void Update() override;

 private:
  /// As it wakes, and again when it plays: scripts may play it before, or have set another panel or place since.
  void findWay();
  /// 0 is where it stood at first.
  void show(float part);
  void beginAs(const UIMovePanelContents& original, const CloneMap& map);

  float mTick = 0;
  Vector2 mInitCenter, mMoveCenter;
  Vector3 mInitPos;
  bool mPlay = false, mForword = true;
  Handle<dance::Panel> known_;  // the panel that these places belong to
  glm::vec3 slid_{0};           // how far it was on its way when it was copied
};

}  // namespace dance
