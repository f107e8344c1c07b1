// A strip through places in the world. It turns around its own length until the camera sees all of its width.
#pragma once
#include "engine/drawing/mesh.h"

namespace dance {

class Camera;

class Ribbon {
 public:
  struct Place {
    glm::vec3 at;
    float width;
    Color color;
  };
  std::vector<Place> places;

  Mesh& seenBy(const Camera& camera);

 private:
  const Shared<Mesh> mesh_ = make<Mesh>();
};

}  // namespace dance
