// A bar that a finger moves along: what a scroll bar and a slider have in common.
#pragma once
#include "widgets/widget.h"

namespace dance {

ENUM(TrackDirection, Horizontal, Vertical);

class Track : public Component {
  PLAIN_CLASS(Track, Component)
 public:
  Handle<Widget> background;  // the whole track
  Handle<Widget> foreground;  // lies on a part of the track
  TrackDirection direction = TrackDirection::Horizontal;

  void OnPress(bool pressed);
  void OnDrag(Vector2 delta);

 protected:
  /// Called with the finger's place: 0 at the left or top end, 1 at the other.
  virtual void point(float place) = 0;
  /// Lays the foreground over this part of the track.
  void cover(float from, float to);
};

}  // namespace dance
