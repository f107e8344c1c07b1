// The floating button of the screen recorder. It is moved with the finger, and stays clear of the screen's edges by as much as
// the default settings say. In a scene file, on an object with a collider:
//
//   {"class": "MDrag", "scale": [1, 1, 0]}
#pragma once
#include "ui/lists/panel/dragged_object.h"

namespace dance {

class MDrag : public DraggedObject {
  CLASS(MDrag, DraggedObject)
 public:
  MDrag() { HOTFIX_NEW(); }
  static const ClassInfo* get_DragEffect() { HOTFIX_STATIC(get_DragEffect); return dragEffects(); }

  void Awake() override;
  void Update() override { seeWhetherShown(); }
  void LateUpdate() override { HOTFIX(LateUpdate); moveItself(); glideOn(); }
  void OnDisable() override;

 private:
  void OnPress(bool pressed) { HOTFIX(OnPress, pressed); press(pressed); }
  void OnDrag(Vector2 delta) { HOTFIX(OnDrag, delta); drag(); }
  void OnScroll(float delta) { HOTFIX(OnScroll, delta); if (running()) turnWheel(delta); }
  void FindPanel() override { HOTFIX(FindPanel); Super::FindPanel(); }
  /// Whether a move would bring it closer to an edge that it is at. Back it may go.
  bool CheckBoundary(float x, float y, float z);
  /// Nor may one long step take it off the screen, where no finger reaches it.
  bool mayMove(Vector3 way) override;
  void OnBecameVisible();
  void OnBecameInvisible();

  /// Whatever target the scene or a script has set.
  void moveItself() { target = get_transform(); }
  const Camera* eye() const;
  void seeWhetherShown();
  void show(bool shown);

  float mBoundaryValue = 80;  // pixels
  bool shown_ = false;
};

}  // namespace dance
