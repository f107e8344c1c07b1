// How much room widgets take.
#pragma once
#include "engine/scene_object.h"
#include "widgets/panel.h"

namespace dance {

/// The box around all widgets that are visible when the tree is, in the space of another object. It is empty if there are none.
Bounds widgetBounds(const Transform& relativeTo, SceneObject& tree);
inline Bounds widgetBounds(SceneObject& tree) { return widgetBounds(*tree.get_transform(), tree); }

/// Brings content back into a panel's window, at once or with a spring. Returns whether it had to move. When it moves at once,
/// `bounds` moves along.
bool constrainToPanel(const Panel& panel, Transform& target, Bounds& bounds, bool immediately);

}  // namespace dance
