// A smooth curve through points. It is found by its control points, which are the points and one more at each end:
//
//   const auto controls = splineControls(points);
//   const Vector3 middle = splineAt(controls, 0.5f);
#pragma once
#include <span>
#include <vector>

#include "engine/math.h"

namespace dance {

/// None for fewer than two points. A curve that ends where it begins is smooth there, too.
std::vector<Vector3> splineControls(std::span<const Vector3> points);
/// From 0, the first point, to 1, the last; each piece between two points takes an equal part. The origin for a curve without
/// control points.
Vector3 splineAt(std::span<const Vector3> controls, float t);
/// Where the curve leads to from there, of any length.
Vector3 splineDirection(std::span<const Vector3> controls, float t);

}  // namespace dance
