// Texts are sharp where their letters lie on whole pixels.
#pragma once
#include <cmath>

namespace dance {

/// Halves, which all letters of a text may share, go one way whatever their last digits are.
inline float nearestPixel(float at) { return std::floor(at + 0.51f); }

}  // namespace dance
