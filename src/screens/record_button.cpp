/*
 * Keeps a draggable button within reach on the screen and logs when it enters or leaves view. The
 * drag and press handlers and LateUpdate first set the drag target to the button's own transform,
 * and proposed moves are then vetted by mayMove. That check and the visibility test both work in
 * screen pixels, through the event camera of the object's layer. Update recomputes visibility each
 * time, and show reports only changes.
 */
#include "screens/record_button.h"

#include "engine/system_facts.h"
#include "foundation/calls/data_loader.h"
#include "foundation/log/client_log.h"
#include "widgets/events/event_camera.h"

namespace dance {

void MDrag::Awake() {
  HOTFIX(Awake);
  moveItself();
  // The current value goes along as the default and is also the fallback when the loader yields
  // nothing, so the margin stays 80 unless a setting replaces it.
  mBoundaryValue = askDataLoader<float>("GetDefaultIniFloat", {"ReplayKit", "BoundaryValue", mBoundaryValue})
                       .value_or(mBoundaryValue);
}

const Camera* MDrag::eye() const {
  const auto* events = EventCamera::find(owner().get_layer());
  return events ? events->owner().component<Camera>() : nullptr;
}

/// Returns whether moving `way` leads towards an edge of the screen that is less than `margin` away from `place`.
static bool leaves(Vector3 way, Vector3 place, float margin) {
  // Direction matters as well as place: with a margin of 80 and x at 60, a step to the left counts
  // as leaving, while a step to the right or a step of 0 does not. A place exactly on the margin
  // still passes.
  const auto beyond = [margin](float way, float at, int size) {
    return (way < 0 && at < margin) || (way > 0 && at > float(size) - margin);
  };
  return beyond(way.x, place.x, systemFacts.screenWidth) || beyond(way.y, place.y, systemFacts.screenHeight);
}
bool MDrag::CheckBoundary(float x, float y, float z) {
  HOTFIX(CheckBoundary, x, y, z);
  const auto* camera = eye();
  return camera && leaves({x, y, z}, camera->WorldToScreen(get_transform()->get_position()), mBoundaryValue);
}
// Tests the present place against the configured margin, then the place after the step against a
// margin of 0. Without a camera neither test can refuse, so the move is allowed.
bool MDrag::mayMove(Vector3 way) {
  if (CheckBoundary(way.x, way.y, way.z)) return false;
  const auto* camera = eye();
  return !camera || !leaves(way, camera->WorldToScreen(glm::vec3(get_transform()->get_position()) + glm::vec3(way)), 0);
}

// ---- visibility

void MDrag::OnBecameVisible() {
  HOTFIX(OnBecameVisible);
  ClientLog::Instance->LogEx("OnBecameVisible:" + owner().get_name());
}
void MDrag::OnBecameInvisible() {
  HOTFIX(OnBecameInvisible);
  ClientLog::Instance->LogEx("OnBecameInvisible:" + owner().get_name());
}

void MDrag::show(bool shown) {
  // The exchange stores the new state and yields the old one, so repeated calls with the same
  // value log nothing.
  if (std::exchange(shown_, shown) != shown) shown ? OnBecameVisible() : OnBecameInvisible();
}
void MDrag::seeWhetherShown() {
  const auto* camera = eye();
  if (!camera) return show(false);
  // The box starts as the single point of the object's position, so an object without a widget can
  // still be tested.
  glm::vec3 min = camera->WorldToScreen(get_transform()->get_position()), max = min;
  if (auto* widget = owner().component<Widget>())
    for (const glm::vec3& corner : widget->worldCorners()) {
      const glm::vec3 at = camera->WorldToScreen(corner);
      min = glm::min(min, at), max = glm::max(max, at);
    }
  show(max.x >= 0 && max.y >= 0 && min.x <= float(systemFacts.screenWidth) && min.y <= float(systemFacts.screenHeight));
}
void MDrag::OnDisable() {
  moveItself();
  Super::OnDisable();
  // A component disabled on an object that is still active keeps its state; only an inactive
  // object counts as hidden here.
  if (!owner().get_activeInHierarchy()) show(false);
}

MEMBERS(MDrag) {
  return {READONLY(DragEffect), HIDDEN(Awake), HIDDEN(LateUpdate), HIDDEN(OnPress), HIDDEN(OnDrag), HIDDEN(OnScroll),
          HIDDEN(FindPanel), METHOD(CheckBoundary), HIDDEN(OnBecameVisible), HIDDEN(OnBecameInvisible),
          HIDDEN_FIELD(mBoundaryValue), HOST_CONSTRUCTOR};
}

}  // namespace dance
