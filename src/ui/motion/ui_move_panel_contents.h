// Slides the contents of a clipping panel, while the window that shows them stays in place. In scripts: list:Play(true)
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
  Vector3 MoveToPos;     // where the panel's object moves to
  bool InitFrom = true;  // the panel waits at the start while the delay runs

  void Play(bool Forword);
  void Awake() override;
  void Update() override;

 private:
  /// Runs in Awake and again in Play, as scripts may call Play before Awake, or set another panel or place later.
  void findWay();
  /// `part` goes from 0, where the panel was at first, to 1, which is MoveToPos.
  void show(float part);
  void beginAs(const UIMovePanelContents& original, const CloneMap& map);

  float mTick = 0;
  Vector2 mInitCenter, mMoveCenter;
  Vector3 mInitPos;
  bool mPlay = false, mForword = true;
  Handle<dance::Panel> known_;  // the panel whose first place and window are recorded above
  glm::vec3 slid_{0};           // how far the original had slid when this was copied
};

}  // namespace dance
