// Things of a scene that turn all the time. In a scene file:
//
//   {"class": "AutoRotation", "RotationAxes": [0, 1, 0], "Speed": 30}
#include "engine/clock.h"
#include "engine/transform.h"

namespace dance {

namespace {

/// Turns about an axis of its own, by -`Speed` degrees per second.
class AutoRotation : public Component {
  CLASS(AutoRotation, Component)
 public:
  AutoRotation() { HOTFIX_NEW(); }
  Vector3 RotationAxes{0, 1, 0};
  float Speed = 1;
  void Update() override { HOTFIX(Update); get_transform()->RotateAxis(RotationAxes, -gameClock.delta * Speed); }
};

/// Circles its parent. An object that stands upright always faces the same way.
class ResRotate : public Component {
  CLASS(ResRotate, Component)
 public:
  ResRotate() { HOTFIX_NEW(); }
  void Update() override {
    HOTFIX(Update);
    const auto* parent = get_transform()->get_parent();
    if (!parent) return;
    const float turn = gameClock.delta * 100;
    get_transform()->RotateAround(parent->get_position(), {0, 1, 0}, turn);
    get_transform()->RotateAxis({0, 1, 0}, -turn);
  }
};

class SelfRotate : public Component {
  CLASS(SelfRotate, Component)
 public:
  SelfRotate() { HOTFIX_NEW(); }
  int speed = 1;  // used by scripts only: it always turns at the same speed
  void Update() override { HOTFIX(Update); get_transform()->Rotate({0, 0, -gameClock.delta * 25}); }
};

MEMBERS(AutoRotation) { return {FIELD(RotationAxes), FIELD(Speed), HIDDEN(Update), HOST_CONSTRUCTOR}; }
MEMBERS(ResRotate) { return {HIDDEN(Update), HOST_CONSTRUCTOR}; }
MEMBERS(SelfRotate) { return {FIELD(speed), HIDDEN(Update), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
