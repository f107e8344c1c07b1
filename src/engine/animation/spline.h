// A smooth curve through points, computed from control points: the points themselves and one more at each end.
//
//   const auto controls = splineControls(points);
//   const Vector3 middle = splineAt(controls, 0.5f);
#pragma once
#include <span>
#include <vector>

#include "engine/math.h"

namespace dance {

/// Empty for fewer than two points. A curve that ends where it begins is smooth there, too.
std::vector<Vector3> splineControls(std::span<const Vector3> points);
/// `t` goes from 0, the first point, to 1, the last, with an equal part for each piece between two points. Without control
/// points the result is the origin.
Vector3 splineAt(std::span<const Vector3> controls, float t);
/// The direction of the curve at that place, as a vector of any length.
Vector3 splineDirection(std::span<const Vector3> controls, float t);

}  // namespace dance
