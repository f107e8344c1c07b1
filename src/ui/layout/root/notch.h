// Whether the display has a part that nothing may lie under, and how large that is.
#pragma once

namespace dance::notch {

/// The one question, asked of those who may know in a fixed order.
bool inForce();
/// Its size on the screen, in pixels; the usual one where the device tells none.
float pixels();

}  // namespace dance::notch
