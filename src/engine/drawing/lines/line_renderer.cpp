/*
 * Turns the points into places of a ribbon, blending the width from start to end, and submits the
 * mesh that the ribbon builds for this camera.
 */
#include "engine/drawing/lines/line_renderer.h"

namespace dance {

void LineRenderer::draw(const Camera& camera) {
  if (points.size() < 2) return;
  ribbon_.places.clear();
  for (const Vector3& point : points) {
    // Runs from 0 to 1: three points give 0, 0.5 and 1.
    const float way = float(ribbon_.places.size()) / float(points.size() - 1);
    ribbon_.places.push_back({point, std::lerp(startWidth, endWidth, way), color});
  }
  submit(camera, glm::mat4(1), ribbon_.seenBy(camera), sharedMaterial ? *sharedMaterial : plain());
}

MEMBERS(LineRenderer) { return {FIELD(points), FIELD(startWidth), FIELD(endWidth), FIELD(color)}; }

}  // namespace dance
