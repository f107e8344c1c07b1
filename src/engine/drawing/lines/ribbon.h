// A strip through points in the world. It twists along its length, so that the camera always sees its full width.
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
