// Rounds places of texts, since letters are only sharp on whole pixels.
#pragma once
#include <cmath>

namespace dance {

/// Rounds up from 0.49, so that letters which all lie halfway between two pixels move the same way in spite of rounding errors.
inline float nearestPixel(float at) { return std::floor(at + 0.51f); }

}  // namespace dance
