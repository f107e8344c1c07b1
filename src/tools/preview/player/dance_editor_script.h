// The dance preview: shows the dances of a song on two bare dancers, as the authors' tool says.
#pragma once
#include "tools/preview/player/preview_dances.h"

namespace dance {

class DanceEditorScript : public PreviewDances {
  CLASS(DanceEditorScript, PreviewDances)
 public:
  DanceEditorScript() { HOTFIX_NEW(); }
  int LoadAnimationAsset(std::string name, int, bool) override;
};

}  // namespace dance
