// The marquee of a label that is wider than its panel.
#pragma once
#include "engine/component.h"

namespace dance {

class AutoScrollScript : public Component {
  CLASS(AutoScrollScript, Component)
 public:
  AutoScrollScript() { HOTFIX_NEW(); }
  bool MoveNow = false;  // asks for a start
};

}  // namespace dance
