// Components that only hold data in the scene, for scripts and host code.
#pragma once
#include "engine/component.h"
#include "engine/drawing/font.h"
#include "engine/drawing/material.h"

namespace dance {

/// An item of the player's bag.
class MBagTools : public Component {
  CLASS(MBagTools, Component)
 public:
  MBagTools() { HOTFIX_NEW(); }
  int Id = 0;
  bool isBag = false;
};

class SaveDefaultFont : public Component {
  CLASS(SaveDefaultFont, Component)
 public:
  SaveDefaultFont() { HOTFIX_NEW(); }
  Shared<Font> DefaultFont, DefaultFontVietnam;
  Shared<Material> Text3DMaterial;
};

}  // namespace dance
