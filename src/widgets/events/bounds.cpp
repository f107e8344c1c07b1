/*
 * Measures the box around a tree's widgets and moves contents back into a panel's window.
 * `widgetBounds` gathers the corners of the widgets in the space of the given object.
 * `constrainToPanel` takes such a box, asks the panel how far it has to move, and moves the target
 * by that much.
 */
#include "widgets/events/bounds.h"

#include "engine/leaving.h"
#include "widgets/events/springs.h"

namespace dance {

/// Whether an object is visible as soon as the tree itself is.
static bool isShownIn(const SceneObject& tree, const SceneObject& object) {
  // Stops before the tree, whose own state doesn't count.
  for (const auto* o = &object; o && o != &tree; o = o->parent())
    if (!o->get_activeSelf() || isLeaving(*o)) return false;
  return true;
}

Bounds widgetBounds(const Transform& relativeTo, SceneObject& tree) {
  const glm::mat4 fromWorld = glm::inverse(relativeTo.worldMatrix());
  // Starts inside out, so the first corner sets both ends. If no widget counts, min stays above
  // max and the result is an empty box.
  glm::vec3 min(std::numeric_limits<float>::max()), max = -min;
  const bool hidden = !tree.get_activeInHierarchy();  // a hidden tree is measured as if it were visible
  for (auto* widget : tree.componentsBelow<Widget>(hidden)) {
    if (widget->ignoredInBounds || !isShownIn(tree, widget->owner())) continue;
    for (const glm::vec3& corner : widget->worldCorners()) {
      const glm::vec3 at = fromWorld * glm::vec4(corner, 1);
      min = glm::min(min, at), max = glm::max(max, at);
    }
  }
  return min.x <= max.x ? Bounds::between(min, max) : Bounds();
}

bool constrainToPanel(const Panel& panel, Transform& target, Bounds& bounds, bool immediately) {
  constexpr float strength = 13;
  const Vector3 min = bounds.get_min(), max = bounds.get_max();
  const Vector3 way = panel.ConstrainOffset({min.x, min.y}, {max.x, max.y});
  // The contents already lie as the panel wants them, so a running spring is left alone.
  if (way == Vector3()) return false;
  const Vector3 to = glm::vec3(target.get_localPosition()) + glm::vec3(way);
  if (immediately) {
    target.set_localPosition(to);
    bounds.center = glm::vec3(bounds.center) + glm::vec3(way);
    // Otherwise a spring still under way would pull the object off its new place.
    if (auto* spring = target.owner().component<ObjectSpring>()) spring->set_enabled(false);
  } else {
    // `bounds` stays as it was, since the object has yet to move.
    ObjectSpring::Begin(&target.owner(), to, strength);
  }
  return true;
}

}  // namespace dance
