#include "ui/layout/snapshots/ui_auto_align.h"

namespace dance {

MEMBERS(UIAutoAlign) { return {HOST_CONSTRUCTOR}; }
MEMBERS(UIAutoAlign::ExpandAlignSetting) {
  return {FIELD(BaseAlign), FIELD(AspectRateMax), FIELD(ApplyXPos),
          FIELD(XAdd),      FIELD(XScale),        CONSTRUCTOR()};
}
MEMBERS(UIAutoAlign::CustomAlignSetting) {
  return {FIELD(AspectRateMin), FIELD(AspectRateMax), FIELD(UseAlign), CONSTRUCTOR()};
}

}  // namespace dance
