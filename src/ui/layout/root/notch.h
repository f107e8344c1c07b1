// Whether the display has a notch, which nothing may lie under, and how large it is.
#pragma once

namespace dance::notch {

/// Whether layouts have to keep clear of a notch. Asks the sources that may know of one, in a fixed order.
bool inForce();
/// The size of the notch in pixels, or a usual one if the device reports none.
float pixels();

}  // namespace dance::notch
