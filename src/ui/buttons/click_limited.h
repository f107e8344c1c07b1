// The base of buttons, tabs, radio buttons and switches, which ignores a second tap that comes too soon.
#pragma once
#include "engine/component.h"

namespace dance {

class ClickLimited : public Component {
  CLASS(ClickLimited, Component)
 public:
  float ClickLimitTime = -1;  // seconds between two clicks; below 0: the game's default

 protected:
  void startLimit();
  /// Returns whether a click counts. If it does, the next one only counts after the time limit.
  bool takeClick();

 private:
  float m_fClickLimitTime = 0;
  float m_fLastClickTime = 0;  // until this time no click counts
};

}  // namespace dance
