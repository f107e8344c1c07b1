/*
 * Builds a ribbon through a repeated place and two further ones, and checks that its outer edge
 * stays half a width away, even in the corner.
 */
#include "engine/drawing/lines/ribbon.h"

#include <gtest/gtest.h>

#include "engine/drawing/camera.h"
#include "engine/engine.h"

namespace dance {
namespace {

TEST(Ribbons, KeepTheirWidthInCorners) {
  auto& camera = SceneObject::create("camera").add<Camera>();
  camera.orthographic = true;
  Ribbon ribbon;
  const glm::vec3 corner[] = {{0, 0, 5}, {0, 0, 5}, {0, 2, 5}, {2, 2, 5}};  // one place comes twice
  for (auto& at : corner) ribbon.places.push_back({at, 0.2f, {}});
  const std::vector<Vector3>& edges = ribbon.seenBy(camera).vertices;
  const glm::vec2 wanted[] = {{-0.1f, 0}, {-0.1f, 2.1f}, {2, 2.1f}};
  for (int i = 0; i < 3; ++i) {
    // Each place has two vertices, one per side; i + 1 skips the repeated first place.
    const glm::vec2 at = glm::vec3(edges[std::size_t(i + 1) * 2]), other = glm::vec3(edges[std::size_t(i + 1) * 2 + 1]);
    EXPECT_LT(std::min(glm::distance(at, wanted[i]), glm::distance(other, wanted[i])), 1e-5f) << i;
  }
  Engine::clear();
}

}  // namespace
}  // namespace dance
