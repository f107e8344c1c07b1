// Scrolls the texture of the object's renderer or widget: water that flows, stripes that move. In a scene file:
//
//   {"class": "AnimationUV", "moveX": true, "speedX": 0.25}
#pragma once
#include "engine/drawing/renderer.h"
#include "widgets/widget.h"

namespace dance {

class AnimationUV : public Component {
  CLASS(AnimationUV, Component)
 public:
  AnimationUV() { HOTFIX_NEW(); }
  bool moveX = false, moveY = false;
  float speedX = 0.1f, speedY = 0.1f;  // textures per second
  float offx = 0, offy = 0;

  void Start() override;
  void Update() override;

 private:
  Handle<Renderer> _myRenderer;
  Handle<Widget> _myWidget;
};

}  // namespace dance
