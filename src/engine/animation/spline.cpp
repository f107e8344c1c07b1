/*
 * Evaluates a Catmull-Rom curve through points. splineControls adds a control at each end, and
 * Piece turns the four controls around a place into a polynomial, which splineAt evaluates and
 * splineDirection differentiates.
 */
#include "engine/animation/spline.h"

namespace dance {

namespace {

/// One piece of the curve as a polynomial of u, which goes from 0 at the piece's start to 1 at its end.
struct Piece {
  glm::vec3 cubed{0}, squared{0}, single{0}, start{0};
  float u = 0;

  Piece(std::span<const Vector3> controls, float t) {
    if (controls.size() < 4) return;
    const float pieces = float(controls.size() - 3), way = t * pieces;
    // Six controls make 3 pieces, so t = 0.5 gives way 1.5: piece 1 with u = 0.5. The limit keeps
    // t = 1 on the last piece, with u = 1, and within the controls.
    const float before = way > 0 ? std::min(std::floor(way), pieces - 1) : 0;
    u = way - before;
    const Vector3* const at = &controls[std::size_t(before)];
    const glm::vec3 a = at[0], b = at[1], c = at[2], d = at[3];
    cubed = 0.5f * (3.f * (b - c) + d - a);
    squared = a - 2.5f * b + 2.f * c - 0.5f * d;
    single = 0.5f * (c - a);
    start = b;
  }
};

}  // namespace

std::vector<Vector3> splineControls(std::span<const Vector3> points) {
  const std::size_t n = points.size();
  if (n < 2) return {};
  std::vector<Vector3> all(n + 2);
  std::copy(points.begin(), points.end(), all.begin() + 1);
  const glm::vec3 first = all[1], last = all[n];
  const bool closed = glm::distance(first, last) < 1e-5f;
  // A closed curve borrows the neighbour from its other end. An open one mirrors: points at 0 and
  // 2 get a control at -2.
  all[0] = closed ? all[n - 1] : Vector3(2.f * first - glm::vec3(all[2]));
  all[n + 1] = closed ? all[2] : Vector3(2.f * last - glm::vec3(all[n - 1]));
  return all;
}

Vector3 splineAt(std::span<const Vector3> controls, float t) {
  const Piece p(controls, t);
  return ((p.cubed * p.u + p.squared) * p.u + p.single) * p.u + p.start;
}
Vector3 splineDirection(std::span<const Vector3> controls, float t) {
  const Piece p(controls, t);
  return (3.f * p.cubed * p.u + 2.f * p.squared) * p.u + p.single;
}

}  // namespace dance
