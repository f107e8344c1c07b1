// How much room widgets take.
#pragma once
#include "engine/scene_object.h"
#include "widgets/panel.h"

namespace dance {

/// The box around all widgets that are seen when a tree is, in the space of another object; nothing for none.
Bounds widgetBounds(const Transform& relativeTo, SceneObject& tree);
inline Bounds widgetBounds(SceneObject& tree) { return widgetBounds(*tree.get_transform(), tree); }

/// Brings content back into a panel's window, at once or by its spring. Answers whether it had to move; the
/// bounds go along.
bool constrainToPanel(const Panel& panel, Transform& target, Bounds& bounds, bool immediately);

}  // namespace dance
