// A screen of 320 by 180 pixels that shows the interface: one unit to the pixel, with the origin at its centre.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/drawing/window.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"

namespace dance {

inline void openSmallScreen() {
  window::open(320, 180, false);
  systemFacts.screenWidth = 320;
  systemFacts.screenHeight = 180;
  auto& camera = SceneObject::create("Camera").add<Camera>();
  camera.get_transform()->set_localPosition({0, 0, -100});
  camera.orthographic = true;
  camera.orthographicSize = 90;
}

}  // namespace dance
