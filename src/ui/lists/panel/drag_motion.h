// How objects follow a finger: it holds them at a point and moves them on a plane that faces the screen. When it lets go, they
// glide on.
#pragma once
#include "engine/plane.h"
#include "widgets/panel.h"

namespace dance {

class DragMotion : public Component {
  PLAIN_CLASS(DragMotion, Component)
 public:
  /// What happens once the finger has let go.
  NESTED_ENUM(UIDraggablePanel, DragEffect, None, Momentum, MomentumAndSpring);

  bool restrictWithinPanel = true;
  DragEffect dragEffect = DragEffect::MomentumAndSpring;
  Vector3 scale{1, 1, 1};  // how much of the finger's movement counts along each axis; 0 locks it
  float scrollWheelFactor = 0;
  float momentumAmount = 35;  // how far a throw carries

  void OnDisable() override;

 protected:
  /// Lets the finger drag the object by the point that was hit last, on a plane that faces the same way as `facing`.
  void hold(const Transform& facing);
  /// The same for a finger that came down earlier and has moved by `delta` since its last message.
  void takeOver(const Transform& facing, Vector2 delta);
  /// Whether the current message comes from a finger other than the one that holds the object.
  bool heardAnother() const;
  /// Whether the current message doesn't count, because another finger already holds the object.
  bool isIdle(bool pressed) const { return heardAnother() && !(pressed && (!mPressed || fingerIsLost())); }
  /// Whether the holding finger was lifted without a message, because the object that it came down on is gone.
  bool fingerIsLost() const;
  /// How far the finger has moved in the world since the last call, multiplied by `scale` along these axes. Nothing if it
  /// points past the plane, or isn't the finger that holds the object.
  std::optional<Vector3> follow(const Transform& axes);
  void gather(Vector3 way);
  void turnWheel(float delta);
  void addWheelToMomentum();
  bool moves() const;
  /// Returns how far the momentum carries the object in this time, and weakens the momentum.
  Vector3 glide(float seconds);
  void slowWheel(float seconds);
  void halt() { mMomentum = {}, mScroll = 0; }
  bool clips() const { return mPanel && mPanel->clipping != PanelClipping::None; }
  /// Where on the screen the finger of the current message is.
  static Vector2 fingerPlace();

  Handle<Panel> mPanel;
  Plane mPlane;
  Vector3 mLastPos;
  bool mPressed = false;
  Vector3 mMomentum;
  float mScroll = 0;  // how far the wheel has turned
  Bounds mBounds;

 private:
  std::optional<std::int64_t> finger_;  // the one that holds the object
};

}  // namespace dance
