/*
 * Turns a touch into a place from 0 to 1 along the background, and lays the foreground over a part
 * of it. `OnPress` and `OnDrag` find the place in the world and hand it to `point`; derived
 * classes answer by calling `cover`. Both directions work from the background's corners, so the
 * track may be turned or scaled.
 */
#include "widgets/controls/track.h"

#include "engine/plane.h"
#include "widgets/events/event_camera.h"

namespace dance {

void Track::OnPress(bool pressed) {
  // A press moves the bar at once. The empty delta does no harm, as `OnDrag` reads the finger's
  // place from the current touch.
  if (pressed) OnDrag({});
}

void Track::OnDrag(Vector2) {
  // Set while the event camera sends its messages, so a call from elsewhere does nothing.
  const auto* touch = EventCamera::get_currentTouch();
  const auto* camera = EventCamera::get_currentCamera();
  if (!running() || !background || !touch || !camera) return;
  const auto [topLeft, topRight, bottomLeft, bottomRight] = background->worldCorners();
  const Plane face(glm::cross(topRight - topLeft, bottomLeft - topLeft), topLeft);
  const auto finger = face.hit(camera->ScreenRay({touch->position.x, touch->position.y}));
  const glm::vec3 way = (direction == TrackDirection::Horizontal ? topRight : bottomLeft) - topLeft;
  // Projects the finger onto the track's edge: 50 units along an edge of 200 gives 10000 / 40000 =
  // 0.25. A finger beyond an end counts as at that end.
  if (finger) point(std::clamp(glm::dot(glm::vec3(*finger) - topLeft, way) / glm::dot(way, way), 0.f, 1.f));
}

void Track::cover(float from, float to) {
  if (!background || !foreground) return;
  auto& place = *foreground->get_transform();
  const auto* above = place.get_parent();
  const auto corners = background->worldCorners();
  const auto own = [&](const glm::vec3& corner) -> glm::vec3 {
    return above ? above->InverseTransformPoint(corner) : Vector3(corner);
  };
  // In the space of the foreground's parent, as its local position and scale are set below.
  // `size.y` is negative for an upright track, since it leads downwards; the scale turns its sign.
  glm::vec3 topLeft = own(corners[0]), size = own(corners[3]) - topLeft;  // from the upper left corner to the lower right one
  const int along = direction == TrackDirection::Horizontal ? 0 : 1;
  topLeft[along] += size[along] * from;
  size[along] *= to - from;
  const glm::vec3 scale(size.x, -size.y, glm::vec3(place.get_localScale()).z);
  const Vector2 pivot = foreground->get_pivotOffset();
  place.set_localScale(scale);
  // The pivot offset is where the upper left corner lies at scale 1. With an offset of -0.5 and a
  // scale of 100, a corner wanted at 0 puts the object at 50.
  place.set_localPosition(
      {topLeft.x - pivot.x * scale.x, topLeft.y - pivot.y * scale.y, glm::vec3(place.get_localPosition()).z});
}

MEMBERS(Track) { return {FIELD(background), FIELD(foreground), FIELD(direction), HIDDEN(OnPress), HIDDEN(OnDrag)}; }

}  // namespace dance
