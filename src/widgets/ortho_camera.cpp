/*
 * Sets the orthographic size to half the screen height in every update, so changes of the height
 * are followed.
 */
#include "widgets/ortho_camera.h"

#include "engine/scene_object.h"
#include "engine/system_facts.h"

namespace dance {

void OrthoCamera::Update() {
  if (auto* camera = owner().component<Camera>())
    camera->orthographicSize = float(systemFacts.screenHeight) / 2;
}

MEMBERS(OrthoCamera) { return {}; }

}  // namespace dance
