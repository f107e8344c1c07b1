// The settings that the emoticon picker's script reads from its grid.
#include "widgets/sprites/atlas.h"

namespace dance {

class UIEmotionGrid : public Component {
  CLASS(UIEmotionGrid, Component)
 public:
  UIEmotionGrid() { HOTFIX_NEW(); }
  Handle<Atlas> atlas;
  bool reset = false;
};

MEMBERS(UIEmotionGrid) { return {FIELD(atlas), FIELD(reset), HOST_CONSTRUCTOR}; }

}  // namespace dance
