// How screens were designed for displays of several shapes.
#pragma once
#include "engine/component.h"

namespace dance {

class UIAutoAlign : public Component {
  CLASS(UIAutoAlign, Component)
 public:
  /// Shapes that screens are designed for; the last one counts them.
  NESTED_ENUM(UIAutoAlign, AlignResolution, RES_3P2, RES_4P3, RES_16P9, RES_16P10, RES_16P9_6, RES_MAX);

  /// A wide display shows what was designed for a narrower one, with its outer parts moved out.
  class ExpandAlignSetting : public Record {
    CLASS(ExpandAlignSetting, Record)
   public:
    ExpandAlignSetting() { HOTFIX_NEW(); }
    AlignResolution BaseAlign = AlignResolution::RES_3P2;
    float AspectRateMax = 0;     // for displays narrower than this
    float ApplyXPos = 150;       // what is so far from the centre moves outward
    float XAdd = 0, XScale = 1;  // worked out for the display
  };
  /// Displays from one shape to another, both included, that use a design of their own choice.
  class CustomAlignSetting : public Record {
    CLASS(CustomAlignSetting, Record)
   public:
    CustomAlignSetting() { HOTFIX_NEW(); }
    float AspectRateMin = 0, AspectRateMax = 0;
    AlignResolution UseAlign = AlignResolution::RES_3P2;
  };

  UIAutoAlign() { HOTFIX_NEW(); }
};

}  // namespace dance
