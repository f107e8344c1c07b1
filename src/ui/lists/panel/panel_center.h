// What a panel knows of the component that keeps one of its items in the middle.
#pragma once
#include "engine/component.h"

namespace dance {

class PanelCenter : public Component {
  PLAIN_CLASS(PanelCenter, Component)
 public:
  /// Moves the nearest item to the middle. A running spring is left alone, unless told to stop.
  virtual void Recenter(bool bForceStopSpring) = 0;
  /// Called when the player has dragged the content beyond its first item, or its last.
  virtual void HitPanel(bool bFront) = 0;
};

}  // namespace dance
