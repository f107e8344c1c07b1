// What buttons, tabs, radio buttons and switches share: a second tap that comes too soon is none.
#pragma once
#include "engine/component.h"

namespace dance {

class ClickLimited : public Component {
  CLASS(ClickLimited, Component)
 public:
  float ClickLimitTime = -1;  // seconds between two clicks; below 0 those of the whole game

 protected:
  void startLimit();
  /// Answers whether a click counts; if so, the next does after the time.
  bool takeClick();

 private:
  float m_fClickLimitTime = 0;
  float m_fLastClickTime = 0;  // until then none counts
};

}  // namespace dance
