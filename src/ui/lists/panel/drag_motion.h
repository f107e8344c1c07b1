// How things go along with a finger: held at a point, they follow it on a plane that faces the screen, and glide on when it
// lets go.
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
  Vector3 scale{1, 1, 1};  // how much of the finger's way counts on each own axis; 0 locks it
  float scrollWheelFactor = 0;
  float momentumAmount = 35;  // how far a throw carries

  void OnDisable() override;

 protected:
  /// The finger takes hold where it was seen last; the plane faces the way that the transform does.
  void hold(const Transform& facing);
  /// The same for a finger that has come down before, and moved so far since it was last heard.
  void takeOver(const Transform& facing, Vector2 delta);
  /// Whether the present message is of another finger than the one that holds the object.
  bool heardAnother() const;
  /// Whether this is a finger without a say: it came down on what another one holds.
  bool isIdle(bool pressed) const { return heardAnother() && !(pressed && (!mPressed || fingerIsLost())); }
  /// Whether the holding finger was lifted without a message, since the object that it came down on is gone.
  bool fingerIsLost() const;
  /// How far the finger has gone since, in the world: as much of it as counts along these axes. Nothing where it points beside
  /// the plane.
  std::optional<Vector3> follow(const Transform& axes);
  void gather(Vector3 way);
  void turnWheel(float delta);
  void addWheelToMomentum();
  bool moves() const;
  /// Where the momentum carries it in this time; it wears off.
  Vector3 glide(float seconds);
  void slowWheel(float seconds);
  void halt() { mMomentum = {}, mScroll = 0; }
  bool clips() const { return mPanel && mPanel->clipping != PanelClipping::None; }
  /// Where on the screen the finger of the present message is.
  static Vector2 fingerPlace();

  Handle<Panel> mPanel;
  Plane mPlane;
  Vector3 mLastPos;
  bool mPressed = false;
  Vector3 mMomentum;
  float mScroll = 0;  // what the wheel has turned
  Bounds mBounds;

 private:
  std::optional<std::int64_t> finger_;  // which one holds it
};

}  // namespace dance
