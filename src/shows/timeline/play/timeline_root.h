// The root of a playing timeline: it lets the nodes below prepare for what comes soon, and tells them when the time jumps back.
#pragma once
#include "shows/timeline/brova_playable.h"

namespace dance {

class TimelineRoot : public BrovaPlayableBehaviour {
  PLAIN_CLASS(TimelineRoot, BrovaPlayableBehaviour)
 public:
  void PrepareFrame(Playable* playable, FrameData* data) override;

 private:
  static constexpr float ahead = 5;  // seconds
  double last_ = 0;                  // the director's time in the frame before
};

}  // namespace dance
